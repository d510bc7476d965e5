// The rows of the plain popup for what the challenge games sell and give: starter packs, endless deals, the mow wheel.

#include "src/Hosts/Coupon/CouponPage.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/CActivityInB/ActivityComponent_CActivityInB.h"
#include "src/Systems/ActComps/EndlessDeal/ChainLine.h"

namespace ravo {

namespace {

// The coupon fill runs first, so when the data has is_unlock, even with an empty value, the unlock
// text replaces whatever text that fill left.
void fillStarterPack(PlainPage& page) {
    fillCouponPage(page);
    if (page.data.has("is_unlock")) page.text = {"LINKED_ACTIVITY.coupon_unlocked"};
}

/// The status is {index, steps}: the next steps, each with a `prize` when it is free and else a `product`.
void fillChallengeEndlessDeal(PlainPage& page) {
    const Value& status = StoreControl::getInstance().getEndlessDeal();
    const auto collect = [] { activity<ActivityComponent_CActivityInB>().sendCollectFreeEndlessDeal(); };
    for (const Value& step : status["steps"].items()) {
        // The rows already on the page supply the offset: with index 4 the first row is number 5
        // and the second is 6. The same count marks the first row alone as next, so the page must
        // come in without lines. A step without a product is the free one.
        const ChainLine link{.number = status["index"].asInt() + std::ssize(page.lines) + 1,
                             .prize = step["prize"],
                             .product = step["product"],
                             .isFree = !step.has("product"),
                             .isNext = page.lines.empty()};
        page.lines.push_back(link.line(collect));
    }
}

// The order of the branches matters. Extra prizes come first because they may still wait once
// finished_all is 1, and the finished branch would hide their collect button. With no record, or
// when mow_spin can't play, the page stays as it came.
void fillMowWheel(PlainPage& page) {
    const MowMagicWheel& wheel = activity<ActivityComponent_CActivityInB>().mowWheel();
    if (!wheel.isMowMagicWheelEnable()) return;
    const Value& record = wheel.getMowMagicWheelInfo();
    const Value& targets = record["targets"];
    // The last target is the full length of the bar: targets 10, 25, 60 with curr_point 30 show 30
    // of 60.
    page.progress = {record["curr_point"].asNumber(), targets[std::ssize(targets) - 1].asNumber(),
                     "PLAIN_POPUP.bar_points"};
    if (!record["extra_disconnection"].empty()) {
        page.headline = {"PLAIN_POPUP.you_won"};
        page.buttons = {plain::collect(MowMagicWheel::sendMowWheelExtraCollect)};
    } else if (!wheel.isMowMagicWheelShow()) {
        // The wheel is known to be enabled here, so this branch means that finished_all is 1.
        page.finish();
    } else if (record.has("wheel_prize")) {
        page.text = {"LINKED_ACTIVITY.wheel_turn"};
        page.buttons = {plain::button("btn_spin", {"PLAIN_POPUP.spin"}, MowMagicWheel::sendMowWheelCollect)};
    } else {
        page.text = {"LINKED_ACTIVITY.mow_wheel_rules"};
    }
}

}

void loadChallengeDealPages() {
    addPlainPopups(
        {"archer_gift_popup", "bingo_gift_popup", "blast_pack_popup", "coin_mania_gift_popup", "cooking_pack_popup",
         "journey_gift_popup", "makeover_pack_popup", "mow_coupon_popup", "rocket_pack_popup", "tower_coupon_popup"},
        {.fill = fillStarterPack});
    // Collecting a step shifts the numbers of the rows, so these popups are filled again on the
    // NEXT event; the starter packs above have no such event.
    addPlainPopups(
        {"archer_endless_popup", "bingo_endless_deal_popup", "blast_endless_deal_popup", "coin_mania_endless_popup",
         "cooking_endless_popup", "gof_endless_popup", "journey_endless_deal_popup", "makeover_endless_popup",
         "mow_endless_deal_popup", "rocket_endless_deal_popup", "tower_endless_deal_popup"},
        {.fill = fillChallengeEndlessDeal, .refreshOn = {std::string(EVENTNAMES::ENDLESS_DEAL::NEXT)}});
    // MowMagicWheel pushes this event when its record is taken or merged, which keeps an open
    // popup in step with it.
    addPlainPopup({.key = "mow_spin_popup",
                   .fill = fillMowWheel,
                   .refreshOn = {std::string(EVENTNAMES::MOW::UPDATE_MAGIC_WHEEL)}});
}

}
