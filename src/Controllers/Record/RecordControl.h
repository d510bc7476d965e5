#pragma once
// Hands the server's marketing events on to the analytics services.

#include "engine/App.h"
#include "engine/base/Value.h"

#include <array>
#include <string>

namespace ravo {

enum class CLICK_TYPE { None, Button_Buy, Button_VIP, Button_MoneyBank };

/// The server flags the milestones that a player has reached, as lists of 0 and 1. res/config/record_events.json names
/// the event of each position.
class RecordControl : public Single<RecordControl> {
public:
    RecordControl();
    virtual ~RecordControl() = default;
    virtual void reset();

    // Attribution and Firebase events.
    virtual void record_LOGIN(const Value& flags) { relay("RECORD_LOGIN", flags); }
    virtual void record_KEEP_ALIVE(const Value& flags) { relay("RECORD_KEEP_ALIVE", flags); }
    void record_BATCH_SPIN(const Value& flags) { relay("RECORD_BATCH_SPIN", flags); }
    virtual void record_NEW_PAY(const Value& flags) { relay("RECORD_NEW_PAY", flags); }
    void record_DASHBOARD(const Value& flags) { relay("RECORD_DASHBOARD", flags); }
    void record_NEWQUEST(const Value& flags) { relay("RECORD_NEWQUEST", flags); }
    virtual void record_FIREBASE_MULTI(const Value& flags, const Value& params = {});

    // Facebook events.
    virtual void record_FACEBOOK(const Value& flags) { relayToFacebook("RECORD_PURCHASE_FACEBOOK", flags); }
    void record_FACEBOOK_BATCHSPIN(const Value& flags) { relayToFacebook("RECORD_FACEBOOK_BATCHSPIN", flags); }
    void record_FACEBOOK_DASHBOARD(const Value& flags) { relayToFacebook("RECORD_FACEBOOK_COLLECTDASHBOARD", flags); }
    void recordMulti_NEW_PAY(const Value& counts);  ///< each event as often as its count says

    // Replies.
    virtual void onBatchSpin(const Value& result);
    void onCollectDashboard(const Value& data);
    void onFirstQuestCollect(const Value& data) { record_NEWQUEST(data["adjust"]); }

    void recordSpecialUser(CLICK_TYPE click);  ///< counts only on the account's first day

    // What led to a purchase; it goes to the server with the receipt. None clears a field.
    void setRecordFpageData(Value page) { _fPurchaseData = std::move(page); }  ///< {from, from_supply}
    const Value& getRecordFpageData() const { return _fPurchaseData; }
    void setRecordFpidData(Value offerId) { _fPid = std::move(offerId); }
    const Value& getRecordFpidData() const { return _fPid; }
    void setFAbtestName(Value name) { _fAbtestName = std::move(name); }
    const Value& getFAbtestName() const { return _fAbtestName; }
    void setCouponScene(Value scene) { _couponSceneName = std::move(scene); }
    const Value& getCouponScene() const { return _couponSceneName; }

private:
    void relay(const std::string& kind, const Value& flags) const;
    void relayToFacebook(std::string_view table, const Value& flags) const;
    void send(const std::string& kind, size_t index, bool firebaseFlag) const;
    bool countClick(CLICK_TYPE click);

    Value _tables;
    int64_t click_buy_count = 0, click_vip_count = 0, click_moneybank_count = 0;
    std::array<bool, 3> _alreadyRecorded{};  // all three buttons, two, one; for the whole run
    Value _fPurchaseData, _fPid, _fAbtestName, _couponSceneName;
};

}
