#pragma once
// The analytics service.

#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

#include <string_view>

namespace ravo {

class FirebaseAnalytics : public Absent<FirebaseAnalytics> {
public:
    virtual void logEvent(std::string_view /*name*/, const Value& /*params*/ = {}, bool /*flag*/ = false) {}
};

}
