/*
 * Sends a login step and begins a new connection if it stays unanswered or is refused. A shared
 * counter numbers the requests, so an outcome or timer of an older one finds a higher count and
 * does nothing.
 */
#include "src/Network/LoginRequest.h"

#include "engine/base/Log.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Network/Requests.h"
#include "src/Network/Socket.h"

namespace ravo {

namespace {

constexpr double kLoginPatience = 30;  // seconds

struct LoginRequests : Single<LoginRequests>, Tracked {
    int sent = 0;

    void connectAgain(int number) {
        if (number != sent || !potp().isConnected()) return;  // a later one is under way, or will be by itself
        log::warning("the login was not answered: connecting again");
        potp().close();
        potp().connect();
    }
};

}

void sendLoginRequest(std::string_view command, Value payload) {
    LoginRequests& all = LoginRequests::getInstance();
    const auto onOutcome = [&all, number = ++all.sent](const Answer& answer) {
        if (answer.outcome == Answer::Outcome::TimedOut) all.connectAgain(number);
        // A refusal can come at once, so the wait is added here. A lost connection needs no
        // action: the socket retries by itself.
        if (answer.outcome == Answer::Outcome::Refused)
            timers().addCallFunc(
                std::to_string(number), kLoginPatience, [&all, number] { all.connectAgain(number); }, &all);
    };
    sendRequest(command, std::move(payload), {.timeout = kLoginPatience}, {&all, onOutcome});
}

}
