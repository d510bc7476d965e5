#include "src/Network/LoginRequest.h"

#include "engine/base/Log.h"
#include "src/Network/Requests.h"
#include "src/Network/Socket.h"

namespace ravo {

namespace {

constexpr double kLoginPatience = 30;  // seconds

struct LoginRequests : Single<LoginRequests>, Tracked {
    int sent = 0;
};

}

void sendLoginRequest(std::string_view command, Value payload) {
    LoginRequests& all = LoginRequests::getInstance();
    const auto onOutcome = [&all, number = ++all.sent](const Answer& answer) {
        if (answer.outcome != Answer::Outcome::TimedOut || number != all.sent) return;
        log::warning("the login got no answer: connecting again");
        potp().close();
        potp().connect();
    };
    sendRequest(command, std::move(payload), {.timeout = kLoginPatience}, {&all, onOutcome});
}

}
