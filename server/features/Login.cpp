// From the open connection to a player who is logged in, and what keeps him there.

#include "server/GameServer.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace ravo::server {

namespace {

constexpr int64_t kNewPlayerCoins = 20'000;

/// An account elsewhere that a player may log in with: how the login names it, and how the replies do; and the command
/// with which he binds it.
struct Platform {
    std::string_view name, sentId, repliedId, command;
};
constexpr Platform kPlatforms[] = {{"google", "playerId", "android_id", "check_android_login"},
                                   {"apple", "playerId", "apple_id", "check_apple_login"},
                                   {"hms", "playerId", "hms_id", "check_hms_login"},
                                   {"fb", "facebook_id", "facebook_id", "check_facebook_login"}};

Value preLogin(Request& request) {
    request.visitor.device = request.data["uuid"].text();
    // One of its kind, and a number: reports read when the session began from it.
    return Value::map({{"session_id", fmt::format("{:.0f}.{}", request.server.now(), request.visitor.session)}});
}

Value getThirdpartyId(Request& request) {
    Value history = Value::list();
    for (const Account* account : request.server.accounts().onDevice(request.data["uuid"].text())) {
        Value record = Value::map({{"user_type", 0}});
        for (const Platform& platform : kPlatforms) {
            const Value& id = (*account)[platform.repliedId];
            record.set(platform.name, id ? id : Value(0));
            if (id) record.set("user_type", 1);
        }
        history.push(record);
    }
    return history;
}

/// The account that the player names on a platform. Nobody here can ask the platform whether he is who he says: so the
/// name opens only what was played on his device before, and is believed where no other account has it.
Account* linkedAccount(Accounts& accounts, const Value& sent, Account* found) {
    constexpr size_t kLongestId = 100;
    const auto platform = std::ranges::find(kPlatforms, sent["thirdparty_plat"].text(), &Platform::name);
    if (platform == std::end(kPlatforms)) return found;
    const std::string id = sent["thirdparty_other_info"][platform->sentId].asText();
    if (id.empty() || id.size() > kLongestId) return found;

    const auto isLinked = [&](const Account* account) { return (*account)[platform->repliedId].text() == id; };
    const std::vector<Account*> here = accounts.onDevice(sent["uuid"].text());
    if (const auto linked = std::ranges::find_if(here, isLinked); linked != here.end()) return *linked;
    if (std::ranges::any_of(accounts.all(), isLinked)) return found;
    if (!found || (*found)[platform->repliedId]) found = &accounts.create();
    found->set(platform->repliedId, id);
    return found;
}

/// Without a credential the device id is enough. That is safe only because this server listens on loopback alone.
Account* knownAccount(Accounts& accounts, const Value& sent) {
    if (Account* found = accounts.byCredential(sent["credential"].text())) return found;
    const std::vector<Account*> here = accounts.onDevice(sent["uuid"].text());
    return here.empty() ? nullptr : here.front();
}

/// Counts this login.
void visit(Request& request, Account& account) {
    const GameServer& server = request.server;
    if (!account["register_time"]) {
        account.set("register_time", std::floor(server.now()));
        account.set("policy_status", -1);
        account.book(Money::Coins, kNewPlayerCoins, request.command, request.stamp);
    }
    const bool isNewDay = account["login_day"].asInt() != server.today();
    account.set("login_day", server.today());
    account.set("login_count", account["login_count"].asInt() + 1);
    account.set("daily_login_count", isNewDay ? 1 : account["daily_login_count"].asInt() + 1);
}

Value login(Request& request) {
    GameServer& server = request.server;
    const Value& sent = request.data;
    if (sent["uuid"].text().empty()) return request.refuse("no device");

    Accounts& accounts = server.accounts();
    const std::string_view credential = sent["credential"].text();
    if (!credential.empty() && !accounts.byCredential(credential)) return request.refuse("wrong credential");
    Account* const found = linkedAccount(accounts, sent, knownAccount(accounts, sent));
    Account& account = found ? *found : accounts.create();
    const bool isNew = !account["register_time"];
    visit(request, account);
    accounts.applyWaitingChanges(account);
    account.set("login_level", server.tables().levelAt(account["experience"].asNumber()));
    const bool hasCredential = accounts.byCredential(credential) == &account;
    Value reply = Value::map({
        {"user_id", account.id()},
        {"credential", hasCredential ? sent["credential"] : accounts.newCredential(account, server.now())},
        {"level", account["login_level"]},
        {"server_time", std::floor(server.now())},
        {"today_date_ts", server.today()},
    });
    for (const char* field : {"register_time", "policy_status", "login_count", "daily_login_count"})
        reply.set(field, account[field]);
    for (const Platform& platform : kPlatforms)
        if (const Value& id = account[platform.repliedId]) reply.set(platform.repliedId, id);
    if (isNew) reply.set("new_user", 1);  // its mere presence counts
    if (account["is_restrict"]) reply.set("is_restrict", 1);
    constexpr std::string_view kUpdate = "ANDROID_IOS_update";
    if (account[kUpdate]) reply.set(kUpdate, account[kUpdate]);
    constexpr std::string_view kDamaged = "client_resources_flag";
    if (account[kDamaged]) reply.set(kDamaged, std::exchange(account.edit(kDamaged), {}));  // told once
    if (sent["csid"]) reply.set("csid", sent["csid"]);

    request.visitor.device = sent["uuid"].text();
    server.logIn(request.visitor, account);
    request.tellBalances(reply);
    return reply;
}

/// What the player logs in with from now on: his own account, bound to the one elsewhere, or the one that is bound to
/// it.
Value connectAccount(Request& request) {
    Accounts& accounts = request.server.accounts();
    const Platform& platform = *std::ranges::find(kPlatforms, request.command, &Platform::command);
    Value sent = request.data;
    sent.set("uuid", request.visitor.device).set("thirdparty_plat", platform.name);
    Account& found = *linkedAccount(accounts, sent, &request.player());
    const std::string id = sent["thirdparty_other_info"][platform.sentId].asText();
    if (id.empty() || found[platform.repliedId].text() != id) return Value::map();  // another device has that account
    accounts.use(found, request.visitor.device, request.server.now());
    const std::string credential = accounts.newCredential(found, request.server.now());
    accounts.save(found);
    return Value::map({{"credential", credential}});
}

/// Who was only away for a moment at midnight plays on, as if he had been there: what he tapped last comes once more.
/// But a server that was started anew doesn't know what of the day before he still sees.
bool hasMissedTheDay(const GameServer& server, const Account& account, int64_t day) {
    constexpr int64_t kDay = 86400, kShortBreak = 600;
    const int64_t today = server.today();
    const bool hasJustBegun = server.now() < static_cast<double>(today + kShortBreak);
    const bool playsOn = hasJustBegun && day == today - kDay && server.calendar().knowsNewsOf(account.id());
    return day != today && !playsOn;
}

/// Without a new login only for who plays on where he was: the same day, the same device, his credential.
Value reconnect(Request& request) {
    GameServer& server = request.server;
    const Value& sent = request.data;
    Value reply = Value::map();
    if (sent["csid"]) reply.set("csid", sent["csid"]);
    Account* account = server.accounts().byCredential(sent["credential"].text());
    const int64_t day = sent["today_date_ts"].asInt();
    if (!account || !server.accounts().isLastDevice(*account, sent["uuid"].text())) return reply.set("multi_user", 1);
    if (day && hasMissedTheDay(server, *account, day)) return reply.set("cross_day", 1);
    request.visitor.device = sent["uuid"].text();
    server.logIn(request.visitor, *account);
    return reply;
}

/// Also tells a player who has logged in elsewhere that he is out here.
Value keepalive(Request& request) {
    const GameServer& server = request.server;
    Value reply = Value::map({{"time", std::floor(server.now() * 1000)}, {"today_date_ts", server.today()}});
    if (request.visitor.replaced) reply.set("multi_device_login", 1).set("conflict", 1);
    if (request.visitor.player) request.tellBalances(reply);
    return reply;
}

Value updatePolicyInfo(Request& request) {
    const int64_t status = request.data["policy_status"].asInt(-2);
    if (status < -1 || status > 1) return request.refuse("no such status");
    request.player().set("policy_status", status);
    return Value::map({{"policy_status", status}});
}

/// Noted by nobody here.
Value silence(Request&) { return {}; }

}

void loadLogin(Commands& commands) {
    commands.addOpen("pre_login", preLogin);
    commands.addOpen("get_thirdparty_id", getThirdpartyId);
    commands.addOpen("login", login);
    commands.addOpen("reconnect", reconnect);
    commands.addOpen("keepalive", keepalive);
    commands.addOpen("tick", [](Request&) { return Value::map(); });
    commands.add("update_policy_info", updatePolicyInfo);
    for (const Platform& platform : kPlatforms) commands.add(std::string(platform.command), connectAccount);
    commands.add("set_user_broadcast_info", silence);
    commands.add("abtest_v2_feedback", silence);
}

}
