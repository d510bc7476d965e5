#pragma once
// The social platform's app events, friends and pictures. Signing in with it is PlatformAccount's.

#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

#include <string>
#include <string_view>

namespace ravo {

class Facebook : public Absent<Facebook> {
public:
    virtual void logEvent(std::string_view /*name*/, const Value& /*value*/ = {}) {}
    virtual void logPurchase(double /*price*/, std::string_view /*currency*/, const Value& /*params*/ = {}) {}
    virtual void eventFlush() {}

    virtual void getMe() {}
    virtual void getPayload() {}  ///< what the link that opened the web build carried
    virtual void requestFriends() {}
    virtual void reportToken() {}
    virtual void setDefaultFriend(const Value& /*friends*/) {}
    virtual void setDesciptionData() {}
    virtual void setReloginFlag(const Value& /*tag*/) {}
    /// Its address.
    virtual std::string getFbIconPic(int /*width*/, int /*height*/, std::string_view /*accountId*/) const { return {}; }
};

}
