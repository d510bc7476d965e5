/*
 * Gives the rest of the game one object to call for these offers. The hooks of ActivityComponent
 * bring in loads, resets, replies, spins and purchases, and the short inline methods pass a
 * question or an order straight to the offer that holds the state. The offers are held by value,
 * and those such as BuyOneGetTwo register handlers in load() that capture their own address, so an
 * offer must stay in place for as long as its handlers can run.
 */
#pragma once
// The catalogue of offers: bundles, pick lists and the games that a purchase unlocks. This class hands each reply's
// blocks to the offers; they keep their records and answer for themselves:
//
//   activity<ActivityComponent_Independence>().ferris.getZorlexFerrisPrize()

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/Independence/BuyOneGetTwo.h"
#include "src/Systems/ActComps/Independence/ChoiceOffers.h"
#include "src/Systems/ActComps/Independence/FerrisWheel.h"
#include "src/Systems/ActComps/Independence/GoldCardOffers.h"
#include "src/Systems/ActComps/Independence/GradeBundle.h"
#include "src/Systems/ActComps/Independence/Invitations.h"
#include "src/Systems/ActComps/Independence/PickListOffers.h"
#include "src/Systems/ActComps/Independence/PinballMadness.h"
#include "src/Systems/ActComps/Independence/PrizeMatrix.h"
#include "src/Systems/ActComps/Independence/StorePromotions.h"
#include "src/Systems/ActComps/Independence/TexasParty.h"

namespace ravo {

class ActivityComponent_Independence : public ActivityComponent, public Single<ActivityComponent_Independence> {
public:
    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;
    void setStoreInfo(const Value& store_info) override;
    void onBatchSpin(const Value& data) override;
    // The payload is dropped on purpose of the signature: the gold card offers learn only that
    // chips were consumed.
    void onConsumeChips(const Value&) override { goldCard.onConsumeChips(); }
    void onCollectStore(const Value& data) override;
    void showCollectStorePrize(const Value& prize) override;
    void afterCollectCommonReward() override;

    // For the player model, the spin and the centre.
    virtual void setChooseOneDealData(const Value& record) { chooseOne.setChooseOneDealData(record); }
    void setSpecialLvCoefRatio(const Value& spinResult) { promotions.setSpecialLvCoefRatio(spinResult); }
    void showLuckyDealCollectDialog(const Value& purchase) { goldCard.showLuckyDealCollectDialog(purchase); }
    bool isRisingOfferUncollected() const { return risingOffer.isRisingOfferUncollected(); }
    // No callback is passed on, so a caller gets no sign of whether a prize was due and a popup
    // opened.
    void showBuyOneGetTwoFreeCollect(bool overlap) { buyOneGetTwo.showBuyOneGetTwoFreeCollect(overlap); }
    void checkZorlexMatrixAdd() { matrix.checkZorlexMatrixAdd(); }
    bool canShowBoostedCoins() const { return promotions.canShowBoostedCoins(); }
    // Virtual like setChooseOneDealData, so a derived class can answer in its place; a caller that
    // asks `promotions` directly would bypass that.
    virtual bool isHighLimitOpen() const { return promotions.isHighLimitOpen(); }
    std::string getPinballMadnessRewardType() const { return pinball.getPinballMadnessRewardType(); }

    StorePromotions promotions;
    GoldCardOffers goldCard;
    FerrisWheel ferris;
    PrizeMatrix matrix;
    TexasParty texasParty;
    PinballMadness pinball;
    GradeBundle gradeBundle;
    BuyOneGetTwo buyOneGetTwo;
    RisingOffer risingOffer;
    SelectPack selectPack;
    ChooseOneDeal chooseOne;
    PickOneSale pickOne;
    ThemeDuel themeDuel;
    Invitations invitations;

private:
    // What the purchase that is being shown has brought.
    bool _boughtTexasDraw = false;
    // Kept apart from the Texas flag, so that one purchase can set both.
    bool _boughtPinballGame = false;
};

}
