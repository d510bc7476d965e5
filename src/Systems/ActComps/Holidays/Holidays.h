#pragma once
// What the holiday components share, apart from their pages (HolidayPages.h).

#include "src/Systems/ActivityCenter/ActivityComponent.h"

#include <optional>

namespace ravo {

struct PlainPage;

/// Lets a request through when more than so many seconds of the device's clock have passed since the last.
class RequestThrottle {
public:
    explicit RequestThrottle(int64_t seconds) : _seconds(seconds) {}
    bool pass();

private:
    int64_t _seconds;
    std::optional<int64_t> _last;
};

/// For records that outlast a login, but not its player.
class PlayerWatch {
public:
    bool isNewPlayer(std::string_view from);  ///< asked in the data hook: true at another player's login

private:
    int64_t _userId = 0;
};

namespace holidays {

/// Adds the prize's coins at once, and shows it. The header follows when it is collected, before the event.
void creditAndShow(const Value& prize, std::string_view collectedEvent);
/// Opens an activity's screen when it can play and has its packages; otherwise only the callback runs.
bool showScreen(std::string_view name, std::string_view key, Once<> callback, bool overlap);
/// A notice below the header, when the player is in a slot.
void showSlotNotice(std::string_view name, std::string_view picture, std::string_view textKey);

}

}
