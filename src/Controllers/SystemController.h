#pragma once
// Hands each server reply, and what happens in a slot, to every feature that wants it. A feature names its routes in
// its load function, one line a command:
//
//   systems().addRoutes({{"get_theme_badge_info", reply(&BadgeController::onGetBadgeInfo)},
//                        {"batch_spin", reply(&BadgeController::onBatchSpin)}});
//   systems().listenToSlots<BadgeController>();
//
// Features hear a command in the order in which they were loaded. One that fails stops no other. The connection hands
// over the replies that have no handler of their own; those that have one ("login", "batch_spin") come from there.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "src/Network/RouteHook.h"

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace ravo {

using ReplyHandler = std::function<void(const Value& data)>;

/// A controller's method as a handler; it may leave the data out.
template <class C, class Data>
ReplyHandler reply(void (C::*method)(Data)) {
    return [method](const Value& data) { (C::getInstance().*method)(data); };
}
template <class C>
ReplyHandler reply(void (C::*method)()) {
    return [method](const Value&) { (C::getInstance().*method)(); };
}

/// What a controller may hear of the slot that is played. Override what you need.
class SlotHooks {
public:
    virtual ~SlotHooks() = default;
    virtual void adjustScreen(int /*themeId*/) {}                 ///< the slot lays out its screen
    virtual void actionOnEnterTheme(int /*themeId*/) {}           ///< it is open, its dialogs may come
    virtual bool actionOnSpin(int /*themeId*/) { return false; }  ///< true refuses the spin
    virtual void actionOnFinishSpin(int /*themeId*/, const Value& /*result*/) {}
    virtual void showCollectCoinsStamp() {}  ///< after that: what came with the last collected coins
    virtual void updateBet(double /*bet*/, double /*baseBet*/) {}
    virtual void updateStoreInfo(const Value& /*store_info*/) {}
    virtual void actionAfterLevelUpShow(const Value& /*levelup_dialog*/, int /*level*/) {}
};

class SystemController : public Single<SystemController>, public RouteHook {
public:
    SystemController() { signIn(); }
    void addRoutes(const std::vector<std::pair<std::string, ReplyHandler>>& routes);
    /// Commands that only a module which this game lacks would set off: the built-in server need not know them.
    void markAbsentRoutes(std::initializer_list<std::string_view> commands);
    bool isAbsentRoute(std::string_view command) const { return _absentRoutes.contains(command); }
    void checkNotHidden(std::string_view command) const override;
    bool oncmd(std::string_view command, const Value& data) override;  ///< false when nobody takes the command
    std::vector<std::string_view> commands() const;                    ///< all that somebody takes

    template <class C>
    void listenToSlots() {
        _slotHooks.push_back([]() -> SlotHooks& { return C::getInstance(); });
    }
    void adjustScreen(int themeId);
    void actionOnEnterTheme(int themeId);
    bool actionOnSpin(int themeId);  ///< true: a feature refuses it; those behind it are not asked
    void actionOnFinishSpin(int themeId, const Value& result);
    void showCollectCoinsStamp();
    void updateBet(double bet, double baseBet);
    void updateStoreInfo(const Value& store_info);
    void actionAfterLevelUpShow(const Value& levelup_dialog, int level);
    bool isInTheme() const;

private:
    template <class... Args, class... Given>
    void tell(const char* name, void (SlotHooks::*hook)(Args...), const Given&... given);
    std::map<std::string, std::vector<ReplyHandler>, std::less<>> _routes;
    std::set<std::string, std::less<>> _absentRoutes;
    std::vector<std::function<SlotHooks&()>> _slotHooks;
};

inline SystemController& systems() { return SystemController::getInstance(); }

}
