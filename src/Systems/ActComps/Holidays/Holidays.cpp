/*
 * Gates for the holiday components: one spaces out requests by the device's clock, the others open
 * a screen or push a notice only when the activity can play.
 */
#include "src/Systems/ActComps/Holidays/Holidays.h"

#include "engine/base/Clock.h"
#include "src/Common/GameScene.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityTheme/ThemeATip.h"

namespace ravo {

bool RequestThrottle::pass() {
    const auto now = static_cast<int64_t>(app().clock().now());
    // With 5 seconds and a pass at 100, 105 is refused and 106 passes. A refusal leaves the time
    // untouched, so repeated tries do not prolong the wait.
    if (_last && now - *_last <= _seconds) return false;
    _last = now;
    return true;
}

namespace holidays {

bool showScreen(std::string_view name, std::string_view key, Once<> callback, bool overlap) {
    // On refusal the callback runs before the return, so a chain of popups goes on.
    if (!activities::canPlay(name) || !activityPopups().checkRelatedRes(name)) {
        callback();
        return false;
    }
    activities::openPopup(key, overlap, Value::map({{"delay", 0}}), std::move(callback));
    return true;
}

void showSlotNotice(std::string_view name, std::string_view picture, std::string_view textKey) {
    if (inTheme() && activities::canPlay(name))
        pushActivityNotice(name, Value::map({{"picture", picture}, {"text", textKey}}));
}

}

}
