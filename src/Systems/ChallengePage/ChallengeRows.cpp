#include "src/Systems/ChallengePage/ChallengeRows.h"

#include "src/Common/Fonts.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeDash.h"
#include "src/Systems/ActivityB/LuckyLootStore.h"
#include "src/Systems/ActivityCenter/PlainPopupRow.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

constexpr const char* kPrizeInfoPopup = "b_system_info";

PlainLine lootLine(const LootItem& item) {
    LuckyLootStore& store = challengeHub().store();
    const auto discount = store.getDiscount(item.id);
    const bool onSale = discount && discount->left > 0;
    const double price = onSale ? discount->price : store.getPrice(item.id);
    const int left = store.getPurchasesLeft(item.id);
    const Value order = Value::map({{"id", item.id}, {"discount", onSale}, {"price", price}, {"prize", item.prize}});
    const auto ask = [order] { challengeHub().store().showConfirmDialog(order); };
    return {.text = onSale
                        ? LanguageText{"CHALLENGE_PAGE.on_sale", {FONTS::format(store.getPrice(item.id), true), left}}
                        : LanguageText{"PLAIN_POPUP.x_left", {left}},
            .prize = item.prize,
            .button =
                plain::button("btn", plain::words(FONTS::format(price, true)), ask).onlyIf(price <= store.getPoints()),
            .done = left == 0,
            .lit = onSale};
}

void fillLootStore(PlainPage& page) {
    LuckyLootStore& store = challengeHub().store();
    page.text = {"PLAIN_POPUP.x_points", {FONTS::format(store.getPoints(), true)}};
    for (const LootItem& item : store.getRealBStoreItemData()) page.lines.push_back(lootLine(item));
}

void fillLootQuestion(PlainPage& page) {
    const auto buy = [order = page.data] {
        challengeHub().store().sendCollectBStorePrize(static_cast<int>(order["id"].asInt()), 1,
                                                      order["discount"].asBool());
    };
    page.text = {"CHALLENGE_PAGE.confirm", {FONTS::format(page.data["price"].asNumber(), true)}};
    page.prize = page.data["prize"];
    page.buttons = {plain::button("btn_confirm", {"CHALLENGE_PAGE.buy"}, buy).closing()};
}

void fillChallengeDash(PlainPage& page) {
    const ChallengeDash& dash = challengeHub().dash();
    page.text = {dash.hadCollectedChallengePrize() ? "CHALLENGE_PAGE.dash_done" : "CHALLENGE_PAGE.dash_task"};
    page.progress = {dash.getChallengeCurrent().value_or(0), dash.getChallengeTarget().value_or(0)};
    page.prize = dash.getChallengePrize();
    const auto collect = [] { challengeHub().dash().sendChallengePrize(); };
    page.buttons = {dash.showChallengeCollectNode() ? plain::collect(collect).closing() : plain::ok()};
}

std::string roundOrdinal(int round) {
    return std::to_string(round) + (round == 1 ? "ST" : round == 2 ? "ND" : round == 3 ? "RD" : "TH");
}

void fillPrizeInfo(PlainPage& page) {
    const Value& total = challengeHub().getTotalPrize();
    const std::string type = page.data["reward_type"].asText();
    page.lines.push_back({.text = {"CHALLENGE_PAGE.round_x", {roundOrdinal(challengeHub().getRound())}},
                          .prize = total["total_final_prize"][type],
                          .lit = true});
    const Value& levels = total["total_level_prize"][type];
    for (int level = 0; level < static_cast<int>(levels.size()); ++level)
        page.lines.push_back({.text = {"PLAIN_POPUP.level_x", {level + 1}}, .prize = levels[level]});
    for (int dash = 1; dash <= 3; ++dash) {
        page.lines.push_back({.text = {"CHALLENGE_PAGE.dash_x", {dash}},
                              .prize = total["total_dash_prize"][type][std::to_string(dash)]});
    }
}

}

void addChallengeRows() {
    const ActivityLook loot{"LUCKY LOOT", "purple", "stars", "chest"};
    addPlainPopup({.key = "b_store", .look = loot, .fill = fillLootStore});
    addPlainPopup({.key = "b_confirm_dialog", .look = loot, .fill = fillLootQuestion});
    addPlainPopup({.key = "b_store_reward", .look = loot, .fill = plain::showPrize()});
    addPlainPopup({.key = "b_update_popup_dialog", .look = loot, .fill = [](PlainPage& page) {
                       page.text = {"CHALLENGE_PAGE.new_goods"};
                   }});
    addPlainPopups({"common_b_dash_popup", "common_b_dash_collect"},
                   {.look = ActivityLook{"DASH", "orange", "stripes", "mission"}, .fill = fillChallengeDash});
    addPlainPopup(
        {.key = kPrizeInfoPopup, .look = ActivityLook{"PRIZES", "blue", "rays", "trophy"}, .fill = fillPrizeInfo});
}

void showChallengePrizeInfo() {
    popups().popupDialogDirectly(kPrizeInfoPopup, Value::map({{"reward_type", ActivityBController::getBPrizeType()}}));
}

}
