#pragma once
// The coin and chip store, the money bank, boosters and running promotions.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "engine/scene/Node.h"
#include "src/Controllers/Purchase/PurchaseNotice.h"
#include "src/Event/EventGroup.h"

#include <functional>
#include <string>
#include <string_view>

namespace ravo {

namespace EVENTNAMES {
EVENTS(ACTIVITY_THEME, C_UPDATE_CASH_BACK)
EVENTS(STORE, PURCHASE_STARTED)  // any purchase: is the store open?
}

class StoreControl : public Single<StoreControl>, public PurchaseNotice {
public:
    StoreControl() { signIn(); }
    virtual void reset();

    // --- Dialogs
    /// Options: {is_coins, is_chips, page_index, delay, from, from_supply}. An open store comes forward instead, and
    /// `closed` comes at once.
    virtual void showStoreDialog(const Value& options = {}, Once<> closed = {});
    int getPageDefaultIndex() const { return 1; }  ///< 1 coins, 2 chips
    /// The money bank; with a purchase, its result.
    virtual void showPiggyDialog(std::string_view source, const Value& purchase = {});
    /// Options: {delay, from, from_supply, is_tail}. Without a bank `closed` comes at once.
    virtual void showPiggyOffer(const Value& options, Once<> closed = {});
    virtual void showBuyChipPop(const Value& options);  ///< options: {from, need_chips}

    // --- Buying
    void startPurchase(int64_t storeId, std::function<void()> onBought = {}, std::string source = {});
    void onPurchaseStarted() override;
    void showBuyFailedDialog(int kind, PurchaseEnd how = PurchaseEnd::Verified) override;

    // --- The result of a verified purchase: one dialog; PurchaseCollector collects it
    virtual void showFinishBuyDialog(const Value& purchase);
    virtual void showFinishBuyBoosterDialog(const Value& purchase) { showFinishBuyDialog(purchase); }
    virtual void showFinishBuyZorlexFerrisDialog(const Value& purchase) { showFinishBuyDialog(purchase); }
    virtual void showFinishBuyZorlexMatrixDialog(const Value& purchase) { showFinishBuyDialog(purchase); }
    virtual void showChristmasDeliveryFinishbuyDialog(const Value& purchase) { showFinishBuyDialog(purchase); }
    virtual void showPickOnePromotionFinishbuyDialog(const Value& purchase) { showFinishBuyDialog(purchase); }
    virtual void showSpinupDialog(const Value& purchase, int state);  ///< 1: the spin-up is offered; 2: it was bought
    virtual bool haveShowSpinup() const { return _hasOfferedSpinup; }
    virtual void resetHaveShow() { _hasOfferedSpinup = false; }
    const Value& getSpinupData() const { return _info["spinup_data"]; }  ///< {level, spin_up_boost_progress, is_super}
    bool isSpinupSuper() const { return getSpinupData()["is_super"] == 1; }

    // --- The server's `store_info`. A getter names its field; none when that is absent.
    virtual void updatePurchaseItems(const Value& store_info);
    const Value& getStoreInfo() const { return _info; }
    void applyCoupon();  ///< another coupon is active, or none: the packs and the banks show its bonus
    double getBoostedWinsLimit() const { return _info["boosted_wins_limit"].asNumber(); }
    const Value& getPurchaseItems() const { return _info["coin_items"]; }   ///< [{item_id, price, coins, percent}]
    const Value& getChipsItemsInfo() const { return _info["chip_items"]; }  ///< groups of such, with `chips`
    /// {item_id, price, coins, max_coins, percent}
    const Value& getBlackFridayPromotion() const { return _info["black_friday_promotion"]; }  ///< its bundles
    const Value& getPiggyPurchaseData() const { return _info["piggy_bank"]; }
    /// The deal while it runs: {type, item_id, price, original_price, coins, percent, end_ts, offer}.
    Value getStorePromotionInfo() const;
    /// The deal is the `offer` to who has bought nothing yet. Any other is an activity's, or the day's.
    virtual bool isOfferPromotion() const { return getStorePromotionInfo().has("offer"); }
    /// The bonus of the running sale, `activity_promotion`: a percent, or the number before "X". 0 without a sale.
    double getActivityCPromotionRatio(bool asFactor = false) const;
    double getEmeraldsRatioData() const { return _info["emerald_promotion"]["percent"].asNumber(); }
    virtual bool getHotDealsEnable() const { return false; }               ///< this store has no such page
    const Value& outOfCoinsData() const { return _info["out_of_coins"]; }  ///< [{type}]
    const Value& getActivityDataById(int id, std::string_view key) const { return _info["activities"][id][key]; }
    const Value& getBTokenDealData() const { return _info["b_token_deal"]; }  ///< {token, current, maximum}
    const Value& getAtwCboData() const { return _info["cbo_deluxe"]; }  ///< [{item_id, star, balloon_bonus_ratio}]
    const Value& getHourPromotionData() const { return _info["hour_promotion"]; }  ///< {item_id, price, reward_value}
    const Value& getDailySignInfoData() const { return _info["daily_sign"]; }      ///< the same
    const Value& getEndlessTrainBuyData() const { return _info["endless_train_pay_item"]; }
    void setEndlessTrainBuyData(const Value& item) { _info.set("endless_train_pay_item", item); }
    void newChangePrice(const Value& /*record*/) {}  ///< for a store with prices of its own; this one has none
    bool isFirstPurchase() const;
    double getSuperSaverShowRatio() const { return _info["super_saver_ratio"].asNumber(); }  ///< 250 reads "2.5X"
    double getCoinBonanzaMaxPercent() const { return _info["coin_bonanza_max_percent"].asNumber(); }
    const Value& nextTime() const { return _info["next_time"]; }  ///< the store bonus is due from then, in seconds

    // --- The returning player's upgrade, once it is bought, and the coins that it drops
    virtual bool isWelcomeUpgradeBooster() const { return _info.has("welcome_upgrade_booster"); }
    int64_t getWelcomeUpgradeCoins() const { return _info["welcome_upgrade_booster"]["coins"].asInt(); }
    int64_t getWelcomeUpgradeCoinsState() const;  ///< 1: the next drop is earned
    int64_t getWelcomeUpgradeCoinsLeftTime() const;
    void updateWelcomeUpgradeCoins(const Value& reply);

    // --- Records that come with other replies
    virtual void setPiggyData(const Value& record, bool isSecond = false);
    virtual void updateEndlessDeal(const Value& status) { _endlessDeal = status; }
    /// What else a challenge's booster brings: {type: "stamp", "atw" or "byd", "1": [numbers], "2": ...}.
    void setCommonBoosterExtraData(const Value& record) { _boosterExtras = record; }
    const Value& getCommonBoosterExtraData() const { return _boosterExtras; }
    const Value& getEndlessDeal() const { return _endlessDeal; }
    void setTimeLimtedDealData(const Value& info) { _timeLimitedDeal = info; }
    const Value& getTimeLimtedDealData() const { return _timeLimitedDeal; }
    int64_t getTimeLimtedDealUserStatus() const { return _timeLimitedDeal["user_status"].asInt(); }  ///< 2: withdrawn
    double getTimeLimtedDealEndTime() const;  ///< seconds until its `end_ts`; 0 without a deal
    /// An archer deal was bought: its dialog plays an animation when the prize is collected.
    void setBuyArcherLimitDealAnim(bool pending) { _archerDealAnimation = pending; }
    bool getBuyArcherLimitDealAnim() const { return _archerDealAnimation; }
    virtual void setCashbackData(const Value& record);  ///< {coins, ratio, end_ts}
    Value getAvailableRatio() const;                    ///< {ratio}, in percent; empty without cash back
    const Value& getCashbackData() const { return _cashback; }
    virtual Value getPCDealData() const { return _info["pc_deal"]; }  ///< {item_id, price, coins}
    void setPCDealData(const Value& record) { _info.set("pc_deal", record); }
    virtual double getCashbackLeftTime() const;  ///< seconds until its `end_ts`
    virtual double getLevelBurstLeftTime() const { return 0; }
    bool displayBooster(int kind) const;  ///< 1 level burst, 2 deluxe cash back: whether its tip shows at this level
    void updateBoosterTime(const Value& prize);      ///< its `double_xp` seconds run on top of those left
    void updateBoosterTypeInfo(const Value& reply);  ///< its `booster_type_info`: the experience boosters' seconds
    double getXpBoosterLeftTime() const;             ///< of the one that runs longest

    // --- Offers with a pick list
    /// With `isWhole` the record {rising_offer_item, disconnection_prize}. Without, the next item: the prize is taken.
    void setRisingOfferInfoData(const Value& record, bool isWhole = false);
    const Value& getRisingOfferInfoData(bool isWhole = false) const;
    void setSelectPackStoreInfoData(const Value& record) { _selectPack = record; }
    const Value& getSelectPackStoreInfoData() const { return _selectPack; }

    // --- Lucky charms and further kinds of banks, which this store does not sell
    virtual void setLuckyCharmsData(const Value& /*record*/) {}
    virtual void setPiggyBagInfoData(const Value& /*record*/, bool /*isMini*/ = false) {}
    virtual void setPiggyActivityData(const Value& /*record*/) {}
    virtual void setPiggyActivityBagInfoData(const Value& /*record*/) {}
    virtual void refreshSpPiggyBankData(const Value& /*record*/, std::string_view /*kind*/) {}

private:
    void showGoodsWithCoupon();

    Value _info;
    Value _plainGoods;  // the packs and banks of `_info` as the server sent them
    Value _risingOffer;
    Value _selectPack;
    Value _endlessDeal;
    Value _cashback;
    Value _boosterExtras;
    Value _timeLimitedDeal;
    double _xpBoosterEnd = 0;
    bool _archerDealAnimation = false;
    bool _hasOfferedSpinup = false;
    NodeHandle _keptNotice;  // says that a purchase is still to come
};

}
