/*
 * Takes messages from the line, runs the commands they name and sends the replies back in order. A
 * message is parsed, matched with its connection, put through the planned misbehaviour, then
 * answered by a handler and the parts that features have joined to it. Connections hold the
 * visitor, who points to an account once he has logged in. A request counts only when that account
 * has been saved; otherwise the copy made beforehand is put back. The line has to be set by
 * `start` before messages are received or sent.
 */
#include "server/GameServer.h"

#include "engine/base/Guard.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace ravo::server {

namespace {

constexpr double kDay = 86400;
// Both limits keep unknown commands from filling the memory and the log: names are cut to 60
// bytes, and at most 200 different ones are kept.
constexpr size_t kLongestName = 60, kMostUnknown = 200;

/// What the login's reply, or this one, has told him is no news.
void collectStatus(Request& request, const Value& reply) {
    Value status = Value::map();
    for (const Commands::Part& part : request.server.commands().statusParts()) part(request, status);
    // The new status becomes the measure for the next request before the login returns, so a login
    // sets the baseline without pushing anything.
    const Value known = std::exchange(request.visitor.status, status);
    if (request.command == "login") return;
    for (const auto& [key, block] : status.fields())
        if (block != known[key] && block != reply[key]) request.statusSync.set(key, block);
}

}

GameServer::GameServer(Options options)
    : _tables(options.tables),
      _accounts(options.folder),
      _jackpots(options.folder, _tables),
      _random(options.seed),
      _misbehaviour(*this),
      _unknownIsFault(options.unknownIsFault) {
    // Features add their switches while they load, so "all" is set after this.
    loadFeatures(_commands);
    _commands.setSwitch("all", options.featuresOn);
}

// Before `start` there is no clock, and the time is 0. `_ahead` shifts the server's time against
// the line's.
double GameServer::now() const { return _line ? _line->now() + _ahead : 0; }
int64_t GameServer::today() const { return static_cast<int64_t>(std::floor(now() / kDay) * kDay); }

// ---- The line ----

void GameServer::start(Line& line) {
    _line = &line;
    _connections.clear();
}

void GameServer::opened(SessionId session) { _connections[session].visitor.session = session; }
void GameServer::closed(SessionId session) { _connections.erase(session); }

void GameServer::receive(SessionId session, std::string message) {
    const auto found = _connections.find(session);
    // A message may still come in for a session that has been hung up; it is dropped.
    if (found == _connections.end()) return;
    const Value request = json::parse(message);
    if (request.isList() && !request[0].text().empty()) return handle(found->second, request);
    log::warning("connection {} sends something else than requests: it is closed", session);
    hangUp(session);
}

void GameServer::hangUp(SessionId session) {
    // This destroys the Connection, so a caller that holds a reference to it has to return at
    // once, as `handle` does.
    _connections.erase(session);
    _line->close(session);
}

void GameServer::send(Connection& connection, std::string text) {
    const SessionId session = connection.visitor.session;
    const double now = _line->now(), delay = _misbehaviour.delay();
    // Sending directly is right only while nothing waits, or this text would overtake the delayed
    // ones.
    if (delay <= 0 && connection.delayed.empty()) return _line->send(session, std::move(text));
    connection.delayed.push_back(std::move(text));
    // The time never moves back. With a delay of 5 at time 10 it is 15; a text at time 11 with a
    // delay of 1 also waits until 15, behind the first.
    connection.until = std::max(connection.until, now + delay);
    // Whichever timer comes first takes the first answer: they stay in order.
    _line->later(connection.until - now, [this, session] {
        // Looked up again, since the connection may have gone while the timer ran.
        const auto found = _connections.find(session);
        if (found == _connections.end()) return;
        auto& delayed = found->second.delayed;
        _line->send(session, std::move(delayed.front()));
        delayed.pop_front();
    });
}

void GameServer::push(std::string_view command, const Value& payload) {
    const std::string text = json::write(Value::list({command, payload, Value::map()}));
    for (auto& [session, connection] : _connections)
        if (connection.visitor.player) send(connection, text);
}

// ---- Requests ----

void GameServer::handle(Connection& connection, const Value& message) {
    using Fault = Misbehaviour::Fault;
    const SessionId session = connection.visitor.session;
    const Value& meta = message[2];
    Request request{*this, connection.visitor, message[0].asText(), message[1], meta["_timestamp"].asInt(), {}};
    if (_observer) _observer(request);
    const auto planned = _misbehaviour.take(request.command);
    const auto plans = [&](Fault fault) { return planned && planned->fault == fault; };

    // Cut here, the request has had no effect. Cut after `answer`, it has been carried out and
    // only the reply is lost, which is the case that kept answers are for.
    if (plans(Fault::CutBefore)) return hangUp(session);
    const Value reply = answer(request, meta["resend"].asInt() == 1);
    if (plans(Fault::CutAfter)) return hangUp(session);
    if (plans(Fault::Nonsense)) {
        for (const char* text : {"][", "{}", "[7, null]", R"(["keepalive", "soon", "never"])"}) send(connection, text);
        return;
    }
    if (reply.isNone()) return;
    std::string text = json::write(reply);
    if (plans(Fault::Late))
        return _line->later(planned->seconds, [this, session, text] { _line->send(session, text); });
    // When all replies are repeated, those to requests without a stamp are left out.
    if (plans(Fault::Repeat) || (_misbehaviour.repeatsAll() && request.stamp > 0)) send(connection, text);
    send(connection, std::move(text));
    if (request.refusal.empty() && !request.statusSync.empty())
        send(connection, json::write(Value::list({"status_sync", request.statusSync, Value::map()})));
}

/// The whole reply; none: silence.
Value GameServer::answer(Request& request, bool again) {
    const Commands::Command* command = _commands.find(request.command);
    if (!command) {
        const std::string name = request.command.substr(0, kLongestName);
        // The size is tested before the insertion, and a name is logged only when it is new to the
        // set.
        if (_unknown.size() < kMostUnknown && _unknown.insert(name).second)
            log::write(_unknownIsFault ? log::Level::Error : log::Level::Info,
                       fmt::format("the server has no answer to \"{}\"", name));
        return {};
    }
    // An open command, unlike the others, may run before anybody has logged in.
    const Value payload = command->open || request.visitor.player ? run(request, *command, again)
                                                                  : request.refuse("nobody has logged in");
    // The request's own stamp goes back with the reply, so that the two can be matched.
    const Value meta = Value::map({{"_timestamp", request.stamp}});
    if (!request.refusal.empty())
        return Value::list({"error", Value::map({{"cmd", request.command}, {"msg", request.refusal}}), meta});
    return payload.isNone() ? Value() : Value::list({request.command, payload, meta});
}

Value GameServer::run(Request& request, const Commands::Command& command, bool again) {
    if (const Value instead = _misbehaviour.insteadOf(request.command)) return instead;
    Visitor& visitor = request.visitor;
    std::optional<Account> before;
    // A full copy, to put back when the request is refused or cannot be saved.
    if (visitor.player) before = *visitor.player;
    // `before` is set here, because `answer` lets a command that is not open through only for a
    // logged-in player. A repeat without a kept answer runs like a new request.
    if (!command.open && isRepeat(request, again))
        if (auto first = before->answerTo(request.command, request.stamp)) return *first;

    Value reply;
    // If the handler or a part fails, the steps after it are skipped, noteNews among them, and the
    // request is refused below.
    const bool done = guard(request.command, [&] {
        reply = command.handler(request);
        if (!visitor.player || !reply.isMap()) return;
        for (const Commands::Part& part : command.parts) part(request, reply);
        if (request.refusal.empty()) collectStatus(request, reply);
        _calendar.noteNews(request);
    });
    if (!done) request.refuse("the server failed");
    if (!visitor.player) return reply;
    if (request.refusal.empty()) request.closeRecords();
    // After a login the client may count its stamps from a lower value, which would otherwise look
    // like repeats.
    if (request.command == "login") _newestStamps.erase(visitor.player->id());
    // Open commands are left out: a login can change whose account this is, so `before` may be
    // empty or belong to another player.
    if (!command.open && !request.refusal.empty()) *visitor.player = *before;
    // Only a request that changed the account needs its answer kept; another can be run again
    // without harm. It is kept before the save, so that change and answer reach the disk together.
    if (!command.open && visitor.player->isChanged()) visitor.player->keepAnswer(request.command, request.stamp, reply);
    if (_accounts.save(*visitor.player)) return reply;

    // What is not on the disk has not happened.
    if (before && before->id() == visitor.player->id())
        *visitor.player = *before;
    else
        visitor.player = nullptr;
    return request.refuse("not saved");
}

/// Stamps rise from a login on, so one that does not has come before, whether it says so or not.
bool GameServer::isRepeat(const Request& request, bool resent) {
    if (request.stamp <= 0) return false;
    // A player without an entry starts at 0, so his first stamped request is new.
    int64_t& newest = _newestStamps[request.player().id()];
    const bool isOld = request.stamp <= newest;
    // After stamps 50 and 70, a 60 counts as old and leaves 70 in place. An equal stamp is old
    // too.
    newest = std::max(newest, request.stamp);
    return resent || isOld;
}

void GameServer::logIn(Visitor& visitor, Account& account) {
    for (auto& [session, other] : _connections) {
        // An account has one visitor at a time. The other connection stays open but loses its
        // player, so its next command that is not open is refused.
        if (other.visitor.player != &account || &other.visitor == &visitor) continue;
        other.visitor.player = nullptr;
        other.visitor.replaced = true;
    }
    visitor.player = &account;
    visitor.replaced = false;
    _accounts.use(account, visitor.device, now());
}

}
