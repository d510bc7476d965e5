/*
 * Builds the texts and redeem buttons for coupons that can still be used, both for the inbox and
 * for an activity's popup. Both start from one list of usable coupons, which the popup narrows to
 * its activity, and their buttons lead to CouponController::activateCoupon.
 */
#include "src/Hosts/Coupon/CouponPage.h"

#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/Coupon/CouponController.h"

#include <optional>

namespace ravo {

namespace {

const char* goodsText(std::string_view kind) {
    if (kind == "piggy") return "COUPONS.money_bank";
    if (kind == "chips_bank") return "COUPONS.emerald_bank";
    return kind == "emerald" ? "COUPONS.chips" : "COUPONS.coins";
}

PlainButton redeemButton(std::string_view kind, const Value& coupon) {
    // The button is pressed long after the page is filled, so it owns a string instead of the
    // view. It passes the type and not the id: activateCoupon picks the first usable coupon of
    // that type.
    const auto redeem = [kind = std::string(kind), type = coupon["type"]] {
        CouponController::getInstance().activateCoupon(kind, Value::map({{"ctype", type}, {"from", "popup"}}));
    };
    return plain::button("btn_redeem", {"COMMON_BUTTON.redeem"}, redeem).closing();
}

struct UsableCoupon {
    std::string kind;
    Value record;

    std::string ratio() const { return record["ratio"].asText("0"); }
    PlainLine line() const { return {.text = {goodsText(kind), {1, ratio()}}, .button = redeemButton(kind, record)}; }
    LanguageText invitation() const { return {goodsText(kind), {2, ratio()}}; }  ///< longer than a line
};

std::vector<UsableCoupon> usableCoupons(std::optional<int64_t> activityId = {}) {
    const CouponController& coupons = CouponController::getInstance();
    // The list is returned by value; this local keeps it alive while the loop walks its fields.
    const Value byKind = coupons.getCouponList();
    std::vector<UsableCoupon> usable;
    for (const auto& [kind, held] : byKind.fields())
        for (const Value& coupon : coupons.usableCoupons(kind))
            if (!activityId || coupon["activity_id"].asInt() == *activityId)
                usable.push_back({std::string(kind), coupon});
    return usable;
}

}

std::vector<PlainLine> couponInboxLines() {
    std::vector<PlainLine> lines;
    for (const UsableCoupon& coupon : usableCoupons()) lines.push_back(coupon.line());
    return lines;
}

void fillCouponPage(PlainPage& page) {
    const int64_t activityId = page.data["activity_id"].asInt(activityCenter().getActivityID(page.activity));
    LanguageText bonus, invitation;
    for (const UsableCoupon& coupon : usableCoupons(activityId)) {
        page.lines.push_back(coupon.line());
        // Each round overwrites these two, which does no harm: they are used when there is a
        // single line, so the last coupon is also the first.
        bonus = {"PLAIN_POPUP.x_percent_more", {coupon.ratio()}};
        invitation = coupon.invitation();
    }

    if (page.lines.empty()) {
        page.text = {"COUPONS.used"};
        page.buttons = {plain::store()};
    } else if (page.lines.size() == 1) {
        // The line is taken out of the list, so that the coupon appears as headline, text and
        // button and not as a row too. Its button can be read unchecked, since line() sets one.
        const PlainLine only = std::exchange(page.lines, {}).front();
        page.headline = bonus;
        page.text = invitation;
        page.buttons = {*only.button};
    } else {
        page.text = {"COUPONS.several"};
    }
}

void fillOnlyCoupons(PlainPage& page) {
    fillCouponPage(page);
    // The text's key tells that no coupon was left, so it must stay the same as the one
    // fillCouponPage sets.
    if (page.text.string_key == "COUPONS.used") page.finish({"COUPONS.used"});
}

}
