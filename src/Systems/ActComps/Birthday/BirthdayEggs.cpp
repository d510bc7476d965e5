/*
 * Runs two egg collections: the treasure eggs, which unlock over time, and the pinata week, whose
 * eggs lead up to a pinata. The treasure keeps its own record, while the week's lives in the
 * activity center, where the cake's page looks it up too. In both, a tap sends a command, the
 * routed reply stores the new record first, then the reward is collected, and an event at the end
 * refreshes the popup. Eggs and days count from 1 in this code but from 0 in the commands, so the
 * senders subtract 1.
 */
#include "src/Systems/ActComps/Birthday/BirthdayEggs.h"

#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Birthday/BirthdayCake.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"
#include "src/UI/TouchEvents.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr std::string_view kBirthdayTreasure = "birthday_treasure";
constexpr std::string_view kCollectTreasureEgg = "collect_birthday_eggs_daily_prize";
constexpr std::string_view kCollectPinataEgg = "collect_birth_pianata_eggs";
constexpr std::string_view kCollectPinata = "collect_birth_pianata";
constexpr int kPinataWeekId = 60009;

void fillPinataWeek(PlainPage& page) {
    const Value week = PinataWeek::record();
    if (!week) return;
    const double tokens = week["token"].asNumber(), price = week["pinata_price"].asNumber();
    page.text = {"FESTIVAL.pinata_about"};
    page.progress = {tokens, price, "PLAIN_POPUP.bar_eggs"};
    // `day` is copied into each tap before it moves on at the end of the loop body, so every egg
    // keeps its own number.
    for (int day = 1; const Value& egg : week["eggs"].items()) {
        page.choices.push_back({.text = {"PLAIN_POPUP.day_x", {day}},
                                .prize = egg["prize"],
                                .tap = [day] { PinataWeek::sendCollectBirthPinataEggs(day); },
                                .done = egg["collected"] == 1,
                                .locked = day > week["day"].asInt(),
                                .lit = week["day"] == day});
        ++day;
    }
    // The pinata can be hit only once the tokens reach its price; 80 of 100 leaves the page
    // without this button.
    if (tokens >= price)
        page.buttons = {plain::button("btn_pinata", {"FESTIVAL.hit_pinata"}, PinataWeek::sendCollectBirthPinata)};
}

}

// ---- The treasure eggs ----

void BirthdayTreasure::load() {
    festival::route(kCollectTreasureEgg, [this](const Value& reply) { onCollectBirthdayEggsDailyPrize(reply); });
    // One popup key serves two pages: data with an `index` shows that single egg, anything else
    // the whole nest.
    const auto fill = [this](PlainPage& page) {
        if (page.data.has("index")) return fillEgg(page, static_cast<int>(page.data["index"].asInt()));
        fillNest(page);
    };
    addPlainPopup({.key = "birthday_treasure_popup",
                   .fill = fill,
                   .refreshOn = festival::events({EVENTNAMES::BIRTHDAY_TREASURE::UP_PROGRESS})});
}

int BirthdayTreasure::countFlags(int flag) const {
    int count = 0;
    // Each comparison adds 0 or 1, so flags of 1, 0, 1 counted for 1 give 2.
    for (const Value& each : _record["prize_collected"].items()) count += each == flag;
    return count;
}

int64_t BirthdayTreasure::getBirthdayTreasureLeftTime(int egg) const {
    // Unlock times are stored from 0, so egg 1 reads entry 0, and the first value in that entry is
    // the time.
    return activities::leftUntil(_record["unlock_ts"][egg - 1][0]);
}

// Only the latest egg can be free to take. An older one that was left is unlocked and uncollected
// as well, but fails the last test and has to be paid for in the nest.
bool BirthdayTreasure::isBirthdayTreasureGiftAvailable(int egg) const {
    return activities::canPlay(kBirthdayTreasure) && activities::isInstalled(kBirthdayTreasure) &&
           isBirthdayTreasureUnlockedByIndex(egg) && !isBirthdayTreasureCollectedByIndex(egg) && latestEgg() == egg;
}

Own<Node> BirthdayTreasure::getBirthdayTreasureGiftNode(int egg) const {
    constexpr float kWobble = 8, kWobbleSeconds = 0.4f;
    Own<Button> node = isBirthdayTreasureGiftAvailable(egg) ? Button::create("festival_kit/nopack/egg.png") : nullptr;
    // Callers have to expect null when the egg isn't available.
    if (!node) return nullptr;
    node->setName("birthday_egg");
    // Swings between 8 and -8 without end, 0.4 seconds each way.
    node->run(action::forever(
        action::sequence(action::rotateTo(kWobbleSeconds, kWobble), action::rotateTo(kWobbleSeconds, -kWobble))));
    addTouchEvent(node.get(), [egg] { showBirthdayTreasureReward(Value::map({{"index", egg}})); });
    // The node hides or shows itself as the egg's state changes and isn't removed. The handler
    // uses a plain pointer to it, so the registration is tied to the node by the last argument; it
    // also holds `this`, which has to outlive the node.
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::BIRTHDAY_TREASURE::UP_PROGRESS,
        [this, egg, view = node.get()] { view->setVisible(isBirthdayTreasureGiftAvailable(egg)); }, node.get());
    return node;
}

void BirthdayTreasure::showBirthdayTreasureReward(const Value& data, Once<> callback) {
    activityPopups().showActivityDialog(kBirthdayTreasure, 0, std::move(callback), true, data);
}

void BirthdayTreasure::sendCollectBirthdayEggsDailyPrize(int egg) {
    activities::send(kCollectTreasureEgg, Value::map({{"egg_idx", egg - 1}}));
}

void BirthdayTreasure::onCollectBirthdayEggsDailyPrize(const Value& reply) {
    // The record is stored before the reward, so the page refreshed by the event already shows the
    // egg as collected.
    setBirthdayTreasureData(reply["birthday_egg_info"]);
    if (!reply.has("prize_result")) return;
    collectCommonReward(reply["prize_result"], {.update_chips = true},
                        [] { activities::pushEvent(EVENTNAMES::BIRTHDAY_TREASURE::UP_PROGRESS); });
}

/// Eggs that no other screen hides are found here.
PlainChoice BirthdayTreasure::eggChoice(int egg) const {
    PlainChoice choice{.text = {"PLAIN_POPUP.day_x", {egg}},
                       .prize = getBirthdayTreasurePrize(egg),
                       .done = isBirthdayTreasureCollectedByIndex(egg),
                       .locked = !isBirthdayTreasureUnlockedByIndex(egg),
                       .lit = isBirthdayTreasureGiftAvailable(egg)};
    // With egg 4 the latest, an uncollected egg 2 was missed: its label becomes the price, and the
    // tap spends emeralds before collecting.
    const bool wasMissed = egg < latestEgg() && !choice.done;
    if (wasMissed) choice.text = {"PLAIN_POPUP.x_chips", {getBirthdayTreasurePrice()}};
    const auto collect = [egg] { sendCollectBirthdayEggsDailyPrize(egg); };
    if (wasMissed)
        choice.tap = plain::spendEmeralds(getBirthdayTreasurePrice(), collect);
    else if (egg != kEggOfChallengeZone)
        choice.tap = collect;
    return choice;
}

void BirthdayTreasure::fillNest(PlainPage& page) const {
    constexpr int64_t kHour = 3600;
    const auto eggs = static_cast<int>(_record["prize_collected"].size());
    // Without eggs there is nothing to show, and the lines below would work on an empty record.
    if (eggs == 0) return;
    const int64_t untilNext = getBirthdayTreasureLeftTime(latestEgg() + 1);
    if (isBirthdayTreasureComplete())
        page.text = {"FESTIVAL.eggs_complete"};
    else if (isBirthdayTreasureGiftAvailable(kEggOfChallengeZone))
        page.text = {"FESTIVAL.egg_in_zone"};
    else if (isBirthdayTreasureCollectedByIndex(latestEgg()))
        page.text = untilNext > 0 ? LanguageText{"FESTIVAL.next_egg", {untilNext / kHour + 1}}
                                  : LanguageText{"PLAIN_POPUP.last_day"};
    else
        page.text = {"FESTIVAL.eggs_about"};
    page.progress = {static_cast<double>(getBirthdayTreasureProgress()), static_cast<double>(eggs),
                     "PLAIN_POPUP.bar_eggs"};
    for (int egg = 1; egg <= eggs; ++egg) page.choices.push_back(eggChoice(egg));
    // A missed egg is neither done nor locked, so it still counts as left and keeps the page from
    // finishing while it can be bought.
    const auto isLeft = [](const PlainChoice& choice) { return !choice.done && !choice.locked; };
    if (std::ranges::none_of(page.choices, isLeft)) page.finish(page.text);
}

void BirthdayTreasure::fillEgg(PlainPage& page, int egg) const {
    // Closes the page if the egg has been collected or is no longer the latest.
    page.closed = !isBirthdayTreasureGiftAvailable(egg);
    page.headline = {"FESTIVAL.egg_found"};
    page.prize = getBirthdayTreasurePrize(egg);
    page.buttons = {plain::collect([egg] { sendCollectBirthdayEggsDailyPrize(egg); }).closing()};
}

// ---- The pinata week ----

void PinataWeek::load() {
    festival::route(kCollectPinataEgg, [this](const Value& reply) { onCollectBirthPinataEggs(reply); });
    festival::route(kCollectPinata, [this](const Value& reply) { onCollectBirthPinata(reply); });
    addPlainPopup({.key = kPopup,
                   .look = ActivityLook{"PLAIN_POPUP.title_pinata_week", "orange", "stars", "pinata"},
                   .fill = fillPinataWeek,
                   .refreshOn = festival::events({EVENTNAMES::BIRTHDAY_WEEK_COLLECTION::COLLECT_EGG,
                                                  EVENTNAMES::BIRTHDAY_WEEK_COLLECTION::COLLECT_PINATA})});
}

void PinataWeek::dealBirthdayWeekCollectionData(const Value& record) {
    if (!record) return;
    // The record's day counts from 0 and is stored one higher, on a copy. Pass only records as
    // they arrive: feeding a stored one back in would move the day on again.
    activityCenter().setActivityDataById(kPinataWeekId, "data", Value(record).set("day", record["day"].asNumber() + 1));
}

Value PinataWeek::record() { return activityCenter().getActivityDataById(kPinataWeekId, "data"); }

void PinataWeek::sendCollectBirthPinataEggs(int day) {
    activities::send(kCollectPinataEgg, Value::map({{"egg_idx", day - 1}}));
}

void PinataWeek::sendCollectBirthPinata() { activities::send(kCollectPinata); }

void PinataWeek::onCollectBirthPinataEggs(const Value& reply) {
    collect(reply, EVENTNAMES::BIRTHDAY_WEEK_COLLECTION::COLLECT_EGG, {});
}

void PinataWeek::onCollectBirthPinata(const Value& reply) {
    collect(reply, EVENTNAMES::BIRTHDAY_WEEK_COLLECTION::COLLECT_PINATA, Value::map({{"coins", reply["win"]}}));
}

// The reply carries both the week's and the cake's records, and both are stored before the prize
// is collected, so listeners to the event read current data. The callback keeps `event` as a view,
// so the name passed in has to outlive it, as a constant does.
void PinataWeek::collect(const Value& reply, std::string_view event, const Value& payload) {
    dealBirthdayWeekCollectionData(reply["birthday_pianata"]);
    _cake.setBirthdayCakeData(reply["cake_push_graph_status"], true);
    festival::collectCreditedPrize(
        reply, [event, payload] { activities::pushEvent(event, payload); }, festival::Header::Rolls);
}

}
