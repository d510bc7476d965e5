#pragma once
// A request whose caller waits for the answer:
//
//   sendRequest("pick_badge_bonus_game", Value::map(), {.resend = true, .modal = true},
//               {this, [this](const Answer& answer) { answer ? reveal() : hide(); }});
//
// The reply goes to the command's routes first, once, however late it is. The caller hears exactly one outcome, never
// before sendRequest has returned, and nothing once its owner is gone. So the controller's route keeps the data and
// credits the prize; the caller only frees the screen.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace ravo {

struct Answer {
    enum class Outcome { Replied, Refused, ConnectionLost, TimedOut };
    Outcome outcome = Outcome::Replied;
    Value data;  ///< the reply; of a refusal its `cmd` and `msg`
    explicit operator bool() const { return outcome == Outcome::Replied; }
};
using AnswerCall = Once<const Answer&>;

struct RequestOptions {
    /// Sent again after a reconnect. The caller then waits for that answer, which has the whole time-out again, and
    /// hears ConnectionLost only when a new login has dropped the request.
    bool resend = false;
    bool modal = false;  ///< the loading indicator blocks the screen until the outcome, or until the line breaks
    /// The same, but only when a tap sends it: what the game asks by itself, as after a spin, covers nothing.
    bool modalForTap = false;
    double timeout = 15;  ///< seconds
};

void sendRequest(std::string_view command, Value payload, const RequestOptions& options, AnswerCall then = {});

/// The requests that wait for an answer.
class Requests : public Single<Requests>, public Tracked {
public:
    /// Follows a request to its end, also after its caller has given up.
    struct Watcher {
        std::function<void(int64_t stamp)> sent;
        std::function<void(const Answer&)> answered;  ///< replied or refused; before the routes hear of it
    };
    ~Requests() override;
    void send(std::string_view command, Value payload, const RequestOptions& options, AnswerCall then,
              Watcher watcher = {});
    /// One of that command, and with just that payload where one is given, was sent or announced this way, or any was
    /// sent, and its caller has no outcome yet.
    bool isWaiting(std::string_view command = {}, const std::optional<Value>& payload = {}) const;
    /// Announces a request that goes out later, as when its coins fly first. It counts as waiting while the token
    /// lives.
    [[nodiscard]] std::shared_ptr<void> announce(std::string command, Value payload = Value::map());

    // For the socket.
    /// Runs `route` between the request's watcher and its caller. Returns whether somebody waited for it.
    bool deliver(std::string_view command, int64_t stamp, const Answer& answer, const std::function<void()>& route);
    void onConnectionLost();
    void onLogin(int64_t stamp);  ///< what was sent before this login, and not answered, never will be

private:
    struct Question {
        std::string command;
        Value payload;
    };
    struct Pending {
        Question question;
        int64_t stamp = -1;  // until it has gone out
        bool modal = false;
        bool resend = false;
        bool interrupted = false;  // the connection was lost since the time-out began
        bool waiting = true;
        AnswerCall then;
        Watcher watcher;
    };
    void onSent(int id, int64_t stamp);
    void uncover(Pending& request);
    void finish(int id, const Answer& answer);
    void finishLater(int id, double seconds, Answer::Outcome outcome);

    std::map<int, Pending> _pending;
    std::vector<std::weak_ptr<const Question>> _announced;
    int _lastId = 0;
};

inline Requests& requests() { return Requests::getInstance(); }

}
