#pragma once
// The coin booster offers: the chest offer, the common offer, and the star deluxe offers, whose purchases fill a bar.
// Each has several skins, and the first that can play is shown. docs/protocol/store-deals.md.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/CBO/BoosterOffer.h"
#include "src/Systems/ActComps/CBO/StarBooster.h"

namespace ravo {

/// What the popup of a chest offer or of the common offer is opened with.
struct CBOOpening {
    double delay = 0;
    Value purchase;  ///< verified, and still to be collected: the popup does that
    bool is_finish = false;
    bool from_login = false;  ///< without the offer's record the store shows the purchase
};

namespace EVENTNAMES {
EVENTS(ACTIVITY_C, FORCE_POP)  // the hall may open popups by itself again
}

class ActivityComponent_CBO : public ActivityComponent, public Single<ActivityComponent_CBO> {
public:
    static constexpr int kCommonId = 23011;
    static constexpr std::string_view kCommonName = "atw_coin_boost_offer";

    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;
    void setStoreInfo(const Value& store_info) override;

    // The chest offer.
    const Value& getDreamyDealData() const { return _state.dreamyDealsData; }
    const BoosterOffer& chestOffer() const { return _state.chest; }
    bool canBuyDreamyDeal() const { return _state.chest.canBuy; }
    void setBuyDreamyDeal(bool can) { _state.chest.canBuy = can; }
    bool cBoHalloweenAdCanShow() const { return BoosterOffer::canShow(getDreamyDealData()); }
    std::optional<double> getCboMaxRatio() const { return BoosterOffer::maxRatio(getDreamyDealData()); }
    void setAtwCboDialogTag(std::optional<int> tag) { _state.chest.dialogTag = tag; }
    std::optional<int> getAtwCboDialogTag() const { return _state.chest.dialogTag; }
    CBODialog getAtwCboDialogStr(std::string_view name = kCommonName) const { return _state.chest.nextDialog(name); }
    void setAtwCboScratchCardData(const Value& data) { keepBlock(data, _state.scratchCard); }
    const Value& getAtwCboScratchCardData() const { return _state.scratchCard; }

    /// After a verified purchase. Without a skin that can play the store shows it.
    virtual void showCboDialog(const CBOOpening& opening, bool is_first = false);
    // These queue their popup at the front. Without the offer's record the callback is dropped.
    void showNewCoinBoostOfferDialog(const CBOOpening& opening, const CBODialog& dialog, Once<> callback = {});
    void showDreamyDealDialog(double delay, Once<> callback = {});
    void showDreamyDealIIIDialog(double delay, Once<> callback = {});
    void showDreamyDealJourneyDialog(double delay, Once<> callback = {});
    void showCboInfo();
    void showCboScratchDialog(const Value& data);
    void sendNewCoinBoosterCollect();
    void CboFreePurchaseSend();

    // The common offer.
    Value getCBOCommonData() const { return activityCenter().getActivityDataById(kCommonId, "store_info"); }
    const BoosterOffer& commonOffer() const { return _state.common; }
    bool canBuyCBOCommon() const { return _state.common.canBuy; }
    void setBuyCBOCommon(bool can) { _state.common.canBuy = can; }
    bool canShowCBOCommon() const { return BoosterOffer::canShow(getCBOCommonData()); }
    std::optional<double> getCboCommonMaxRatio() const { return BoosterOffer::maxRatio(getCBOCommonData()); }
    void setCBOCommonDialogTag(std::optional<int> tag) { _state.common.dialogTag = tag; }
    std::optional<int> getCBOCommonDialogTag() const { return _state.common.dialogTag; }
    CBODialog getCBOCommonDialogStr(std::string_view name = kCommonName) const {
        return _state.common.nextDialog(name);
    }
    virtual void showCBOCommonDialog(const CBOOpening& opening, const CBODialog& dialog, Once<> callback = {});
    void sendCBOCommonFinalRewardCollect();
    void sendCBOCommonFreeRewardCollect();

    // The star deluxe offers.
    StarBooster stars;
    const Value& getAtwCboData() const { return stars.oneTarget(); }
    const Value& getAtwCboNewData() const { return stars.threeTargets(); }

private:
    void takeChestOffer(const Value& record);
    void takeCommonOffer(const Value& record);
    void keepChestOffer(const Value& record);
    void keepCommonOffer(const Value& record);
    /// Of a chest offer's skin; the birthday's alternates and takes no suffix.
    CBODialog dialogOfSkin(std::string_view skin, std::string_view suffix = {}) const;
    void showDreamyDeal(std::string_view key, double delay, Once<> callback);

    void onNewCoinBoosterOffer(const Value& reply);
    void CboFreePurchaseCallback(const Value& reply);
    void onCBOCommonFinalRewardCollect(const Value& reply);
    void onCBOCommonFreeRewardCollect(const Value& reply);

    struct State {
        Value dreamyDealsData;
        BoosterOffer chest, common;
        Value scratchCard = Value::map();
    } _state;
};

}
