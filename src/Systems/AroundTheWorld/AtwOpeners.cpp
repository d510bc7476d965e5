/*
 * Routes requests for the feature's dialogs to the popup controller. showAtwDialog picks which
 * dialog is the way in, the other openers name theirs, and nearly all end in open(), which checks
 * that the feature can play and either shows the dialog at once or queues it at the front or the
 * tail. Callbacks run on the refused paths too, so a chain of popups goes on.
 */
#include "src/Systems/AroundTheWorld/AtwOpeners.h"

#include "src/Common/Native.h"
#include "src/Common/RavoState.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwLocalKeys.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"

namespace ravo {

void AtwOpeners::showAtwDialog(Value data, Once<> callback, AtwOpening how) {
    // The exchange marks the cleanup as done on the first call, even where the debug and iOS test
    // then skips it, so it is tried once per run of the app.
    if (!std::exchange(_resourcesCleaned, true) && (state().appDebugMode || isIOS())) atwRes().deleteUnuseResource();
    // The intro comes before the other two, even with `pop_main`, which just rules out the
    // wild-bag dialog. It shows at once, whatever the overlap flags say.
    if (atwKeys::canShowPlusDialog())
        showAtwPlusDialog(std::move(data), std::move(callback));
    else if (!how.pop_main && opensOnWildBag())
        showWildBagDialog(std::move(data), std::move(callback), how.overlap_wild);
    else
        showLevelDialog(std::move(data), std::move(callback), how.overlap_level);
}

// All the conditions must hold together; for instance, season 7 with its guide still running opens
// the main dialog instead.
bool AtwOpeners::opensOnWildBag() const {
    const SeasonModel& model = atwModel();
    return model.getCurrentSeason() == 7 && model.getWildBagLeftTime() > 0 && !model.isSeasonComplete() &&
           model.isGuideEnd() && !model.isSeasonCollected();
}

void AtwOpeners::showAtwPlusDialog(PopupData data, Once<> callback) {
    open(ATW_POPUP::PLUS, std::move(data), std::move(callback), When::Now);
}

void AtwOpeners::showLevelDialog(PopupData data, Once<> callback, bool overlap) {
    // The store and pig dialogs are hidden to make room when the player arrives from the plus
    // dialog. canPlay is asked here as well, because open() would otherwise refuse and leave them
    // hidden with nothing on top.
    if (overlap && data["from"] == "ATW_Plus_Dialog" && atw().canPlay())
        for (const char* key : {"store", "pig"})
            if (Dialog* dialog = popups().getDialog(key)) dialog->hide();
    open(ATW_POPUP::LEVEL, std::move(data), std::move(callback), overlap ? When::Now : When::First);
}

void AtwOpeners::showShopDialog(PopupData data, Once<> callback, bool overlap) {
    open(ATW_POPUP::SHOP, std::move(data), std::move(callback), overlap ? When::Now : When::First);
}

void AtwOpeners::showInfoPop(PopupData data, Once<> callback) {
    open(ATW_POPUP::INFO, std::move(data), std::move(callback), When::Now);
}

void AtwOpeners::showCommodityPop(PopupData data, Once<> callback) {
    open(ATW_POPUP::COMMODITY, std::move(data), std::move(callback), When::Now);
}

void AtwOpeners::showShopItemDetail(int level, int index, const Value& data) {
    Value record = Value::map({{"level", level}, {"index", index}});
    // Copied after level and index, so a field of the same name in `data` wins. This opener goes
    // past open(), hence past its canPlay check.
    for (const auto& [key, field] : data.fields()) record.set(key, field);
    popups().popupDialogDirectly(ATW_POPUP::SHOP_ITEM_DETAIL, record);
}

void AtwOpeners::showBagPrizePop(PopupData result, Once<> callback, bool overlap) {
    // With no list to show, the callback runs at once and no dialog opens.
    if (!result.has("bags_list")) return callback();
    open(ATW_POPUP::BAG_PRIZE_ALL, std::move(result), std::move(callback), overlap ? When::Now : When::First);
}

void AtwOpeners::showSpinBagPop(Value result) { open(ATW_POPUP::BAG_PRIZE, std::move(result), {}, When::Last); }

void AtwOpeners::showBagPrizeCommonPop(Value counts, Once<> callback, bool overlap) {
    open(ATW_POPUP::BAGS_RECEIVED, std::move(counts), std::move(callback), overlap ? When::Now : When::First);
}

void AtwOpeners::showBagPrizeSinglePop(Value result, Once<> callback, bool overlap) {
    open(ATW_POPUP::BAG_PRIZE_SINGLE, std::move(result), std::move(callback), overlap ? When::Now : When::First);
}

void AtwOpeners::showWildBagDialog(Value data, Once<> callback, bool overlap) {
    // Overwrites any level the caller passed. Without overlap this dialog waits at the tail of the
    // queue, where most of the others go to the front.
    data.set("level", WildBagAllocation::getWildBagMinLevel());
    open(ATW_POPUP::WILD_BAG, std::move(data), std::move(callback), overlap ? When::Now : When::Last);
}

void AtwOpeners::showWildBagPrizePop(Value bags, Once<> callback, bool overlap) {
    open(ATW_POPUP::WILD_BAG_PRIZE, std::move(bags), std::move(callback), overlap ? When::Now : When::First);
}

void AtwOpeners::open(std::string_view key, PopupData data, Once<> callback, When when) {
    // The single gate for everything that passes through here. Running the callback instead of
    // dropping it keeps a waiting caller from getting stuck.
    if (!atw().canPlay()) return callback();
    switch (when) {
        case When::Now:
            return popups().popupDialogDirectly(key, std::move(data), std::move(callback));
        case When::First:
            return popups().addDialogToPopupFront(key, std::move(data), std::move(callback));
        case When::Last:
            return popups().addDialogToPopupTail(key, std::move(data), std::move(callback));
    }
}

void AtwOpeners::changeAtwDownloadKey() {
    // Read once before the loop, so each matching row gets the same key: that of the first
    // package, or an empty one when there is none.
    const std::vector<Package> packages = atw().getResource();
    for (const auto& [key, row] : popups().popupConfig())
        if (row.package.download_type == DOWNLOAD_TYPE::AATW)
            popups().changeDownloadKey(key, packages.empty() ? "" : packages.front().key);
}

}
