/*
 * Turns bags in prize records into credited bags and the popups that show them. loadAtwRewards
 * registers each kind with the function that credits it, and collectAtwReward relies on those
 * rows, then chooses between the common reward popup and the feature's own. The two spin functions
 * work apart from that and let the caller decide on crediting and showing separately.
 */
#include "src/Systems/AroundTheWorld/AtwRewards.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/ThemeATip.h"

#include "src/Common/ServerClock.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/AtwViews.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"

namespace ravo {

namespace {

// A list holds counts by kind; anything else is taken as an opened result and goes whole to
// updateDataByBag.
void creditAtwBags(const Value& bags, const Value& /*prize*/) {
    if (bags.isList())
        atw().setATWBagNum(bags, true);
    else
        atw().updateDataByBag(bags);
}

/// The server's own list, with the exact ends, follows with the next keep-alive.
void creditAtwWildBags(const Value& points, const Value& /*prize*/) {
    constexpr double kLifetime = 86400;
    // Starts from the bags already held, because setWildBagInfo is handed the full list and not
    // just the additions.
    Value bags = atwModel().getWildBags();
    // The lifetime is in seconds, so the clock is brought from milliseconds to whole seconds
    // first: 5,000,700 gives 5,000 + 86,400 = 91,400.
    for (const Value& each : points.items())
        bags.push(Value::map({{"points", each}, {"end_ts", std::floor(getServerTime() / 1000) + kLifetime}}));
    atw().setWildBagInfo(bags);
}

/// The notice names the rarest of the bags.
Own<Node> makeBagNotice(const Value& counts) {
    // Kinds count from 1 and the list from 0. With counts 2, 0, 1, 0, 0 the walk down stops at
    // kind 3 with a count of 1; with all zero it reaches 0 and there is no notice.
    int kind = kAtwBagKinds;
    while (kind > 0 && smallNumber(counts[kind - 1]) == 0) --kind;
    if (kind == 0) return nullptr;
    return std::make_unique<ThemeATip>(
        PlainNoticeSettings{.picture = SeasonResources::getBagIcon(kind),
                            .title = {"ATW.title"},
                            .text = atwView::getBagNameLanguage(kind, smallNumber(counts[kind - 1]))});
}

}

void loadAtwRewards() {
    std::vector<RewardKind> kinds;
    for (int kind = 1; kind <= kAtwBagKinds; ++kind) {
        // `kind` is captured by value because the loop is long over when a prize is credited. For
        // kind 3 the count goes into slot 2.
        const auto credit = [kind](const Value& count, const Value& /*prize*/) {
            atw().setATWBagNum(Value::list().set(kind - 1, count), true);
        };
        kinds.push_back(
            {.name = getItemNameByIndex(kind), .icon = SeasonResources::getBagIcon(kind), .credit = credit});
    }
    kinds.push_back({.name = "bag_mixed",
                     .field = "atw",
                     .icon = "around_the_world/nopack/bag_mixed.png",
                     .credit = creditAtwBags});
    kinds.push_back({.name = getItemNameByIndex(kAtwWildBagKind),
                     .field = "wild_bag",
                     .amount = RewardKind::Amount::Items,
                     .icon = SeasonResources::getBagIcon(kAtwWildBagKind),
                     .credit = creditAtwWildBags});
    addRewardKinds(std::move(kinds));
}

void collectAtwReward(const Value& prize, Once<> callback) {
    // Taking `atw` out of a copy shows what else the prize holds, while `prize` itself stays whole
    // for the crediting below.
    Value others = prize;
    const Value bags = take(others, "atw");
    // Coins, other items or a lack of `atw` send the whole prize down the common path, which must
    // not be mixed with the crediting below or the bags would count twice.
    if (!bags || amount(prize["win"]) > 0 || !rewardItems(others).empty())
        return collectCommonReward(prize, {}, std::move(callback));
    // Credited before any popup, so the bags are in even if the opener refuses and just runs the
    // callback.
    creditRewardKinds(prize);
    if (bags.isList())
        atwOpeners().showBagPrizeCommonPop(bags, std::move(callback), true);
    else if (bags.has("bags_list"))
        atwOpeners().showBagPrizePop(bags, std::move(callback), true);
    else
        atwOpeners().showBagPrizeSinglePop(bags, std::move(callback), true);
}

void collectSpinBags(const Value& counts, bool notify, bool isCounted) {
    // `isCounted` guards against adding the same bags twice when the totals already include them.
    if (!isCounted) atw().setATWBagNum(counts, true);
    if (notify) sidebar().pushThemeATipData({.from = "atw", .show = counts, .cls = makeBagNotice});
}

void collectOpenedSpinBags(const Value& bags_list, bool notify, bool isCounted) {
    // One record serves both crediting and showing, so the popup lists what was credited.
    const Value result = Value::map({{"bags_list", bags_list}, {"is_spin", true}});
    if (!isCounted) atw().updateDataByBag(result);
    if (notify) atwOpeners().showSpinBagPop(result);
}

}
