/*
 * Searches the season model for the first pending prize and opens the popup that fits it. No
 * position in the chain is stored: each call searches again from the first shop, so the chain
 * moves on only because the model then reports the last prize as collected. The end callback
 * travels with the popup, and the call that finds nothing pending runs it and then announces the
 * new state to the red counts and the lobby.
 */
#include "src/Systems/AroundTheWorld/PrizeChain.h"

#include "src/Event/EventNames.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwLocalKeys.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"

namespace ravo {

std::optional<AtwGoodsId> PrizeChain::nextPrize(const SeasonModel& model, bool silent) {
    // In season 7 the player collects the goods in their shop, and the shop's prize waits for that.
    const bool offersGoods = silent || model.getCurrentSeason() != 7;
    bool shopWaits = false;
    for (int level = 1; level <= model.getLevelCount(); ++level) {
        bool goodsWait = false;
        for (int index = 1; index <= model.getLevelCommodityCount(level); ++index) {
            if (!model.isCommodityPrizeDue(level, index)) continue;
            if (offersGoods) return AtwGoodsId{level, index};
            goodsWait = true;
        }
        if (!model.isLevelComplete(level) || model.isLevelCollected(level)) continue;
        if (!goodsWait) return AtwGoodsId{level, 0};
        // A complete shop with goods still to collect holds back its own prize and, through this
        // flag, the season's. The search still goes on, so a later shop's prize can be offered.
        shopWaits = true;
    }
    if (!shopWaits && model.isSeasonComplete() && !model.isSeasonCollected()) return AtwGoodsId{};
    return std::nullopt;
}

void PrizeChain::offerOnMap() {
    // Each step receives the next one as its callback, so the prizes start only after the dialogs
    // before them have called back.
    const auto exchangeThenChain = [] {
        const auto chain = [] { atwPrizes().checkPrizeCollectable(); };
        if (!atwModel().isNeedExchange()) return chain();
        atwOpeners().showAtwExchangePointsDialog(chain);
    };
    if (atwModel().getCurrentSeason() != 4 || atwKeys::isUserHasSeenLetter()) return exchangeThenChain();
    atwOpeners().showLetterDialog(exchangeThenChain);
}

void PrizeChain::offerNextOnMap() {
    const bool isOnMap = atwOpeners().handOver().getDialogCount() > 0;
    // nextPrize is asked first because checkPrizeCollectable, with nothing pending, would end the
    // chain and push its refresh events.
    if (isOnMap && atwModel().isGuideEnd() && nextPrize(atwModel(), false)) checkPrizeCollectable();
}

bool PrizeChain::checkPrizeCollectable(bool silent, SharedCallback endCB) {
    if (const auto prize = nextPrize(atwModel(), silent)) {
        // A prize that is being collected still counts as pending, but gets no second popup.
        if (silent || atw().isCollecting(*prize)) return true;
        if (prize->index > 0)
            showCommodityPrizePop(*prize, endCB);
        else if (prize->level > 0)
            showShopPrizePop(prize->level, endCB);
        else
            showSeasonPrizePop(endCB);
        return true;
    }
    if (!silent) atw().updateEvent("hide_wild_bag_dialog");
    endCB();
    EventCenter::getInstance().pushEvent(EVENTNAMES::ATW::UPDATE_RED);
    EventCenter::getInstance().pushEvent(EVENTNAMES::LOBBY::REFRESH_A_SET_LOBBY);
    return false;
}

void PrizeChain::showCommodityPrizePop(AtwGoodsId goods, SharedCallback endCB) {
    showPrizePop(ATW_POPUP::COMMODITY_PRIZE, Value::map({{"level", goods.level}, {"index", goods.index}}), endCB);
}

void PrizeChain::showShopPrizePop(int level, SharedCallback endCB) {
    showPrizePop(ATW_POPUP::SHOP_PRIZE, Value::map({{"level", level}}), endCB);
}

void PrizeChain::showSeasonPrizePop(SharedCallback endCB) {
    showPrizePop(ATW_POPUP::SEASON_PRIZE, Value::map(), endCB);
}

void PrizeChain::showPrizePop(std::string_view key, Value data, SharedCallback endCB) {
    if (!atw().canPlay()) return endCB();
    // With the popup open, the call ends here without running endCB. One that is already hiding
    // does not block, so the next prize of the same kind can open while it closes.
    if (const Dialog* open = popups().getDialog(key); open && !open->isHiding()) return;
    popups().popupDialogDirectly(key, PopupData(std::move(data)).with(AtwChainCalls{endCB}));
}

}
