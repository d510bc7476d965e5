/*
 * Builds a slot with two features on top of the common machine: respins that hold pearls, and a
 * lucky wheel. A map from place to coins describes the pearls of the current board; it is filled
 * before the cells come in, and the cells read their captions from it. The respins run as a loop
 * through theme_respin: hold, turn, take the next of the server's boards, until the counter or the
 * boards run out, then the pearls are added up on the sign. Both features leave their win in the
 * result as "setFeatureWinCoins" and show it on the same panel.
 */
#include "engine/base/Steps.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "src/Common/FadeAway.h"
#include "src/Common/Fonts.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/View/SlotMachine.h"
#include "src/Model/ReplyFields.h"
#include "src/UI/LuckyWheel.h"
#include "src/UI/libUI.h"

#include <fmt/core.h>

#include <algorithm>
#include <map>

namespace ravo {

namespace {

using Cell = WinShow::Cell;

constexpr int kPearl = 11;
constexpr int kRespins = 3;  // after each new pearl, as on the server
constexpr Color kInTheShade{88, 96, 140};
constexpr double kPause = 0.4, kTurns = 0.5;  // seconds between respins, and that the reels turn at least
constexpr double kTurboPause = 0.25, kTurboTurns = 0.3;
constexpr double kEachPearl = 0.3, kAllPearls = 3.6;  // seconds
constexpr float kFlight = 0.45f;
constexpr int kBeat = 1;  // an action's tag

constexpr float kWinStands = 1.8f, kWinWidth = 520;

constexpr double kWheelOpens = 0.9;
constexpr float kWheelCloses = 0.3f;
constexpr Vec2 kWheelAt{0, -20};
constexpr Size kShade{4000, 4000};  // more than any window

/// By place, the coins that each pearl holds.
std::map<Cell, double> readPearls(const Value& list) {
    // Each entry is column, row, coins. If a place comes twice, the later entry counts.
    std::map<Cell, double> pearls;
    for (const Value& pearl : list.items())
        pearls[{static_cast<int>(pearl[0].asInt()), static_cast<int>(pearl[1].asInt())}] = pearl[2].asNumber();
    return pearls;
}

void showPearl(SlotCell& cell, double coins) {
    cell.show(kPearl);
    cell.setCaption(FONTS::formatByCount4(coins, 5, true));
}

/// What rolls by behind a pearl that holds.
int letterBehind(Cell at) { return 1 + (at.col + at.row) % 4; }

/// All ways win. Six pearls hold while the other places turn again, and pay what they carry; three compasses bring the
/// lucky wheel.
class DragonPearls : public SlotMachine {
public:
    DragonPearls() { isPortrait = true; }
    // Five columns of four. None of them has a pearl, since no coins are known for this board and
    // a pearl would stand without its caption.
    std::vector<Symbols> fixEnterBoard() override {
        return {{2, 9, 5, 7}, {6, 10, 3, 8}, {8, 4, 9, 12}, {1, 7, 10, 6}, {9, 5, 2, 8}};
    }
    void cleanStatus(bool restoring) override;
    void onSpinStop(Value& result) override { _coins = readPearls(result["theme_info"]["pearls"]); }
    void updateCellSprite(ReelCell& cell, int symbol, int column, bool isGetResult, bool isReset) override;

    bool theme_respin(Value& result, Once<>& next) override;
    void onRespinStop(Value& result) override;
    void enterSpinWheel(Value& result, const Value& data, Once<> next) override;

protected:
    float surround(Size room) override;
    void landed(int col) override;

private:
    void beginRespins();
    void turnAgain(Once<> next);
    void hold(Cell at);
    void showLeft(int respins);
    void announce(LanguageText text);
    void collectPearls(Once<> next);
    void flyToSign(Cell from, double sum);
    void endRespins();
    void showWin(double coins);
    void openWheel(const std::vector<double>& slices);

    std::map<Cell, double> _coins;  // of the pearls on the board that comes, or stands
    // _turned is the index of the next board in the server's list; _left is the number on the
    // sign.
    int _turned = 0, _left = 0;     // respins
    bool _holds = false;
    NodeHandle _stage;  // of the wheel
    Handle<LuckyWheel> _wheel;
};

// ---- The board ----

/// Upright, the dragon looks over the frame.
float DragonPearls::surround(Size room) {
    return app().view().portrait() ? (room.height - frameSize().height) * 0.5f : 0;
}

void DragonPearls::cleanStatus(bool) {
    // Comes before the coins are cleared, because it still needs them to put the pearls back on
    // the reels.
    endRespins();
    _coins.clear();
}

void DragonPearls::updateCellSprite(ReelCell& cell, int symbol, int column, bool isGetResult, bool isReset) {
    // A result comes in from its lower end: so many symbols are left to stand above this one.
    const Cell at{column, isGetResult && !isReset ? ctl->board().strips().resultLeft(column) : 0};
    const bool isHeld = reels().heldCell(at.col, at.row);
    // Behind a held pearl the reel shows a plain letter, or the same pearl would be seen twice.
    SlotMachine::updateCellSprite(cell, isHeld ? letterBehind(at) : symbol, column, isGetResult, isReset);
    const auto pearl = isHeld ? _coins.end() : _coins.find(at);
    if (pearl != _coins.end()) showPearl(static_cast<SlotCell&>(cell), pearl->second);
    // Set at each update, also to the plain color, because a rolling cell keeps the shade of the
    // symbol it showed before.
    cell.setColor(_holds && pearl == _coins.end() ? kInTheShade : Color{});
}

void DragonPearls::landed(int col) {
    // Outside the respins the common landing applies; during them only new pearls matter.
    if (!_holds) return SlotMachine::landed(col);
    sounds().play("reel_stop");
    for (const auto& [cell, coins] : _coins)
        if (cell.col == col && !reels().heldCell(col, cell.row)) {
            hold(cell);
            showLeft(kRespins);
            sounds().play("pearl");
        }
}

// ---- Respins ----

/// Once for each time that the reels turn again, and once more for the sum.
bool DragonPearls::theme_respin(Value& result, Once<>& next) {
    // What else this board has won comes first: the respins change it.
    for (const char* other : {"setWinCoins", "spin_wheel", "setFeatureWinCoins"})
        if (result.has(other)) return false;
    // The pearls are announced in the first round only; later rounds wait just for the pause.
    const double seconds = _holds ? 0 : showFeature("pearls");
    steps(this, "pearls")
        .wait(seconds)
        .then([this] {
            if (!_holds) beginRespins();
        })
        .wait(isTurbo ? kTurboPause : kPause)
        .then([this, next = std::move(next)]() mutable {
            // Without a new pearl the counter goes 3, 2, 1, 0, which makes three turns and then
            // the sum. The check against the list of boards ends the respins early if the server
            // sent fewer.
            if (_left > 0 && _turned < static_cast<int>(ctl->result().rets["theme_respin"]["boards"].size()))
                turnAgain(std::move(next));
            else
                collectPearls(std::move(next));
        });
    return true;
}

void DragonPearls::beginRespins() {
    // Set before the first pearl is held: from here on new cells arrive in the shade and landed
    // looks for pearls.
    _holds = true;
    _turned = 0;
    sounds().loop("respin");
    for (int col = 1; col <= reels().columns(); ++col)
        for (ReelCell* cell : reels().cells(col)) cell->setColor(kInTheShade);
    for (const auto& [cell, coins] : _coins) hold(cell);
    showLeft(kRespins);
}

void DragonPearls::turnAgain(Once<> next) {
    // Counted down before the reels turn; a pearl that lands puts it back to 3.
    showLeft(_left - 1);
    ctl->reels().respin(std::move(next), isTurbo ? kTurboTurns : kTurns);
}

void DragonPearls::onRespinStop(Value& result) {
    // Takes this round's board and moves on to the next. Its lists replace those in the result, so
    // what reads the result later sees the board that stands.
    const Value board = result["theme_respin"]["boards"][_turned++];
    for (const char* list : {"item_list", "item_list_up", "item_list_down"}) result.set(list, board[list]);
    // Must come before the strips get the result, since the arriving cells look up their coins
    // here.
    _coins = readPearls(board["pearls"]);
    ctl->board().strips().setResult(board, isTurbo);
}

/// On a tile of its own: the reel goes on behind it.
void DragonPearls::hold(Cell at) {
    SlotCell* pearl = reels().hold(at.col, at.row);
    // When the reels give no tile to hold, the board stays as it is.
    if (!pearl) return;
    SlotCell* behind = reels().getRetCell(at.col, at.row);
    // The cell below gets its letter at once and not only with the next turn, so no second pearl
    // shows under the tile.
    behind->show(letterBehind(at));
    behind->setColor(kInTheShade);
    pearl->addChild(picture("board/held"), -1)->setPosition(pearl->size().center());
    pearl->setScale(1.3f);
    pearl->run(action::scaleTo(0.3f, 1).eased(ease::backOut()));
}

void DragonPearls::showLeft(int respins) {
    _left = respins;
    announce({.string_key = "SLOT.respins", .string_format = fmt::format("%s {}", respins)});
}

void DragonPearls::announce(LanguageText text) {
    showSign(std::move(text));
    Node* words = sign()->item("text");
    const Vec2 rest = words->scale();
    words->setScale(rest * 1.4f);
    words->run(action::scaleTo(0.2f, rest).eased(ease::sineOut()), kBeat);
}

void DragonPearls::collectPearls(Once<> next) {
    Value& result = ctl->result().rets;
    const double win = result["theme_respin"]["win"].asNumber();
    // Hands the win over as a feature's win and removes the respins from the result, so they do
    // not start again.
    result.set("setFeatureWinCoins", win);
    result.erase("theme_respin");
    // Six pearls take 0.3 seconds each. From 12 on they share 3.6 seconds, so 20 take 0.18 each.
    // The inner maximum avoids a division by zero on an empty board.
    const double each = std::min(kEachPearl, kAllPearls / static_cast<double>(std::max<size_t>(_coins.size(), 1)));
    double sum = 0;
    Steps all = steps(this, "pearls");
    for (const auto& [cell, coins] : _coins) {
        sum += coins;
        // Each step keeps the sum up to its own pearl: 100, 250 and 50 put 100, 350 and 400 on the
        // sign.
        all.then([this, cell = cell, sum] { flyToSign(cell, sum); }).wait(each);
    }
    // The last pearl is still in the air when its step is over, so the panel waits for one flight
    // more. It shows the server's win, not the sum counted here. The pearls stay held until the
    // panel has stood.
    all.wait(kFlight).then([this, win] { showWin(win); }).wait(kWinStands).then([this, next = std::move(next)] {
        endRespins();
        sounds().loop("base");
        ctl->reels().onRespinOver();
        next();
    });
}

void DragonPearls::flyToSign(Cell from, double sum) {
    SlotCell* held = reels().heldCell(from.col, from.row);
    // A place without a held tile has nothing to fly; its coins are in the later sums all the
    // same.
    if (!held) return;
    // A copy flies, and the held tile stays behind in the shade to mark the pearl as counted.
    SlotCell* pearl = cabinet().addChild(held->copy(), 5);
    held->setColor(kInTheShade);
    // Tiles are placed relative to the reels, but the copy hangs in the cabinet, so the position
    // of the reels is added.
    const Vec2 start = reels().position() + held->position(), end = sign()->position();
    pearl->setPosition(start);
    pearl->run(action::sequence(
        action::spawn(action::bezierTo(kFlight, start + Vec2{0, 90}, {end.x, (start.y + end.y) / 2}, end),
                      action::scaleTo(kFlight, 0.45f))
            .eased(ease::sineIn()),
        action::call([this, sum] {
            announce({.string_base = COIN_PARSER(sum)});
            sounds().play("pearl");
        }),
        action::removeSelf()));
}

void DragonPearls::endRespins() {
    // cleanStatus calls this too, with or without respins; the exchange makes a call outside them,
    // or a second one, do nothing.
    if (!std::exchange(_holds, false)) return;
    reels().release();
    hideSign();
    for (int col = 1; col <= reels().columns(); ++col)
        for (ReelCell* cell : reels().cells(col)) cell->setColor({});
    // After the release the reels show the letters from behind the tiles, so the pearls are
    // written back into the cells with their coins.
    for (const auto& [cell, coins] : _coins)
        if (SlotCell* pearl = reels().getRetCell(cell.col, cell.row)) showPearl(*pearl, coins);
}

/// What a feature has won, before the meter takes it.
void DragonPearls::showWin(double coins) {
    sounds().play("feature_win");
    Node* shown = libUI::createCreatorNode(cabinet(), getPic("ui/win"), 7, kWheelAt);
    if (!shown) return;
    if (auto* amount = shown->item<Label>("root.label")) {
        amount->setText(COIN_PARSER(coins));
        shrinkLabel(amount, kWinWidth, 1);
    }
    if (Node* light = shown->item("root.light")) light->run(action::forever(action::rotateBy(12, 360)));
    shown->setScale(0.2f);
    // Grows for 0.4 seconds and waits for the rest, so it stands for kWinStands in all, the time
    // that both callers wait, and then fades by itself.
    shown->run(action::sequence(action::scaleTo(0.4f, 1).eased(ease::backOut()), action::wait(kWinStands - 0.4f),
                                action::fadeOut(kWheelCloses), action::removeSelf()));
}

// ---- The wheel ----

void DragonPearls::enterSpinWheel(Value& result, const Value& data, Once<> next) {
    const std::vector<double> slices = amounts(data["slices"]);
    // Set before the slices are looked at: without a wheel to show, the win is still paid.
    result.set("setFeatureWinCoins", data["win"]);
    if (slices.empty()) return next();
    const double win = data["win"].asNumber();
    // Keeps the stop on the wheel: with 12 slices, 15 becomes 11. It needs at least one slice,
    // which the line above ensures.
    const int stop = static_cast<int>(std::clamp<int64_t>(data["stop"].asInt(), 0, std::ssize(slices) - 1));
    steps(this, "lucky wheel")
        .wait(showFeature("wheel"))
        .then([this, slices] { openWheel(slices); })
        .wait(kWheelOpens)
        .until([this, stop](Once<> stood) { _wheel->spin(stop, std::move(stood)); })
        .then([this, win] {
            _wheel->light();
            showWin(win);
        })
        .wait(kWinStands)
        .then([this] { fadeAway(*_stage, kWheelCloses); })
        .wait(kWheelCloses)
        .then([this, next = std::move(next)] {
            sounds().loop("base");
            next();
        });
}

void DragonPearls::openWheel(const std::vector<double>& slices) {
    sounds().loop("wheel");
    // Layer 6 lies over the flying pearls at 5 and under the win panel at 7.
    _stage = cabinet().addChild(Node::create(), 6);
    auto* shade = _stage->addChild(std::make_unique<ColorLayer>(Color{2, 8, 28, 255}, kShade));
    // The layer is placed by its corner, so half its size is taken off to put its middle on the
    // middle of the cabinet.
    shade->setPosition({-kShade.width / 2, -kShade.height / 2});
    shade->setOpacity(0);
    shade->run(action::fadeTo(0.3f, 190));
    _wheel = _stage->addChild(
        std::make_unique<LuckyWheel>(getPic("textures/wheel"), slices, [this] { sounds().play("wheel_tick"); }));
    _wheel->setPosition(kWheelAt);
    _wheel->setScale(0.2f);
    _wheel->run(action::scaleTo(0.5f, 1).eased(ease::backOut()));
}

}

Own<Theme> makeDragonPearls() { return std::make_unique<DragonPearls>(); }

}
