#pragma once
// What the holiday components share, apart from their pages (HolidayPages.h).

#include "src/Systems/ActComps/Festival/FestivalKit.h"

#include <optional>

namespace ravo {

/// Lets a request through when more than so many seconds of the device's clock have passed since the last.
class RequestThrottle {
public:
    explicit RequestThrottle(int64_t seconds) : _seconds(seconds) {}
    bool pass();

private:
    int64_t _seconds;
    std::optional<int64_t> _last;
};

namespace holidays {

/// Opens an activity's screen when it can play and has its packages; otherwise only the callback runs.
bool showScreen(std::string_view name, std::string_view key, Once<> callback, bool overlap);
/// A notice below the header, when the player is in a slot.
void showSlotNotice(std::string_view name, std::string_view picture, std::string_view textKey);

}

}
