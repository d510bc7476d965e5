#pragma once
// The attribution service.

#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

#include <string>
#include <string_view>

namespace ravo {

class Adjust : public Absent<Adjust> {
public:
    virtual void trackEvent(std::string_view /*token*/) {}
    virtual void trackCallback(std::string_view /*token*/, const Value& /*params*/) {}
    virtual void trackRevenue(std::string_view /*token*/, double /*price*/, std::string_view /*currency*/,
                              const Value& /*params*/ = {}) {}
    /// Where the install came from: {campaign, adgroup, trackerName, network}.
    virtual Value getAttribution() const { return {}; }
    virtual std::string getAdid() const { return {}; }
    virtual int getAdvertisingTrackingStatus() const { return -1; }  ///< -1: not known
};

}
