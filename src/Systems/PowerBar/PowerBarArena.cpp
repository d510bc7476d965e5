/*
 * Draws the game and keeps none of its rules: the owner passes in ticks, totals and time, and gets
 * back the ready tap and the attack taps through callbacks. The rules come first, then the
 * count-in, then the taps, with showAttack called for ticks that had taps. Attacks last longer
 * than the gap between ticks, so two hold flags keep the slime and the weapon from starting over
 * each time. Skeletons may fail to load, so the hero and the slime are checked before they are
 * played.
 */
#include "src/Systems/PowerBar/PowerBarArena.h"

#include "engine/App.h"
#include "engine/base/Clock.h"
#include "src/Systems/PowerBar/PowerBarEffects.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

namespace {
constexpr float kRunningTotalWidth = 240;
constexpr float kHoldSeconds = 1.3f;
}

PowerBarArena::PowerBarArena(Node& root) : _root(root) {
    _hero = crazyClick::addSpine(at("bg_node.spine_hero"), "hero", {.animateName = "animation1", .isRetain = true});
    const auto lightUp = [this](const Touch& touch) {
        Node& holder = at("spine_click");
        crazyClick::addSpine(holder, "click_light", {.pos = holder.localPoint(touch.at)});
    };
    // The listener lets touches through, so the same tap lights up under the finger and still
    // reaches the button btn_cannon.
    addTouchListener(at("btn_listen_touch"),
                     {.began = [](const Touch&) { return true; }, .ended = lightUp, .swallow = false});
    resetTotals();
}

Node& PowerBarArena::at(std::string_view path) const { return nodeAt(_root, path); }

void PowerBarArena::changeImgStatus(bool is_normal) {
    for (const std::string part :
         {"bg_img_node.bg_", "time_node.time_bg_", "time_node.label_countdown_", "coin_node.label_node.label_bg_"}) {
        at(part + "normal").setVisible(is_normal);
        at(part + "deluxe").setVisible(!is_normal);
    }
    Node& holder = at("coin_node.spine_slime");
    // Pending hits must not play on a slime that is about to be removed.
    holder.stopActions();
    holder.removeAllChildren();
    _slime = crazyClick::addSpine(holder, is_normal ? "slime" : "slime_king",
                                  {.animateName = "animation1", .isRetain = true, .isLoop = true});
    // Stopping the holder's actions also stops the one that would have released _slimeHold. Left
    // set, it would keep the new slime from reacting.
    _slimeHold = false;
    _weaponHold = false;
}

// Both labels are written, though one is hidden, so changeImgStatus can swap them without a stale
// time.
void PowerBarArena::showClock(double secondsLeft) const {
    for (const char* path : {"time_node.label_countdown_normal", "time_node.label_countdown_deluxe"})
        nodeAt<Label>(_root, path).setText(fmt::format("{:.2f}s", secondsLeft));
}

void PowerBarArena::resetTotals() {
    _coinsShown = 0;
    for (const char* path : {"coin_node.label_node.label_coins", "coin_node.label_node.label_chips"})
        crazyClick::showTotal(nodeAt<Label>(_root, path), 0, kRunningTotalWidth);
}

void PowerBarArena::rollTotals(double coins, double chips) {
    // The new value is stored in any case, and the labels roll only if it is higher than the last.
    // Chips alone do not start a roll; in PowerBarGame they grow only in a tick that adds coins.
    if (std::exchange(_coinsShown, coins) >= coins) return;
    const Node& totals = at("coin_node.label_node");
    crazyClick::rollTotal(nodeAt<Label>(totals, "label_coins"), coins, 0.25f, kRunningTotalWidth);
    crazyClick::rollTotal(nodeAt<Label>(totals, "label_chips"), chips, 0.25f, kRunningTotalWidth);
}

// ---- Before the game ----

void PowerBarArena::showRules(std::function<void()> onReady) {
    const auto explain = [this] { crazyClick::playLanguagePair(at("bg_node.spine_rule"), "rule", true); };
    const auto invite = [this] {
        at("bg_node.btn_ready").setVisible(true);
        if (!_hero) return;
        _hero->play("animation2", true);
        crazyClick::addSpine(*_hero, "click_guide", {.pos = {-170, -30}, .isRetain = true, .isLoop = true});
    };
    // The rules appear after 0.5 s and the ready button after 1.5 s, so the player sees the rules
    // before they can be dismissed.
    at("bg_node").run(action::sequence(crazyClick::after(0.5f, explain), crazyClick::after(1, invite)));
    addTouchEvent(&at("bg_node.btn_ready"), [this, onReady = std::move(onReady)] {
        hideRules();
        onReady();
    });
}

void PowerBarArena::hideRules() {
    at("bg_node.btn_ready").setVisible(false);
    crazyClick::shrinkAway(at("bg_node.spine_rule"));
    if (!_hero) return;
    _hero->play("animation1");
    // The guide hangs on the hero and is found by the name addSpine gave it, which is its folder.
    libUI::removeNode(_hero->childByName("click_guide"));
}

void PowerBarArena::dimForCountIn() const { crazyClick::dim(at("bg_node.bg_mask")); }

void PowerBarArena::countIn(std::function<void()> then) const {
    using crazyClick::after;
    Node& words = at("bg_node.spine_ready");
    // Words from an earlier count-in would show for 0.2 s otherwise, until playLanguagePair
    // replaces them.
    words.removeAllChildren();
    words.setVisible(true);
    // The mask starts to fade at 4.37 s and takes as long as the last wait, so `then` runs just as
    // the scene is clear.
    words.run(action::sequence(after(0.1f, [] { crazyClick::playSound("ready"); }),
                               after(0.1f, [&words] { crazyClick::playLanguagePair(words, "ready"); }),
                               after(125.f / 30, [this] { crazyClick::undim(at("bg_node.bg_mask"), 10.f / 30); }),
                               after(10.f / 30, std::move(then)), action::hide()));
}

// ---- The game ----

void PowerBarArena::startTaps(std::function<void()> onTap) {
    at("btn_listen_touch").setVisible(true);
    Button& area = nodeAt<Button>(_root, "bg_node.btn_cannon");
    area.setVisible(true);
    area.setOnTap([this, onTap = std::move(onTap)] {
        // _hasAttacked is not reset between games, so this extra attack comes once for each arena.
        // Later taps are answered by showAttack at the next tick.
        if (!std::exchange(_hasAttacked, true)) showFirstAttack();
        onTap();
    });
}

void PowerBarArena::endTaps() const {
    at("btn_listen_touch").setVisible(false);
    at("bg_node.btn_cannon").setVisible(false);
}

/// The very first tap is answered at once, not by the next tick only.
void PowerBarArena::showFirstAttack() {
    flyAttack(false);
    lightWeapon();
    at("coin_node.spine_slime")
        .run(action::sequence(crazyClick::after(0.3f, [] { crazyClick::playSound("mini_hit"); }),
                              crazyClick::after(0.2f, [this] { hitSlime(); })));
}

// The sound comes at 0.3 s, the hit at 0.5 s and the release at 1.3 s. An attack that starts half
// a second after the first would sound at 0.8 s and hit at 1.0 s; it finds the slime held and
// still flies, but without either.
void PowerBarArena::showAttack(bool critical) {
    using crazyClick::after;
    flyAttack(critical);
    const auto sound = [this, critical] {
        if (!_slimeHold) crazyClick::playSound(critical ? "mini_flycritical" : "mini_hit");
    };
    const auto hit = [this] {
        if (!std::exchange(_slimeHold, true)) hitSlime();
    };
    at("coin_node.spine_slime")
        .run(action::sequence(after(0.3f, sound), after(0.2f, hit),
                              after(kHoldSeconds - 0.5f, [this] { _slimeHold = false; })));

    if (!std::exchange(_weaponHold, true)) {
        lightWeapon();
        crazyClick::playSound("mini_staff");
    }
    // The weapon is held from the start of the attack, the slime only from the hit, so each needs
    // its own release.
    at("bg_node.spine_hero").run(after(kHoldSeconds, [this] { _weaponHold = false; }));
}

void PowerBarArena::flyAttack(bool critical) const {
    const std::string clip = "animation" + std::to_string(app().random().whole(1, 4));
    crazyClick::addSpine(at("spine_fly"), critical ? "fly_attack_critical" : "fly_attack", {.animateName = clip});
    crazyClick::playSound(critical ? "mini_flycritical" : "mini_fly");
}

// The skeleton is retained and played again, so repeated attacks don't pile up lights on the hero.
void PowerBarArena::lightWeapon() {
    if (_weaponLight)
        _weaponLight->play("animation");
    else
        _weaponLight = crazyClick::addSpine(at("bg_node.spine_hero"), "weapon_light", {.isRetain = true});
}

void PowerBarArena::hitSlime() const {
    if (!_slime) return;
    _slime->play("animation2");
    // The hit clip plays once; the looping idle clip is queued or the slime would stop on its last
    // frame.
    _slime->queue("animation1", true);
}

}
