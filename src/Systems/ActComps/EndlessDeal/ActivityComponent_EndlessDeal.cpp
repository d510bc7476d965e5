/*
 * Keeps the records of four offer chains (deluxe, festival, sales and promotion) and turns server
 * replies into events for the popups and side icons. Records arrive through setData, the purchase
 * hooks and the routed collect handlers, and most handlers store the new record before they push
 * their event, because the pages read the state again when they refresh. A purchase raises
 * wasBought on its chain, and afterCollectCommonReward later lowers it and pushes that chain's
 * CHECK_SHOW. The promotion, deluxe and festival chains share one collect request, so its handler
 * must work out from the reply which chain has moved on.
 */
#include "src/Systems/ActComps/EndlessDeal/ActivityComponent_EndlessDeal.h"

#include "src/Common/Native.h"
#include "src/Common/Reports.h"
#include "src/Common/Views.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityViews.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/ActivityComponents.h"

namespace ravo {

namespace {

// The chains' records in a reply.
constexpr std::string_view kDeluxe = "endless_promotion_deluxe", kFestival = "endless_promotion_festival",
                           kSales = "endless_sales", kPromotion = "endless_promotion";

// A flag of 1 means the next step is paid for and waits to be collected. The callers pass blocks
// without checking that the reply has them, so an absent block has to read as not purchased.
bool isPurchasedStep(const Value& record) { return record["purchase_flag"].asInt() == 1; }
// Looks at the first listed step alone, so it must be asked of the record in which that step is
// still the one being collected.
bool startsWithStar(const Value& record) { return record["prize_list"][0]["star"].asNumber() > 0; }

// The event goes out from the callback of the reward display, not at once. The lambda holds the
// event's name as a view, so pass a constant such as those of EVENTNAMES, never a temporary
// string.
void showThenPush(const Value& reply, std::string_view event, Value payload = {}) {
    collectCommonReward(reply, {.update_chips = true}, [event, payload] { activities::pushEvent(event, payload); });
}

}

ActivityComponent& components::EndlessDeal() { return activity<ActivityComponent_EndlessDeal>(); }

void ActivityComponent_EndlessDeal::load() {
    // This one request collects a step of the promotion, the deluxe and the festival chain alike.
    route("collect_endless_promotion", &ActivityComponent_EndlessDeal::onCollectEndlessDeal);
    route("collect_epd_star", &ActivityComponent_EndlessDeal::onCollectEndlessDealDeluxeStar);
    route("collect_epd_star_prize", &ActivityComponent_EndlessDeal::onCollectEndlessDealDeluxeStarPrize);
    route("collect_endless_chest_list", &ActivityComponent_EndlessDeal::onCollectEndlessChestList);
    route("collect_endless_sales", &ActivityComponent_EndlessDeal::onCollectEndlessSales);
    _pages.load();
    addSideIcons();
}

void ActivityComponent_EndlessDeal::addSideIcons() {
    using activities::canPlay;
    sideIcons().add({.activity = "endless_deal_deluxe", .picture = "star", .needsBuild = true});
    // A record starts as an empty map, so the icon stays away until a record with products has
    // come. The COLLECT_STAR listener in EndlessDealPages refreshes it, since a new record can
    // change the answer.
    sideIcons().add(
        {.activity = "endless_deluxe_common",
         .picture = "star",
         .shows = [this] { return canPlay("endless_deluxe_common") && getEndlessDeluxeCommonData().has("store_list"); },
         .needsBuild = true});
    sideIcons().add({.activity = "c_21106", .picture = "ticket", .shows = [] {
                         return canPlay("c_21106") && activityCenter().getActivityEnableByID("c_21106");
                     }});
}

// The star prize callback lies outside _state and is left alone here.
void ActivityComponent_EndlessDeal::reset() {
    _state = {};
    _pages.reset();
}

// ---- Records ----

void ActivityComponent_EndlessDeal::setData(const Value& data, std::string_view) {
    // The sales record takes its own way through setEndlessSalesData instead of joining this list,
    // because of the price step on Huawei.
    keepBlocks(data, {{kDeluxe, _state.deluxe.record}, {kFestival, _state.festival.record}});
    if (data.has(kSales)) setEndlessSalesData(data[kSales]);
    keepBlock(data[kPromotion], _state.promotion.record);
}

// Each reply that brings a sales record has to come through here, so that on Huawei StoreControl
// is given the record before the popup can show it.
void ActivityComponent_EndlessDeal::setEndlessSalesData(const Value& record) {
    if (isHuawei()) StoreControl::getInstance().newChangePrice(record);
    _state.sales.record = record;
}

// The deluxe chain wins over the sales when both run. The festival and promotion chains are not
// considered, and with neither of the first two the answer is an empty map. That fallback is a
// temporary, hence the return by value.
Value ActivityComponent_EndlessDeal::getEndlessDealCommonData() const {
    if (!activities::firstPlayable({"endless_deal_deluxe", "c_21096"}).empty()) return _state.deluxe.record;
    return activities::canPlay("endless_sales") ? _state.sales.record : Value::map();
}

// A tip that was never set counts as not shown. The lookup uses find because operator[] would
// insert an entry and cannot be used on a const map.
bool ActivityComponent_EndlessDeal::getEndlessSalesTipShowFlag(int index) const {
    const auto found = _state.salesTips.find(index);
    return found != _state.salesTips.end() && found->second;
}

Own<Node> ActivityComponent_EndlessDeal::getEndlessDealCommonObject(std::string_view name) const {
    constexpr std::string_view kPackage = "endless_deal_common";
    // Callers must expect nullptr. The report tells two causes apart: "need" is "true" when the
    // package is not installed, while "is_file_exist" says whether the view's code file is there.
    if (Own<Node> view = activityViews::createObjectByResourceKey(kPackage, name)) return view;
    libDebug::reportClientError(REPORT_CLIENT_ERROR::MISS_FILE,
                                Value::map({{"msg", "get_endless_deal_common_object_error"},
                                            {"path", "activities/endless_deal_common/" + std::string(name)},
                                            {"is_file_exist", isCodeFileExist(kPackage, name) ? "true" : "false"},
                                            {"need", activities::isInstalled(kPackage) ? "false" : "true"}}));
    return nullptr;
}

// ---- A purchase ----

void ActivityComponent_EndlessDeal::onCollectStore(const Value& data) {
    // The sales record is kept even when nothing was bought, but only a purchase_flag of 1 marks
    // the chain for the announcement after the reward.
    if (data.has(kSales)) setEndlessSalesData(data[kSales]);
    if (isPurchasedStep(data[kSales])) _state.sales.wasBought = true;
    if (isPurchasedStep(data[kPromotion])) _state.promotion.wasBought = true;  // its record comes with the collect
}

// Record and flag are replaced together, and only for a purchased step. Any other prize leaves
// both chains as they were.
void ActivityComponent_EndlessDeal::showCollectStorePrize(const Value& prize) {
    if (isPurchasedStep(prize[kDeluxe])) _state.deluxe = {prize[kDeluxe], true};
    if (isPurchasedStep(prize[kFestival])) _state.festival = {prize[kFestival], true};
}

void ActivityComponent_EndlessDeal::afterCollectCommonReward() {
    // The flag is lowered before the event is pushed, so one purchase is announced once, and
    // rewards that have nothing to do with a chain announce nothing.
    const auto announce = [](Chain& chain, std::string_view event) {
        if (std::exchange(chain.wasBought, false)) activities::pushEvent(event, Value::map({{"force_anim", true}}));
    };
    announce(_state.deluxe, EVENTNAMES::ENDLESS_DEAL_DELUXE::CHECK_SHOW);
    announce(_state.festival, EVENTNAMES::ENDLESS_DELUXE_COMMON::CHECK_SHOW);
    announce(_state.promotion, EVENTNAMES::NEW_ENDLESS_DEAL::CHECK_SHOW);
    announce(_state.sales, EVENTNAMES::ENDLESS_SALES::CHECK_SHOW);
}

// ---- Steps ----

void ActivityComponent_EndlessDeal::sendCollectEndlessDeal() { activities::send("collect_endless_promotion"); }

void ActivityComponent_EndlessDeal::onCollectEndlessDeal(const Value& data) {
    // While a deluxe or festival chain runs, a reply with only "endless_promotion" still takes the
    // promotion path below. If it also has "endless_promotion_deluxe", it goes to the deluxe
    // handler, which ignores the promotion block.
    const bool isOnlyPromotion = data.has(kPromotion) && !data.has(kDeluxe) && !data.has(kFestival);
    const bool deluxeRuns =
        !activities::firstPlayable({"endless_deal_deluxe", "c_21096", "endless_deluxe_common"}).empty();
    if (deluxeRuns && !isOnlyPromotion) return onCollectEndlessDealDeluxe(data);

    keepBlocks(data, {{kPromotion, _state.promotion.record}, {"chest_reward_list", _state.chestResult}});
    // The total is the reward of the first listed step plus every chest. With a step of 100 coins
    // and two chests of 50 coins each, the popup can show 200. It has to be built before NEXT goes
    // out, because the listener for NEXT clears the chest result.
    if (!_state.promotion.record.empty()) {
        Value total = Value::map();
        mergeCommonReward(_state.promotion.record["prize_list"][0]["reward_info"], total);
        for (const Value& chest : _state.chestResult.items()) mergeCommonReward(chest, total);
        _state.lastTotalPrizeConfig = total;
    }
    showThenPush(data, EVENTNAMES::NEW_ENDLESS_DEAL::NEXT);
}

/// Whether the step had a star stands in the record from before the reply.
void ActivityComponent_EndlessDeal::onCollectEndlessDealDeluxe(const Value& data) {
    if (data.has(kDeluxe)) {
        // std::exchange stores the new record and hands back the old one, whose first step is the
        // one just collected. Asking the new record would tell about the following step instead.
        const bool hadStar = startsWithStar(std::exchange(_state.deluxe.record, data[kDeluxe]));
        activities::pushEvent(EVENTNAMES::ENDLESS_DEAL_DELUXE::COLLECT_STAR, Value(data).set("is_star", hadStar));
    }
    if (data.has(kFestival)) {
        const bool hadStar = startsWithStar(std::exchange(_state.festival.record, data[kFestival]));
        // Here the payload is the bare flag, not the reply as in the deluxe case, and the event
        // waits for the reward display. The listeners in EndlessDealPages depend on these two
        // forms.
        showThenPush(data, EVENTNAMES::ENDLESS_DELUXE_COMMON::COLLECT_STAR, hadStar);
    }
}

void ActivityComponent_EndlessDeal::sendCollectEndlessSales() { activities::send("collect_endless_sales"); }

void ActivityComponent_EndlessDeal::onCollectEndlessSales(const Value& data) {
    if (!data.has(kSales)) return;
    setEndlessSalesData(data[kSales]);
    activities::pushEvent(EVENTNAMES::ENDLESS_SALES::NEXT, data);
}

// ---- Stars and chests ----

void ActivityComponent_EndlessDeal::sendCollectEndlessDealDeluxeStar() { activities::send("collect_epd_star"); }

void ActivityComponent_EndlessDeal::onCollectEndlessDealDeluxeStar(const Value& data) {
    keepBlocks(data, {{kDeluxe, _state.deluxe.record}, {kFestival, _state.festival.record}});
    // Both events go without a payload. That keeps the listeners in EndlessDealPages from sending
    // "collect_epd_star" again, which would go round in a circle.
    activities::pushEvent(EVENTNAMES::ENDLESS_DEAL_DELUXE::COLLECT_STAR);
    activities::pushEvent(EVENTNAMES::ENDLESS_DELUXE_COMMON::COLLECT_STAR);
}

void ActivityComponent_EndlessDeal::sendCollectEndlessDealDeluxeStarPrize(std::function<void(const Value&)> callback) {
    // Each send replaces the stored callback, so a send without one also drops an earlier callback
    // that has not run.
    _starPrizeCallback = std::move(callback);
    activities::send("collect_epd_star_prize");
}

void ActivityComponent_EndlessDeal::onCollectEndlessDealDeluxeStarPrize(const Value& data) {
    if (keepBlock(data[kDeluxe], _state.deluxe.record)) {
        // The callback is taken out before it runs, so it serves one reply and may itself start
        // another collect with a new callback.
        if (const auto callback = std::exchange(_starPrizeCallback, nullptr))
            callback(data);
        else
            showThenPush(data, EVENTNAMES::ENDLESS_DEAL_DELUXE::NEXT);
    }
    if (keepBlock(data[kFestival], _state.festival.record)) showThenPush(data, EVENTNAMES::ENDLESS_DELUXE_COMMON::NEXT);
}

void ActivityComponent_EndlessDeal::sendCollectEndlessChestList(const Value& data) {
    activities::send("collect_endless_chest_list", Value::map({{"act_id", data["act_id"]}}));
}

void ActivityComponent_EndlessDeal::onCollectEndlessChestList(const Value& data) {
    // Chests belong to the sales or the deluxe chain, so either record may come back. The popups
    // of both refresh on the one COLLECTED event.
    if (data.has(kSales)) setEndlessSalesData(data[kSales]);
    keepBlock(data[kDeluxe], _state.deluxe.record);
    activities::pushEvent(EVENTNAMES::ENDLESS_DEAL_COMMON::COLLECTED, data);
}

}
