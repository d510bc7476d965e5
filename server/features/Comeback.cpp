// Notices a player's return, and has his offers: the bundle, the upgrade with its coin drops, the look at what is new.
// Also the anniversary gift.

#include "server/Feature.h"
#include "server/activities/Rules.h"
#include "server/features/comeback/Returning.h"

namespace ravo::server {

namespace {

// Stamps the player's logins in the "comeback" record and, when the gap since the last stamp
// reaches kComebackSeconds, adds when he returned and after how many days. The bundle, the upgrade
// and the look at what is new are activity features that admit players through admitsReturning,
// and each keeps its own state. A bought upgrade lives in the record "welcome_upgrade", so its
// drops are collected by a plain command and not through the activity. The anniversary gift stands
// apart and counts from register_time. loadComeback registers all of it.
int64_t wholeSeconds(const Request& request) { return static_cast<int64_t>(request.server.now()); }

// With no stamp yet the default is now, which makes the gap 0, so a player's very first login
// never counts as a return.
int64_t secondsAway(Request& request) {
    const int64_t now = wholeSeconds(request);
    return now - request.record("comeback")["last_login"].asInt(now);
}

void notePresence(Request& request) { request.record("comeback").set("last_login", wholeSeconds(request)); }

// The gap must be read before notePresence overwrites the stamp it is measured from. days_away
// keeps whole days: 10 days and 5 hours are stored as 10.
void noticeReturn(Request& request, Value&) {
    const int64_t away = secondsAway(request);
    if (away >= kComebackSeconds)
        request.record("comeback").set("returned_at", wholeSeconds(request)).set("days_away", away / 86'400);
    notePresence(request);
}

/// Some never close the game. One that was asleep for a week is welcomed at the next login. Once an hour is enough: a
/// keep-alive that changes the record has the account saved.
void noticePlay(Request& request, Value&) {
    constexpr int64_t kHour = 3600;
    const int64_t away = secondsAway(request);
    // A gap that already counts as a comeback is left alone, since a new stamp here would hide it
    // from noticeReturn at the next login. Below an hour nothing is written either, so the stamp
    // of someone who is playing may lag by up to an hour.
    if (away >= kHour && away < kComebackSeconds) notePresence(request);
}

// Returns false without touching any account when the first argument is no number. Otherwise the
// value goes to all accounts, not just to one player.
bool comebackOrder(GameServer& server, const std::string& rest) {
    const Value type = parseArguments(rest)[0];
    if (!type.isNumber()) return false;
    server.accounts().changeAll([type](Account& player) { player.set("login_load_type", type); });
    return true;
}

// ---- The bundle ----

constexpr int kComebackBundleOffer = 30303;
constexpr double kComebackBundlePrice = 2.99;

// Four times what the price is worth to this player. It is worked out anew on each call, which is
// why a purchase stores the result.
Value comebackBundlePrize(Request& request) { return coinPrize(coinsFor(request, kComebackBundlePrice) * 4); }

// The waiting prize is asked for first because "bought" stays set after it: 0 is not bought, 1 is
// bought with the prize still to collect, 2 is bought and collected.
Value comebackBundleStatus(ActivityPlay& play) {
    const int stage = WaitingResult(play.state).count() > 0 ? 1 : play.state.has("bought") ? 2 : 0;
    return Value::map({{"purchase_flag", stage}, {"end_ts", play.run.end}});
}

void addComebackBundle(Commands& commands) {
    ActivityFeature bundle(commands, {"welcome_back_bundle"});
    bundle.admits(admitsReturning);
    bundle.addBlock("welcome_bundle", {"login"}, comebackBundleStatus);
    bundle.addBlock("welcome_bundle", {"store_info"}, [](ActivityPlay& play) {
        // While a bought prize waits, its stored coins are shown, as a fresh calculation could
        // give another amount. Before that the sum of the pack's coins and the prize is shown.
        const Value bought = WaitingResult(play.state).shown();
        const int64_t offered =
            packCoins(play.request, kComebackBundlePrice) + comebackBundlePrize(play.request)["coins"].asInt();
        return offerRecord(play.request, kComebackBundleOffer, kComebackBundlePrice)
            .set("coins", bought ? bought["coins"].asInt() : offered);
    });
    bundle.sell(kComebackBundleOffer);
    bundle.onPurchase([](ActivityPlay& play, Sale& sale, Value& reply) {
        // Sales of other offers must leave the state alone, or they would hand out this prize.
        if (sale.offer != kComebackBundleOffer) return;
        play.state.set("bought", true);
        WaitingResult(play.state).put(comebackBundlePrize(play.request));
        // The status is built after both changes to the state, so the reply already carries stage
        // 1.
        reply.set("welcome_bundle", comebackBundleStatus(play));
    });
    bundle.addAnyTime("collect_welcome_bundle_prize",
                      [](ActivityPlay& play) { return WaitingResult(play.state).collect(play.request); });
}

// ---- The upgrade. Bought, it outlasts the run: {coins, next_drop} ----

constexpr int kComebackUpgradeOffer = 30304;
constexpr double kComebackUpgradePrice = 4.99;
constexpr int64_t kDropSeconds = 4 * 3600;

// From level 100 on the drops end: the flag and the time both become 0, and collectCoinDrop
// refuses by that same flag. The upgrade's record stays as it is.
Value coinDrops(Request& request) {
    const Value& upgrade = request.record("welcome_upgrade");
    const bool isEarned = request.server.tables().levelAt(request.player()["experience"].asNumber()) < 100;
    return Value::map({{"welcome_upgrade_coins_ends", isEarned ? upgrade["next_drop"].asInt() : 0},
                       {"welcome_upgrade_coins_flag", isEarned ? 1 : 0}});
}

Value collectCoinDrop(Request& request) {
    Value& upgrade = request.record("welcome_upgrade");
    // Without "coins" the upgrade was never bought; a missing next_drop alone would look like a
    // drop that is due.
    const bool isDue = upgrade.has("coins") && wholeSeconds(request) >= upgrade["next_drop"].asInt();
    if (!isDue || coinDrops(request)["welcome_upgrade_coins_flag"] != 1) return request.refuse("no drop is due");
    // The wait runs from the moment of collecting, so missed drops do not pile up: whoever comes 9
    // hours late gets one drop and waits 4 hours for the next. It is set before coinDrops builds
    // the reply, which therefore shows the new time.
    upgrade.set("next_drop", wholeSeconds(request) + kDropSeconds);
    return coinDrops(request).set("win", request.grant(coinPrize(upgrade["coins"].asInt()))["win"]);
}

void addComebackUpgrade(Commands& commands) {
    ActivityFeature upgrade(commands, {"welcome_back_upgrade"});
    upgrade.admits(admitsReturning);
    upgrade.addBlock("welcome_upgrade", {"store_info"}, [](ActivityPlay& play) {
        return offerRecord(play.request, kComebackUpgradeOffer, kComebackUpgradePrice)
            .set("coins", packCoins(play.request, kComebackUpgradePrice))
            .set("end_ts", play.run.end);
    });
    // The client keeps the offer until it is told that there is none.
    commands.shop().infoParts.push_back([](Request& request, Value& info) {
        tellBlock(request, info, "welcome_back_upgrade", "welcome_upgrade", info["welcome_upgrade"], Value::map());
    });
    upgrade.join("login", [](ActivityPlay& play, Value& reply) {
        // The id's parity splits the players in two halves, and each player keeps his half at
        // every login.
        reply.edit("new_abtest").set("abtest_30304_init", play.request.player().id() % 2);
    });
    commands.shop().listeners.push_back([](Request& request, Sale& sale, Value& reply) {
        if (sale.offer != kComebackUpgradeOffer) return;
        // The size of a drop is fixed here, at purchase, and does not grow with the player later.
        // A next_drop of 0 makes the first drop due at once.
        request.record("welcome_upgrade").set("coins", coinsFor(request, 0.99)).set("next_drop", 0);
        reply.set("collect_welcome_upgrade", 1);
    });
    commands.shop().infoParts.push_back([](Request& request, Value& info) {
        // Whoever has not bought the upgrade has no coins in the record, and the store's info then
        // gets no booster entry.
        if (const Value coins = request.record("welcome_upgrade")["coins"])
            info.set("welcome_upgrade_booster", coinDrops(request).set("coins", coins));
    });
    commands.add("collect_welcome_upgrade_coins", collectCoinDrop);
}

// ---- What is new: every slot but the first ----

void addWhatIsNew(Commands& commands) {
    ActivityFeature news(commands, {"welcome_back_new_functions"});
    news.admits(admitsReturning);
    news.addBlock("welcome_p4_status", {"login"}, [](ActivityPlay& play) {
        return Value::map({{"end_ts", play.run.end}});
    });
    news.join("enter_lobby", [](ActivityPlay&, Value& reply) {
        Value themes = Value::list();
        // The list is empty only while the first theme is handled, so three themes get the
        // attributes 0, 1, 1. The argument is evaluated before the push, which is what makes this
        // work.
        for (Value theme : reply["theme_info"].items()) themes.push(theme.set("attribute", themes.empty() ? 0 : 1));
        reply.set("theme_info", themes);
    });
}

// ---- The anniversary gift: once for each full year ----

int64_t daysSinceFirstLogin(Request& request) {
    return (wholeSeconds(request) - request.player()["register_time"].asInt(wholeSeconds(request))) / 86'400;
}

// Compares full years of 365 days with the years already paid. The prize grows with the years but
// comes once: at 800 days with 1 paid, 800 / 365 is 2 and the prize is twice the coins of 4.99. An
// empty Value means that nothing is due.
Value dueAnniversaryPrize(Request& request) {
    const int64_t years = daysSinceFirstLogin(request) / 365;
    return years > request.player()["anniversaries"].asInt() ? coinPrize(plainCoins(request, 4.99) * years) : Value();
}

void addAnniversaryGift(Commands& commands) {
    Feature anniversary(commands, "anniversary");
    anniversary.join("login", [](Request& request, Value& reply) {
        if (const Value prize = dueAnniversaryPrize(request))
            reply.set("anniversary_gift", Value::map({{"prize_info", prize}}));
    });
    anniversary.add("collect_anniversary_gift", [](Request& request) {
        // The prize must be worked out before "anniversaries" is raised, after which nothing would
        // be due.
        const Value prize = dueAnniversaryPrize(request);
        if (!prize) return request.refuse("no gift is due");
        const int64_t days = daysSinceFirstLogin(request);
        // Stores the years reached instead of adding one, so someone who missed two gifts is paid
        // once, for all his years, and cannot collect the others afterwards.
        request.player().set("anniversaries", days / 365);
        const Value memoir = Value::map({{"days", days}, {"logins", request.player()["login_count"]}});
        return Value::map({{"birthday_memoir", memoir}, {"birthday_reward", request.grant(prize)}});
    });
}

}

void loadComeback(Commands& commands) {
    Feature calendar(commands, "calendar");
    calendar.join("login", noticeReturn);
    calendar.join("keepalive", noticePlay);
    commands.addOrder("comeback", comebackOrder);
    addComebackBundle(commands);
    addComebackUpgrade(commands);
    addAnniversaryGift(commands);
    addWhatIsNew(commands);
    ActivityFeature(commands, {"welcome_back_moneybank"}).admits(admitsReturning);  // Store.cpp sells the bank
}

}
