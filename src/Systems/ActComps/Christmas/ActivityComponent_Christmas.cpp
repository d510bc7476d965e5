/*
 * Keeps the records of the countdown, the delivery and the mission, and sends their requests and
 * handles the replies. load ties each reply to its handler; setData spreads a record over these
 * parts and the tree, while spins and coin collects are searched for the mission only. Pages read
 * the stored records and are refilled by events, so a record has to be stored before its event is
 * pushed. A mission that reaches its target sends its own collect, and the reply may bring the
 * next mission.
 */
#include "src/Systems/ActComps/Christmas/ActivityComponent_Christmas.h"

#include "src/Common/GameScene.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Requests.h"
#include "src/Systems/ActComps/ActivityComponents.h"

namespace ravo {

namespace {

constexpr std::string_view kSignCountDown = "collect_christmas_countdown_sign";
// The spelling is part of the request's name, so it cannot be corrected on this side alone.
constexpr std::string_view kCollectDelivery = "collect_christmas_delievry";
constexpr char kCollectMission[] = "collect_christmas_task";
constexpr std::string_view kMissionTipShown = "christmas_mission_80";
constexpr double kMissionTipShare = 0.8;

}

ActivityComponent& components::Christmas() { return activity<ActivityComponent_Christmas>(); }

void ActivityComponent_Christmas::load() {
    route(kSignCountDown, &ActivityComponent_Christmas::onCollectChristmasCountDownReward);
    route(kCollectDelivery, &ActivityComponent_Christmas::onCollectChristmasDelievry);
    route(kCollectMission, &ActivityComponent_Christmas::onCollectChristmasTask);
    activities::addEnterHandler(kCollectMission, [this](const Value&, Once<> next) {
        // Lobby entry goes on only once the answer is there. The answer is not looked at here,
        // since the route above handles the prize.
        sendRequest(kCollectMission, {}, {.resend = true}, {this, [next = std::move(next)](const Answer&) { next(); }});
    });
    // The data hook does not hear a purchase.
    addRoute("collect_store", [this](const Value& data) { setChristmasDeliveryData(data["christmas_delivery"]); });
    tree.load();
    loadChristmasScreens();
}

void ActivityComponent_Christmas::reset() {
    _state = {};
    tree.reset();
}

void ActivityComponent_Christmas::setData(const Value& data, std::string_view) {
    setChristmasDeliveryData(data["christmas_delivery"]);
    takeMission(data);
    setChristmasCountDownData(data["christmas_countdown_sign_info"]);
    if (const Value& status = data["christmas_tree_status"]) tree.updateActivity60037Data(status);
}

// Only the tree listens to a sync, and through another method than the one setData uses.
void ActivityComponent_Christmas::onStatusSync(const Value& data) {
    if (const Value& status = data["christmas_tree_status"]) tree.takeSyncedStatus(status);
}

void ActivityComponent_Christmas::showChristmasMain() const {
    if (activities::canPlay("christmas_jolly")) activities::openPopup("christmas_jolly_popup", true);
}

// ---- The countdown ----

bool ActivityComponent_Christmas::canPopupChristmasCountDown() const {
    const Value& record = _state.christmasCountDownData;
    // index is today's place in sign_record, counted from 0: index 2 with [1, 1, 0] can be signed,
    // index 1 cannot. A record without an index offers no sign-in.
    return record.has("index") && record["sign_record"][record["index"].asInt(-1)] == 0;
}

void ActivityComponent_Christmas::collectChristmasCountDownReward(Node* button) {
    // Kept until the reply, when flySignMoney needs the place from which the money starts.
    _signButton = button;
    sendRequest(kSignCountDown, {}, {.resend = true, .modal = true});
}

void ActivityComponent_Christmas::onCollectChristmasCountDownReward(const Value& data) {
    const auto tellSigned = [] {
        activities::pushEvent(EVENTNAMES::CHRISTMAS_COUNTDOWN::SIGN_SUCCESS);
        activities::pushEvent(EVENTNAMES::CHRISTMAS_COUNTDOWN::COLLECT_REWARD_END);
    };
    // Stored first, because SIGN_SUCCESS refills the countdown popup from this record.
    setChristmasCountDownData(data["christmas_countdown_sign_info"]);
    const Value& reward = data["reward"];
    // A single chips or coins field is enough for the flying path. Other rewards get the usual
    // display, and the two events wait until it ends; without a reward they are pushed at once.
    if (reward && !reward.has("chips") && !reward.has("coins"))
        return collectCommonReward(reward, {.update_chips = true}, tellSigned);
    if (reward) flySignMoney(reward);
    tellSigned();
}

/// Money needs no popup: it flies from the button into the header.
void ActivityComponent_Christmas::flySignMoney(const Value& reward) const {
    BookedPrize(reward, {.update_chips = true}).flyFrom(_signButton.get());
}

// ---- The delivery ----

void ActivityComponent_Christmas::sendCollectChristmasDelievry() { activities::send(kCollectDelivery, {}); }

void ActivityComponent_Christmas::onCollectChristmasDelievry(const Value& data) {
    // A reply without a number leaves the stored count as it was.
    if (data["count"].isNumber()) updateChristmasDeliveryCount(data["count"].asInt());
    if (const Value& prize = data["christmas_delievry"]) collectCommonReward(prize, {.update_chips = true});
}

// ---- The mission ----

void ActivityComponent_Christmas::takeMission(const Value& data) {
    if (const Value& status = data["christmas_task_status"]) setChristmasMissionData(status);
}

void ActivityComponent_Christmas::setChristmasMissionData(const Value& data, bool isNew) {
    const Value task = data.has("task_info") ? data["task_info"] : Value::list();
    _state.christmas_mission_task_info = task;
    // A mission that follows a collect is announced and not tested for completion, so a collect's
    // reply cannot set off another collect from here.
    if (isNew) return activities::pushEvent(EVENTNAMES::ChristmasMission::SHOW_TIP, true);

    activities::pushEvent(EVENTNAMES::ChristmasMission::RELOAD_DATA);
    const double progress = task[1].asNumber();
    // For a target of 50 the tip comes from 40 on and the collect at 50. The fallback of 1 keeps
    // an empty task, with no progress, from counting as complete.
    const double target = task[2].asNumber(1);
    if (progress >= target) {
        sendCollectChristmasTask();
    } else if (progress >= kMissionTipShare * target && libMM::getIntegerForKey(kMissionTipShown) == 0) {
        // Limits the tip to once a mission: each further spin past the share finds the 1, until
        // onCollectChristmasTask sets it back.
        libMM::setIntegerForKey(kMissionTipShown, 1);
        activities::pushEvent(EVENTNAMES::ChristmasMission::SHOW_TIP);
    }
}

void ActivityComponent_Christmas::sendCollectChristmasTask() {
    // The answer shows the prize at once, and would do so over the loading screen.
    isLoginScene() ? activities::addEnterHandleData(kCollectMission) : activities::send(kCollectMission);
}

void ActivityComponent_Christmas::onCollectChristmasTask(const Value& data) {
    // Kept after the collect because the mission page shows its prize_info as the previous
    // mission.
    _state.christmas_task_prize = data ? data : Value::map();
    if (const Value& prize = data["prize_info"])
        collectCommonReward(prize, {.update_chips = true, .title = {"FESTIVAL.mission_complete"}});
    // Without a next mission the old task and the tip's mark both stay.
    if (!data.has("christmas_task_status")) return;
    libMM::setIntegerForKey(kMissionTipShown, 0);
    setChristmasMissionData(data["christmas_task_status"], true);
}

void ActivityComponent_Christmas::showChristmasMission() const {
    if (activities::canPlay("christmas_mission")) activities::openPopup("christmas_mission_popup", true);
}

}
