/*
 * Replaces the modules around the player model with ones that write down their calls instead of
 * acting. The overrides don't call their base classes, so no dialog opens and nothing is sent by
 * them. Notes from different modules go to one shared list, which lets a test check the order
 * across them. A few overrides return fixed answers instead, to steer the model. Everything takes
 * effect through replaceAll(), which needs a running app.
 */
#pragma once
// Scripted forms of the modules to which the player model hands its replies. They note what they are told.

#include "engine/App.h"
#include "src/Absent/Adjust.h"
#include "src/Absent/AmazingStampController.h"
#include "src/Absent/Facebook.h"
#include "src/Absent/FirebaseAnalytics.h"
#include "src/Absent/Helpshift.h"
#include "src/Absent/ThemePubControl.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/Promotion/PromotionControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/Model/PurchaseConfig.h"
#include "src/Systems/ActComps/CBO/ActivityComponent_CBO.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ActComps/Independence/ActivityComponent_Independence.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"

#include <string>
#include <vector>

namespace ravo::noting {

/// Every call, as "Module.operation[arguments]", in order.
struct Calls : Single<Calls> {
    // Grows until a test clears it, as notes are only ever appended.
    std::vector<std::string> all;
};

// The arguments are written as JSON at once, so later changes to a value don't alter its note. A
// token "and_level_10" gives Adjust.trackEvent["and_level_10"], and a call without arguments ends
// in [].
inline void note(std::string_view name, std::initializer_list<Value> arguments = {}) {
    Calls::getInstance().all.push_back(std::string(name) + json::write(Value::list(arguments)));
}

// Operations that aren't overridden, such as displayBooster(), still run the code of StoreControl.
struct Store : StoreControl {
    double levelBurstLeft = 0;
    // Read from a plain field that a test can set; the default of 0 means that no time is left. It
    // leaves no note.
    double getLevelBurstLeftTime() const override { return levelBurstLeft; }
    bool isOfferPromotion() const override {
        note("StoreControl.isOfferPromotion");
        // The answer is fixed, so the model goes the way of an offer whenever it asks.
        return true;
    }
    void updatePurchaseItems(const Value&) override { note("StoreControl.updatePurchaseItems"); }
    void updateEndlessDeal(const Value&) override { note("StoreControl.updateEndlessDeal"); }
    void setCashbackData(const Value&) override { note("StoreControl.setCashbackData"); }
    // The three dialogs that finish a purchase note the purchase itself, so a test can tell which
    // one was chosen and with what data.
    void showFinishBuyDialog(const Value& purchase) override { note("StoreControl.showFinishBuyDialog", {purchase}); }
    void showFinishBuyBoosterDialog(const Value& purchase) override {
        note("StoreControl.showFinishBuyBoosterDialog", {purchase});
    }
    void showFinishBuyZorlexMatrixDialog(const Value& purchase) override {
        note("StoreControl.showFinishBuyZorlexMatrixDialog", {purchase});
    }
    // Here the name alone is noted: a test sees that the dialog was asked for, but not its data.
    void showSpinupDialog(const Value&, int) override { note("StoreControl.showSpinupDialog"); }
    void showPiggyDialog(std::string_view, const Value&) override { note("StoreControl.showPiggyDialog"); }
};

struct Types : PurchaseConfig {
    // A small table of purchase types in place of the full one. A type such as "prize_hunt" is in
    // none of its lists, which lets tests reach the way for types that are not listed.
    Value buyType() const override {
        return json::parse(R"({"boosterType": ["burst"], "missionPassType": ["pass"],
            "normalType": ["bundle", "repeat_win_plus_deal"]})");
    }
};

// Both notes leave out their arguments, so the flag given to resetPromotionLeftTime() can't be
// checked.
struct Promotion : PromotionControl {
    void resetPromotionLeftTime(bool) override { note("PromotionControl.resetPromotionLeftTime"); }
    void setPickBonusData(const Value&) override { note("PromotionControl.setPickBonusData"); }
};

struct Purchases : PurchaseControl {
    // The request ends here as a note, so no reply to it ever comes back to the model.
    void sendCollectStore(const Value&) override { note("PurchaseControl.sendCollectStore"); }
};

struct Vip : VipDetailControl {
    void setVipNewValue(const Value&) override { note("VipDetailControl.setVipNewValue"); }
};

struct Records : RecordControl {
    void record_KEEP_ALIVE(const Value&) override { note("RecordControl.record_KEEP_ALIVE"); }
    void record_FACEBOOK(const Value&) override { note("RecordControl.record_FACEBOOK"); }
};

struct Center : ActivityCenterControl {
    // Just this one activity can be played; any other name gives false. The question is not noted.
    bool canPlay(std::string_view name) const override { return name == "atw_coin_boost_offer"; }
};

struct Boosters : ActivityComponent_CBO {
    // The opening is dropped, so a test learns only which of the two dialogs was asked for.
    void showCboDialog(const CBOOpening&, bool) override { note("ActivityComponent_CBO.showCboDialog"); }
    // The callback is neither called nor kept, so whatever was to follow the dialog does not
    // happen.
    void showCBOCommonDialog(const CBOOpening&, const CBODialog&, Once<>) override {
        note("ActivityComponent_CBO.showCBOCommonDialog");
    }
};

struct Festival : ActivityComponent_Festival {
    void setBlackFridayPromotionInfoData(const Value&) override {
        note("ActivityComponent_Festival.setBlackFridayPromotionInfoData");
    }
    // The hunt's data is noted here and in sendCollectStorePrizeHunt(), so a test can check that
    // the right part of a reply was handed on.
    void showStampGiftPackDialog(const Value& hunt) override {
        note("ActivityComponent_Festival.showStampGiftPackDialog", {hunt});
    }
    void sendCollectStorePrizeHunt(const Value& data) override {
        note("ActivityComponent_Festival.sendCollectStorePrizeHunt", {data});
    }
};

struct Offers : ActivityComponent_Independence {
    // Notes the call and stores nothing, so the module holds no deal afterwards.
    void setChooseOneDealData(const Value&) override { note("ActivityComponent_Independence.setChooseOneDealData"); }
};

struct Challenge : ActivityBController {
    void addCheckRankPrizeData(const Value&) override { note("ActivityBController.addCheckRankPrizeData"); }
};

struct DailyBonus : DailyBonusController {
    // The count itself stays as it was; the note shows only that a refresh was asked for.
    void refreshDailyBonusCount() override { note("DailyBonusController.refreshDailyBonusCount"); }
    void showVeDiveReDialogs(const Value&) override { note("DailyBonusController.showVeDiveReDialogs"); }
};

// The flags are not really set, so a test has to look for the note and not for a changed guide.
struct Guide : UserGuideControl {
    void setInboxSalePurchaseFlag() override { note("UserGuideControl.setInboxSalePurchaseFlag"); }
    void setMoneyBankPurchaseFlag() override { note("UserGuideControl.setMoneyBankPurchaseFlag"); }
};

struct Stamps : AmazingStampController {
    void initEasyStampList() override { note("AmazingStampController.initEasyStampList"); }
};

struct SlotSettings : ThemePubControl {
    void checkThemeSaveData(const Value&) override { note("ThemePubControl.checkThemeSaveData"); }
};

struct Support : Helpshift {
    // Asking is noted and the answer is always 0, so there are never unread messages to react to.
    int getUnreadMessagesCount() override {
        note("Helpshift.getUnreadMessagesCount");
        return 0;
    }
    // The three texts are left out of the note, which shows only that a login took place.
    void login(std::string_view, std::string_view, std::string_view) override { note("Helpshift.login"); }
};

struct Tracking : Adjust {
    void trackEvent(std::string_view token) override { note("Adjust.trackEvent", {token}); }
    // Unlike trackEvent(), this notes the parameters too, after the token.
    void trackCallback(std::string_view token, const Value& params) override {
        note("Adjust.trackCallback", {token, params});
    }
};

struct Analytics : FirebaseAnalytics {
    // All three arguments are noted in their order, and an empty value is written as null:
    // FirebaseAnalytics.logEvent["Level10",null,true].
    void logEvent(std::string_view name, const Value& params, bool flag) override {
        note("FirebaseAnalytics.logEvent", {name, params, flag});
    }
};

struct Social : Facebook {
    void logEvent(std::string_view name, const Value& value) override { note("Facebook.logEvent", {name, value}); }
    // The value is dropped here, and in setDefaultFriend() as well; logEvent() is the one whose
    // data can be compared.
    void setReloginFlag(const Value&) override { note("Facebook.setReloginFlag"); }
    void setDefaultFriend(const Value&) override { note("Facebook.setDefaultFriend"); }
};

// Puts the noting forms into the running app. A new struct above needs its own line here, or the
// app goes on using the module it had. Calls made before this one leave no notes.
inline void replaceAll() {
    app().replace<Store>();
    app().replace<Types>();
    app().replace<Promotion>();
    app().replace<Purchases>();
    app().replace<Vip>();
    app().replace<Records>();
    app().replace<Center>();
    app().replace<Boosters>();
    app().replace<Festival>();
    app().replace<Offers>();
    app().replace<Challenge>();
    app().replace<DailyBonus>();
    app().replace<Guide>();
    app().replace<Stamps>();
    app().replace<SlotSettings>();
    app().replace<Support>();
    app().replace<Tracking>();
    app().replace<Analytics>();
    app().replace<Social>();
}

}
