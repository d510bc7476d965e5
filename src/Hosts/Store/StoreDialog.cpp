/*
 * Fills the store popup and answers its buttons, with one layout shared by coin packs and chip
 * packs. loadControls wires the taps and events and ends in showPage, which is also where a tab, a
 * refresh event and comeForward lead. showPage puts the page in _page before it draws, because
 * showPack, showShortcuts and showSale read it from there. _options holds what the popup was
 * opened with, and its "from" goes on into purchases and records. onClosing clears the recorded
 * source, tells the coupon controller and resets the activity that led here.
 */
#include "src/Hosts/Store/StoreDialog.h"

#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Fonts.h"
#include "src/Common/PageIds.h"
#include "src/Common/Prices.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/ActivityWays.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/UI/PopupController.h"

#include <fmt/core.h>

namespace ravo {

namespace {

constexpr int kPacksPerPage = 6;
constexpr int kChipPageIndex = 2;

/// The token deal that led here, else the day's main activity; null while it has no popup to show.
const ActivityConfigEntry* featuredStoreActivity() {
    // The reference is bound to one of two names, and the checks below and the entry returned all
    // use that same name.
    const ActivityLobby& lobby = activityLobby();
    const std::string& name =
        lobby.needToStoreLeft() ? lobby.getEnterStoreActivityName() : lobby.getStoreMainActivity();
    // A schedule that features none leaves the last one in its place, and some can always be played.
    const bool isReady = activityCenter().hasTimeLeft(name) && activityCenter().hadDownloaded(name) &&
                         activityPopups().checkRelatedRes(name);
    return isReady ? ActivityCenterControl::getEntry(name) : nullptr;
}

void openFeaturedStoreActivity() {
    // Looked up again at the tap, since the activity may have run out after showShortcuts made the
    // button visible.
    if (const ActivityConfigEntry* entry = featuredStoreActivity())
        activityPopups().showActivityDialog(entry->name, 0, {}, true, Value::map({{"from", "hot_deals"}}));
}

}

StoreDialog::StoreDialog(const Value& options)
    : CreatorNode("store/ui/store"), _options(options), _page(pageOf(options)) {}

StoreDialog::Page StoreDialog::pageOf(const Value& options) {
    // The key "is_chips" decides by being there, whatever its value. Otherwise a page_index of 2
    // means chips, and any other index opens the coins.
    return options.has("is_chips") || options["page_index"] == kChipPageIndex ? Page::Chips : Page::Coins;
}

void StoreDialog::loadControls() {
    // The handlers that need this map capture their own copy, as they run long after this method
    // has returned.
    const Value fromStore = Value::map({{"from", PID::store}});
    onTap("root.tab_coins", [this] { showPage(Page::Coins); });
    onTap("root.tab_chips", [this] { showPage(Page::Chips); });
    onTap("root.btn_deal", [fromStore] { activityWays().openDeal(fromStore); });
    onTap("root.btn_piggy", [fromStore] { StoreControl::getInstance().showPiggyOffer(fromStore); });
    onTap("root.btn_emeralds", [] { activityWays().openEmeraldsBank(); });
    onTap("root.btn_featured", openFeaturedStoreActivity);

    EventCenter& events = EventCenter::getInstance();
    // The handler reads _page when the event comes, so a new item list is drawn on the page that
    // is open by then, not on the one the popup started with.
    events.registerObjectEvent(
        EVENTNAMES::STORE::REFRESH_STORE_ITEM_LIST, [this] { showPage(_page); }, this);
    events.registerObjectEvent(
        EVENTNAMES::STORE::HIDE, [this] { hide(); }, this);
    events.registerObjectEvent(
        EVENTNAMES::STORE::RECOVER_RECORTD_DATA, [this] { recordSource(); }, this);
    // One purchase is enough to keep onClose from offering a video; the flag is not set back while
    // this popup lives.
    events.registerObjectEvent(
        EVENTNAMES::PURCHASE::NEW_PAY, [this] { _hasBought = true; }, this);
    CouponController::getInstance().onStoreOpened();
    recordSource();
    showPage(_page);
}

// For a store that is already open: it is put on its own parent again at the same z-order, which
// places it above its siblings there. Only need_chips is taken from the new options, so "from" and
// "from_supply" still name what first opened the popup.
void StoreDialog::comeForward(const Value& options) {
    if (parent()) changeParent(*parent(), zOrder());
    _options.set("need_chips", options["need_chips"]);
    showPage(pageOf(options));
}

void StoreDialog::onClosing() {
    // Empty values take away what recordSource wrote, so that later records do not name the store
    // as their source.
    RecordControl::getInstance().setRecordFpidData({});
    RecordControl::getInstance().setRecordFpageData({});
    CouponController::getInstance().onStoreClosed();
    activityLobby().resetEnterStoreActivity();
    CreatorNode::onClosing();
}

void StoreDialog::onClose() {
    hide();
    const bool isOutOfCoins = _options["from"] == "out_of_coins";  // where a video follows by itself
    // Each of these ends the matter after the popup is hidden: a purchase, a store opened for lack
    // of coins, or no rewarded video to show. The check by user type comes last.
    if (_hasBought || isOutOfCoins || !adControl().canShowAds(ADType::REWARDVIDEO)) return;
    if (!adControl().canShowAdsByUserType()) return;
    popups().addDialogToPopupTail("ad_login_pop", Value::map({{"adSource", toValue(ADSource::CloseStore)}}));
}

void StoreDialog::recordSource() const {
    // A store on its way out must not write its source again when the recover event arrives, or it
    // would undo the clearing in onClosing.
    if (isHiding()) return;
    RecordControl::getInstance().setRecordFpidData(PID::store);
    RecordControl::getInstance().setRecordFpageData(Value::map(
        {{"from", _options["from"] ? _options["from"] : PID::store}, {"from_supply", _options["from_supply"]}}));
}

void StoreDialog::showPage(Page page) {
    _page = page;
    const StoreControl& store = StoreControl::getInstance();
    // Both pages give a list of packs that showPack can read; for chips it is the first entry of
    // the chip info.
    const Value& items = page == Page::Coins ? store.getPurchaseItems() : store.getChipsItemsInfo()[0];
    at("root.tab_coins.on").setVisible(page == Page::Coins);
    at("root.tab_chips.on").setVisible(page == Page::Chips);
    at("root.closed").setVisible(items.empty());
    // Packs count from 1 in the layout and from 0 in the list: root.pack1 shows items[0] and
    // root.pack6 shows items[5]. Items after the sixth get no place.
    for (int size = 1; size <= kPacksPerPage; ++size) showPack(fmt::format("root.pack{}", size), items[size - 1], size);
    showShortcuts();
    showSale();
}

void StoreDialog::showPack(const std::string& path, const Value& item, int size) {
    // A place without a pack is hidden and left before any field is read. With four items, pack5
    // and pack6 find no map and disappear.
    at(path).setVisible(item.isMap());
    if (!item.isMap()) return;
    // The word serves twice, as the field that holds the amount and as the start of the picture's
    // name: the third coin pack reads "coins" and shows coins3.png.
    const char* goods = _page == Page::Coins ? "coins" : "chips";
    at<Sprite>(path + ".picture").setImage(fmt::format("#store/textures/main/{}{}.png", goods, size));
    at<Label>(path + ".amount").setText(COIN_PARSER(item[goods].asNumber()));
    at(path + ".coupon").setVisible(item.has("coupon_percent"));
    setText(path + ".coupon.label", {"COUPONS.active", {item["coupon_percent"].asText()}});
    at(path + ".bonus").setVisible(item["percent"].asInt() > 0);
    setText(path + ".bonus.label", {"STORE.more", {item["percent"].asText() + "%"}});
    setText(path + ".vip", {"STORE.vip_points", {COIN_PARSER(item["vip_point"].asNumber())}}, 150);
    at<Label>(path + ".btn_price.label")
        .setText(PurchaseControl::getInstance().getLocalizationPriceNew(item["price"].asNumber()));
    // The id is copied because the item belongs to a list that may be replaced before the tap;
    // "from" is read at the tap, with the store's own id as fallback.
    onTap(path + ".btn_price", [this, storeId = item["item_id"].asInt()] {
        StoreControl::getInstance().startPurchase(storeId, {}, _options["from"].asText(PID::store));
    });
}

/// For a sale that has a `promotion_config`.
void StoreDialog::showSale() {
    const ActivityConfigEntry* sale = ActivityCenterControl::getEntry(activityLobby().getActivityPromotionName());
    const double percent = StoreControl::getInstance().getActivityCPromotionRatio();
    // All three must hold: an activity entry to name, a ratio above zero and the coin page. On the
    // chip page the banner is hidden even while the sale runs.
    const bool isShown = sale && percent > 0 && _page == Page::Coins;
    at("root.sale").setVisible(isShown);
    if (!isShown) return;
    const bool showMul = activityLobby().getActivityPromotionConfig().has("show_mul");
    const Size window = at("root").size();
    // An entry with its own handler builds the whole title and is told whether the window is
    // taller than wide. Others get their title, a space and the multiplier text.
    const std::string title = sale->ratio_handler ? sale->ratio_handler(percent, showMul, window.height > window.width)
                                                  : sale->title() + " " + getMulByPercent(percent, showMul);
    setText("root.sale.label", {.string_base = title}, 300);
}

void StoreDialog::showShortcuts() {
    const StoreControl& store = StoreControl::getInstance();
    const bool isCoins = _page == Page::Coins;
    at("root.btn_deal").setVisible(isCoins && store.getStorePromotionInfo().isMap());
    at("root.btn_piggy").setVisible(isCoins && store.getPiggyPurchaseData());
    at("root.btn_emeralds").setVisible(!isCoins && store.getStoreInfo().has("emerald_bank"));
    const ActivityConfigEntry* featured = featuredStoreActivity();
    at("root.btn_featured").setVisible(featured != nullptr);
    if (featured) setText("root.btn_featured.label", {.string_base = featured->title()});
    // With 500 chips needed and 120 owned, 380 are missing. At zero or below the label is hidden
    // and its text left as it was. The chips are read at each redraw, so a refresh event updates
    // the figure.
    const double missing = _options["need_chips"].asNumber() - User::getInstance().getChips();
    at("root.missing").setVisible(!isCoins && missing > 0);
    if (missing > 0) setText("root.missing", {"STORE.chips_missing", {COIN_PARSER(missing)}}, 290);
}

}
