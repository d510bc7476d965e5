/*
 * Fills the coupon popup from the controller's list. Coupons of the page's activity that are still
 * available become lines with a redeem button, and the number of lines then decides whether the
 * page offers the store, a single coupon or a list.
 */
#include "src/Systems/Coupon/CouponPage.h"

#include "src/Systems/ActivityCenter/ActivityCenterControl.h"
#include "src/Systems/Coupon/CouponController.h"

namespace ravo {

namespace {

// A kind that isn't named here, such as "store", reads as coins.
const char* goodsText(std::string_view kind) {
    if (kind == "piggy") return "COUPONS.money_bank";
    if (kind == "chips_bank") return "COUPONS.emerald_bank";
    return kind == "emerald" ? "COUPONS.chips" : "COUPONS.coins";
}

PlainButton redeemButton(std::string_view kind, const Value& coupon) {
    // The kind is copied into a string, because the tap comes later, when the text behind the view
    // may be gone.
    const auto redeem = [kind = std::string(kind), type = coupon["type"]] {
        CouponController::getInstance().activateCoupon(kind, Value::map({{"ctype", type}, {"from", "popup"}}));
    };
    return plain::button("btn_redeem", {"COMMON_BUTTON.redeem"}, redeem).closing();
}

}

void fillCouponPage(PlainPage& page) {
    const CouponController& coupons = CouponController::getInstance();
    const int64_t activityId = page.data["activity_id"].asInt(activityCenter().getActivityID(page.activity));
    LanguageText bonus;
    for (const auto& [kind, held] : coupons.getCouponList().fields())
        for (const Value& coupon : held.items()) {
            if (coupon["activity_id"].asInt() != activityId || !coupons.isCouponAvailable(kind, coupon["cid"]))
                continue;
            const std::string ratio = coupon["ratio"].asText("0");
            page.lines.push_back({.text = {goodsText(kind), {ratio}}, .button = redeemButton(kind, coupon)});
            // Each match overwrites this, which is fine because it is read only when exactly one
            // line was found.
            bonus = {"PLAIN_POPUP.x_percent_more", {ratio}};
        }

    if (page.lines.empty()) {
        page.text = {"COUPONS.used"};
        page.buttons = {plain::store()};
    } else if (page.lines.size() == 1) {
        // The exchange empties page.lines, so the lone coupon appears as the page's own text and
        // button and not a second time as a line.
        const PlainLine only = std::exchange(page.lines, {}).front();
        page.headline = bonus;
        page.text = only.text;
        page.buttons = {*only.button};
    } else {
        page.text = {"COUPONS.several"};
    }
}

}
