#pragma once
// The base of the activity components. Each keeps the server's records of a few activities and answers for them:
//
//   activity<ActivityComponent_Win>().showBalloonChallengeBuy(false, std::move(next));
//
// A component overrides the hooks that it needs; Entrance/ActivityHooks.cpp says who hears what, and in which order.
// Its load() names its routes, popups, lobby-entry handlers and sidebar icons. It lives in src/Systems/ActComps/<Key>/.

#include "engine/base/Once.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityRecords.h"
#include "src/UI/PopupData.h"

namespace ravo {

/// The reply that a data hook is handed.
namespace FROM {
inline constexpr std::string_view LOGIN = "login", KEEP_ALIVE = "keep_alive", COLLECT_STORE = "collect_store",
                                  STATUS_SYNC = "status_sync", BATCH_SPIN = "batch_spin", FINISH_SPIN = "finish_spin",
                                  COLLECT_COINS = "collect_coins", ENTER_THEME = "enter_theme",
                                  OUT_OF_THEME = "out_of_theme", THEME_STORE = "theme_store", THEME_MAP = "theme_map",
                                  CONSUME_CHIPS = "consume_chips", KEEPALIVE_IN_DEDAVE = "keepalive_in_dedave",
                                  COLLECT_DAILY_BONUS = "collect_daily_bonus", COLLECT_DASHBOARD = "collect_dashboard",
                                  COLLECT_LEVEL_UP_PARTY = "collect_level_up_party",
                                  CASH_CLUB_COLLECT_CHALLENGE_PRIZE = "cash_club_collect_challenge_prize",
                                  COLLECT_LUCKY_CHARMS = "collect_lucky_charms",
                                  COLLECT_STORE_PRIZE = "collect_store_prize";
}

class ActivityComponent : public Tracked {
public:
    virtual ~ActivityComponent() = default;
    virtual void load() {}   ///< once, at the start
    virtual void reset() {}  ///< before each login's reply

    // Replies. At login most components hear setData before the schedule is stored: canPlay is still false there.
    virtual void setData(const Value& /*data*/, std::string_view /*from*/) {}
    virtual void afterLoginSchedule(const Value& /*data*/) {}  ///< the login's reply again, with the schedule stored
    virtual void onSchedule(const Value& /*daily_config*/) {}  ///< a new one, at login too
    virtual void onStatusSync(const Value& /*data*/) {}
    virtual void onEnterLobby(const Value& /*data*/) {}
    virtual void onCollectGiftCoin(const Value& /*data*/) {}
    virtual void onCollectRewardCoins(const Value& /*data*/) {}
    virtual void onCollectDashboard(const Value& /*data*/) {}
    virtual void onCollectRankManager(const Value& /*data*/) {}
    virtual void onConsumeChips(const Value& /*data*/) {}
    virtual void onPickOrSendInbox(const Value& /*data*/) {}

    // In a slot.
    virtual void onEnterTheme(const Value& /*data*/) {}
    virtual void actionOnEnterTheme(int /*themeId*/) {}
    virtual void updateBet(double /*bet*/, double /*base_bet*/) {}
    virtual void onBatchSpin(const Value& /*data*/) {}
    virtual void actionOnFinishSpin(const Value& /*data*/) {}
    virtual void onCollectCoins(const Value& /*data*/) {}
    virtual void onStopBigWin() {}
    virtual void onOutFree() {}

    // The store, and a purchase: its reply, before its prize shows, and when that is collected.
    virtual void setStoreInfo(const Value& /*store_info*/) {}
    virtual void onCollectStore(const Value& /*data*/) {}
    virtual void showCollectStorePrize(const Value& /*prize*/) {}
    virtual void afterCollectCommonReward() {}

protected:
    /// Hands each reply of the command to a method, once. The method may leave the data out.
    template <class C>
    static void route(std::string_view command, void (C::*method)(const Value&)) {
        addRoute(command, [method](const Value& data) { (C::getInstance().*method)(data); });
    }
    template <class C>
    static void route(std::string_view command, void (C::*method)()) {
        addRoute(command, [method](const Value&) { (C::getInstance().*method)(); });
    }
    static void addRoute(std::string_view command, std::function<void(const Value& data)> handler);
};

template <class Component>
Component& activity() {
    return Component::getInstance();
}

// What the components, and the small classes that they are made of, do again and again.
namespace activities {

bool canPlay(std::string_view name);
/// The first of an activity's skins that can play, or "".
std::string_view firstPlayable(std::initializer_list<std::string_view> names);
int64_t leftUntil(const Value& end_ts);  ///< seconds, negative when it has passed; -1 without a time stamp
bool isInstalled(std::string_view systemPackage);

/// Sent again after a reconnect: what pays or takes something, each choice on which a price or a prize depends, and
/// whatever an open page waits for. When a tap sends it, the loading indicator shows until the answer.
void send(std::string_view command, Value payload = Value::map());
/// The same, but lost with the line: the player has to tap again.
void sendOnce(std::string_view command, Value payload = Value::map());
/// May be lost with the line, and nobody waits for it: what is asked again by itself, a mark that he has seen
/// something.
void ask(std::string_view command, Value payload = Value::map());
void pushEvent(std::string_view event, Value data = {});  ///< on the game's bus

enum class Queue { Tail, Front };
/// With `overlap` the popup opens at once, above whatever shows; otherwise it waits in the queue.
void openPopup(std::string_view key, bool overlap, PopupData data = {}, Once<> callback = {},
               Queue queue = Queue::Tail);

/// Offers what the lobby runs for a key. It must call `next`, also when nothing is owed any more.
void addEnterHandler(std::string_view key, std::function<void(const Value& data, Once<> next)> handler);
void addEnterHandleData(std::string_view key, Value data = {});  ///< for the next time the player is in the lobby
void removeEnterHandleData(std::string_view key);

}

/// A continuation that waits for a reply or a purchase. It runs at most once; replacing or dropping it is no fault.
class ParkedCallback {
public:
    void park(Once<> callback) { _callback = SharedCallback(std::move(callback)); }
    void run() { take()(); }
    SharedCallback take() { return std::exchange(_callback, {}); }  ///< to hand it to a popup
    explicit operator bool() const { return static_cast<bool>(_callback); }

private:
    SharedCallback _callback;
};

}
