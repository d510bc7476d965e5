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
    virtual void record_FIREBASE_MULTI(const Value& /*events*/) {}
    virtual void onBatchSpin(const Value& /*result*/) {}
};

}
