#pragma once
// Hands the server's marketing events on to the analytics services.

#include "engine/App.h"
#include "engine/base/Value.h"

namespace ravo {

class RecordControl : public Single<RecordControl> {
public:
    virtual ~RecordControl() = default;
    virtual void reset() {}

    virtual void record_LOGIN(const Value& /*events*/) {}
    virtual void record_KEEP_ALIVE(const Value& /*events*/) {}
    virtual void record_FACEBOOK(const Value& /*events*/) {}
    virtual void record_NEW_PAY(const Value& /*events*/) {}
    virtual void record_FIREBASE_MULTI(const Value& /*events*/, const Value& /*params*/ = {}) {}
    virtual void onBatchSpin(const Value& /*result*/) {}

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
    Value _fPurchaseData, _fPid, _fAbtestName, _couponSceneName;
};

}
