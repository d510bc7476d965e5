/*
 * Builds and runs the board that slots share, from the way in to the way out. onEnter() makes the
 * reels, frame and logo, and place() fits them to the window, again whenever that changes. A spin
 * goes from spinBoard() to stopBoard(), which tells each reel whether it may complete a feature;
 * the reels report back through landed() and expecting(). Meanwhile a timer, set by
 * startCalculateRequestTime(), watches for a missing reply. Reels and wins exist only after
 * buildReels(), and onExit() closes the package and ends the timer.
 */
#include "src/Hosts/Theme/View/SlotMachine.h"

#include "engine/base/Log.h"
#include "engine/base/Steps.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "engine/storage/Files.h"
#include "src/Common/FadeAway.h"
#include "src/Common/Nodes.h"
#include "src/Common/PlayerHook.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Reward/BalanceRepair.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityTheme/SidebarHost.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/View/LoadingView.h"
#include "src/Include/Screen.h"
#include "src/Network/ConnectLost.h"
#include "src/Network/Socket.h"
#include "src/UI/Adapt.h"
#include "src/UI/CommonPopController.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr SlotMachine::SpinTimes kTimes{.base = 0.8, .spinMinCD = 0.2};
constexpr int kReplyWithin = 25;  // seconds
constexpr double kTurboRoll = 0.25;
constexpr double kUntilMeter = 0.35;  // a win is seen before it is counted
constexpr float kHeader = HeaderFooterControl::getThemeHeaderVHeight(), kFooter = 112,
                kUprightFooter = HeaderFooterControl::getThemeFooterVHeight();
constexpr float kLargestScale = 1.25f, kLowLogo = 0.62f;
constexpr int kSupply = 24;  // symbols to roll by

/// For a spin's sound: what it won against the bet.
const char* winSound(double times) { return times >= 5 ? "win_big" : times >= 1 ? "win_medium" : "win_small"; }

}

Own<Sprite> SlotMachine::picture(std::string_view frame) const {
    return std::make_unique<Sprite>(app().frames().find(getPic("textures/" + std::string(frame) + ".png")));
}

// ---- In and out ----------------------------------------------------------------------------------------------------

void SlotMachine::onInitConfig() {
    spinTimeConfig = kTimes;
    FirstFreeGameDelay = 0.8;
    // getPic() goes through the package, so it is opened before the sounds get their folder.
    _package.open(themeResourceId);
    _sounds.setFolder(getPic("sounds/"));
}

Own<ThemeLoadingView> SlotMachine::getThemeLoaddinView() { return std::make_unique<LoadingView>(*this); }

void SlotMachine::onExit() {
    _package.close();
    // Without this awaitReply() could still come for a slot that has been left.
    startCalculateRequestTime(false);
    stopActions();
}

// ---- The board -----------------------------------------------------------------------------------------------------

void SlotMachine::onEnter() {
    down_node = addChild(Node::create());
    _cabinet = down_node->addChild(Node::create());
    buildReels();
    // Layers of the cabinet: reels 1, frame 2, wins and glow 3, logo and sign 4. The frame's size
    // is kept because place() measures the board by it.
    _frame = cabinet().addChild(picture("board/frame"), 2)->size();
    _logo = cabinet().addChild(picture("board/logo"), 4);
    // Only the name for now. place() finds no background yet and loads it, once it knows whether
    // the window is upright.
    _backgroundImage = "bg";
    // Before place(), which calls surround(): what a slot adds here can then be put into its
    // place.
    decorate();
    place();
    onWindowChanged(*this, [this] { place(); });
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::THEME::PLAY_BACKGROUND, [this] { _sounds.loopAgain(); }, this);
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::THEME::RESUME_THEME, [this] { _sounds.restoreVolume(); }, this);
}

void SlotMachine::buildReels() {
    const Size cell = machine().cell;
    // The cabinet's origin is the middle of the reels, so this is their lower left corner. With 5
    // columns and 3 rows of 100 by 100 it is {-250, -150}, and the first reel's picture is centred
    // at x = -200.
    const Vec2 corner{-cell.width * static_cast<float>(machine().columns) / 2,
                      -cell.height * static_cast<float>(machine().rows) / 2};
    for (int col = 0; col < machine().columns; ++col)
        cabinet()
            .addChild(picture("board/reel"))
            ->setPosition({corner.x + cell.width * (static_cast<float>(col) + 0.5f), 0});

    auto faces = std::make_shared<SymbolFaces>(getPic("textures/symbols"), machine().symbols, cell);
    faces->caption = app().frames().find(getPic("textures/board/caption.png"));
    _faces = std::move(faces);
    const auto create = [this](int col, int row) {
        auto made = std::make_unique<SlotCell>(_faces);
        made->show(ctl->board().strips().getNextSprite(col, row));
        return made;
    };
    const auto update = [this](SlotCell& next, int col, bool isResult) {
        ctl->board().updateCellSprite(next, col, isResult);
    };
    _reels = cabinet().addChild(std::make_unique<SpinLayer>(machine().columns, machine().rows, cell,
                                                            ReelCalls{create, update, [this](int col) { landed(col); },
                                                                      [this](int col) { expecting(col); }}),
                                1);
    _reels->setPosition(corner);
    spinLayer = _reels;
    _wins = cabinet().addChild(std::make_unique<WinShow>(reels(), getPic("textures/board")), 3);
    // The same corner as the reels, so that a cell has the same place in both layers.
    _wins->setPosition(corner);
}

void SlotMachine::setBackground(std::string_view image) {
    // Kept even if no picture is found below; place() loads by this name after a turn.
    _backgroundImage = image;
    const std::string name = getPic("nopack/" + _backgroundImage);
    const bool hasUpright = _upright && app().files().exists(name + "_v.png");
    auto next = Sprite::create(name + (hasUpright ? "_v.png" : ".png"));
    // No such picture: the old background stays.
    if (!next) return;
    if (_background) {
        // The new one goes in at -2, so the old one is lifted above it and fades away over it.
        _background->setZOrder(-1);
        fadeAway(*_background, 0.5f);
    }
    _background = addChild(std::move(next), -2);
    adaptBackground(_background.get());
}

Rect SlotMachine::room() const {
    const Size window = app().view().size();
    const bool upright = app().view().portrait();
    const float scale = upright ? 1 : HEADER_FOOTER_SCALE_H();
    const float header = kHeader * scale, footer = (upright ? kUprightFooter : kFooter) * scale;
    // The origin is the window's middle. With a height of 720, a footer of 112 and scale 1, the
    // room begins at 112 - 360 = -248.
    return {-window.width / 2, footer - window.height / 2, window.width, window.height - header - footer};
}

/// The middle of the window is this node's origin; the board fills what header, footer and sidebar leave.
void SlotMachine::place() {
    const Size window = app().view().size();
    setPosition(window.center());
    const bool turned = _upright != app().view().portrait();
    _upright = app().view().portrait();
    // Not faded out: it has the other shape, and a slot that stands still below a popup would keep it.
    if (turned && _background) _background->removeFromParent();
    if (!_background) setBackground(_backgroundImage);
    adaptBackground(_background.get());
    _logo->setScale(_upright ? 1 : kLowLogo);
    _logo->setPosition({0, _frame.height / 2});

    Rect room = this->room();
    // Sidebars narrow the board only when the window lies flat.
    if (!_upright) room.width = std::min(room.width, widthBetweenSidebars());
    // The tightest limit wins. For a frame of 1000 by 600 with 50 above, a room of 1200 by 520
    // allows 1.2 in width and 520 / 650 = 0.8 in height, so the scale is 0.8.
    const auto scaleWith = [&](float above) {
        return std::min({kLargestScale, room.width / _frame.width, room.height / (_frame.height + above)});
    };
    float above = _logo->size().height * _logo->scale().y / 2;  // its other half lies on the frame
    const float alone = scaleWith(above);
    // surround() is told the room in the board's units, at the scale that the logo alone would
    // allow: 1500 by 650 in that example. If it answers 200, the final scale is 520 / 800 = 0.65.
    // `above` can only grow here, so the second scale is not larger than the first.
    above = std::max(above, surround({room.width / alone, room.height / alone}));
    cabinet().setScale(scaleWith(above));
    // Frame and what stands above it are centred together, so the frame's middle goes down by half
    // of that height: 200 / 2 * 0.65 = 65.
    cabinet().setPosition({0, room.center().y - above / 2 * cabinet().scale().y});
    // Last, as the sign copies the logo's position and scale.
    placeSign();
}

void SlotMachine::adjustTheme(const Value&) {}

void SlotMachine::onEnterTheme(Once<> next) {
    _sounds.loop("base");
    next();
}

/// On the player's first visit the slot's name stands over the reels before it goes to its place.
void SlotMachine::playWelcomeAnim(Once<> next) {
    constexpr float kStands = 0.5f, kGoes = 0.4f;
    // Read before the logo is moved: this is where it has to return to.
    const Vec2 place = _logo->position();
    const float scale = _logo->scale().x;
    _logo->setPosition({});
    // Four fifths of the frame's width: a logo 400 wide on a frame of 1000 gets scale 2.
    _logo->setScale(_frame.width * 0.8f / _logo->size().width);
    // Scaling and moving run side by side with the same times. The closing place() sets the logo
    // by the window as it is then, in case it turned on the way. It needs `this`, as the local
    // `place` hides the method.
    _logo->run(action::sequence(action::wait(kStands), action::scaleTo(kGoes, scale).eased(ease::sineOut()),
                                action::call([this] { this->place(); })));
    _logo->run(action::sequence(action::wait(kStands), action::moveTo(kGoes, place).eased(ease::sineOut())));
    _sounds.play("feature");
    laterCallBack(kStands + kGoes, std::move(next));
}

void SlotMachine::showActivitysNode() {
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::ALL_SHOW_ACTION);
}

void SlotMachine::hideActivitysNode() {
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::ALL_HIDE_ACTION);
}

/// The sidebar's ball starts above the last reel.
std::optional<Vec2> SlotMachine::getActivesNodeBasePos() const {
    constexpr float kBallAbove = 80;
    // Before onEnter() there is no board to measure from.
    if (!_cabinet) return {};
    // The height above the last reel is scaled with the board; the 80 are added afterwards and
    // stay the same at each scale.
    return cabinet().worldPoint({_frame.width / 2, _frame.height / 2 + heightAboveLastReel()}) + Vec2{0, kBallAbove};
}

void SlotMachine::laterCallBack(double seconds, Once<> call) {
    // Without a delay the call runs at once, before this method returns.
    if (seconds <= 0) return call();
    steps(this, "slot").wait(seconds).then([call = std::move(call)] { call(); });
}

void SlotMachine::lockLobbyBtn() {
    if (const auto& header = ctl->bars().getHeader()) header->lockLobbyBtn(true);
}
void SlotMachine::unlockLobbyBtn() {
    if (const auto& header = ctl->bars().getHeader()) header->lockLobbyBtn(false);
}

// ---- A spin --------------------------------------------------------------------------------------------------------

void SlotMachine::spinBoard(bool) {
    _sounds.dealMusic_SetLoopMusic(1);
    _sounds.play("reel_start");
    reels().start(isTurbo ? kTurboPace : kNormalPace);
}

void SlotMachine::startCalculateRequestTime(bool on) {
    // Done for both on and off: starting again then begins a fresh count and leaves no second
    // timer.
    timers().unscheduleFunc("reply", this);
    _secondsOfWait = 0;
    if (on)
        timers().addLoopCallFunc(
            "reply", 1, [this] { awaitReply(); }, this);
}

/// The spin waits as long as it takes for a lost line: once he is logged in again it is sent again, and has its whole
/// time. A server that is reached has the same time to log him in.
void SlotMachine::awaitReply() {
    ConnectLost& notice = ConnectLost::getInstance();
    // When the player has it tried again, the attempts count from 0; the notice stays until a connection opens.
    const bool isLineLost = !potp().isConnected() && (potp().reconnectCount > 0 || notice.isShown());
    // Logged in, only the reply is missing. Otherwise either the line is lost, or the login is
    // what the spin waits for.
    const Awaits now = potp().isOnline() ? Awaits::Reply : isLineLost ? Awaits::Line : Awaits::Login;
    // Logged out by another device, he is asked first whether he plays here. The lobby would take the question away.
    const bool isAsked = now == Awaits::Login && playerHook().isKickOff;
    // Each change of state begins the 25 seconds anew: a line lost after 24 seconds of waiting
    // counts from 1. The exchange stands first so that the state is stored even when isAsked is
    // true. While he is asked, the count stays at 1.
    if (std::exchange(_awaits, now) != now || isAsked) _secondsOfWait = 0;
    // Equal, not at least: for a lost line the timer runs on past 25, so the notice is asked for
    // once in that state and not each second.
    if (++_secondsOfWait != kReplyWithin) return;
    if (now == Awaits::Line) return notice.show();
    // The timer ends before noReply(), which takes the player out; one spin must not report this
    // twice.
    startCalculateRequestTime(false);
    noReply();
}

/// The spin is booked or not: the lobby learns it from the server, or else from the next keep-alives.
void SlotMachine::noReply() {
    log::warning("slot {}: no reply to a spin", themeid);
    BalanceRepair::getInstance().doubt();
    // The header may be missing, so it is checked; the note comes in either case.
    if (const auto& header = ctl->bars().getHeader()) header->toLobbyScene();
    CommonPopController::getInstance().showNote({"SLOT.no_answer"});
}

// The reels may stop at once. A slot that overrides this to show something first must run `stop`
// afterwards.
void SlotMachine::stopControl(const Value&, Once<> stop) { stop(); }

void SlotMachine::stopBoard(const Value& result, Once<> stopped, double secondsSinceRequest) {
    const std::vector<Symbols> board = readBoard(result["item_list"]);
    std::vector<ReelStop> stops;
    for (int col = 1; col <= reels().columns(); ++col)
        stops.push_back({ctl->board().strips().resultLeft(col), !ctl->reels().isRespin() && mayComplete(board, col)});
    const double shortest = isTurbo ? kTurboRoll : spinTimeConfig.base;
    // The wait for the reply counts as rolling. With a base of 0.8, a reply after 0.3 seconds
    // leaves 0.5 to roll; one after 2 seconds leaves 0, not a negative time.
    reels().stop(stops, std::max(shortest - secondsSinceRequest, 0.0), std::move(stopped));
}

void SlotMachine::fastStopBoard() { reels().fastStop(); }

/// All but one of the symbols that begin a feature lie on the reels before this one.
bool SlotMachine::mayComplete(const std::vector<Symbols>& board, int col) const {
    return std::ranges::any_of(machine().features, [&](const auto& each) {
        const MachineData::Feature& feature = each.second;
        int there = 0;
        // `col` counts from 1 and `board` from 0: for column 4 this looks at board[0] to board[2].
        // For a feature of 3 symbols, two there make it true; one or three do not.
        for (int before = 0; before < col - 1 && before < std::ssize(board); ++before)
            there += static_cast<int>(std::ranges::count(board[before], feature.symbol));
        return there == feature.count - 1;
    });
}

void SlotMachine::landed(int col) {
    // The glow belongs to a reel that was still rolling; expecting() makes a new one when another
    // is due.
    if (_glow) _glow->removeFromParent();
    _sounds.play("reel_stop");
    bool rings = false;
    for (int row = 1; row <= reels().rows(col); ++row) {
        SlotCell* cell = reels().getRetCell(col, row);
        if (std::ranges::none_of(machine().features,
                                 [&](const auto& each) { return each.second.symbol == cell->symbol; }))
            continue;
        cell->run(action::sequence(action::scaleTo(0.12f, 1.18f).eased(ease::sineOut()),
                                   action::scaleTo(0.16f, 1).eased(ease::sineIn())));
        // Each such symbol bounces, but the reel sounds only once, however many it shows.
        if (!std::exchange(rings, true)) _sounds.play("scatter");
    }
}

void SlotMachine::expecting(int col) {
    if (_glow) _glow->removeFromParent();
    const Size reel{machine().cell.width, reels().size().height};
    auto glow = std::make_unique<Scale9Sprite>(app().frames().find(getPic("textures/board/win_frame.png")), Rect{});
    glow->setSize({reel.width + 24, reel.height + 24});
    // The middle of column `col`, moved from the reels' space into the cabinet's. With 5 columns
    // of 100, column 3 lies at 250 from the left edge, and so at -250 + 250 = 0.
    glow->setPosition(Vec2{reel.width * (static_cast<float>(col) - 0.5f), reel.height / 2} + reels().position());
    glow->setBlend(Blend::Additive);
    glow->run(action::forever(action::sequence(action::fadeTo(0.18f, 110), action::fadeTo(0.18f, 255))));
    _glow = cabinet().addChild(std::move(glow), 3);
    _sounds.play("expecting");
}

// ---- Wins ----------------------------------------------------------------------------------------------------------

double SlotMachine::drawLinesThemeAnimate(const std::vector<WinLine>& lines, const Value& result, const Value&) {
    std::vector<WinShow::Win> wins;
    for (const WinLine& won : lines) {
        // Line numbers count from 1; one that the machine's list does not have is left out.
        if (won.line < 1 || won.line > std::ssize(machine().lines)) continue;
        WinShow::Win win{{}, machine().lines[won.line - 1], won.line};
        for (int i = 0; i < std::min(won.count, machine().columns); ++i) {
            // A reversed win counts from the last reel: with 5 columns, 3 symbols lie on 5, 4 and
            // 3 instead of 1, 2 and 3. The line then gives the row for that column.
            const int col = won.reverse.asInt() ? machine().columns - i : i + 1;
            win.cells.push_back({col, win.line[col - 1]});
        }
        wins.push_back(std::move(win));
    }
    return showWins(std::move(wins), result);
}

double SlotMachine::drawWaysThemeAnimate(const Value& win_ways, const Value& result, const Value&) {
    std::vector<WinShow::Win> wins;
    for (const Value& way : win_ways.items()) {
        WinShow::Win& win = wins.emplace_back();
        // Each position is a pair, column before row. A way follows no line, so only its cells are
        // filled in.
        for (const Value& at : way["win_pos"].items())
            win.cells.push_back({static_cast<int>(at[0].asInt()), static_cast<int>(at[1].asInt())});
    }
    return showWins(std::move(wins), result);
}

double SlotMachine::showWins(std::vector<WinShow::Win> wins, const Value& result) {
    // No win: no sound, and no wait for the meter.
    if (wins.empty()) return 0;
    const double bet = ctl->bets().getCurTotalBet();
    // A win of 250 at a bet of 50 is 5 times, the least for "win_big". A bet of 0 counts as 0
    // times, which avoids the division.
    _sounds.play(winSound(bet > 0 ? result["base_win"].asNumber() / bet : 0));
    _wins->play(std::move(wins));
    return kUntilMeter;
}

void SlotMachine::stopDrawAnimate() { clearAnimate(); }
void SlotMachine::clearAnimate() {
    // The layer exists only from onEnter() on.
    if (_wins) _wins->clear();
}

// ---- Symbols -------------------------------------------------------------------------------------------------------

Symbols SlotMachine::getFrames(int) {
    Symbols some(kSupply);
    for (int& symbol : some) symbol = static_cast<int>(app().random().whole(1, machine().symbols));
    return some;
}

int SlotMachine::getReelRandomIndex(int, const Symbols& strip, bool) {
    // An index from 1. For an empty strip the upper bound is still 1, so the range does not turn
    // round.
    return static_cast<int>(app().random().whole(1, std::max<int64_t>(std::ssize(strip), 1)));
}

void SlotMachine::updateCellSprite(ReelCell& cell, int symbol, int, bool, bool) {
    // The cast relies on buildReels(), whose `create` makes each cell a SlotCell.
    static_cast<SlotCell&>(cell).show(symbol);
}

}
