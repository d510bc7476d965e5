#pragma once
// The connection to the game server, as everybody uses it:
//
//   potp().registerCmd("collect_badge", [this](const Value& data) { onCollectBadge(data); }, this);
//   potp().send("collect_badge", Value::map({{"index", 2}}), true);
//
// A request that must not be lost is sent again after a reconnect until a reply shows that the server has handled it.
// One that could not go out yet waits until the server knows the player again. A reply that comes twice is
// handled once.

#include "engine/App.h"
#include "engine/base/Handle.h"
#include "src/Network/Protocols.h"
#include "src/Network/RVSocket.h"

#include <deque>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace ravo {

enum class SocketSTATE { close = 0, connected = 1 };

struct Reply {
    std::string_view cmd;
    const Value& data;
    int64_t timestamp;  ///< of the request that it answers, as sent(); 0 when the server began
};

/// What takes replies: [this](const Value& data) { ... }, (cmd, data), (const Reply&) or nothing.
class ReplyCall : public std::function<void(const Reply&)> {
public:
    using function::function;
    template <CallableAs<void, const Value&> F>
    ReplyCall(F call) : function([call = std::move(call)](const Reply& reply) mutable { call(reply.data); }) {}
    template <CallableAs<void, std::string_view, const Value&> F>
    ReplyCall(F call)
        : function([call = std::move(call)](const Reply& reply) mutable { call(reply.cmd, reply.data); }) {}
    template <CallableAs<void> F>
    ReplyCall(F call) : function([call = std::move(call)](const Reply&) mutable { call(); }) {}
};

class Socket : public Single<Socket>, public Tracked {
public:
    Socket();
    ~Socket() override;

    // The line.
    void setServer(const std::string& server, int port = 80);
    void connect();
    void close();
    bool isConnected() const { return state == SocketSTATE::connected; }
    void reconnect();         ///< the player asked for it
    void changeServerPort();  ///< goes over to the server that setServer named
    RVSocket& socket() { return _socket; }

    // Requests and replies. One handler a command: a later one takes its place. It falls silent with its owner.
    /// The request's time stamp, which its reply carries too; 0 when it has not gone out.
    /// `onSent` hears the stamp also when the request goes out later, and kDropped when it never will. To wait for the
    /// answer, see Requests.h.
    static constexpr int64_t kDropped = -1;
    using SentCall = std::function<void(int64_t stamp)>;
    int64_t send(std::string_view cmd, Value payload = {}, bool resend = false, SentCall onSent = {});
    int64_t replyStamp() const { return _replyStamp; }  ///< of the reply that is being handled
    int64_t lastStamp() const { return _lastStamp; }    ///< every later request gets a higher one, held back or not
    bool awaitsReply() const { return _newestReply < _lastStamp; }  ///< which is lost with the connection
    /// Grows with each reply that may have been lost, was unreadable or came out of order.
    int repliesInDoubt() const { return _repliesInDoubt; }
    void registerCmd(std::string_view cmd, ReplyCall handler, Owner owner = {});
    void setOnTaken(std::function<void(const Reply&)> call) { _onTaken = std::move(call); }  ///< everybody has taken it
    void unregisterCmd(std::string_view cmd);
    void unregisterAllCmd() { _handlers.clear(); }

    // The state of the connection: socket_open, socket_error, socket_close, msg_internal_error.
    using StateCall = std::function<void(MessageType kind, const Value& data)>;
    void registerDelegate(const std::string& key, StateCall handler, Owner owner = {});
    void unregisterDelegate(const std::string& key);

    // Requests that wait.
    void reSendUnfinishedMsg();           ///< after a "reconnect": the server may have missed them
    void clearUnfinishedMsg();            ///< they belong to another day or account
    std::string getUnsendMsgIds() const;  ///< "spin-collect_store"; empty when none waits for its reply

    // The send gate: closed until the server has answered a login, where the build has one.
    bool canSendMsg() const;
    bool isOnline() const { return isConnected() && canSendMsg(); }
    void setSendFlag(bool open);
    void openSendGate();  ///< without a login: what waited goes out
    std::string getCurrentSessionId() const;
    void setMaxReconnectCountInBg(int count);

    // For the login: whether the lobby was entered with this account, so that "reconnect" is enough.
    bool hasLoginBefore() const { return _wasLogined; }
    void onLoginSuccess() { _wasLogined = true; }
    void setLoginStatus(bool logined) { _wasLogined = logined; }

    void recv(MessageType kind, const Value& data);  ///< what the line tells

    std::string server;
    int port = 80;
    SocketSTATE state = SocketSTATE::close;
    int reconnectCount = 0;  ///< failed attempts in a row

private:
    struct Handler {
        ReplyCall call;
        Owner owner;
    };
    struct Delegate {
        StateCall call;
        Owner owner;
    };
    struct Request {
        std::string cmd;
        Value payload;
        bool keep;         ///< until its reply
        int64_t user = 0;  ///< whose it is; 0: nobody had logged in yet
        SentCall onSent;
    };
    struct Sent {
        int64_t stamp;
        Value message;
        int64_t user;
        bool isAskedAgain = false;  ///< on this connection: see askAgain
    };

    void tryReconnect();
    int64_t nextStamp();
    int64_t transmit(std::string_view cmd, Value payload, bool keep, const SentCall& onSent);
    void reportEarly(std::string_view cmd);
    void holdBack(Request request, std::string_view why);
    void sendHeldBack();
    void dropHeldBack(std::string_view why, int64_t exceptUser = 0);
    void askAgain();
    void clearAnswered(std::string_view cmd, int64_t timestamp);
    void oncmd(const Value& message);
    /// Whether it answers a request from before the login of this user. What it brings is not his.
    bool isForAnotherUser(int64_t stamp) const { return stamp > 0 && stamp < _userSince; }
    void checkOrder(int64_t stamp);
    bool isRepeated(const Reply& reply);
    void dispatch(const Reply& reply, const Value& message);
    void onLoginAnswer(std::string_view cmd, const Value& data);
    void unclaimed(const Reply& reply, const Value& message);
    void unknownToServer(int loginState);
    void onFault(MessageType kind, const Value& data);

    RVSocket _socket;
    std::map<std::string, Handler, std::less<>> _handlers;
    std::map<std::string, Delegate> _delegates;
    std::function<void(const Reply&)> _onTaken;
    std::deque<Sent> _unanswered;    ///< sent, and to be sent again after a reconnect: the oldest five
    std::vector<Request> _heldBack;  ///< never sent
    std::set<std::string, std::less<>> _reportedEarly;
    std::deque<std::pair<int64_t, std::string>> _handled;  ///< stamp and command of the latest replies
    int64_t _lastStamp = 0, _replyStamp = 0, _newestReply = 0;
    int64_t _user = 0, _userSince = 0;  ///< who is logged in, and the stamp of his first login
    int _repliesInDoubt = 0;
    int _loginState = 0;  ///< the last event of the connection, for reports
    bool _loginSent = false, _wasLogined = false;
};

inline Socket& potp() { return Socket::getInstance(); }

}
