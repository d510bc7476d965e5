/*
 * Builds the popups of both booster offers with one set of functions, steered by a BoosterKind of
 * pointers into the component. addBoosterPopups registers a row for each skin; when such a popup
 * is filled, the row picks the purchase page, the chest page or the package list, in that order.
 * Opening stores the popup's tag and the boost for the scratch card, and closing hands the
 * purchase to the collector. The fill and open callbacks keep a reference to their kind, so a kind
 * must live as long as the registered popups, as the two constants do.
 */
#include "src/Systems/ActComps/CBO/BoosterPages.h"

#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Store/PurchaseCollector.h"
#include "src/Systems/ActComps/CBO/ActivityComponent_CBO.h"

namespace ravo {

namespace {

using Boosters = ActivityComponent_CBO;

Boosters& boosters() { return activity<Boosters>(); }

/// All in which the popups of the two offers differ.
struct BoosterKind {
    Value (*record)();
    Value (*chestPrize)(std::string_view skin);
    const BoosterOffer& (Boosters::*offer)() const;
    void (Boosters::*keepTag)(std::optional<int>);
    void (Boosters::*takeFreePackage)();
    void (Boosters::*openChest)();
};

Value chestPrizeOfSkin(std::string_view skin) {
    return activityCenter().getActivityDataById(activityCenter().getActivityID(skin), "reward");
}

// The skin does not matter here: the common offer's prize lies under one fixed id.
Value commonChestPrize(std::string_view) {
    return activityCenter().getActivityDataById(Boosters::kCommonId, "data")["reward"];
}

constexpr BoosterKind kChestOffer{.record = [] { return boosters().getDreamyDealData(); },
                                  .chestPrize = chestPrizeOfSkin,
                                  .offer = &Boosters::chestOffer,
                                  .keepTag = &Boosters::setAtwCboDialogTag,
                                  .takeFreePackage = &Boosters::CboFreePurchaseSend,
                                  .openChest = &Boosters::sendNewCoinBoosterCollect};

constexpr BoosterKind kCommonOffer{.record = [] { return boosters().getCBOCommonData(); },
                                   .chestPrize = commonChestPrize,
                                   .offer = &Boosters::commonOffer,
                                   .keepTag = &Boosters::setCBOCommonDialogTag,
                                   .takeFreePackage = &Boosters::sendCBOCommonFreeRewardCollect,
                                   .openChest = &Boosters::sendCBOCommonFinalRewardCollect};

// The buttons that send close the popup: the reply brings it back.

void fillChest(PlainPage& page, const BoosterKind& kind) {
    page.headline = {"STORE_DEALS.chest_ready"};
    page.prize = kind.chestPrize(page.activity);
    const auto open = [&kind] { (boosters().*kind.openChest)(); };
    PlainButton chest = plain::button("btn_chest", {"STORE_DEALS.open_chest"}, open);
    chest.collects = true;  // also when he closes the popup: the offer's card has left the lobby
    page.buttons = {chest.closing()};
}

// A package without an item_id has nothing to buy, so its button sends the free-package request
// and closes the popup. A priced one goes through the store and depends on the offer's canBuy.
PlainButton packageButton(const Value& package, const BoosterKind& kind) {
    if (!package.has("item_id"))
        return plain::collect([&kind] { (boosters().*kind.takeFreePackage)(); })
            .saying({"COMMON_BUTTON.free"})
            .closing();
    return plain::buy(package).onlyIf((boosters().*kind.offer)().canBuy);
}

void fillPackages(PlainPage& page, const BoosterKind& kind) {
    const Value record = kind.record();
    const int64_t next = record["index"].asInt();
    const auto count = static_cast<int64_t>(record["sale_list"].size());
    // Must come before the text: with no packages, next < count is false and the page would say
    // that all are taken.
    if (count == 0) return;
    page.text = {next < count ? "STORE_DEALS.chest_tip" : "STORE_DEALS.all_taken"};
    // After the last package the text stands alone, without prize or rows.
    if (next >= count) return;

    page.prize = kind.chestPrize(page.activity);
    // next is the number of packages already taken. With 5 packages and next = 2, rows 0 and 1 are
    // done, row 2 is lit, and rows 3 and 4 are locked. The texts count from 1.
    for (int64_t i = 0; i < count; ++i) {
        const Value& package = record["sale_list"][i];
        const bool isFree = !package.has("item_id");
        page.lines.push_back({.text = isFree ? LanguageText{"STORE_DEALS.free_step", {i + 1}}
                                             : LanguageText{"STORE_DEALS.boost_up_to", {package["max_ratio"]}},
                              .prize = package,
                              .button = packageButton(package, kind),
                              .done = i<next, .locked = i> next,
                              .lit = i == next});
    }
    if (page.activity == "byd_cbo")
        page.buttons = {plain::button("btn_info", {"COMMON_BUTTON.tell_me_more"}, [] { boosters().showCboInfo(); })};
}

void fillPurchase(PlainPage& page) {
    const Value purchase = page.data["purchase"];
    page.prize = Value::map({{"coins", purchase["buy_coins"]}});
    // The button has no action of its own: the purchase is collected in boosterRow's onClose,
    // which the closing sets off.
    page.buttons = {plain::collect({}).closing()};
    page.headline = {"PLAIN_POPUP.x_percent_more", {purchase["boost_ratio"].asInt()}};
    if (page.activity != "byd_cbo") return;

    // This skin hides the boost on a scratch card.
    page.headline = {"PLAIN_POPUP.congratulations"};
    // Reads the ratio that onOpen stored. Unlike the collect button this one has no closing(), so
    // the scratch popup does not by itself end the purchase page.
    page.buttons.push_back(plain::button("btn_scratch", {"STORE_DEALS.scratch"}, [] {
        boosters().showCboScratchDialog(boosters().getAtwCboScratchCardData());
    }));
}

PlainRow boosterRow(const BoosterKind& kind, std::string_view skin) {
    const auto fill = [&kind](PlainPage& page) {
        // The purchase is asked for first, so a popup opened with one shows it even while a chest
        // waits.
        if (page.data.has("purchase"))
            fillPurchase(page);
        else if ((boosters().*kind.offer)().chestWaits)
            fillChest(page, kind);
        else
            fillPackages(page, kind);
    };
    const auto onOpen = [&kind](ActivityBaseDialog& popup) {
        // Stored when the popup opens, not when nextDialog picks it, so a popup that was picked
        // but never opened does not advance the alternation.
        if (const Value& tag = popup.data["dialog_tag"]) (boosters().*kind.keepTag)(static_cast<int>(tag.asInt()));
        if (const Value& purchase = popup.data["purchase"])
            boosters().setAtwCboScratchCardData(Value::map({{"boost_ratio", purchase["boost_ratio"]}}));
    };
    const auto onClose = [](ActivityBaseDialog& popup) {
        if (const Value& purchase = popup.data["purchase"])
            purchaseCollector().collect(purchase, popup.item("root.body.buttons"));
    };
    return {.activities = {std::string(skin)}, .fill = fill, .onOpen = onOpen, .onClose = onClose};
}

// For "byd_cbo" the keys are "byd_cbo_popup", "byd_cbo" and "byd_cbo2". The last two are the pair
// between which BoosterOffer::nextDialog alternates.
void addSkinPopups(const BoosterKind& kind, const std::string& skin) {
    addPlainPopups({skin + "_popup", skin, skin + "2"}, boosterRow(kind, skin));
}

}

void addBoosterPopups() {
    for (const char* skin : {"coin_booster_offer", "cbo_halloween", "byd_cbo", "birthday_cbo_single"})
        addSkinPopups(kChestOffer, skin);
    addSkinPopups(kCommonOffer, std::string(Boosters::kCommonName));
    // Further keys for the same pages; the row still belongs to the activity "coin_booster_offer".
    addPlainPopups({"coin_boost_offer", "coin_boost_offer_III", "coin_boost_offer_IV"},
                   boosterRow(kChestOffer, "coin_booster_offer"));

    // Calls fillChest directly, without asking for a purchase or chestWaits, so whoever opens this
    // key decides that the chest is due.
    addPlainPopup({.key = std::string(kBoosterChestPopup),
                   .activities = {"coin_booster_offer", "cbo_halloween", "byd_cbo", "birthday_cbo_single"},
                   .fill = [](PlainPage& page) { fillChest(page, kChestOffer); },
                   .outlasts = true});
    addPlainPopup({.key = "byd_cbo_info", .fill = [](PlainPage& page) { page.text = {"STORE_DEALS.booster_rules"}; }});
    // The ratio comes from the data that the popup is opened with, not from the component.
    addPlainPopup({.key = "byd_cbo_scratch", .fill = [](PlainPage& page) {
                       page.headline = {"PLAIN_POPUP.x_percent_more", {page.data["boost_ratio"].asInt()}};
                   }});
}

}
