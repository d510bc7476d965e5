/*
 * Holds the state of several small offers and tasks tied to the games, and moves it between the
 * server, the popups and the lobby. setData hands the blocks of a message to the take methods,
 * which store them in _state and announce what changed. The popup pages are filled from that
 * state, their buttons send commands, and the replies return through the routes set up in load.
 * What has to wait for a purchase's reward, such as the power bar's callback and the coupon
 * popups, is noted first and run by afterCollectCommonReward.
 */
#include "src/Systems/ActComps/CActivityInB/ActivityComponent_CActivityInB.h"

#include "src/Common/Reports.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/Systems/ActivityB/PowerBarState.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr const char* kOlivia = "bingo_olivia_challenge";
// Names a stored flag: with another spelling, flags that are already set would no longer be found.
constexpr std::string_view kOliviaCollectTapped = "olivia_challenge_prize_collecct_click";
constexpr int kArcherTasks = 5, kStarterCoupons = 4, kOliviaTarget = 100;
constexpr int kMakeoverHalloweenId = 10414;

}

ActivityComponent& components::CActivityInB() { return activity<ActivityComponent_CActivityInB>(); }

void ActivityComponent_CActivityInB::load() {
    // The tower treasure comes as an event and not through setData.
    EventCenter::getInstance().registerEvent(EVENTNAMES::ACTIVITY_B::TOWER_TREASURE, "ActivityComponent_CActivityInB",
                                             [this](const Value& record) { takeTowerTreasure(record); });
    route("collect_archer_task", &ActivityComponent_CActivityInB::onSendCollectActivity17018);
    route("collect_bingo_task", &ActivityComponent_CActivityInB::onCollectOliviaChallengePrize);
    route("collect_free_endless_deal", &ActivityComponent_CActivityInB::onCollectFreeEndlessDeal);
    addRoute("mow_wheel_collect", [this](const Value& data) { mowWheel().onMowWheelCollect(data); });
    addRoute("mow_wheel_extra_collect", [this](const Value& data) { mowWheel().onMowWheelExtraCollect(data); });

    const auto shows = [this] {
        return activities::canPlay(kOlivia) && OliviaChallengeCanShow() && _state.olivia["collected"] == 0;
    };
    sideIcons().add({.activity = kOlivia,
                     .shows = shows,
                     .needsBuild = true,
                     .count = [this] { return isOliviaPrizeDue() ? 1 : 0; },
                     .events = {EVENTNAMES::BINGO::UPDATE_OLIVIA_ICON}});
    activities::addEnterHandler(kOlivia, [this](const Value&, Once<> next) {
        // Asked again here, because the entry was added at login and the state may have changed
        // since. When nothing is due, next has to run, or the lobby's queue would stop.
        if (!isOliviaPrizeDue()) return next();
        showCollectOliviaChallengePrizeDialog(std::move(next));
    });
    addPopups();
}

void ActivityComponent_CActivityInB::addPopups() {
    addPlainPopup({.key = "archer_spin_popup", .fill = [this](PlainPage& page) { fillArcherTasks(page); }});
    // Both keys share one filler, so the challenge and its collect popup show the same state.
    addPlainPopups(
        {"bingo_olivia_challenge_popup", "bingo_olivia_challenge_collect"},
        {.fill = [this](PlainPage& page) { fillOlivia(page); }, .pays = {{"collect_bingo_task", "reward_result"}}});
    loadChallengeDealPages();
}

void ActivityComponent_CActivityInB::setData(const Value& data, std::string_view from) {
    _state.mowWheel.take(data["mow_magic_wheel_info"]);
    takeOlivia(data["activity14020"], from);
    takeArcherTasks(data["activity17018"]);
    takeStarterPack(data["b_system_starter_pack"]);
    keepBlock(data["new_abtest"], _state.abTests);
    // This block is not kept in _state; the activity center holds it under the activity's id.
    activityCenter().setActivityDataById(kMakeoverHalloweenId, "data", data["halloween_challenge"]);
}

// Runs after any common reward, so the steps for a purchase depend on something noted earlier: a
// parked callback for the power bar, and lastActBoosterCoupon for the coupons.
void ActivityComponent_CActivityInB::afterCollectCommonReward() {
    if (_state.powerBarBought) {
        send_codeInfo(Splunk_Type::RECORD, Value::map({{"msg", "power_bar"}, {"action", "callback_successful"}}));
        _state.powerBarBought.run();
    }
    dealCouponAnim();
    activities::pushEvent(EVENTNAMES::BLAST::AFTER_BUY_BOOSTER,
                          Value::map({{"refreshChest", _state.refreshCollectFlag}}));
    activities::pushEvent(EVENTNAMES::ARCHER::SMALL_PAY_SUCCESS);
}

// ---- The archer's spin tasks ----

void ActivityComponent_CActivityInB::onBatchSpin(const Value&) {
    if (activities::canPlay("archer_spin")) activities::pushEvent(EVENTNAMES::ARCHER_SPIN::ON_BATCH_SPIN);
}

void ActivityComponent_CActivityInB::takeArcherTasks(const Value& record) {
    if (mergeBlock(record, _state.archer)) activities::pushEvent(EVENTNAMES::ARCHER_SPIN::SYNC);
}

// Counts the tasks that are full but not collected: progress 10 of 10 counts, 9 of 10 does not.
int ActivityComponent_CActivityInB::countArcherPrizes() const {
    const auto isDue = [](const Value& task) {
        return task["collected"] == 0 && task["progress"].asNumber() >= task["target"].asNumber();
    };
    return static_cast<int>(std::ranges::count_if(_state.archer["task_status"].items(), isDue));
}

// An empty or missing task list counts as finished, since no task is found open.
bool ActivityComponent_CActivityInB::isArcherSpinFinish() const {
    for (const Value& task : _state.archer["task_status"].items())
        if (task["collected"] == 0) return false;
    return true;
}

// Gives the number, from 1, of the first task that is not full, whether or not earlier ones are
// collected. With 5 of 5, 3 of 10 and 0 of 20 it is 2. When all are full it is the last number,
// for an empty list 0, and without a list nothing.
std::optional<int> ActivityComponent_CActivityInB::getArcherSpinCurrentTask() const {
    if (!_state.archer.has("task_status")) return {};
    int number = 0;
    for (const Value& task : _state.archer["task_status"].items()) {
        ++number;
        if (task["progress"].asNumber() < task["target"].asNumber()) break;
    }
    return number;
}

bool ActivityComponent_CActivityInB::canShowArcherSpin() const {
    // The package checked is the one of the archer's current season, as its name carries the
    // season's suffix.
    return _state.archer["abtest"] == 1 && activities::canPlay("archer_spin") &&
           activities::isInstalled("archer_spin" + challengeHub().getSeasonSuffixByBTag(ACTIVITY_B::ARCHER));
}

void ActivityComponent_CActivityInB::sendCollectActivity17018(int task) {
    // Tasks count from 1 here and from 0 on the server, so task 3 goes out as task_id 2. Numbers
    // outside 1 to 5 are dropped without a message.
    if (task >= 1 && task <= kArcherTasks) activities::send("collect_archer_task", Value::map({{"task_id", task - 1}}));
}

void ActivityComponent_CActivityInB::onSendCollectActivity17018(const Value& message) {
    // The tasks are stored before the reward is shown, so a page redrawn meanwhile already has the
    // new state.
    takeArcherTasks(message["activity17018"]);
    const Value& boosters = message["archer"]["boosters"];
    if (boosters) challengeHub().setBooster(ACTIVITY_B::ARCHER, boosters);
    // The booster's time is copied into the closure, because the callback may run after the
    // message is gone.
    collectCommonReward(message, {.update_chips = true}, [time = boosters[0]] {
        activities::pushEvent(EVENTNAMES::ARCHER_SPIN::COLLECT_BACK, Value::map({{"booster_time", time}}));
    });
}

void ActivityComponent_CActivityInB::fillArcherTasks(PlainPage& page) {
    page.text = {"PLAIN_POPUP.spin_to_fill"};
    int number = 0;
    for (const Value& task : _state.archer["task_status"].items()) {
        ++number;
        const PlainProgress progress{task["progress"].asNumber(), task["target"].asNumber()};
        // The number is captured by value, so that every button collects its own task and not the
        // last one of the loop.
        const auto collect = [this, number] { sendCollectActivity17018(number); };
        page.lines.push_back({.text = {"PLAIN_POPUP.spin_x_times", {task["target"].asInt()}},
                              .progress = progress,
                              .prize = task["prize"],
                              .button = plain::collect(collect).onlyIf(progress.value >= progress.target),
                              .done = task["collected"] != 0,
                              .lit = !isArcherSpinFinish() && number == getArcherSpinCurrentTask()});
    }
    if (page.hasAllDone()) page.finish();
}

// ---- The Olivia challenge ----

void ActivityComponent_CActivityInB::takeOlivia(const Value& record, std::string_view from) {
    if (!keepBlock(record, _state.olivia)) return;
    if (from != FROM::LOGIN) return activities::pushEvent(EVENTNAMES::BINGO::UPDATE_OLIVIA_ICON);
    if (libMM::getIntegerForKey(kOliviaCollectTapped) == 1 && isOliviaPrizeDue() && OliviaChallengeCanShow())
        activities::addEnterHandleData(kOlivia, true);
    else
        libMM::setIntegerForKey(kOliviaCollectTapped, 0);
}

// A task without a target needs 100: progress 99 is not due, 100 is. fillOlivia uses the same
// default, so the bar is full exactly when the target is met.
bool ActivityComponent_CActivityInB::isOliviaPrizeDue() const {
    const Value& task = _state.olivia["task"];
    return _state.olivia["collected"] == 0 && task["progress"].asNumber() >= task["target"].asNumber(kOliviaTarget);
}

bool ActivityComponent_CActivityInB::OliviaChallengeCanShow() const {
    const Value& chest = _state.olivia["task"]["chest_list"][0];
    return (chest.isMap() || chest.isList()) && challengeHub().isAvailable(ACTIVITY_B::BINGO);
}

void ActivityComponent_CActivityInB::sendCollectOliviaChallengePrize() {
    // The flag is set before sending, so that it remains if the reply never arrives; takeOlivia
    // looks at it on the next login.
    libMM::setIntegerForKey(kOliviaCollectTapped, 1);
    activities::send("collect_bingo_task");
}

void ActivityComponent_CActivityInB::showCollectOliviaChallengePrizeDialog(Once<> callback) {
    activities::openPopup("bingo_olivia_challenge_collect", true, Value::map({{"server_data", _state.olivia}}),
                          std::move(callback));
}

void ActivityComponent_CActivityInB::onCollectOliviaChallengePrize(const Value& data) {
    // The record is stored before the icon is told, because the icon's count and visibility are
    // read from it.
    keepBlocks(data, {{"activity14020", _state.olivia}, {"reward_result", _state.oliviaPrize}});
    activities::pushEvent(EVENTNAMES::BINGO::UPDATE_OLIVIA_ICON);
    sideIcons().refresh(kOlivia);
}

void ActivityComponent_CActivityInB::fillOlivia(PlainPage& page) {
    if (_state.olivia["collected"] == 1) return page.finish();
    const Value& task = _state.olivia["task"];
    page.text = {"PLAIN_POPUP.spin_to_fill"};
    page.progress = {task["progress"].asNumber(), task["target"].asNumber(kOliviaTarget), "PLAIN_POPUP.bar_spins"};
    page.prize = task["chest_list"][0];
    if (isOliviaPrizeDue()) page.buttons = {plain::collect([this] { sendCollectOliviaChallengePrize(); }).closing()};
}

// ---- The starter pack's coupons ----

void ActivityComponent_CActivityInB::takeStarterPack(const Value& pack) {
    // Read before keepBlock overwrites it.
    const int64_t before = _state.couponIndex.asInt();
    if (!keepBlock(pack["coupon_index"], _state.couponIndex)) return;
    if (before != 0 && before != _state.couponIndex.asInt()) {
        lastActBoosterCoupon = true;
        if (!hasActBoosterCouponRatio()) {
            LobbyThemeControl::getInstance().setLobbyViewRefreshTag("coupon_b");
            LobbyThemeControl::getInstance().refreshLobbyThemeView();
        }
    }
    const Value& coupons = pack["reward"]["coupon_list"];
    if (!coupons) return;
    // Emptied first, so that a step without a ratio does not keep an old one. The keys count from
    // 1: the first coupon of the list goes under 1, the fourth under 4.
    _state.couponRatios = Value::map();
    for (int step = 1; step <= kStarterCoupons; ++step)
        if (const Value& ratio = coupons[step - 1]["ratio"]) _state.couponRatios.set(step, ratio);
}

bool ActivityComponent_CActivityInB::hasActBoosterCouponRatio() const {
    // True for an index of 0 as well, before any pack has arrived.
    return _state.couponIndex.asInt() <= kStarterCoupons;
}

void ActivityComponent_CActivityInB::dealCouponAnim() {
    // The flag is cleared even when no coupon is left, so that it cannot open popups after a later
    // reward.
    if (!std::exchange(lastActBoosterCoupon, false) || !hasActBoosterCouponRatio()) return;
    for (const std::string name : {"archer_gift", "blast_pack", "coin_mania_gift"})
        if (activities::canPlay(name))
            activities::openPopup(name + "_popup", name == "blast_pack", Value::map({{"is_unlock", true}}));
}

// ---- The rest ----

/// The game may start after the lobby is built.
void ActivityComponent_CActivityInB::takeTowerTreasure(const Value& record) {
    const bool wasRunning = getTowerTreasureEnable();
    setTowerTreasure(record);
    // The lobby is rebuilt only when the game starts or stops, not for every record.
    if (getTowerTreasureEnable() != wasRunning) LobbyThemeControl::getInstance().refreshActivityView();
}

int64_t ActivityComponent_CActivityInB::getTowerTreasureLeftTime() const {
    // While the game is not enabled this is 0, even if a record with an end time is held.
    return getTowerTreasureEnable() ? _state.towerTreasure["activity_end_ts"].asInt() : 0;
}

// The callback runs after the reward is collected, not when the payment returns: the purchase
// parks it, and afterCollectCommonReward runs it. Without an offer nothing is bought, and the
// callback is dropped unrun.
void ActivityComponent_CActivityInB::buyPowerBarPurchase(Once<> callback) {
    const SharedCallback bought(std::move(callback));
    const std::optional<PowerBarOffer> offer = challengeHub().powerBar().getPowerBarStoreInfo();
    if (!offer) return;
    // Parked only once it is paid, so that no other purchase runs it.
    const auto park = [this, bought] { _state.powerBarBought.park([bought]() mutable { bought(); }); };
    PurchaseControl::getInstance().buy(
        {.storeId = offer->id, .buy_no_dialog_callback = park, .buyTag = TAG_BUY_POWER_BAR});
}

void ActivityComponent_CActivityInB::onCollectFreeEndlessDeal(const Value& data) {
    // The status is updated before the reward is shown, so that the NEXT event finds the deal
    // already moved on.
    if (const Value& status = data["endless_deal_status"]) StoreControl::getInstance().updateEndlessDeal(status);
    collectCommonReward(data, {.update_chips = true}, [] { activities::pushEvent(EVENTNAMES::ENDLESS_DEAL::NEXT); });
}

}
