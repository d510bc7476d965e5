/*
 * Gathers the beginner activities in one component and answers the host's questions about them by
 * asking the members. The end of a spin is passed on to the novice fund, which then shows an
 * unlock it noted earlier from a spin's reply.
 */
#pragma once
// A new player's activities: his slot, prizes for his first purchases, a booster, and the funds.

#include "src/Systems/ActComps/UserGuide/NoviceFund.h"
#include "src/Systems/ActComps/UserGuide/PurchaseTiers.h"
#include "src/Systems/ActComps/UserGuide/VeteranFund.h"

namespace ravo {

class ActivityComponent_UserGuide : public ActivityComponent, public Single<ActivityComponent_UserGuide> {
public:
    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;
    void onBatchSpin(const Value& data) override;
    // Runs after each finished spin and ignores its data. The fund returns at once unless an
    // unlock is still waiting to be told.
    void actionOnFinishSpin(const Value&) override { noviceFund.showNewUserFundAfterSun(); }
    void afterCollectCommonReward() override;

    bool canShowNoviceFund() const { return noviceFund.canShowNoviceFund(); }
    bool canShowVeteranFund() const { return veteranFund.canShowVeteranFund(); }
    virtual bool canShowNewUserFundThemeIcon() const { return noviceFund.canShowNewUserFundThemeIcon(); }
    virtual bool canShowNoviceFundThemeIcon() const { return noviceFund.canShowNoviceFundThemeIcon(); }
    std::vector<int> getNewUserAcList() const { return {43008, 43001, 43007, 43003}; }
    bool notPlayLobbyStyleActivities() const;

    // Its load() hands out callbacks that hold the fund's address, so the component must stay
    // where it is once loaded.
    NoviceFund noviceFund;
    VeteranFund veteranFund;
    CumulativePurchase cumulativePurchase;
    CoinBonanza coinBonanza;

private:
    void loadThemeActivity();
    void loadBooster();
    void slideViewByThemeId() const;
    void onCollectNewUserPurchasePrize(const Value& data);
    void onCollectNewUserBooster(const Value& data);

    Value _newUserThemes;
};

}
