/*
 * Fills the popups of the endless deals from the records that the component holds, and does the
 * follow-up work that must not depend on an open popup. A button sends a collect through the
 * component, whose handler stores the reply and pushes an event, and the events listed under
 * refreshOn have the page filled again. The fill methods share three helpers for steps, stars and
 * chests. The only state here is the bought step of the promotion chain, set on CHECK_SHOW and
 * cleared on NEXT or reset.
 */
#include "src/Systems/ActComps/EndlessDeal/EndlessDealPages.h"

#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Hosts/ActivityTheme/SideIconList.h"
#include "src/Systems/ActComps/EndlessDeal/ActivityComponent_EndlessDeal.h"
#include "src/Systems/ActComps/EndlessDeal/ChainLine.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr int kOrderTip = 1;  // "each step opens the next"

ActivityComponent_EndlessDeal& deals() { return activity<ActivityComponent_EndlessDeal>(); }

std::vector<std::string> eventList(std::initializer_list<std::string_view> events) {
    return {events.begin(), events.end()};
}

/// None when the chain is finished.
Value nextStep(const Value& record) {
    // The mere presence of "collected" marks a step as taken, whatever its value. The first step
    // without it is next, so the order of the list matters.
    for (const Value& step : record["prize_list"].items())
        if (!step.has("collected")) return step;
    return {};
}

// A step without a product of the same number is a free one, as addStepLines reads the empty
// answer.
Value productOfStep(const Value& record, const Value& step) {
    for (const Value& product : record["store_list"].items())
        if (product["step"] == step["step"]) return product;
    return {};
}

void addStepLines(PlainPage& page, const Value& record, const PlainCall& collect, int64_t boughtStep = 0) {
    const Value next = nextStep(record);
    // The store list is there as long as a star or a chest waits.
    if (!next && record.has("prize_list")) {
        // The tip about the order of steps makes no sense once none is left. Callers must
        // therefore set page.text before they call this.
        page.text = {};
        if (!record.has("store_list")) page.finish({"STORE_DEALS.all_taken"});
    }
    for (const Value& step : record["prize_list"].items()) {
        if (step.has("collected")) continue;
        const int64_t number = step["step"].asInt();
        const Value product = productOfStep(record, step);
        const bool isNext = step == next;
        // Only the next step can count as bought. If step 4 is next, either a purchase_flag of 1
        // or a boughtStep of 4 gives it a collect button. The default boughtStep of 0 matches no
        // step, since they count from 1.
        const ChainLine chainLine{.number = number,
                                  .prize = step["reward_info"],
                                  .product = product,
                                  .isFree = !product,
                                  .isNext = isNext,
                                  .isBought = isNext && (record["purchase_flag"].asInt() == 1 || number == boughtStep)};
        PlainLine line = chainLine.line(collect);
        if (step["star"].asInt() > 0) line.text = {"STORE_DEALS.star_step", {number}};
        // A step with both a star and a chest ends up with the chest text, because this line comes
        // second.
        if (step.has("chest")) line.text = {"STORE_DEALS.chest_step", {number}};
        page.lines.push_back(std::move(line));
    }
}

/// The bar runs to the next star prize.
void addStars(PlainPage& page, const Value& record) {
    if (record["star_waiting"].asInt() > 0)
        page.buttons.push_back(
            plain::button("btn_star", {"STORE_DEALS.take_star"}, [] { deals().sendCollectEndlessDealDeluxeStar(); }));

    std::optional<int64_t> target;
    // Finds the smallest star count whose prize is not collected, in whatever order the fields
    // come. The keys are text and are turned into numbers first. With {"3": 1, "6": 0, "10": 0}
    // the target is 6, and a player with 5 stars sees 5 of 6 and cannot collect yet.
    for (const auto& [stars, collected] : record["star_prize_collected"].fields())
        if (const int64_t count = Value(stars).asInt(); collected.asInt() == 0)
            target = std::min(count, target.value_or(count));
    // With every star prize collected there is no line at all.
    if (!target) return;

    const int64_t stars = record["current_star"].asInt();
    const PlainButton collect = plain::collect([] { deals().sendCollectEndlessDealDeluxeStarPrize(); });
    page.lines.push_back({.text = {"STORE_DEALS.star_prize"},
                          .progress = {static_cast<double>(stars), static_cast<double>(*target)},
                          .prize = record["star_prize_list"][*target],
                          .button = collect.onlyIf(stars >= *target)});
}

void addChests(PlainPage& page, const Value& record) {
    if (record["chest_count"].asInt() <= 0) return;
    if (!nextStep(record)) page.headline = {"STORE_DEALS.chest_ready"};
    // The same code fills the popups of several activities, so the request has to name the one
    // this page belongs to. The button keeps its own copy of the map instead of a reference to the
    // page.
    const Value chain = Value::map({{"act_id", activityCenter().getActivityID(page.activity)}});
    page.buttons.push_back(plain::button("btn_chest", {"STORE_DEALS.open_chest"},
                                         [chain] { deals().sendCollectEndlessChestList(chain); }));
}

}

void EndlessDealPages::load() {
    using namespace EVENTNAMES;
    // The component's handlers show no reward for a deluxe step or an opened chest, so both
    // requests are named under "pays". A festival or promotion step already goes through
    // showThenPush there, and naming it here as well would risk showing it twice.
    addPlainPopups({"endless_deal_deluxe_popup", "c_21096_popup"},
                   {.fill = [this](PlainPage& page) { fillDeluxe(page, deals().getEndlessDealDeluxeData()); },
                    .refreshOn = eventList({ENDLESS_DEAL_DELUXE::CHECK_SHOW, ENDLESS_DEAL_DELUXE::COLLECT_STAR,
                                            ENDLESS_DEAL_DELUXE::NEXT, ENDLESS_DEAL_COMMON::COLLECTED}),
                    .pays = {{"collect_endless_promotion", "deluxe_prize"}, {"collect_endless_chest_list", ""}}});
    addPlainPopup({.key = "endless_deluxe_common_popup",
                   .fill = [this](PlainPage& page) { fillDeluxe(page, deals().getEndlessDeluxeCommonData()); },
                   .refreshOn = eventList({ENDLESS_DELUXE_COMMON::CHECK_SHOW, ENDLESS_DELUXE_COMMON::COLLECT_STAR,
                                           ENDLESS_DELUXE_COMMON::NEXT})});
    // Closing the popup marks the tip as shown. It stays hidden until the next step is collected,
    // when the ENDLESS_SALES::NEXT listener clears the marks.
    addPlainPopups(
        {"endless_sales_popup", "endless_sales_levelup", "c_21106_popup"},
        {.fill = [this](PlainPage& page) { fillSales(page); },
         .refreshOn = eventList({ENDLESS_SALES::CHECK_SHOW, ENDLESS_SALES::NEXT, ENDLESS_DEAL_COMMON::COLLECTED}),
         .pays = {{"collect_endless_sales", ""}},
         .onClose = [] { deals().setEndlessSalesTipShowTbl(kOrderTip, true); }});
    addPlainPopups({"endless_deal_popup", "endless_deal_levelup"},
                   {.fill = [this](PlainPage& page) { fillPromotion(page); },
                    .refreshOn = eventList({NEW_ENDLESS_DEAL::CHECK_SHOW, NEW_ENDLESS_DEAL::NEXT})});
    listen();
}

/// What must happen also when the popup has been closed meanwhile.
void EndlessDealPages::listen() {
    using namespace EVENTNAMES;
    const auto on = [](std::string_view event, EventCall call) {
        EventCenter::getInstance().registerEvent(event, "EndlessDealPages", std::move(call));
    };
    // Only the event that follows a collected step carries "is_star". The one pushed after the
    // star itself has no payload and ends the exchange here.
    on(ENDLESS_DEAL_DELUXE::COLLECT_STAR, [](const Value& reply) {
        if (reply.has("is_star")) deals().sendCollectEndlessDealDeluxeStar();
    });
    on(ENDLESS_DELUXE_COMMON::COLLECT_STAR, [](const Value& hadStar) {
        if (hadStar) deals().sendCollectEndlessDealDeluxeStar();
        sideIcons().refresh("endless_deluxe_common");
    });
    // A purchase leaves the promotion record unchanged, so its next step is still the one just
    // bought. With steps 1 and 2 collected, this remembers 3, and the popup offers step 3 for
    // collecting.
    on(NEW_ENDLESS_DEAL::CHECK_SHOW,
       [this] { _boughtStep = nextStep(deals().getEndlessPromotionData())["step"].asInt(); });
    // The step is collected, so the purchase mark and the chests must go, or the chests would be
    // added to the next total again. The total itself was built before this event and stays for
    // the popup.
    on(NEW_ENDLESS_DEAL::NEXT, [this] {
        _boughtStep = 0;
        deals().resetEndlessPromotionChestResult();
        refreshThemeIcons("endless_deal");
    });
    on(ENDLESS_SALES::NEXT, [] {
        deals().resetEndlessSalesTipShowTbl();
        refreshThemeIcons("endless_sales");
        sideIcons().refresh("c_21106");
    });
}

// Serves the deluxe and the festival record alike, with the star prize line above the steps.
void EndlessDealPages::fillDeluxe(PlainPage& page, const Value& record) const {
    addStars(page, record);
    addStepLines(page, record, [] { deals().sendCollectEndlessDealDeluxe(); });
    addChests(page, record);
}

void EndlessDealPages::fillSales(PlainPage& page) const {
    // Set before the steps are added, because addStepLines removes the text of a finished chain.
    if (!deals().getEndlessSalesTipShowFlag(kOrderTip)) page.text = {"STORE_DEALS.chain_tip"};
    addStepLines(page, deals().getEndlessSalesData(), [] { deals().sendCollectEndlessSales(); });
    addChests(page, deals().getEndlessSalesData());
}

void EndlessDealPages::fillPromotion(PlainPage& page) const {
    const Value& record = deals().getEndlessPromotionData();
    page.text = {"STORE_DEALS.chain_tip"};
    const Value& total = deals().getEndlessPromotionLastTotalPrizeConfig();
    // A collected step can stay first in the list, and it is shown as done with the total that
    // includes its chests. After a reset there is no total, and the step's own reward stands in.
    // addStepLines skips the collected step, so it does not appear twice.
    if (const Value& last = record["prize_list"][0]; last.has("collected"))
        page.lines.push_back({.text = {"PLAIN_POPUP.step_x", {last["step"].asInt()}},
                              .prize = total.empty() ? last["reward_info"] : total,
                              .done = true});
    addStepLines(
        page, record, [] { deals().sendCollectEndlessDeal(); }, _boughtStep);
}

}
