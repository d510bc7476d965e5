/*
 * Measures how long a popup takes to open beyond the expected 0.6 seconds and logs the excess.
 * checkNodeDebugPopDelay doesn't ask isDebugPopDelay itself.
 */
#include "src/UI/PopDelay.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "src/UI/Dialog.h"

#include <algorithm>

namespace ravo {

static std::string popupOf(const Node& window) {
    // The search starts at the window itself, and the nearest dialog wins.
    for (const Node* each = &window; each; each = each->parent())
        if (const auto* dialog = dynamic_cast<const Dialog*>(each)) return dialog->layout();
    return window.name();
}

bool libDebug::isDebugPopDelay() { return log::wants(log::Level::Debug); }

void libDebug::checkNodeDebugPopDelay(Node& window) {
    constexpr double kOpened = 0.6;
    window.run(action::sequence(action::wait(kOpened), action::call([&window, start = app().clock().monotonic()] {
                                    // A call 0.85 seconds after the start logs 250 ms; an early
                                    // one logs 0.
                                    const double late = std::max(0.0, app().clock().monotonic() - start - kOpened);
                                    log::debug("popup {} opened {:.0f} ms late", popupOf(window), late * 1000);
                                })));
}

}
