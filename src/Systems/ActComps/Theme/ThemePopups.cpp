// The rows of the plain popup for the activities of ActivityComponent_Theme.

#include "src/Common/Fonts.h"
#include "src/Common/Rooms.h"
#include "src/Common/ThemePause.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"

namespace ravo {

namespace {

// The callbacks below call this anew when they run, so none of them holds a reference to the
// component.
ActivityComponent_Theme& slotActivities() { return activity<ActivityComponent_Theme>(); }

LanguageText tokenPrice(const Value& price) { return {"SLOT_ACTIVITY.x_tokens", {COIN_PARSER(price.asNumber())}}; }

// ---- The ranking ----

/// A gift is [score, prize, collected].
void fillRanking(PlainPage& page) {
    // Placings count from 0, so this keeps placings 0 to 9, which are shown as 1 to 10.
    constexpr int kShownRanks = 10;
    const Value& record = slotActivities().ranking().getThemeLimitRankData();
    const double score = record["current_day_info"]["score"].asNumber();
    page.headline = {"PLAIN_POPUP.x_points", {COIN_PARSER(score)}};
    // The rules are added only while the score is 0; after the first points the extra key is
    // empty.
    page.text = plain::spinRules(page.activity, {score == 0 ? "SLOT_ACTIVITY.ranking_rules" : ""});
    // `index` counts every gift, reached or not, because its position in the list is what the
    // request sends. `due` counts only the gifts that can be collected now.
    int index = 0, due = 0;
    for (const Value& gift : record["prize_list_info"].items()) {
        const bool reached = score >= gift[0].asNumber();
        // Adds 1 for a gift that is reached but not collected. With a score of 500 and gifts at
        // 100 (collected), 300 and 800, only the one at 300 counts, so `due` ends as 1.
        due += reached && gift[2] != 1;
        // `index++` runs when the lambda is made, not when the button is pressed, so each row
        // keeps its own position.
        const auto collect = [i = index++] { slotActivities().ranking().sendThemeLimitRankGift(i); };
        page.lines.push_back({.text = {"PLAIN_POPUP.x_points", {COIN_PARSER(gift[0].asNumber())}},
                              .progress = {score, gift[0].asNumber()},
                              .prize = gift[1],
                              .button = plain::collect(collect).onlyIf(reached),
                              .done = gift[2] == 1});
    }
    // The player's own entry is listed at any placing, so someone at placing 57 still finds
    // himself, as 58, below the first ten.
    for (const Value& entry : record["about_ranking"]["leader_board"].items())
        if (entry["placing"].asInt() < kShownRanks || entry.has("is_myself"))
            page.lines.push_back(plain::rank(entry["placing"].asInt() + 1, entry["name"].asText(),
                                             entry["score"].asNumber(), entry.has("is_myself")));
    const auto collectAll = [] { slotActivities().ranking().sendThemeLimitRankGiftAll(); };
    // One request for everything is offered from two due gifts on. A single one is collected with
    // the button of its own row, and the page then has the plain play button.
    page.buttons = {due > 1 ? plain::collect(collectAll).saying({"HOLIDAYS.collect_all"}) : plain::play()};
}

// Reads the result from the component, not from the popup's data, which the enter handler leaves
// as an empty map.
void fillRankResult(PlainPage& page) {
    const Value& result = slotActivities().ranking().getThemeLimitRankDisconnection();
    // Without a stored result there is nothing to collect, so the page is marked closed.
    page.closed = !result;
    page.headline = {"PLAIN_POPUP.rank_x", {result["placing"].asInt() + 1}};
    page.prize = result["prize"];
    page.buttons = {plain::collect([] { slotActivities().ranking().sendThemeLimitRankPrize(); }).closing()};
}

// The ranking popup asks for fresh data when it opens and is filled again on RANK_UPDATE, so its
// first filling can show the record held until then. The result popup is opened by the enter
// handler instead, which hands `next` on to it.
void addRanking() {
    addPlainPopup({.key = "theme_limit_rank_popup",
                   .fill = fillRanking,
                   .refreshOn = {std::string(EVENTNAMES::THEME_LIMIT_RANK::RANK_UPDATE)},
                   .onOpen = [] { slotActivities().ranking().sendGetThemeLimitRankInfo(); }});
    addPlainPopup({.key = "theme_limit_rank_collect_popup", .fill = fillRankResult, .outlasts = true});
    activities::addEnterHandler("theme_limit_rank", [](const Value&, Once<> next) {
        activities::openPopup("theme_limit_rank_collect_popup", true, Value::map(), std::move(next));
    });
}

// ---- The twins ----

void addMega77(bool extend) {
    // Both twins share this filling. `extend` is captured by value because the lambda runs long
    // after this function has returned, and it picks the twin's record at every filling.
    addPlainPopup(
        {.key = extend ? "mega77_extend_popup" : "mega77_popup", .fill = [extend](PlainPage& page) {
             const Value record = slotActivities().getMega77InfoData({}, extend);
             page.text = plain::spinRules(page.activity, {"PLAIN_POPUP.spin_to_fill"});
             page.progress = {record["current"].asNumber(), record["target"].asNumber(), "PLAIN_POPUP.bar_spins"};
             page.prize = record["prize"];
         }});
}

/// The win of either twin comes under the first one's name, which has another slot.
Own<Node> pictureOfPlayedSlot(ActivityBaseDialog&) {
    // The pointer is null when no slot is being played; the motif is then made without a slot id.
    // Otherwise the id is brought to its normal form first.
    const PausableTheme* slot = playedTheme();
    return poster::makeMotif({.palette = "red", .motif = "slot"}, 330,
                             slot ? std::optional(getNormalThemeId(slot->getThemeId())) : std::nullopt);
}

void addRaffle(bool extend) {
    // Both this lambda and the buttons it makes copy `extend`, so a press reaches the same twin
    // whose record filled the page.
    const auto fill = [extend](PlainPage& page) {
        const Value& record = slotActivities().raffle(extend).getRaffleWinnerNewData();
        const double tickets = record["all_jp_raffle"].asNumber();
        page.headline = {"SLOT_ACTIVITY.x_tickets", {COIN_PARSER(tickets)}};
        page.text = plain::spinRules(page.activity, {tickets == 0 ? "SLOT_ACTIVITY.ticket_rules" : ""});
        int index = 0;
        for (const Value& item : record["jp_raffle_store"].items()) {
            // The position in `jp_raffle_store`, from 0, goes out as the prize index. It has to be
            // counted over all items, also those that are still too dear.
            const auto buy = [extend, i = index++] {
                slotActivities().raffle(extend).sendCollectJpRaffleStorePrize(i);
            };
            // The bar and the button use the same two numbers: with 30 tickets and a price of 50
            // the bar stands at 30 of 50 and the button is off; at exactly 50 it is on.
            page.lines.push_back({.text = {"SLOT_ACTIVITY.x_tickets", {item["tickets"].asInt()}},
                                  .progress = {tickets, item["tickets"].asNumber()},
                                  .prize = item["prize"],
                                  .button = plain::collect(buy).onlyIf(tickets >= item["tickets"].asNumber())});
        }
        page.buttons = {plain::play()};
    };
    // The key is the twin's activity name with `_popup` added, the same key that
    // showRaffleWinnerNewDialog builds to open it. Change both together.
    addPlainPopup({.key = std::string(slotActivities().raffle(extend).twin().activity) + "_popup",
                   .fill = fill,
                   .pays = {{"collect_jp_raffle_store_prize", "prize_result"}}});
}

void addQuest(bool extend) {
    // Makes the collect button for one stage, counted from 0. Both popups below use it, so a prize
    // is requested in the same way from the track and from the reward popup.
    const auto collect = [extend](int index) {
        return plain::collect([=] { slotActivities().quest(extend).sendCollectThemeUltimateChallenge(index); });
    };
    const auto fill = [=](PlainPage& page) {
        const Value& record = slotActivities().quest(extend).getUltimateQuestData();
        page.text = plain::spinRules(page.activity, {});
        // `prize_list`, `prize_collected` and `target` are parallel lists, one element per stage,
        // and the length of `prize_list` sets the number of rows. A flag of kWaiting turns the
        // button on and kCollected marks the row done; with another flag the row only shows its
        // progress.
        for (int i = 0; i < std::ssize(record["prize_list"]); ++i) {
            const Value &flag = record["prize_collected"][i], &target = record["target"][i];
            page.lines.push_back({.text = {"PLAIN_POPUP.spin_x_times", {target.asInt()}},
                                  .progress = {record["progress"].asNumber(), target.asNumber()},
                                  .prize = record["prize_list"][i],
                                  .button = collect(i).onlyIf(flag == UltimateQuest::kWaiting),
                                  .done = flag == UltimateQuest::kCollected});
        }
        // Asked after the loop, when the rows and their done flags are on the page.
        if (page.hasAllDone()) page.finish();
        page.buttons = {plain::play()};
    };
    const auto fillReward = [=](PlainPage& page) {
        // The reward index counts from 1, as getUltimateQuestRewardIndex gives it, while the lists
        // and the request count from 0. For the flags 2, 2, 1 it is 3, which becomes 2 here.
        const int index = static_cast<int>(page.data["reward_index"].asInt()) - 1;
        const Value& record = slotActivities().quest(extend).getUltimateQuestData();
        // The flag is read again at filling time, so the popup closes if the prize has stopped
        // waiting since it was queued.
        page.closed = record["prize_collected"][index] != UltimateQuest::kWaiting;
        page.headline = {"PLAIN_POPUP.congratulations"};
        page.prize = record["prize_list"][index];
        page.buttons = {collect(index).closing()};
    };
    const UltimateQuest::Twin& twin = slotActivities().quest(extend).twin();
    addPlainPopup({.key = std::string(twin.activity) + "_popup", .fill = fill});
    addPlainPopup(
        {.key = std::string(twin.rewardPopup), .activities = {std::string(twin.activity)}, .fill = fillReward});
    // The waiting stage is looked up when the handler runs, not here. If none waits, `next` is
    // called at once and the chain goes on.
    activities::addEnterHandler(twin.rewardPopup, [extend](const Value&, Once<> next) {
        slotActivities().quest(extend).checkUltimateQuestReward(std::move(next), true);
    });
}

// ---- The mission store and the pre-sale ----

void fillMissionStore(PlainPage& page) {
    // canTake and sendCollectMissionStoreChallenge both count prizes from 1 and subtract the 1
    // themselves, hence `i + 1` in both calls, while the record's lists are read with plain `i`.
    const MissionStore& store = slotActivities().missionStore();
    const Value& record = store.getMissionStoreData();
    page.headline = tokenPrice(record["current_token"]);
    page.text = plain::spinRules(page.activity, {});
    for (int i = 0; i < std::ssize(record["prize_list"]); ++i) {
        const auto buy = [i] { MissionStore::sendCollectMissionStoreChallenge(i + 1, 1); };
        // A prize can be bought more than once: the row is done only when the collected count
        // reaches its limit, so 1 of 2 leaves it open.
        page.lines.push_back(
            {.text = tokenPrice(record["store_need_token"][i]),
             .progress = {record["current_token"].asNumber(), record["store_need_token"][i].asNumber()},
             .prize = record["prize_list"][i],
             .button = plain::collect(buy).onlyIf(store.canTake(i + 1)),
             .done = record["prize_collected"][i].asInt() >= record["prize_collected_limit"][i].asInt()});
    }
    // The missions follow the prizes as rows without a button, since they only show how tokens are
    // earned.
    for (const Value& mission : record["all_mission_info"].items())
        page.lines.push_back(
            {.text = {"SLOT_ACTIVITY.spin_for_tokens", {mission["target"].asInt(), mission["token"].asInt()}},
             .progress = {mission["current"].asNumber(), mission["target"].asNumber()},
             .lit = true});
    page.buttons = {plain::play()};
}

void fillPreSale(PlainPage& page) {
    // Once the slot is bought or the pre-sale cannot play, the page is left as it came, with no
    // text and no offer.
    if (!slotActivities().preSale().isNewThemeLock()) return;
    if (slotActivities().preSale().isShowThemePreSaleMB()) {
        const auto openBank = [](ActivityBaseDialog& popup) { popup.openPiggy(); };
        page.text = {"SLOT_ACTIVITY.early_access_bank"};
        page.buttons = {plain::button("btn_bank", {"LINKED_ACTIVITY.money_bank"}, openBank)};
        return;
    }
    page.text = {"SLOT_ACTIVITY.early_access"};
    // The sale is added only if the store info carries this item; otherwise the page keeps its
    // text alone.
    if (const Value& offer = StoreControl::getInstance().getStoreInfo()["theme_pre_sale_item"]) page.sell(offer);
}

void addPreSale() {
    // Being static, the name can be used in the lambdas below without a capture.
    // showThemePreSaleCollectDialog opens the same key by its literal, so the two must stay equal.
    static constexpr std::string_view kUnlocked = "theme_pre_sale_collect";
    addPlainPopup({.key = "theme_pre_sale_popup", .fill = fillPreSale});
    addPlainPopup({.key = std::string(kUnlocked), .fill = [](PlainPage& page) {
                       page.headline = {"PLAIN_POPUP.congratulations"};
                       page.text = {"SLOT_ACTIVITY.slot_unlocked"};
                   }});
    // The unlock does not open the popup directly. It queues data under this name, and the enter
    // handler below then opens the popup with the extra data held at that moment.
    EventCenter::getInstance().registerEvent(EVENTNAMES::LOBBY::UNLOCK_PRE_SALE_THEME, "ThemePopups",
                                             [] { activities::addEnterHandleData(kUnlocked); });
    activities::addEnterHandler(kUnlocked, [](const Value&, Once<> next) {
        ThemePreSale::showThemePreSaleCollectDialog(slotActivities().preSale().getThemePreSaleExtraData(),
                                                    std::move(next));
    });
}

}

// Registers every popup above. addRaffle and addQuest read their twins from the component at once
// to build the keys, so the component must already be reachable when this runs.
void loadThemeActivityPopups() {
    addRanking();
    for (const bool extend : {false, true}) {
        addMega77(extend);
        addRaffle(extend);
        addQuest(extend);
    }
    addPlainPopup({.key = "mega77_theme", .fill = plain::showPrize(), .outlasts = true, .motif = pictureOfPlayedSlot});
    addPlainPopup({.key = "mission_store_popup", .fill = fillMissionStore});
    addPreSale();
}

}
