#pragma once
// Where the install came from. Two flows run side by side after a login: the newer one asks the attribution service and
// the server for some minutes and keeps the class on the device; the older one tells the server once.

#include "engine/App.h"
#include "engine/base/Value.h"

#include <optional>

namespace ravo {

class AdAttribution : public Single<AdAttribution> {
public:
    /// The class kept on the device. A larger one is less certain.
    enum Saved { Unknown = 0, Paying, AdUser, Organic, OtherCampaign, Untrusted };
    enum class From { Sdk, Server };

    void reset();
    void start();
    void onServerRecord(const Value& record);  ///< the reply of "get_usertype"
    /// The newer flow. A record is {campaign, adgroup, trackerName, network}.
    void onUpdateAttribute(Value record, From from);
    int savedUserType() const;

private:
    struct Verdict {
        int saved;
        bool stops;
    };
    bool needUpdateUserType() const;
    void tick();
    void clearUserTypeSchedule();
    void getUserTypeFromAdjust();
    void askServer() const;
    std::optional<Verdict> handleSDKOOAttribute(Value& record);
    std::optional<Verdict> handleServerOOAttribute(Value& record);
    void giveUp(const char* campaign);
    void onProcessAttribute(Value record, From from);  ///< the older flow

    int _userTypeUpdateCount = 0;
    bool _needSdkGet = false;
    bool _isRequestingUserType = false;
};

}
