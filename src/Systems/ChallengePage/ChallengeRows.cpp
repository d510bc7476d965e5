/*
 * Registers the plain popups of the challenge games, each as a key with a function that fills its
 * page. The fill functions read the hub and the store when they run, so the state at that moment
 * decides which text, prize and buttons appear. Some keys are fixed, while those of the booster
 * and token deals are derived from the configuration of the games by adding "_popup" to the
 * activity's name; ChallengePage builds the token deal's key in the same way.
 */
#include "src/Systems/ChallengePage/ChallengeRows.h"

#include "src/Common/Fonts.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/ActivityB/ActivityBConfig.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeAds.h"
#include "src/Systems/ActivityB/ChallengeDash.h"
#include "src/Systems/ActivityB/ChallengeZoneState.h"
#include "src/Systems/ActivityB/CookingRebates.h"
#include "src/Systems/ActivityB/LuckyLootStore.h"
#include "src/Systems/ChallengePage/BoosterExtraNode.h"

namespace ravo {

namespace {

void fillLootQuestion(PlainPage& page) {
    // The order is copied, because the tap comes later, when page.data may have changed or gone.
    const auto buy = [order = page.data] {
        challengeHub().store().sendCollectBStorePrize(static_cast<int>(order["id"].asInt()), 1,
                                                      order["discount"].asBool());
    };
    const auto buyUnasked = [buy] {
        challengeHub().store().setConfirmShowFlag(false);
        buy();
    };
    page.text = {"CHALLENGE_PAGE.confirm", {FONTS::format(page.data["price"].asNumber(), true)}};
    page.prize = page.data["prize"];
    page.buttons = {plain::button("btn_confirm", {"CHALLENGE_PAGE.buy"}, buy).closing(),
                    plain::button("btn_always", {"CHALLENGE_PAGE.dont_ask"}, buyUnasked).closing()};
}

void fillLuckyLootInvitation(PlainPage& page) {
    const auto enter = [] { challengeHub().zone().showBZoneDialog(Value::map({{"from", "bstore_lucky_loot"}})); };
    page.text = {"CHALLENGE_PAGE.lucky_loot"};
    page.buttons = {plain::button("btn_go", {"CHALLENGE_PAGE.go"}, enter).closing()};
}

void fillChallengeDash(PlainPage& page) {
    const ChallengeDash& dash = challengeHub().dash();
    page.text = {dash.hadCollectedChallengePrize() ? "CHALLENGE_PAGE.dash_done" : "CHALLENGE_PAGE.dash_task"};
    // A missing value counts as 0.
    page.progress = {dash.getChallengeCurrent().value_or(0), dash.getChallengeTarget().value_or(0),
                     "PLAIN_POPUP.bar_tokens"};
    page.prize = dash.getChallengePrize();
    const auto collect = [] { challengeHub().dash().sendChallengePrize(); };
    // The collect button appears only while the prize can be collected; before and after that the
    // page has a plain OK.
    page.buttons = {dash.showChallengeCollectNode() ? plain::collect(collect).closing() : plain::ok()};
}

/// The panel of collection items takes the place of the poster's motif.
void showBoosterExtras(ActivityBaseDialog& popup) {
    Node& motif = popup.at("root.motif");
    // Emptied first, so a second tap on the button rebuilds the panel and does not stack another.
    motif.removeAllChildren();
    Node* holder = motif.addChild(Node::create());
    // The holder carries this scale because CommonBoosterExtraNode sets its own 0.85 when it is
    // built; together they give 0.782 in portrait and 0.578 in landscape.
    holder->setScale(popup.isPortrait ? 0.92f : 0.68f);
    if (!popup.isPortrait) holder->setPosition({0, -10});  // clear of a title of two lines
    holder->addChild(std::make_unique<CommonBoosterExtraNode>());
}

void fillBoosterDeal(PlainPage& page) {
    const Value& deal = StoreControl::getInstance().getStoreInfo()["b_booster_deal"];
    // Without a deal the page is left as it was, with no text or offer set here.
    if (!deal.isMap()) return;
    page.text = {"CHALLENGE_PAGE.booster_deal", {getCommonTimeIconDescLanguage(amount(deal["double_token"]))}};
    if (deal.has("usual_price"))
        page.headline = {"CHALLENGE_PAGE.usual_price", {convertPriceNew(deal["usual_price"].asNumber())}};
    page.sell(deal);
    // Offered only if the record exists that CommonBoosterExtraNode draws from. The button is
    // appended after page.sell, to join whatever buttons that has put there.
    if (StoreControl::getInstance().getCommonBoosterExtraData())
        page.buttons.push_back(plain::button("btn_extras", {"CHALLENGE_PAGE.booster_extras"}, showBoosterExtras));
}

void addBoosterRows() {
    for (const auto& [tag, game] : challengeConfig().bTags) {
        for (const std::string& activity : game.boosterDialogs) {
            // These popups share one fill function, so each shows the store's single booster deal,
            // whatever its activity.
            addPlainPopup({.key = activity + "_popup",
                           .fill = fillBoosterDeal,
                           .onOpen = [](ActivityBaseDialog& popup) { ChallengeAds::setBoosterSplunk(popup.data); },
                           .onClose = ChallengeAds::clearBoosterSplunk});
        }
    }
}

void fillTokenDeal(PlainPage& page) {
    // Checked here as well as in ChallengePage::offerTokenDeal, so a popup opened in another way
    // ends as sold out.
    if (!challengeHub().ads().canShowTokenDealPopup()) return page.finish({"CATALOGUE.sold_out"});
    const Value& deal = StoreControl::getInstance().getBTokenDealData();
    page.text = {"CHALLENGE_PAGE.token_deal"};
    if (deal.isMap()) page.sell(deal);
}

void addTokenDealRows() {
    for (const auto& [tag, game] : challengeConfig().bTags) {
        const std::string activity = tokenDealOf(tag);
        // A game without a token deal gets no row; tokenDealOf tells so by an empty name.
        if (activity.empty()) continue;
        addPlainPopup({.key = activity + "_popup",
                       .fill = fillTokenDeal,
                       .onOpen = [](ActivityBaseDialog& popup) { ChallengeAds::setBoosterSplunk(popup.data); },
                       .onClose = ChallengeAds::clearBoosterSplunk});
    }
}

/// A rebate's state: 0 not earned yet, 1 it waits, 2 collected.
void fillRebates(PlainPage& page) {
    const Value& record = challengeHub().rebates().getC16019();
    const auto collect = [](int index) {
        return plain::collect([index] { challengeHub().rebates().sendCollectCookingRebates(index); });
    };
    page.text = {"CHALLENGE_PAGE.rebates"};
    int index = 0;
    bool anyWaits = false;
    for (const Value& state : record["status"].items()) {
        // Raised before use, so levels and their collect indexes start at 1; the button for all of
        // them passes 0.
        ++index;
        anyWaits = anyWaits || state == 1;
        page.lines.push_back({.text = {"PLAIN_POPUP.level_x", {index}},
                              .prize = Value::map({{"b_token", record["tokens_each"]}}),
                              .button = collect(index).onlyIf(state == 1),
                              .done = state == 2});
    }
    // States 2, 1, 0 give level 1 as done, level 2 with its collect button and level 3 with
    // neither; as one waits, the main button collects all.
    page.buttons = {anyWaits ? collect(0).saying({"CHALLENGE_PAGE.collect_all"}) : plain::ok()};
    if (page.hasAllDone()) page.finish();
}

}

std::string tokenDealOf(std::string_view bTag) {
    // The first key that leads to this game and ends in "_token_deal" wins, and is returned whole:
    // x_token_deal becomes the popup x_token_deal_popup.
    for (const auto& [key, tag] : challengeConfig().bSeasonConnectKey)
        if (tag == bTag && key.ends_with("_token_deal")) return key;
    return {};
}

void addChallengeRows() {
    const ActivityLook loot{"CHALLENGE_PAGE.store", "purple", "stars", "chest"};
    addPlainPopup({.key = "b_confirm_dialog", .look = loot, .fill = fillLootQuestion});
    addPlainPopup({.key = "b_store_reward", .look = loot, .fill = plain::showPrize()});
    addPlainPopup({.key = "b_update_popup_dialog", .look = loot, .fill = [](PlainPage& page) {
                       page.text = {"CHALLENGE_PAGE.new_goods"};
                   }});
    // Every game has a dash, also while the calendar does not list the activity of that name.
    addPlainPopups({"common_b_dash_popup", "common_b_dash_collect"},
                   {.look = ActivityLook{"CHALLENGE_PAGE.dash", "orange", "stripes", "mission"},
                    .fill = fillChallengeDash,
                    .timeLeft = [] { return static_cast<int64_t>(challengeHub().getOpenBLeftTime()); },
                    .outlasts = true});
    addPlainPopups({"cooking_rebates_popup", "cooking_rebates_levelup"}, {.fill = fillRebates});
    addPlainPopups({"bstore_lucky_loot_popup", "bstore_lucky_loot_levelup"}, {.fill = fillLuckyLootInvitation});
    // The rows follow challengeConfig as it stands now, so the configuration has to be loaded
    // before; a game added later gets none until this runs again.
    addBoosterRows();
    addTokenDealRows();
}

}
