/*
 * Runs a gift event on one record, `_record`, into which the replies to three commands are merged.
 * A command to send a gift first notes its receiver and the gift, both from 1, because the reply
 * handlers and the next page fill read them back. Handlers merge the reply before they push
 * events, so a popup that refreshes on an event is filled from the new state. The characters popup
 * offers sending, buying and collecting, and opens the missions popup, which lists the ways to
 * earn tickets.
 */
#include "src/Systems/ActComps/Festival/SantasGift.h"

#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"

#include <algorithm>

namespace ravo {

namespace {

namespace SANTA = EVENTNAMES::SANTAS_GIFT;

constexpr std::string_view kSendGift = "send_christmas_gift";
constexpr std::string_view kBuyGift = "buy_christmas_gift";
constexpr std::string_view kCollectGiftReward = "collect_christmas_reward";
constexpr std::string_view kCriticalGift = "12";
constexpr const char* kSantasMissionsPopup = "santas_gift_info";

// The reward is due while the bar is full and `collect_reward` is still 0. A value of 1 marks it
// as collected, which is how characterLine() tells a finished line.
bool isCharacterRewardDue(const Value& npc) { return npc["collect_reward"] == 0 && npc["progress"] == npc["target"]; }

PlainLine ticketMissionLine(const Value& mission) {
    // The finished mission text becomes the first argument of a wrapper text, and the tickets it
    // pays become the second.
    PlainLine line = festival::missionLine(mission["mission_type"], mission["current"], mission["target"]);
    line.text = {"FESTIVAL.mission_tickets", {line.text.text(), mission["ticket_num"]}};
    return line;
}

}

void SantasGift::load() {
    festival::route(kSendGift, [this](const Value& message) { onSendChristmasGift(message); });
    festival::route(kBuyGift, [this](const Value& message) { onSendBuyChristmasGift(message); });
    festival::route(kCollectGiftReward, [this](const Value& message) { onCollectChristmasReward(message); });
    // Each event that the handlers below push refreshes this popup, except FINISH_ALL, which
    // closes it. Closing forgets the chosen gift, so the next visit starts with the first gift in
    // the bag.
    addPlainPopup(
        {.key = "santas_gift_popup",
         .fill = [this](PlainPage& page) { fillCharacters(page); },
         .refreshOn = festival::events({SANTA::SEND_GIFT, SANTA::GET_GIFT, SANTA::GIFT_BLOCK, SANTA::UPDATE_BUY_BTN,
                                        SANTA::UPDATE_GIFT_BLOCK, SANTA::UPDATE_GIFT_ITEM}),
         .closeOn = festival::events({SANTA::FINISH_ALL}),
         .onClose = [this] { resetLastChosenGiftIndex(); }});
    addPlainPopup({.key = kSantasMissionsPopup,
                   .fill = [this](PlainPage& page) { fillMissions(page); },
                   .timeLeft = [this] { return getSantasGiftRefreshTime(); },
                   .outlasts = true});
}

// ---- The record ----

void SantasGift::take(const Value& record, std::string_view from) {
    setSantasGiftData(record);
    // Only a status sync with a record announces itself here. Replies to commands push their own
    // events once they have merged.
    if (record && from == FROM::STATUS_SYNC) activities::pushEvent(SANTA::UPDATE_BUY_BTN);
}

std::vector<Value> SantasGift::getSantasGiftDailyData() const {
    std::vector<Value> missions;
    for (const auto& [key, mission] : _record["daily_missions"].fields())
        missions.push_back(Value(mission).set("key", key));
    // The sort is stable, so missions that pay the same number of tickets keep the order of the
    // record.
    std::ranges::stable_sort(missions, {}, [](const Value& mission) { return mission["ticket_num"].asInt(); });
    return missions;
}

std::map<int64_t, Value> SantasGift::getSantasGiftUnlimitedData() const {
    std::map<int64_t, Value> missions;
    // Keys are turned into numbers so that the map runs 2, 10 and not "10", "2" as text would.
    for (const auto& [key, mission] : _record["infinite_missions"].fields()) missions[Value(key).asInt()] = mission;
    return missions;
}

// ---- Commands ----

void SantasGift::sendChristmasGift(int gift_id, int npc_id) {
    // Both are kept from 1, so 0 means none: gift 0 for character 2 is stored as 1 and 3. They are
    // set before the command goes out, since its reply is read with them.
    _npcId = npc_id + 1;
    _lastChosenGift = gift_id + 1;
    activities::send(kSendGift, Value::map({{"gift_id", gift_id}, {"npc_id", npc_id}}));
}

// The caller counts from 1 and the command from 0, so the first gift is sent as 0.
void SantasGift::sendBuyChristmasGift(int index) { activities::send(kBuyGift, Value::map({{"gift_type", index - 1}})); }

void SantasGift::sendCollectChristmasReward(int reward_id) {
    activities::send(kCollectGiftReward, Value::map({{"reward_id", reward_id}}));
}

bool SantasGift::announceCharacter(const Value& record) const {
    // The record passed in may leave out the last receiver. Then no event is pushed and no reward
    // counts as due.
    const Value& npc = record["npc_status"][_npcId - 1];
    if (!npc) return false;
    activities::pushEvent(SANTA::SEND_GIFT, Value::map({{"new_data", npc}, {"npc_item_index", _npcId}}));
    return isCharacterRewardDue(npc);
}

void SantasGift::onSendChristmasGift(const Value& message) {
    const Value& record = message["christmas_gift_status"];
    if (!mergeBlock(record, _record)) return;
    const bool prizeWaits = announceCharacter(record);
    const Value& gift_bag = record["gift_bag"];
    if (!gift_bag) return;

    // The reply carries the counts after the sending, so 0 means that the last gift of this kind
    // is gone. The choice is then dropped before UPDATE_GIFT_BLOCK goes out, and listeners of that
    // event already see index 0.
    const bool hasRunOut = gift_bag[_lastChosenGift - 1] == 0;
    if (hasRunOut)
        resetLastChosenGiftIndex();
    else
        activities::pushEvent(SANTA::UPDATE_GIFT_ITEM, Value::map({{"gift_index", _lastChosenGift}}));
    // The guide is wanted only when no reward waits for the character who got the gift.
    activities::pushEvent(SANTA::UPDATE_GIFT_BLOCK, Value::map({{"gift_bag", gift_bag},
                                                                {"critical", message["double"] == 1},
                                                                {"need_guide", !prizeWaits},
                                                                {"not_all", !hasRunOut}}));
}

void SantasGift::onSendBuyChristmasGift(const Value& message) {
    const Value& record = message["christmas_gift_status"];
    if (!mergeBlock(record, _record)) return;
    // A reply without `got_gift` skips this event, but the bag below is still announced.
    if (const Value& got_gift = record["got_gift"])
        activities::pushEvent(SANTA::GET_GIFT,
                              Value::map({{"got_gift", got_gift}, {"critical", got_gift.has(kCriticalGift)}}));
    activities::pushEvent(SANTA::UPDATE_GIFT_BLOCK,
                          Value::map({{"gift_bag", record["gift_bag"]}, {"ignore_btn", true}}));
}

void SantasGift::onCollectChristmasReward(const Value& message) {
    const Value& record = message["christmas_gift_status"];
    // Read from this reply and not from the merged record, so only the reply that brings the final
    // reward closes the popup.
    const bool isFinished = record["collect_final_reward"] == 1;
    setSantasGiftData(record);
    if (isFinished) activities::pushEvent(SANTA::FINISH_ALL);
    // The rest waits until the prize is collected. The lambda holds its own copy of `record`,
    // because `message` belongs to the caller and may be gone by then. After the final reward
    // nothing is left to update.
    festival::collectCreditedPrize(message, [this, record, isFinished] {
        if (!record || isFinished) return;
        activities::pushEvent(SANTA::GIFT_BLOCK, Value::map({{"show", false}, {"play_next", true}}));
        announceCharacter(record);
        if (record.has("gift_bag"))
            activities::pushEvent(SANTA::UPDATE_GIFT_BLOCK, Value::map({{"data", record["gift_bag"]}}));
    });
}

// ---- Pages ----

/// The last one chosen, else the first in the bag. From 0.
std::optional<int> SantasGift::giftToSend() const {
    const Value& bag = _record["gift_bag"];
    // With counts 0, 2, 1 and gift 1 chosen last, this check fails and the loop returns 1, the
    // second gift.
    if (bag[_lastChosenGift - 1].asInt() > 0) return _lastChosenGift - 1;
    for (int gift = 0; gift < std::ssize(bag); ++gift)
        if (bag[gift].asInt() > 0) return gift;
    return std::nullopt;
}

PlainLine SantasGift::characterLine(int npc_id) {
    const Value& npc = _record["npc_status"][npc_id];
    const std::optional<int> gift = giftToSend();
    // The gift is picked when the page is filled, not when the button is tapped. The fallback 0 is
    // just a filler, as the button depends on `gift` having a value. A due reward takes the place
    // of sending.
    const auto send = [this, gift, npc_id] { sendChristmasGift(gift.value_or(0), npc_id); };
    return {.text = {"FESTIVAL.santas_friends", {npc_id + 1}},
            .progress = {npc["progress"].asNumber(), npc["target"].asNumber()},
            .prize = npc["prize"],
            .button = isCharacterRewardDue(npc)
                          ? plain::collect([npc_id] { sendCollectChristmasReward(npc_id); })
                          : plain::button("btn", {"FESTIVAL.send"}, send).onlyIf(gift.has_value()),
            .done = npc["collect_reward"] == 1};
}

void SantasGift::addCharacters(PlainPage& page) {
    const auto characters = static_cast<int>(_record["npc_status"].size());
    for (int npc_id = 0; npc_id < characters; ++npc_id) page.lines.push_back(characterLine(npc_id));
    // The grand prize shares the command of the characters and takes the id after theirs: with
    // four characters, ids 0 to 3 are theirs and 4 is the grand prize. Its lock is worked out
    // before the line is added, so it looks at the lines already there and not at itself.
    page.lines.push_back({.text = {"PLAIN_POPUP.grand_prize"},
                          .prize = _record["final_reward"],
                          .button = plain::collect([characters] { sendCollectChristmasReward(characters); }),
                          .done = _record["collect_final_reward"] == 1,
                          .locked = !std::ranges::all_of(page.lines, &PlainLine::done),
                          .lit = true});
}

void SantasGift::fillCharacters(PlainPage& page) {
    if (!_record) return;
    addCharacters(page);
    // When every line is done the page ends here, without tickets, gifts or the missions button.
    if (page.hasAllDone()) return page.finish();

    const int64_t tickets = _record["ticket"].asInt();
    page.text = {"FESTIVAL.santa_about", {tickets}};
    for (int index = 1; const Value& count : _record["gift_bag"].items()) {
        // `index` counts from 1 for the icons and the buy command, while the price list counts
        // from 0. A held gift shows its count in place of the price, but a tap still buys another,
        // so the lock compares price and tickets in both cases.
        const int64_t price = _record["gift_price"][index - 1].asInt();
        page.choices.push_back({.text = count.asInt() > 0 ? LanguageText{"FESTIVAL.gift_held", {count}}
                                                          : LanguageText{"FESTIVAL.gift_price", {price}},
                                .icon = index == 1   ? "gift"
                                        : index == 2 ? "bag"
                                                     : "chest",
                                .tap = [index] { sendBuyChristmasGift(index); },
                                .locked = price > tickets,
                                .lit = count.asInt() > 0});
        ++index;
    }
    page.buttons = {plain::button("btn_missions", {"FESTIVAL.missions"},
                                  [] { activities::openPopup(kSantasMissionsPopup, true); })};
}

void SantasGift::fillMissions(PlainPage& page) const {
    page.text = {"FESTIVAL.santa_missions"};
    for (const Value& mission : getSantasGiftDailyData()) page.lines.push_back(ticketMissionLine(mission));
    // The unlimited missions follow the daily ones in the order of their numbers, and are lit to
    // set them apart.
    for (const auto& [number, mission] : getSantasGiftUnlimitedData()) {
        page.lines.push_back(ticketMissionLine(mission));
        page.lines.back().lit = true;
    }
}

}
