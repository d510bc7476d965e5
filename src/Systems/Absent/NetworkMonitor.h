#pragma once
// Watches whether the servers can be reached.

#include "engine/base/Value.h"
#include "src/Systems/Absent/Absent.h"

#include <optional>

namespace ravo {

class NetworkMonitor : public Absent<NetworkMonitor> {
public:
    virtual std::optional<bool> isResourceReachable() const { return {}; }  ///< none: not known
    virtual Value getNetStatus() const { return {}; }                       ///< fields for a report, or none
};

}
