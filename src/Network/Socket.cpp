/*
 * Carries commands to the game server and hands the replies to those who wait for them. send()
 * transmits a command, holds it back or lets it go, depending on the connection and the login
 * gate. Two lists bridge an outage: _heldBack has what did not go out yet, _unanswered what went
 * out and may have to be repeated. Stamps tie replies to requests and show which older ones are
 * done. Events enter through recv(), which passes messages to oncmd() and faults to onFault(); a
 * login's answer opens the gate and releases what was held back.
 */
#include "src/Network/Socket.h"

#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/Secrets.h"
#include "src/Common/Config.h"
#include "src/Common/LoginHook.h"
#include "src/Common/Native.h"
#include "src/Common/PlayerAttention.h"
#include "src/Common/PlayerHook.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Network/ConnectLost.h"
#include "src/Network/Requests.h"
#include "src/Network/RouteHook.h"
#include "src/UI/CommonPopController.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace ravo {

namespace {

// The first two limits turn new entries away when they are reached, while the list of handled
// replies forgets its oldest entry.
constexpr size_t kMostUnanswered = 5, kMostHeldBack = 200, kMostHandled = 256;
constexpr size_t kMostReported = 2000;  // bytes of a message that is quoted in a report

template <size_t N>
bool oneOf(std::string_view cmd, const std::array<std::string_view, N>& commands) {
    return std::ranges::find(commands, cmd) != commands.end();
}

bool isLoginCommand(std::string_view cmd) { return cmd == LOGIN || cmd == RECONNECT; }
bool isHeartbeat(std::string_view cmd) { return cmd == KEEP_ALIVE || cmd == TICK; }

/// These go out before the server knows the player.
bool beforeLogin(std::string_view cmd) {
    return isLoginCommand(cmd) || isHeartbeat(cmd) || cmd == PRE_LOGIN || cmd == GET_THIRDPARTY_ID;
}
// The extra command passes the shut gate, but reportEarly() still counts it as early when no login
// has gone out.
bool passesGate(std::string_view cmd) { return beforeLogin(cmd) || cmd == GET_WINDOWS_TOKEN; }

/// Their replies don't show that earlier requests were handled: the first two come before those are sent again, and an
/// error means that its request must be.
bool answersNothing(std::string_view cmd) {
    return cmd == PRE_LOGIN || cmd == RECONNECT || cmd == "error" || isHeartbeat(cmd);
}

// Where the gate isn't used, canSendMsg() says yes whatever the flag is, and send() holds nothing
// back for it.
bool isGateUsed() { return Config::getInstance().versionCode() > 351 && !isMac(); }
bool holdsBackAtGate() { return isWinRT() || isHuawei() || isAmazon() || isAndroid() || isIOS(); }

std::string quoted(const Value& message) {
    // Secrets are taken out while the message is still a tree. After the cut the text may no
    // longer be complete JSON.
    std::string text = json::write(withoutSecrets(message));
    if (text.size() > kMostReported) text.resize(kMostReported);
    return text;
}

void dataError(std::string_view msg, const Value& message, int64_t timestamp = 0) {
    Value fields = Value::map({{"msg", msg}, {"data", quoted(message)}});
    if (timestamp) fields.set("_timestamp", timestamp);
    libDebug::reportClientError(REPORT_CLIENT_ERROR::DATA_ERROR, std::move(fields));
}

void report(std::string_view current, Value fields) {
    send_codeInfo(Splunk_Type::ACTION, std::move(fields.set("current", current)));
}

Value launchFields(Value fields) {
    fields.set("is_launch", 1);
    if (state().stepLaunchTime) fields.set("need_launch_time", 1);
    return fields;
}

}

Socket::Socket() : _socket([this](MessageType kind, const Value& data) { recv(kind, data); }) {}
Socket::~Socket() = default;

// ---- The line ----

void Socket::setServer(const std::string& server, int port) {
    this->server = server;
    this->port = port;
}

void Socket::connect() { _socket.init(server, port); }

void Socket::close() {
    state = SocketSTATE::close;
    _socket.closeSkt();
}

void Socket::tryReconnect() {
    reconnectCount = 0;
    state = SocketSTATE::close;
    _socket.reconnect();
}

void Socket::reconnect() {
    tryReconnect();
    report("reconect_reconnect_touch", Value::map());
}

void Socket::changeServerPort() {
    // The address has to be set first, since the reconnect uses it at once.
    _socket.changeServerPort(server, port);
    tryReconnect();
}

// ---- The send gate ----

bool Socket::canSendMsg() const { return !isGateUsed() || _socket.canSendMsg(); }
void Socket::setSendFlag(bool open) { _socket.setSendFlag(open); }

void Socket::openSendGate() {
    setSendFlag(true);
    sendHeldBack();
}

std::string Socket::getCurrentSessionId() const {
    // An empty id switches off both uses of it: transmit() adds no csid, and onLoginAnswer()
    // compares none.
    return isAndroid() && isCompatible(363) ? _socket.getCurrentSessionId() : std::string();
}

void Socket::setMaxReconnectCountInBg(int count) {
    if (isAndroid() && isCompatible(364)) _socket.setMaxReconnectCountInBg(count);
}

// ---- Requests ----

/// Rising, so that a reply names one request: two in one millisecond differ, and so do two around a step of the clock.
int64_t Socket::nextStamp() {
    constexpr double kLatest = 1e15;
    // Clamped before the cast, because a double beyond the integer's range has no defined result
    // there.
    const auto now = static_cast<int64_t>(std::clamp(std::floor(getServerTime()), 0.0, kLatest));
    // After stamp 1000, a second call at 1000 gives 1001, and one after the clock fell back to 990
    // gives 1002. A server time of zero or less gives 0, which the replies' side treats as no
    // stamp.
    return now == 0 ? 0 : _lastStamp = std::max(now, _lastStamp + 1);
}

int64_t Socket::send(std::string_view cmd, Value payload, bool resend, SentCall onSent) {
    const bool keep = (resend || isResendCommand(cmd)) && !isHeartbeat(cmd);
    // The tap is looked for now, because a command that is held back may go out long after it.
    if (!isHeartbeat(cmd) && playerAttention().hasJustTapped())
        onSent = [call = std::move(onSent)](int64_t stamp) {
            playerAttention().onTapAsks(stamp);
            if (call) call(stamp);
        };
    if (!isConnected()) {
        // What isn't kept ends here without a call of onSent. Requests::send() has checked the
        // connection itself and tells its caller.
        if (keep) holdBack({std::string(cmd), std::move(payload), keep, 0, std::move(onSent)}, "send_connectlost");
        return 0;
    }
    if (isLoginCommand(cmd) && !std::exchange(_loginSent, true)) _loginState = cmd == LOGIN ? 8 : 7;
    // Unlike above, commands that need not be kept wait here too: the connection stands, and the
    // answer to the login releases them.
    if (!canSendMsg() && !passesGate(cmd) && holdsBackAtGate()) {
        holdBack({std::string(cmd), std::move(payload), keep, 0, std::move(onSent)}, "cmd_before_socket_enquee");
        return 0;
    }
    reportEarly(cmd);
    // During a reconnect the command stays off the unanswered list, so reSendUnfinishedMsg() can't
    // send it a second time.
    return transmit(cmd, std::move(payload), keep && !loginHook().isReconnecting(), onSent);
}

int64_t Socket::transmit(std::string_view cmd, Value payload, bool keep, const SentCall& onSent) {
    const int64_t stamp = nextStamp();
    if (isLoginCommand(cmd) && payload.isMap())
        if (const std::string session = getCurrentSessionId(); !session.empty()) payload.set("csid", session);
    // The message is a list of command, payload and meta data. Replies are read in the same order,
    // and a repeat adds its mark to the third item.
    const Value message = Value::list({cmd, std::move(payload), Value::map({{"_timestamp", stamp}})});
    // The oldest stay: without them a server that missed the first would handle the later ones alone.
    if (keep && _unanswered.size() < kMostUnanswered) _unanswered.push_back({stamp, message, playerHook().getUserId()});
    // The stamp is told before the message leaves, so the request can be found by it when the
    // reply comes.
    if (onSent) onSent(stamp);
    _socket.sendTable(message);
    return stamp;
}

/// A command that went out before the login is sent all the same, and reported once a run.
void Socket::reportEarly(std::string_view cmd) {
    // The two cases exclude each other: either the player is logged in and the gate is shut, or he
    // isn't and no login has been sent on this connection.
    const bool logined = loginHook().isLogining(), waits = !canSendMsg();
    std::string_view current;
    if (logined && waits && !passesGate(cmd)) current = "cmd_before_socket";
    if (!logined && !_loginSent && !beforeLogin(cmd)) current = "cmd_before_login";
    if (current.empty() || !_reportedEarly.emplace(cmd).second) return;
    report(current, Value::map({{"msg", cmd},
                                {"socket_login_state", _loginState},
                                {"support_send_msg", isGateUsed() ? "true" : "false"},
                                {"can_send_msg", waits ? "false" : "true"}}));
}

// ---- Requests that wait ----

void Socket::holdBack(Request request, std::string_view why) {
    const bool full = _heldBack.size() >= kMostHeldBack;
    report(full ? "held_back_full" : why, Value::map({{"msg", request.cmd}, {"socket_login_state", _loginState}}));
    if (full) return;
    // Noted now, because somebody else may be logged in by the time the list is sent or sorted
    // out.
    request.user = playerHook().getUserId();
    _heldBack.push_back(std::move(request));
}

void Socket::sendHeldBack() {
    // The list is emptied before the loop, since onSent may lead to new requests that are held
    // back in turn. transmit() doesn't look at the gate, so whoever calls this must have opened
    // it.
    for (Request& request : std::exchange(_heldBack, {}))
        transmit(request.cmd, std::move(request.payload), request.keep, request.onSent);
}

void Socket::dropHeldBack(std::string_view why, int64_t exceptUser) {
    std::string names;
    std::vector<Request> dropped;
    for (Request& request : std::exchange(_heldBack, {})) {
        // Before the first login nobody was known: those are of whoever logs in.
        const bool stays = exceptUser && (request.user == 0 || request.user == exceptUser);
        if (!stays) names += (names.empty() ? "" : "-") + request.cmd;
        (stays ? _heldBack : dropped).push_back(std::move(request));
    }
    if (!names.empty()) report("drop_held_back", Value::map({{"msg", names}, {"info", why}}));
    // Told last, when both lists are settled, because a caller that hears of the loss may send
    // again.
    for (const Request& request : dropped)
        if (request.onSent) request.onSent(kDropped);
}

void Socket::reSendUnfinishedMsg() {
    if (!isConnected()) return;
    // These go before the held-back ones, which are newer to the server. They keep their old
    // stamps, so a reply still finds the request that waits for it.
    for (Sent& sent : _unanswered) {
        report("reconect_send_last", Value::map({{"msg", sent.message[0]}}));
        sent.message.edit(2).set("resend", 1);
        // Lets askAgain() repeat the command once more if another unreadable message comes.
        sent.isAskedAgain = false;
        _socket.sendTable(sent.message);
    }
    sendHeldBack();
}

/// What could not be read may have been their answer. Once for each, or nonsense would bring more of it.
void Socket::askAgain() {
    if (!loginHook().isLogining()) return;
    for (Sent& sent : _unanswered) {
        if (std::exchange(sent.isAskedAgain, true)) continue;
        sent.message.edit(2).set("resend", 1);
        _socket.sendTable(sent.message);
    }
}

void Socket::clearUnfinishedMsg() {
    _unanswered.clear();
    dropHeldBack("clear");
}

std::string Socket::getUnsendMsgIds() const {
    std::string ids;
    for (const Sent& sent : _unanswered) ids += (ids.empty() ? "" : "-") + sent.message[0].asText();
    return ids;
}

void Socket::clearAnswered(std::string_view cmd, int64_t timestamp) {
    // With 10, 20 and 30 waiting, a reply stamped 20 leaves just 30. That relies on the list being
    // in the order of the stamps.
    if (timestamp <= 0 || answersNothing(cmd)) return;
    // The server answers in order: it has handled everything up to here.
    while (!_unanswered.empty() && _unanswered.front().stamp <= timestamp) _unanswered.pop_front();
}

// ---- Replies ----

void Socket::registerCmd(std::string_view cmd, ReplyCall handler, Owner owner) {
    if (!handler) return;
    const auto [place, isNew] = _handlers.try_emplace(std::string(cmd));
    // A handler whose owner is gone may be replaced without a word. In either case the new one
    // takes the place.
    if (!isNew && !place->second.owner.gone()) log::warning("warnning duplicated cmd {}", cmd);
    place->second = {std::move(handler), owner};
}

void Socket::unregisterCmd(std::string_view cmd) {
    // Removes by name alone, whoever registered the handler.
    if (const auto found = _handlers.find(cmd); found != _handlers.end()) _handlers.erase(found);
}

/// The order counts. The gate opens, and what is answered leaves the list, before the handlers run: they send requests
/// of their own. After a login, who waits for an older request hears that it is lost before the new data come. What was
/// held back goes out last: only then is it known who has logged in.
void Socket::oncmd(const Value& message) {
    const Value &data = message[1], &meta = message[2];
    const std::string cmd = message[0].isText() ? message[0].asText() : std::string();
    if (!message.isList() || cmd.empty()) {
        ++_repliesInDoubt;
        askAgain();
        return dataError("dequeueUnsendMsg1", message);
    }
    // Bad meta data are reported but don't stop the reply: it goes on with stamp 0, like a push.
    if (meta && !meta.isMap()) dataError("dequeueUnsendMsg1", message);

    const Reply reply{cmd, data, meta.isMap() ? meta["_timestamp"].asInt() : 0};
    // A command that was sent twice keeps its stamp, so the server may answer it twice, and a
    // prize must not be credited again.
    if (isRepeated(reply) || isForAnotherUser(reply.timestamp)) return;
    checkOrder(reply.timestamp);
    // A reply with this field doesn't count as the login's answer: the gate stays as it was and
    // nothing held back is released.
    const bool answersLogin = isLoginCommand(cmd) && !data.has("next_login_ts");
    if (answersLogin) onLoginAnswer(cmd, data);
    clearAnswered(cmd, reply.timestamp);

    if (answersLogin && cmd == LOGIN) requests().onLogin(reply.timestamp);

    playerAttention().onReply(reply.timestamp);
    _replyStamp = reply.timestamp;
    const auto route = [&] { dispatch(reply, message); };
    if (cmd != "error") {
        // An error names the refused command in its data, so that name and the stamp lead to the
        // waiting request.
        requests().deliver(cmd, reply.timestamp, {Answer::Outcome::Replied, data}, route);
    } else if (requests().deliver(data["cmd"].text(), reply.timestamp, {Answer::Outcome::Refused, data}, route)) {
        // Its caller has acted on the refusal: it must not be sent again behind his back.
        std::erase_if(_unanswered, [&](const Sent& sent) { return sent.stamp == reply.timestamp; });
    }
    if (_onTaken) guard("reply taken", [&] { _onTaken(reply); });
    playerAttention().onReplyTaken(reply.timestamp);

    // Asked after the handlers have run, since they may change whether the player counts as logged
    // in.
    if (!answersLogin || !loginHook().isLogining()) return;
    if (cmd == LOGIN) {
        const int64_t user = playerHook().getUserId();
        // Moves when the user changes; another login of the same user leaves the earlier stamp in
        // place.
        if (std::exchange(_user, user) != user) _userSince = reply.timestamp;
        dropHeldBack("user", user);
        // Entries with user 0 were sent before anybody was known and stay, by the same rule as in
        // dropHeldBack().
        std::erase_if(_unanswered, [user](const Sent& sent) { return sent.user && sent.user != user; });
    }
    sendHeldBack();
}

void Socket::checkOrder(int64_t stamp) {
    // After replies 10 and 30, one stamped 20 counts as doubtful and the newest stays 30. Stamp 0
    // says nothing about the order.
    if (stamp >= _newestReply)
        _newestReply = stamp;
    else if (stamp > 0)
        ++_repliesInDoubt;
}

/// Pushes, and the replies around the first login, have no stamp to tell them apart by.
bool Socket::isRepeated(const Reply& reply) {
    if (reply.timestamp <= 0) return false;
    std::pair key(reply.timestamp, std::string(reply.cmd));
    // Without the refused command in the key, errors for two commands with the same stamp would
    // pass for one.
    if (reply.cmd == "error") key.second += " " + reply.data["cmd"].asText();
    if (std::ranges::find(_handled, key) != _handled.end()) return true;
    if (_handled.size() >= kMostHandled) _handled.pop_front();
    _handled.push_back(std::move(key));
    return false;
}

void Socket::dispatch(const Reply& reply, const Value& message) {
    const std::string_view cmd = reply.cmd;
    const auto found = _handlers.find(cmd);
    // A handler whose owner is gone is passed over, and the reply goes to the routes as if none
    // were registered.
    if (found != _handlers.end() && !found->second.owner.gone()) {
        routeHook().checkNotHidden(cmd);
        guard(cmd, [call = found->second.call, &reply] { call(reply); });  // a copy: the handler may sign itself off
    } else if (!routeHook().oncmd(cmd, reply.data)) {
        unclaimed(reply, message);
    }
}

void Socket::onLoginAnswer(std::string_view cmd, const Value& data) {
    // Opened before the reply is dispatched, so that requests sent by the handlers aren't held
    // back.
    setSendFlag(true);
    const std::string session = getCurrentSessionId();
    if (data.has("csid") && !session.empty() && data["csid"].asText() != session)
        report("socket_sid_not_match", Value::map({{"msg", cmd}, {"info", session}, {"event", data["csid"].asText()}}));
    if (cmd == LOGIN) {
        if (isAmazon() || isHuawei()) _unanswered.clear();
        // From here on a loss in the background books no attempt, where the platform takes this
        // setting. The return to the foreground connects again.
        setMaxReconnectCountInBg(0);
    } else if (data.has("cross_day") || data.has("multi_user")) {
        // Drops the held-back commands of every user. When both fields are present, cross_day is
        // the reason reported.
        dropHeldBack(data.has("cross_day") ? "cross_day" : "multi_user");
    }
}

void Socket::unclaimed(const Reply& reply, const Value& message) {
    if (reply.cmd == "force_facebook_logout") {
        loginHook().showLoginScene();
        CommonPopController::getInstance().showCommonSmallPop1({.title = {"COMMON_POP.title_oops"},
                                                                .content = {"COMMON_POP.content_kicked_out"},
                                                                .btnFunc = [] { loginHook().reLogin(); },
                                                                .noClose = true});
    } else if (reply.cmd == "error") {
        dataError("unhandle cmd", Value::list({message[0], message[1]}), reply.timestamp);
        EventCenter::getInstance().pushEvent(EVENTNAMES::SYSTEM::REQUEST_REFUSED,
                                             Value(reply.data).set("_timestamp", reply.timestamp));
    } else if (reply.cmd != "client" && log::wants(log::Level::Debug)) {
        // The level is asked first, so the message isn't written out when nobody reads it.
        log::debug("unhandle cmd {}", quoted(message));
    }
}

// ---- Events ----

void Socket::registerDelegate(const std::string& key, StateCall handler, Owner owner) {
    const auto [place, isNew] = _delegates.try_emplace(key);
    if (!isNew) log::info("duplicated register socket state");
    place->second = {std::move(handler), owner};
}

void Socket::unregisterDelegate(const std::string& key) {
    if (!_delegates.erase(key)) log::info("socket delegate already be deleted");
}

void Socket::recv(MessageType kind, const Value& data) {
    // Cases that return keep their event from the delegates: these hear of openings, faults and
    // downloads, but not of messages or of the app's moves between background and foreground.
    switch (kind) {
        case MessageType::enter_background:
            _loginState = 1;
            return loginHook().onEnterBackground();
        case MessageType::enter_foreground:
            _loginState = 2;
            loginHook().onEnterForeground();
            // Without a connection these vanish, because send() does not keep heartbeats.
            for (int i = 0; i < 2; ++i) send(TICK, Value::map());
            return;
        case MessageType::socket_message:
            reconnectCount = 0;
            oncmd(data);
            return ConnectLost::getInstance().onStateChange(kind);
        case MessageType::socket_open:
            // Has to precede the delegates: a login sent by one of them must find _loginSent false
            // to count as the first on this connection.
            unknownToServer(6);
            state = SocketSTATE::connected;
            reconnectCount = 0;
            set_loginDebugInfo("socket_open");
            report("socket_open", launchFields(Value::map({{"key", getUnsendMsgIds()},
                                                           {"msg", data["error"].asText()},
                                                           {"_timestamp", getServerTime()}})));
            break;
        case MessageType::socket_error:
        case MessageType::socket_close:
        case MessageType::msg_internal_error:
            onFault(kind, data);
            break;
        case MessageType::download:
            break;
    }
    ConnectLost::getInstance().onStateChange(kind);
    for (const auto& [key, delegate] : std::map(_delegates))  // a copy: they may sign themselves and others off
        if (_delegates.contains(key) && !delegate.owner.gone()) guard(key, [&] { delegate.call(kind, data); });
}

/// A new connection, or none: whoever was logged in has to say so again.
void Socket::unknownToServer(int loginState) {
    loginHook().setIsLogining(false);
    _loginState = loginState;
    _loginSent = false;
}

void Socket::onFault(MessageType kind, const Value& data) {
    ++_repliesInDoubt;
    // An internal error leaves the connection state alone, so it doesn't by itself end the waiting
    // requests below.
    if (kind != MessageType::msg_internal_error) state = SocketSTATE::close;
    // The equality shows the dialog once, at the tenth failed attempt. Opening, a message or a
    // retry starts the count again, and lost open connections don't add to it.
    if (kind == MessageType::socket_error && ++reconnectCount == RVSocket::quickAttempts)
        ConnectLost::getInstance().show();
    report(kind == MessageType::socket_close ? "socket_close" : "socket_error",
           Value::map({{"msg", data["error"].asText()}, {"_timestamp", getServerTime()}}));
    // The login state is reset before the callers hear of the loss, so what they send in response
    // meets the new state.
    unknownToServer(kind == MessageType::socket_error ? 3 : kind == MessageType::socket_close ? 4 : 5);
    if (!isConnected()) requests().onConnectionLost();
}

}
