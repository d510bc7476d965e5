/*
 * Declares the component that owns the festival features and is the single way in for the activity
 * framework, purchases and lobby cards. Framework hooks either go straight to one feature, as the
 * bet and inbox hooks do, or are spread over several in the source file. The getters return what
 * the features hold, so the component keeps no copy of their records. Its only state besides the
 * features is the account watch.
 */
#pragma once
// The festival pack: short seasonal sales, hunts and challenges, and a token store. Each is a class of its own; the
// component hands them their blocks of the replies.

#include "src/Systems/ActComps/Festival/CoinRush.h"
#include "src/Systems/ActComps/Festival/CollectChallenge.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"
#include "src/Systems/ActComps/Festival/FestivalSales.h"
#include "src/Systems/ActComps/Festival/FreePrizeDeals.h"
#include "src/Systems/ActComps/Festival/HalloweenStore.h"
#include "src/Systems/ActComps/Festival/MissionPrizes.h"
#include "src/Systems/ActComps/Festival/PrizeHunt.h"
#include "src/Systems/ActComps/Festival/SantasGift.h"
#include "src/Systems/ActComps/Festival/StagedPromotions.h"

namespace ravo {

// One shared instance serves the whole client. load has to run before the features can react to
// replies or show popups, because that is where they register their handlers.
class ActivityComponent_Festival : public ActivityComponent, public Single<ActivityComponent_Festival> {
public:
    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;
    void afterLoginSchedule(const Value& data) override;
    void setStoreInfo(const Value& store_info) override;
    void showCollectStorePrize(const Value& prize) override;
    void afterCollectCommonReward() override;
    // Gift and inbox replies concern the coin rush alone, so they skip setData and reach it whole.
    void onCollectGiftCoin(const Value& data) override { coinRush.onCollectGiftCoin(data); }
    void onPickOrSendInbox(const Value& data) override { coinRush.onPickOrSendInbox(data); }
    void onCollectDashboard(const Value& data) override;
    void actionOnFinishSpin(const Value& data) override;
    void updateBet(double bet, double base_bet) override { halloweenStore.updateBet(bet, base_bet); }

    // For purchases.
    virtual void setBlackFridayPromotionInfoData(const Value& record);
    virtual void showStampGiftPackDialog(const Value& hunt) { prizeHunt.showStampGiftPackDialog(hunt); }
    virtual void sendCollectStorePrizeHunt(const Value& data) { PrizeHunt::sendCollectStorePrizeHunt(data); }
    // The callback is moved on, so the caller's copy is spent after this call. The coin rush runs
    // it at once when there is no data, and otherwise hands it to the popup.
    void purchaseEndData(Once<> callback, const Value& data) { CoinRush::purchaseEndData(std::move(callback), data); }
    void sendCollectOnePlusTwoFreePrize() { OnePlusTwoFree::sendCollectOnePlusTwoFreePrize(); }

    // For lobby cards and other features.
    const Value& getThreeBuyThreeFreeData() const { return threeBuyThreeFree.getThreeBuyThreeFreeData(); }
    // This and the other getters that return a reference give a view into a feature. Copy the
    // value if it must outlast the next reply or a reset, as either can replace it.
    const Value& getBlackFridayPromotionInfoData() const { return combination.getBlackFridayPromotionInfoData(); }
    int getActivity21002Index() const { return coupon.getActivity21002Index(); }
    const Value& getOnePlusOneFreeData() const { return onePlusOne.getOnePlusOneFreeData(); }
    bool onePlusOneFreeAdCanShow() const { return onePlusOne.onePlusOneFreeAdCanShow(); }
    const Value& getOnePlusTwoFreeData() const { return onePlusTwo.getOnePlusTwoFreeData(); }
    bool isOnePlusTwoFreeUncollected() const { return onePlusTwo.isOnePlusTwoFreeUncollected(); }
    bool showHalloweenStore() const { return HalloweenStore::showHalloweenStore(); }
    int64_t getHalloweenStoreBcToken() const { return halloweenStore.getHalloweenStoreBcToken(); }

    // The features are held by value and are public. Their load functions may register callbacks
    // that capture `this`, so a feature must be reset by assigning to it, never by moving it
    // elsewhere.
    PrizeHunt prizeHunt;
    ThreeBuyThreeFree threeBuyThreeFree;
    CombinationPromotion combination;
    CollectChallenge collectChallenge;
    CoinRush coinRush;
    MarkDown markDown;
    BirthdayMission birthdayMission;
    FestivalCoupon coupon;
    IndependencePush independencePush;
    TurkeyCounters turkey;
    OnePlusOneFree onePlusOne;
    OnePlusTwoFree onePlusTwo;
    HalloweenStore halloweenStore;
    SantasGift santasGift;
    CollectSalePick salePick;

private:
    // Asked by setData at a login, to decide whether the previous account's records must go.
    festival::AccountWatch _account;
};

}
