#pragma once
// Whether the resource server can be reached, as its last answer tells.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "engine/net/Http.h"

#include <optional>
#include <string>

namespace ravo {

class NetworkMonitor : public Single<NetworkMonitor> {
public:
    /// An answer without a file is one too: only the line is watched.
    void noteResourceAnswer(const HttpAnswer& answer) {
        _status = answer.status;
        _error = answer.error;
    }
    /// None: nothing was asked for yet.
    std::optional<bool> isResourceReachable() const { return _status ? std::optional(*_status != 0) : std::nullopt; }
    /// Fields for a report, or none.
    Value getNetStatus() const {
        if (!_status) return {};
        return Value::map(
            {{"resource_reachable", *_status != 0}, {"resource_status", *_status}, {"resource_error", _error}});
    }

private:
    std::optional<int> _status;  ///< of the last answer; 0: none came
    std::string _error;
};

}
