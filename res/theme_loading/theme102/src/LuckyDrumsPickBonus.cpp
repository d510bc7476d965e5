/*
 * Plays the bonus from curtain to curtain: it restores the drums already open, lets the player
 * strike closed ones, and shows the win after an empty find or the last drum. The n-th strike gets
 * the n-th amount of the server's list, whichever drum it hits, so the length of the list of
 * opened drums is also the index of the next find. Each strike is recorded and saved at once, and
 * its animation follows later with the coins it was given. A timer on the node runs beside this
 * and either hints at a drum or strikes one.
 */
#include "res/theme_loading/theme102/src/LuckyDrumsPickBonus.h"

#include "engine/base/Steps.h"
#include "engine/scene/Action.h"
#include "res/theme_loading/theme102/src/Curtain.h"
#include "src/Common/Flights.h"
#include "src/Common/Fonts.h"
#include "src/HControllers/LabelNumRoll.h"
#include "src/Hosts/Theme/SlotRecords.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/View/SlotDialog.h"
#include "src/Hosts/Theme/View/SlotMachine.h"
#include "src/Model/ReplyFields.h"
#include "src/UI/Adapt.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

#include <fmt/core.h>

#include <algorithm>

namespace ravo {

namespace {

constexpr int kDrums = 10;
constexpr Size kDesign{1280, 524};
constexpr float kStrike = 0.22f;                            // seconds until the stick is through
constexpr double kPatience = 6, kAutoPick = 0.9, kEnd = 2;  // seconds
constexpr int kAwaits = 0xD10, kInvites = 0xD11;            // actions' tags
constexpr float kPickAmountWidth = 146, kOverlap = 8;       // below the edges of header and footer
constexpr Color kPickShade{120, 110, 150};

Action wobble() {
    return action::sequence(action::rotateTo(0.08f, -9), action::rotateTo(0.16f, 9), action::rotateTo(0.08f, 0));
}
std::string frame(std::string_view name) { return fmt::format("#theme_loading/theme102/textures/bonus/{}.png", name); }

}

LuckyDrumsPickBonus::LuckyDrumsPickBonus(BonusNewControl& host) : ThemeBonusGame(host) {}

// The cast holds because this bonus is registered for theme 102 alone, whose theme is a
// SlotMachine.
SlotMachine& LuckyDrumsPickBonus::slot() const { return static_cast<SlotMachine&>(*host.themeCtl().getCurTheme()); }

void LuckyDrumsPickBonus::enterBonusGame(bool) {
    const Value& game = host.data["core_data"];
    _finds = amounts(game["picks"]);
    _win = game["win"].asNumber();
    for (const Value& each : host.data["opened"].items()) {
        // Numbers outside 1 to 10 and repeated ones are dropped: a stored 3, 3, 12 restores drum 3
        // only.
        const int drum = static_cast<int>(each.asInt());
        if (std::ranges::count(closed(), drum)) _opened.push_back(drum);
    }
    slot().sounds().dealMusic_FadeLoopMusic(0.5, 1, 0);
    // The stage is built while the curtain hides it, and picks count only after it has gone.
    drawCurtain(slot(), {this, [this] { raiseStage(); }}, {this, [this] { begin(); }});
}

// ---- The stage -----------------------------------------------------------------------------------------------------

void LuckyDrumsPickBonus::raiseStage() {
    slot().sounds().loop("bonus");
    slot().sounds().dealMusic_SetLoopMusic(1);
    if (auto scene = Sprite::create(slot().getPic("nopack/bonus_bg.png"))) {
        scene->setName("scene");
        addChild(std::move(scene));
    }
    if (Node* layout = libUI::createCreatorNode(*this, "theme_loading/theme102/ui/lucky_drums"))
        layout->setNoStep(true);
    ctorUIComponent<LanguageLabel>(item("root.label_title")).setOriginMaxWidth(560).setStringConfig({"SLOT.pick_drum"});
    for (int number = 1; number <= kDrums; ++number)
        addTouchEvent(drum(number), [this, number] {
            // Touches do nothing before begin or after the last pick. A touch also ends opening by
            // itself, so the player gets the long patience again.
            if (!_picks) return;
            _opensByItself = false;
            strike(number);
        });
    // A resumed game shows its earlier finds at once and starts the sum with them. Drums 7 and 2
    // opened in that order get finds 0 and 1.
    double sum = 0;
    for (size_t pick = 0; pick < _opened.size(); ++pick) {
        showOpen(_opened[pick], find(pick));
        sum += find(pick);
    }
    auto& roll = ctorUIComponent<LabelNumRoll>(item("root.sum.label"));
    roll.nrInit(sum, 30, parseValueWithoutKB);
    roll.nrSetCurValue(sum);
    place();
    onWindowChanged(*this, [this] { place(); });
}

/// The scene reaches from the header to the footer; it may be squeezed a little for that.
void LuckyDrumsPickBonus::place() {
    constexpr float kSqueezed = 0.85f;
    const Rect room = slot().room();
    if (Node* scene = item("scene")) {
        const Size size = scene->size();
        const float high = room.height + 2 * kOverlap;
        // Width and height may differ by 0.85 at most. A picture of 1280 by 720 in a room of 1280
        // by 600 gets 1 across and 616 / 720 = 0.86 down. In a room 500 high, 0.72 would squeeze
        // too much, so it stays at 0.85 and reaches beyond the edges.
        const float across = std::max(room.width / size.width, kSqueezed * high / size.height);
        scene->setScale({across, std::max(high / size.height, kSqueezed * across)});
        scene->setPosition(room.center());
    }
    if (Node* root = item("root")) {
        root->setScale(scaleToFit(kDesign, {room.width, room.height}));
        root->setPosition(room.center());
    }
}

void LuckyDrumsPickBonus::begin() {
    _picks = true;
    awaitPick();
}

std::vector<int> LuckyDrumsPickBonus::closed() const {
    std::vector<int> drums;
    for (int number = 1; number <= kDrums; ++number)
        if (!std::ranges::count(_opened, number)) drums.push_back(number);
    return drums;
}

// ---- A pick --------------------------------------------------------------------------------------------------------

void LuckyDrumsPickBonus::strike(int number) {
    if (std::ranges::count(_opened, number)) return;
    // Must be read before the drum is added, since the count of opened drums is the index of this
    // find.
    const double coins = find(_opened.size());
    _opened.push_back(number);
    // An empty find ends the picks, and so does the last drum.
    _picks = coins > 0 && !closed().empty();
    // Saved before anything is animated: whoever quits while the stick swings comes back to this
    // drum open and cannot choose again.
    save();
    // Starts the wait anew after each strike, or just stops it when the picks are over.
    awaitPick();

    Node* target = drum(number);
    // Without a node there is nothing to hit, but the find must still be counted and the game must
    // still reach its end.
    if (!target) return open(number, coins);
    auto stick = Sprite::create(frame("stick"));
    if (stick) {
        stick->setAnchor({0.5f, 1});
        stick->setPosition({target->size().width / 2 + 70, target->size().height + 150});
        stick->setRotation(-50);
        stick->run(action::sequence(action::rotateTo(kStrike, 22).eased(ease::cubicInOut()), action::fadeOut(0.1f),
                                    action::removeSelf()));
        target->addChild(std::move(stick), 3);
    }
    // The next drum may be struck while this stick is in the air, so number and coins travel with
    // the step instead of being looked up later.
    steps(target, "drum").wait(kStrike).then([this, number, coins] { open(number, coins); });
}

void LuckyDrumsPickBonus::open(int number, double coins) {
    showOpen(number, coins);
    slot().sounds().play(coins > 0 ? "bonus_pick" : "bonus_end");
    if (Node* target = drum(number)) {
        // The drum returns to the scale it had in the layout, which need not be 1.
        const float scale = target->scale().x;
        target->run(action::sequence(action::scaleTo(0.08f, scale * 1.16f),
                                     action::scaleTo(0.3f, scale).eased(ease::backOut())));
        if (coins > 0) bringToSum(*target, coins);
    }
    if (coins <= 0 || closed().empty()) showResult();
}

void LuckyDrumsPickBonus::bringToSum(const Node& from, double coins) {
    constexpr int kCoins = 9;
    constexpr float kFlight = 0.6f;
    ANIMATE::bezierForNewCoins(*this, toNodePos(this, &from), toNodePos(this, item("root.sum")), kCoins, kFlight,
                               {.scale = 0.6f});
    steps(this, "coins of a drum").wait(kFlight).then([this, coins] {
        auto& roll = ctorUIComponent<LabelNumRoll>(item("root.sum.label"));
        // Adds to the number the roll is heading for, not to the one on show, so coins that land
        // during a roll are not lost: rolling from 500 to 700, a find of 300 makes the new end
        // 1000.
        roll.nrStartRoll({}, roll.nrEndNum() + coins, 0.5);
    });
}

void LuckyDrumsPickBonus::showOpen(int number, double coins) {
    Node* target = drum(number);
    if (!target) return;
    // A hint may be running on this drum; stopped halfway it would leave the drum tilted, hence
    // the rotation back to 0.
    target->stopAction(kInvites);
    target->setRotation(0);
    if (auto* skin = target->item<Sprite>("skin")) skin->setImage(frame(coins > 0 ? "drum_open" : "drum_end"));
    // An empty find gets a wobble and no amount.
    if (coins <= 0) return target->run(action::sequence(action::wait(0.4f), action::repeat(wobble(), 5)));
    Label* amount = target->addChild(Label::bitmap("slot/fonts/win_fnt.fnt", FONTS::formatByCount4(coins, 5, true)), 2);
    amount->setPosition({target->size().width / 2, target->size().height * 0.42f});
    shrinkLabel(amount, kPickAmountWidth, 1.05f);
}

void LuckyDrumsPickBonus::save() const {
    // The record is a copy of the host's data without the server's part and with the current list
    // of drums. The end is marked as soon as no pick is left, before the result is shown.
    Value record = host.data;
    record.erase("core_data");
    Value opened = Value::list();
    for (const int number : _opened) opened.push(number);
    record.set("opened", std::move(opened));
    if (!_picks) record.set("end_game", true);
    slotRecords().saveBonus(host.themeCtl().getThemeId(), record);
}

// ---- Who waits long gets a hint; in auto spin the drums then open by themselves -------------------------------------

void LuckyDrumsPickBonus::awaitPick() {
    // One wait at a time: the old one is stopped before a new one runs, or hints would pile up
    // with each strike.
    stopAction(kAwaits);
    if (!_picks) return;
    const double patience = _opensByItself ? kAutoPick : kPatience;
    run(action::sequence(action::wait(static_cast<float>(patience)), action::call([this] { help(); })), kAwaits);
}

void LuckyDrumsPickBonus::help() {
    const std::vector<int> drums = closed();
    // The list has at least one drum here, because the wait runs only while picks are open and the
    // last drum closes them.
    const int number = drums[static_cast<size_t>(app().random().whole(0, std::ssize(drums) - 1))];
    // Asked anew each time the wait runs out. So in auto spin the first drum opens after 6 seconds
    // and the following ones after 0.9 each, until auto spin stops or the player touches a drum.
    _opensByItself = host.themeCtl().spinButton().isAutoSpin();
    if (_opensByItself) return strike(number);
    if (Node* inviting = drum(number)) {
        inviting->run(action::sequence(action::repeat(wobble(), 3), action::wait(0.5f), action::repeat(wobble(), 3)),
                      kInvites);
    }
    awaitPick();
}

// ---- The end -------------------------------------------------------------------------------------------------------

void LuckyDrumsPickBonus::showResult() {
    if (Node* title = item("root.label_title")) title->run(action::fadeOut(0.3f));
    // The drums left over are darkened and stay shut; what the player found keeps its color.
    for (const int number : closed()) drum(number)->run(action::tintTo(0.4f, kPickShade));
    steps(this, "lucky drums")
        .wait(kEnd)
        .until([this](Once<> closed) { showBonusWin(_win, std::move(closed)); }, "result")
        .then([this] { leave(); });
}

/// The server closes the game now; the meter counts its coins when the machine is back.
void LuckyDrumsPickBonus::leave() {
    host.themeCtl().commands().collectCoins(1);
    drawCurtain(slot(),
                {this,
                 [this] {
                     // Clears the stage behind the closed curtain. The curtain hangs on the slot,
                     // not on this node, so it survives and can open.
                     removeAllChildren();
                     slot().sounds().dealMusic_ExitBonusGame();
                 }},
                {this, [this] {
                     // The win rolls up when the curtain has gone, and the bonus ends only after
                     // that.
                     host.themeCtl().wins().startRollup(_win, {this, [this] { end(); }});
                 }});
}

}
