/*
 * Runs one paid check-in on the record the server last sent; days, prizes and times are all read
 * from it and nothing is counted locally. A collect is sent as a command, and its reply brings a
 * new record, the reward and the event that refreshes or closes the popups. Going to the
 * background turns the record into local reminders. The popups' callbacks hold `this`, so the
 * object must outlive them.
 */
#include "src/Systems/ActComps/HourPromotion/CheckIn.h"

#include "src/Common/Native.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr int64_t kSecondsADay = 86400;
constexpr int64_t kReminderTimes[] = {36000, 72000};  // into the day after the last collect
constexpr int kFirstBuildWithRichReminders = 174;

void remindOfCheckIn(const std::string& title, int64_t delay) {
    const std::string text = "You haven't collected your daily treat yet!";
    if (!isCompatible(kFirstBuildWithRichReminders)) return addNotification(title, text, static_cast<double>(delay));
    addLocalNotification(Value::map({{"id", 1},
                                     {"title", title},
                                     {"content", text},
                                     {"preview_image_url", ""},
                                     {"image_url", ""},
                                     {"user_title", ""},
                                     {"user_content", ""}}),
                         static_cast<double>(delay));
}

}

// ---- The record ----

void CheckIn::keep(const Value& record) {
    // Nothing is armed unless keepBlock has accepted the record.
    if (!keepBlock(record, _record)) return;
    EventCenter::getInstance().registerEvent(EVENTNAMES::SYSTEM::ENTER_BACKGROUND, "FourHoursToCheckInDialog",
                                             [this] { addReminders(); });
}

void CheckIn::clearEgg() {
    // Changes the local copy only, so that the egg vanishes before the next record comes.
    if (_record) _record.set("bonus_coins", 0);
}

std::string CheckIn::activityName() const { return activityCenter().getActivityName(activityId()); }
int64_t CheckIn::prizeGetTime() const { return activities::leftUntil(std::max<int64_t>(prizeGiftTs(), 0)); }

int64_t CheckIn::endTime() const {
    // A paid end takes precedence over the schedule, which is how a bought check-in can run on
    // after the event is over.
    if (const int64_t paidUntil = _record["active_end_ts"].asInt(); paidUntil > 0) return paidUntil;
    return activityCenter().getActivityLeftTimeWebConfig(activityName());
}

int64_t CheckIn::leftTime() const { return activities::leftUntil(endTime()); }

bool CheckIn::isOffered() const { return canPlay(_kind.activity) && !(isAllCollected() && isPrizeReady()); }

bool CheckIn::canAddToEvents(int activity_type) const {
    // After the seventh prize the card stays until the next server day, while prizeGetTime() has
    // not fallen below 0.
    return isActive() && activityId() == activity_type && canPlay(activityCenter().getActivityName(activity_type)) &&
           (!isAllCollected() || prizeGetTime() >= 0);
}

bool CheckIn::canAddToLobby(int activity_type) const {
    // True only once the schedule has run out and the paid period alone keeps the check-in alive.
    return canAddToEvents(activity_type) && activityCenter().getActivityLeftTimeWebConfig(activityName()) < 0;
}

// ---- Collecting ----

void CheckIn::sendCollect() const { activities::send(_kind.command); }

void CheckIn::onCollect(const Value& reply) {
    if (!reply.has(_kind.recordKey)) return;
    // The new record goes in before the event is pushed, so that a page refreshed by it shows the
    // next prize index.
    keep(reply[_kind.recordKey]);
    if (const Value& prize = reply["prize_result"])
        collectCommonReward(prize, {.update_chips = true}, [this] { activities::pushEvent(_kind.collectedEvent); });
}

void CheckIn::addReminders() const {
    if (prizeGiftTs() == 0 || !canPlay(activityName())) return;
    for (const int64_t time : kReminderTimes) {
        int64_t delay = prizeGiftTs() + time - serverSeconds();
        // A time already past moves to the next day. With today_ts 1000000 and the server at
        // 1050000, the first reminder gives -14000 and becomes 72400, while the second stays at
        // 22000.
        if (delay <= 0) delay += kSecondsADay;
        // No reminder may fall after the end of the check-in, when there is nothing left to
        // collect.
        if (delay < leftTime()) remindOfCheckIn(std::string(_kind.reminderTitle), delay);
    }
}

// ---- Popups ----

void CheckIn::load() {
    const std::string name(_kind.activity), collected(_kind.collectedEvent);
    const auto timeLeft = [this] { return leftTime(); };
    // Both keys show the same week page. It refreshes on a collect, whereas the prize popup below
    // closes on it.
    addPlainPopups({name + "_popup", name + "_levelup"},
                   {.fill = [this](PlainPage& page) { fillWeek(page); },
                    .refreshOn = {collected, std::string(EVENTNAMES::FOUR_HOURS_PROMOTION::COLLECT_BONUS)},
                    .timeLeft = timeLeft});
    addPlainPopup({.key = name + "_prize",
                   .fill = [this](PlainPage& page) { fillDaysPrize(page); },
                   .closeOn = {collected},
                   .timeLeft = timeLeft,
                   .outlasts = true});
}

void CheckIn::showDaysPrize(Once<> callback) const {
    // Calling back here keeps the chain of entry popups moving.
    if (!owesPrize()) return callback();
    activities::openPopup(std::string(_kind.activity) + "_prize", true, {}, std::move(callback));
}

void CheckIn::fillWeek(PlainPage& page) const {
    int day = 0;
    for (const Value& prize : prizeList().items()) {
        // The index counts from 0 and the label from 1: with prize_index 2, days 1 and 2 are done
        // and day 3 is lit if its prize is owed.
        page.choices.push_back({.text = {"PLAIN_POPUP.day_x", {day + 1}},
                                .prize = prize,
                                .done = day < prizeIndex(),
                                .lit = day == prizeIndex() && owesPrize()});
        ++day;
    }
    if (hasEgg() && _kind.collectEgg)
        page.choices.push_back({.text = {"STORE_DEALS.bonus_egg"}, .tap = _kind.collectEgg, .lit = true});

    // The order matters: isAllCollected() looks only at the index, so an inactive check-in must be
    // caught first to get the offer.
    if (!isActive()) {
        page.text = {"STORE_DEALS.check_in_tip"};
        page.buttons = {plain::buy(_kind.offer(), {.stays = true})};
    } else if (owesPrize()) {
        page.buttons = {plain::collect([this] { sendCollect(); })};
    } else if (isAllCollected()) {
        page.text = {"STORE_DEALS.all_taken"};
    } else {
        // The last day is when the period ends no later than a second after the next prize would
        // come: 5000 seconds left with the prize due in 5000 is the last day, 91400 left is not.
        const bool isLastDay = leftTime() <= prizeGetTime() + 1;
        page.text = {isLastDay ? "PLAIN_POPUP.last_day" : "PLAIN_POPUP.come_back_tomorrow"};
    }
}

/// It stays below the prize's display, so that the other check-in's popup comes after that.
void CheckIn::fillDaysPrize(PlainPage& page) const {
    // A collect moves the index on, so one is taken off to stay on the same day: index 2 owed
    // shows day 3, and index 3 after the collect still shows day 3.
    const int day = owesPrize() ? prizeIndex() : prizeIndex() - 1;
    page.closed = !isActive();
    page.headline = {"PLAIN_POPUP.day_x", {day + 1}};
    page.prize = prizeList()[day];
    if (owesPrize()) page.buttons = {plain::collect([this] { sendCollect(); })};
}

}
