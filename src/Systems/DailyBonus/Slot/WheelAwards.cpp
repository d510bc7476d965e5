/*
 * Computes the amounts on the daily slot's paytable and jackpot meters and raises them as
 * multiplier nodes pop up and fly over. _factors holds the full factors of the free spin, _arrived
 * those already counted; a landing pop brings in one more, and updateWheelAwards() recalculates
 * everything from _arrived and _deluxe. build() has to run first, and dress() before the pops of a
 * machine, as it picks the logo and clears the dimming. A queue feeds popNext(), which calls the
 * caller's function once the queue is empty.
 */
#include "src/Systems/DailyBonus/Slot/WheelAwards.h"

#include "engine/scene/Action.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/Jackpot/JackpotMeter.h"
#include "src/Controllers/Lobby/ActivityMarks.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/Hosts/Vip/VipTables.h"
#include "src/Model/User.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"
#include "src/UI/LittleGame.h"
#include "src/UI/UIComponent/Attach.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

#include <cmath>

namespace ravo {

namespace {

using dailySlotRules::Factors;

// Ties a node to its factor through a member pointer, so the same table can read from _factors and
// from _arrived.
struct ExtraFactor {
    const char* node;
    double Factors::*factor;
};
/// In the order of their pops.
constexpr ExtraFactor kExtraFactors[] = {{"root.slot_blast_node", &Factors::slotBlast},
                                         {"root.lounge_node", &Factors::lounge},
                                         {"root.weekend_tour", &Factors::weekendTour},
                                         {"root.vip", &Factors::vip}};

struct WheelMeter {
    const char* label;
    float maxWidth, baseScale;
};
constexpr WheelMeter kWheelMeters[] = {{"root.jackpot_node.label_jackpot", 250, 100},
                                       {"root.close_node.label_coins", 500, 0.7f}};

constexpr float kMachineBright = 255, kMachineDim = 95;
constexpr int kMachineFade = 1;  // an action's tag

std::string rowLabelPath(int row) { return "root.paytable_node.coin_node.label_" + std::to_string(row); }

// Appends to a list that is made on first use, so repeated updates leave a history; build() starts
// the log afresh.
void logAward(const char* list, Value entry) {
    Value& log = dailySlot().tempLog;
    if (!log[list]) log.set(list, Value::list());
    log.edit(list).push(std::move(entry));
}

}

void WheelAwards::build() {
    constexpr int kLowLevel = 10;
    constexpr double kLowLevelShare = 0.2;
    dailySlot().tempLog = Value::map();
    dailySlot().refreshJackpot();
    // Up to and including level 10 the meters get a share of 0.2; from level 11 they are
    // configured without one.
    configMeters(User::getInstance().level <= kLowLevel ? std::optional(kLowLevelShare) : std::nullopt);
    setLabelLanguageStringWithTTF(&_view.at("root.paytable_node.item.icon13.label"), {"COMMON_BUTTON.soc_any_3"});
    for (const ExtraFactor& extra : kExtraFactors)
        addAnimationSimple(&_view.at(extra.node + std::string(".spine_light")), "wheel/spines/light/spine",
                           {.isLoop = true});
}

void WheelAwards::buildMultipliers() {
    for (const auto& [node, factor] : kExtraFactors) {
        const std::string path = node;
        _view.at<Label>(path + ".label_mul").setText(dailySlotRules::percentText(_factors.*factor));
        Node& words = _view.at(path + ".label_mroe_coins");
        if (_factors.*factor >= 2) words.setPosition({144, words.position().y});
    }
    const int vipLevel = VipDetailControl::getInstance().getStatusBoostLevel();
    for (int level = 1; level <= kMaxVipLevel; ++level) {
        _view.at(fmt::format("root.vip.icon.icon{}", level)).setVisible(level == vipLevel);
        _view.at(fmt::format("root.vip.name.name{}", level)).setVisible(level == vipLevel);
    }
    if (Node& vip = _view.at("root.vip"); !vip.item("activity_mark"))
        addActivityMark(
            &vip,
            {.place = "daily_bonus", .parts = {"vip"}, .says = ActivityMark::Says::Title, .position = {-180, -60}});
    Label& multiplier = _view.at<Label>("root.spin_mul_node.label_mul");
    multiplier.setText("X" + Value(_factors.spin).asText());
    libUI::adaptForTwoElement(&multiplier, &_view.at("root.spin_mul_node.spCoins"),
                              {.maxWidth = 220, .gap = 8, .ownScales = true});
}

void WheelAwards::configMeters(std::optional<double> betMul) {
    for (const WheelMeter& each : kWheelMeters) {
        Node& label = _view.at(each.label);
        auto& meter = ctorUIComponent<JackpotMeter>(&label);
        meter.maxWidth = each.maxWidth;
        meter.baseScale = each.baseScale;
        JackpotControl::getInstance().configJackpotUI(dailySlotRules::kJackpotTheme, "grand", betMul, &label);
    }
}

// Resetting slot_node_is_gray lets the next pop dim the machine again, and dropping _deluxe keeps
// an earlier multiplier out of the new values.
void WheelAwards::dress(bool isDeluxe) {
    _isDeluxe = isDeluxe;
    _deluxe.reset();
    slot_node_is_gray = false;
    _view.at("root.paytable_node.item.icon13.normal_icon").setVisible(!isDeluxe);
    _view.at("root.paytable_node.item.icon13.deluxe_icon").setVisible(isDeluxe);
    for (int row = 1; row <= dailySlotRules::kRows; ++row)
        _view.at(rowLabelPath(row)).setColor(isDeluxe ? Color{255, 179, 179, 255} : Color{195, 219, 255, 255});
    _view.at("root.paytable_node.paytable_spine").removeAllChildren();
}

// ---- Values ----

double WheelAwards::extraFactors() const {
    double product = 1;
    for (const ExtraFactor& extra : kExtraFactors) product *= _arrived.*extra.factor;
    return product;
}

void WheelAwards::updateWheelAwards(bool animate) {
    constexpr double kWheelFactor = 1;
    const double extra = extraFactors() * _deluxe.value_or(1);
    // With level 2, spin 3, a vip factor of 1.5, the rest at 1 and no deluxe multiplier yet, extra
    // is 1.5 and total 9. A deluxe multiplier of 4 then makes them 6 and 36.
    const double total = _arrived.level * _arrived.spin * extra * _arrived.gameCenter;
    logAward("values1", Value::list({_arrived.level, _arrived.spin, kWheelFactor, extra, _arrived.gameCenter}));
    showRows(total);
    if (_isDeluxe) configMeters(std::nullopt);
    for (const WheelMeter& each : kWheelMeters) ctorUIComponent<JackpotMeter>(&_view.at(each.label)).updateMul(total);

    // The level and gameCenter factors alone do not set off the effects, since no pop brings them.
    if (!animate || (_arrived.spin <= 1 && extra <= 1)) return;
    addSpineAnimation(&_view.at("root.jackpot_node.jp_spine"), "wheel/spines/jackpot_change/spine");
    for (int row = 1; row <= dailySlotRules::kRows; ++row) {
        const Node& label = _view.at(rowLabelPath(row));
        addSpineAnimation(label.parent(), "wheel/spines/coin_change/spine", {.pos = label.position()});
    }
}

void WheelAwards::showRows(double total) {
    Value shown = Value::list();
    // Counts down, so payValues starts with row kRows and ends with row 1.
    for (int row = dailySlotRules::kRows; row >= 1; --row) {
        const double value = dailySlotRules::rowValue(dailySlot().daily_bonus_paytable(), row, total);
        _view.at<Label>(rowLabelPath(row)).setText(dailySlotRules::rowText(row, value));
        shown.push(value);
    }
    Value& log = dailySlot().tempLog;
    // Set, not appended: unlike values1, these keep the last total only. A total of 2.34567 is
    // logged as 2.3457 in total_mul.
    log.set("ori_total_mul", total);
    log.set("total_mul", fmt::format("{:.4f}", total));
    log.set("payValues", shown);
}

void WheelAwards::playPayTableAnimation(const dailySlotRules::SpinResult& result) {
    Node& holder = _view.at("root.paytable_node.paytable_spine");
    // Cleared before the early return, so a result without a highlight also removes the former
    // one.
    holder.removeAllChildren();
    const auto highlight = dailySlotRules::highlightOf(result);
    if (!highlight) return;
    const Node& anchor =
        _view.at(fmt::format("root.paytable_node.{}.bg_{}", _isDeluxe ? "bg_gold" : "bg_normal", highlight->anchor));
    addAnimationSimple(&holder, "wheel/spines/paytable/spine",
                       {.pos = toNodePos(&holder, &anchor),
                        .animateName = fmt::format("animation{}", highlight->animation),
                        .isLoop = true});
    if (!result.isJackpot) return;

    // The meter only guesses between two reports: it ends on what is paid.
    Label& label = _view.at<Label>(kWheelMeters[0].label);
    auto& meter = ctorUIComponent<JackpotMeter>(&label);
    // The meter is stopped before the text is set, so that rolling does not replace the paid
    // amount. The scale comes last, for the new text.
    meter.stopRoll();
    label.setText(meter.parserFunc(result.win));
    meter.updateJackpotScale();
}

// ---- Pops ----

void WheelAwards::enterNormal(std::function<void()> popsOver) {
    _factors = dailySlot().getFactors(false);
    buildMultipliers();
    // Level and gameCenter count from the start, as they have no pop; the others stay at their
    // defaults until they land.
    _arrived = {.level = _factors.level, .gameCenter = _factors.gameCenter};
    updateWheelAwards(false);
    // Factors of 1 or less get no pop. Spin is queued last and carries the flag that lights the
    // machine again.
    for (const auto& [node, factor] : kExtraFactors)
        if (_factors.*factor > 1) _pops.push_back({.node = node, .factor = factor});
    if (_factors.spin > 1)
        _pops.push_back({.node = "root.spin_mul_node", .factor = &Factors::spin, .normalPopLastOne = true});
    _popsOver = std::move(popsOver);
    _view.run(action::sequence(action::wait(0.5f), action::call([this] { popNext(); })));
}

void WheelAwards::enterDeluxe(std::function<void()> popOver) {
    // All factors of the deluxe spin count at once; only the deluxe multiplier is left to pop.
    _arrived = dailySlot().getFactors(true);
    logAward("values2", Value::list({extraFactors(), _arrived.spin}));
    updateWheelAwards(false);

    _view.at<Label>("root.deluxe_mul_node.label_mul").setText("X" + Value(dailySlot().getDeluxeWheelMul()).asText());
    _pops.push_back({.node = "root.deluxe_mul_node", .normalPopLastOne = true});
    _popsOver = std::move(popOver);
    _view.run(action::sequence(action::wait(1), action::call([this] { popNext(); })));
}

void WheelAwards::followDeluxeOffer() {
    const double multiplier = dailySlot().getDeluxeWheelMul();
    // Before its pop has landed the multiplier must not count. An equal one is skipped, so a mere
    // refresh of the buttons plays no effects.
    if (!_deluxe || *_deluxe == multiplier) return;
    _deluxe = multiplier;
    updateWheelAwards(true);
}

// Called to begin and again by each pop as it ends, so pops play one after another. On an empty
// queue the fade is stopped before white is set, since a running one would overwrite the colour.
void WheelAwards::popNext() {
    if (_pops.empty()) {
        _view.at("root.slot_node").stopAction(kMachineFade);
        _view.at("root.slot_node").setColor({255, 255, 255, 255});
        logo().setVisible(true);
        return _popsOver();
    }
    const Pop pop = _pops.front();
    _pops.pop_front();
    if (!std::exchange(slot_node_is_gray, true)) {
        logo().setVisible(false);
        fadeMachine(kMachineBright, kMachineDim);
    }
    popAndFlyMulNode(pop);
    // 35/30 s is about 1.17 s. With its 0.5 s fade the machine is bright at about 1.67 s, after
    // the pop lands at 1.5 s and before the next popNext() at about 1.83 s.
    if (pop.normalPopLastOne)
        _view.run(action::sequence(action::wait(35.f / 30), action::call([this] { brighten(); })));
}

void WheelAwards::popAndFlyMulNode(const Pop& pop) {
    constexpr Vec2 kOverReels{139, -41}, kOverPaytable{-449, -74};
    // Without a factor the pop stands for the deluxe multiplier, which is read at landing so that
    // it matches the offer of that moment.
    const auto arrive = [this, pop] {
        if (pop.factor)
            _arrived.*pop.factor = _factors.*pop.factor;
        else
            _deluxe = dailySlot().getDeluxeWheelMul();
        updateWheelAwards(true);
    };
    Node& node = _view.at(pop.node);
    node.setVisible(true);
    node.setScale(0);
    // Grows for 1 s and flies for 0.5 s, then is put back over the reels and hidden. Only then do
    // the values rise.
    node.run(action::sequence(
        action::scaleTo(1, 1.2f).eased(ease::out(2)),
        action::spawn(action::moveTo(0.5f, kOverPaytable), action::scaleTo(0.5f, 0.75f)).eased(ease::in(2)),
        action::place(kOverReels), action::hide(), action::call(arrive), action::wait(1.f / 3),
        action::call([this] { popNext(); })));
}

void WheelAwards::fadeMachine(float from, float to) {
    const auto fade = [from, to](Node& machine, float t) {
        const auto light = static_cast<uint8_t>(std::lerp(from, to, t));
        machine.setColor({light, light, light, 255});
    };
    _view.at("root.slot_node").run(action::tween(0.5f, fade), kMachineFade);
}

void WheelAwards::brighten() {
    fadeMachine(kMachineDim, kMachineBright);
    logo().run(action::sequence(action::wait(0.5f), action::show()));
}

Node& WheelAwards::logo() const {
    return _view.at(_isDeluxe ? "root.slot_node.bg_gold.logo_spine" : "root.slot_node.bg_normal.logo_spine");
}

}
