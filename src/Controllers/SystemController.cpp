/*
 * Keeps command routes and slot hooks in two lists, and passes replies and slot events on to
 * whoever signed up. A reply enters at oncmd, which looks up its command and runs the handlers; a
 * slot event goes out through tell. Both loop over a copy under guard, so a listener may register
 * more meanwhile. actionOnSpin has its own loop, because it needs an answer.
 */
#include "src/Controllers/SystemController.h"

#include "engine/base/Guard.h"
#include "src/Common/GameScene.h"
#include "src/Network/Protocols.h"

#include <algorithm>

namespace ravo {

namespace {

/// The commands whose own handlers hand the reply on to the routes.
constexpr std::string_view kHandedOnCommands[] = {
    LOGIN, KEEP_ALIVE, "collect_store", "enter_lobby", ENTER_THEME, BATCH_SPIN, COLLECT_COINS, THEME_MAP, THEME_STORE};

}

// Handlers are appended: a command that is added twice keeps both, and they run in the order of
// the calls.
void SystemController::addRoutes(const std::vector<std::pair<std::string, ReplyHandler>>& routes) {
    for (const auto& [command, handler] : routes) _routes[command].push_back(handler);
}

void SystemController::markAbsentRoutes(std::initializer_list<std::string_view> commands) {
    for (const std::string_view command : commands) _absentRoutes.emplace(command);
}

// A route on batch_spin reports nothing, as that command is in kHandedOnCommands and its own
// handler passes the reply on.
void SystemController::checkNotHidden(std::string_view command) const {
    if (_routes.contains(command) && std::ranges::count(kHandedOnCommands, command) == 0)
        reportFault("route " + std::string(command), "is hidden by a handler of registerCmd");
}

bool SystemController::oncmd(std::string_view command, const Value& data) {
    const auto found = _routes.find(command);
    if (found == _routes.end()) return false;
    const auto handlers = found->second;  // a copy: one of them may load another feature
    for (const ReplyHandler& each : handlers) guard(command, [&] { each(data); });
    // True means that a route exists, even if its handler failed inside guard.
    return true;
}

// The views point into the keys of _routes, so they hold only as long as those entries do.
std::vector<std::string_view> SystemController::commands() const {
    std::vector<std::string_view> names;
    for (const auto& [command, handlers] : _routes) names.push_back(command);
    return names;
}

// Args come from the hook and Given from the call: one shared pack would be deduced as both const
// Value& and Value.
template <class... Args, class... Given>
void SystemController::tell(const char* name, void (SlotHooks::*hook)(Args...), const Given&... given) {
    const auto all = _slotHooks;
    for (const auto& each : all) guard(name, [&] { (each().*hook)(given...); });
}

void SystemController::adjustScreen(int themeId) { tell("adjustScreen", &SlotHooks::adjustScreen, themeId); }
void SystemController::actionOnEnterTheme(int themeId) {
    tell("actionOnEnterTheme", &SlotHooks::actionOnEnterTheme, themeId);
}
bool SystemController::actionOnSpin(int themeId) {
    bool refused = false;
    // A hook that fails before it answers leaves refused false, and the next one is asked.
    for (size_t i = 0; i < _slotHooks.size() && !refused; ++i)
        guard("actionOnSpin", [&] { refused = _slotHooks[i]().actionOnSpin(themeId); });
    return refused;
}
void SystemController::actionOnFinishSpin(int themeId, const Value& result) {
    tell("actionOnFinishSpin", &SlotHooks::actionOnFinishSpin, themeId, result);
}
void SystemController::showCollectCoinsStamp() { tell("showCollectCoinsStamp", &SlotHooks::showCollectCoinsStamp); }
void SystemController::updateBet(double bet, double baseBet) { tell("updateBet", &SlotHooks::updateBet, bet, baseBet); }
void SystemController::updateStoreInfo(const Value& store_info) {
    tell("updateStoreInfo", &SlotHooks::updateStoreInfo, store_info);
}
void SystemController::actionAfterLevelUpShow(const Value& levelup_dialog, int level) {
    tell("actionAfterLevelUpShow", &SlotHooks::actionAfterLevelUpShow, levelup_dialog, level);
}
bool SystemController::isInTheme() const { return inTheme(); }

}
