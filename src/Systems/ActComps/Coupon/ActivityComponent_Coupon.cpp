/*
 * Sorts the server's coupon blocks into state, answers questions about their ratios, and decides
 * when the beginner's coupon pops up. load() ties the popups, the enter handler and the store
 * events to this object, which must outlive them. A beginner's coupon becomes due when its index
 * changes after login; it is then shown through the enter handler or when the store closes,
 * depending on where the purchase began. A flag in local storage records whether it has been
 * shown.
 */
#include "src/Systems/ActComps/Coupon/ActivityComponent_Coupon.h"

#include "src/Absent/DedaVeController.h"
#include "src/Common/Fonts.h"
#include "src/Common/Reports.h"
#include "src/Common/libMM.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Hosts/Coupon/CouponPage.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ActivityComponents.h"

#include <algorithm>

namespace ravo {

ActivityComponent& components::Coupon() { return activity<ActivityComponent_Coupon>(); }

namespace {

constexpr int kBeginnerCouponId = 43022, kBeginnerCoupons = 3, kCountedEmeraldType = 29;
constexpr std::string_view kBeginnerShownKey = "beginner_coupon_43022";

}

void ActivityComponent_Coupon::load() {
    addPlainPopups(
        {"store_coupon_popup", "store_coupon_2_popup", "store_coupon_3_popup", "store_coupon_stamp_popup",
         "store_coupon_discount_popup", "byd_store_coupon_popup", "atw_coupon_popup", "badge_coupon_popup",
         "australia_day_coupon_popup", "stamp_coupon_popup", "st_patrick_coupon_popup", "christmas_coupon_popup"},
        {.fill = fillCouponPage});
    addPlainPopups({"atw_money_bank_coupon_popup", "byd_money_bank_coupon_popup", "balloon_fiesta_coupon_popup",
                    "thanksgiving_mb_coupon_popup", "emerald_special_coupon_popup", "oktoberfest_coupon_popup",
                    "birthday_coupon_popup"},
                   {.fill = fillCouponPage});
    addPlainPopups({"money_bank_coupon_popup", "newuser_mb_coupon_popup", "album_final_mb_coupon_popup",
                    "chips_bank_coupon_popup", "emerald_coupon_popup"},
                   {.fill = fillOnlyCoupons});
    // Marking the coupon as shown on opening covers both the enter handler and the closing store.
    addPlainPopup({.key = "beginner_coupon_popup",
                   .fill =
                       [this](PlainPage& page) {
                           fillCouponPage(page);
                           if (needToShowBeginnerCoupon())
                               page.text = {"COUPONS.beginner", {_state.beginner["coupon_index"].asInt()}};
                       },
                   .onOpen = [this] { setBeginnerCouponFlag(false); }});
    // The sequence has to go on in both cases: next is called at once when the coupon has been
    // shown, and is otherwise handed to the dialog.
    activities::addEnterHandler("beginner_coupon", [this](const Value& data, Once<> next) {
        if (!getBeginnerCouponFlag()) return next();
        showBeginnerCouponDialog(data, std::move(next), true);
    });
    EventCenter& events = EventCenter::getInstance();
    // Remembers where the purchase began, 1 for the store and 0 elsewhere;
    // afterCollectCommonReward() acts on 0 and leaves 1 to onStoreClosed().
    events.registerEvent(EVENTNAMES::STORE::PURCHASE_STARTED, "ActivityComponent_Coupon",
                         [this](const Value& inStore) { setBeginnerPopType(inStore.asBool() ? 1 : 0); });
    events.registerEvent(EVENTNAMES::STORE::CLOSED, "ActivityComponent_Coupon", [this] { onStoreClosed(); });
}

void ActivityComponent_Coupon::setData(const Value& data, std::string_view from) {
    const auto keepRatio = [&data](std::string_view key, Value& ratio) { keepBlock(data[key]["ratio"], ratio); };
    const bool isLogin = from == FROM::LOGIN;

    keepBlocks(data, {{"festival_coupon", _state.festival},
                      {"general_coupon", _state.general},
                      {"abtest_multi_coupon", _state.multiCoupon},
                      {"multi_level_coupon", _state.multiLevel},
                      {"special_care_coupon", _state.specialCare}});
    if (const Value& record = data["festival_store_coupon"]) _state.storeRatio = record["ratio"];
    keepRatio("festival_bank_coupon", _state.bankRatio);
    if (const Value& record = data["festival_emerald_coupon"]) takeEmeraldCoupon(record, isLogin);
    keepRatio("special_care_bank_coupon", _state.careBankRatio);
    keepRatio("special_care_store_coupon", _state.careStoreRatio);
    if (const Value& record = data["new_user_coupon_activity_43022"]) setActivity43022Data(record, isLogin);
    keepRatio("festival_chips_bank_coupon", _state.chipsBankRatio);
}

// ---- Store coupons ----

const Value& ActivityComponent_Coupon::getActivityCouponPercent() const {
    // The festival coupon goes before the general one. A festival block without a ratio field is
    // returned as it is.
    if (_state.festival.has("ratio")) return _state.festival["ratio"];
    return _state.festival ? _state.festival : _state.general["ratio"];
}

double ActivityComponent_Coupon::getActivityStoreCouponPercent(bool showMul) const {
    if (!_state.storeRatio) return 0;
    // A ratio of 50 gives 50, or with showMul the multiplier 50 / 100 + 1 = 1.5. Without a ratio
    // both forms give 0.
    const double ratio = _state.storeRatio.asNumber();
    return showMul ? FONTS::formatDecimal(ratio / 100 + 1, 1) : ratio;
}

auto ActivityComponent_Coupon::getActivityStoreChipCouponPercent() const -> std::optional<StoreAndChips> {
    const Value& record = _state.festival;
    if (!record.has("store_ratio") || !record.has("chip_ratio")) return std::nullopt;
    return StoreAndChips{record["store_ratio"].asNumber(), record["chip_ratio"].asNumber()};
}

int ActivityComponent_Coupon::getStoreCouponTwoABTest() const {
    // Splits players by id into 0, 1 and 2: id 1000 leaves 49 after 317, and 49 leaves 1 after 3.
    // The result is also 0 while the coupon cannot be played.
    return activities::canPlay("store_coupon_2") ? static_cast<int>(User::getInstance().user_id % 317 % 3) : 0;
}

// ---- Emeralds ----

void ActivityComponent_Coupon::takeEmeraldCoupon(const Value& record, bool is_login) {
    auto& sideGame = DedaVeController::getInstance();
    // The first side game entry and the login count depend on keepBlock() accepting the ratio; the
    // stored record and the second entry are updated regardless.
    if (keepBlock(record["ratio"], _state.emeraldRatio)) {
        sideGame.setActivityCDataById("deda_ve_110002", record);
        if (is_login) record20050CouponNum();
    }
    _state.emerald = record;
    sideGame.setActivityCDataById("deda_ve_110007", record);
}

int ActivityComponent_Coupon::count20050CouponNum(const Value& list) {
    return static_cast<int>(std::ranges::count_if(
        list["emerald"].items(), [](const Value& coupon) { return coupon["type"].asInt() == kCountedEmeraldType; }));
}

void ActivityComponent_Coupon::record20050CouponNum() {
    _state.emeraldCouponsAtLogin = count20050CouponNum(CouponController::getInstance().getCouponList());
}

// ---- The beginner's coupons ----

void ActivityComponent_Coupon::setActivity43022Data(const Value& record, bool is_login) {
    _state.beginner = record;
    const Value& index = record["coupon_index"];
    if (!index) return;
    if (is_login) _state.oldBeginnerIndex = index;
    if (!_state.oldBeginnerIndex || index.asInt() == _state.oldBeginnerIndex.asInt()) return;
    _state.isNextBeginnerDue = true;
    _state.oldBeginnerIndex = index;
}

bool ActivityComponent_Coupon::needToShowBeginnerCoupon() const {
    // A missing index defaults to 4, one above the limit, and so shows nothing; 3 is the last
    // index that passes.
    return _state.beginner["coupon_index"].asNumber(kBeginnerCoupons + 1) <= kBeginnerCoupons;
}

// True means still to be shown and is stored as 0; setBeginnerCouponFlag(true) writes that 0, and
// false writes 1.
bool ActivityComponent_Coupon::getBeginnerCouponFlag() const { return libMM::getIntegerForKey(kBeginnerShownKey) == 0; }

void ActivityComponent_Coupon::setBeginnerCouponFlag(bool reset) {
    libMM::setIntegerForKey(kBeginnerShownKey, reset ? 0 : 1);
}

/// After a purchase in the store, the store shows the next coupon when it closes.
void ActivityComponent_Coupon::afterCollectCommonReward() {
    if (_state.beginnerPopType != 0 || !_state.isNextBeginnerDue) return;
    resetNeedPopUpBeginnerCoupon();
    // The enter handler skips a coupon marked as shown, so the mark is cleared before the handler
    // is queued under the name given in load().
    setBeginnerCouponFlag(true);
    activities::addEnterHandleData("beginner_coupon");
}

void ActivityComponent_Coupon::onStoreClosed() {
    if (!needPopupBeginnerCoupon() && !getBeginnerCouponFlag()) return;
    resetNeedPopUpBeginnerCoupon();
    showBeginnerCouponDialog();
}

void ActivityComponent_Coupon::showBeginnerCouponDialog(const Value& data, Once<> callback, bool overlap) {
    // The callback still runs when there is nothing to show, so that the caller's sequence goes
    // on.
    if (!needToShowBeginnerCoupon()) return callback();
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"aid", kBeginnerCouponId}, {"msg", "popup_dialog"}}));
    Value delayed = data;
    // A delay given by the caller is kept; 0.5 fills in where there is none.
    if (!delayed.has("delay")) delayed.set("delay", 0.5);
    activities::openPopup("beginner_coupon_popup", overlap, delayed, std::move(callback));
}

}
