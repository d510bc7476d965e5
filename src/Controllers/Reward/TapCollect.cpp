/*
 * Gives the player the coins of a tapped prize before the server has answered, then corrects the
 * balance by the answer. collectAtTap starts the flight or adds the coins, and the request goes
 * out at once or when the flight is over. A TapCredit says how much of a tap the balance holds;
 * the request, the login route and replies that carry a balance all read or change it. An answer
 * passes through settle, which books the difference, and finish, which tells the callers.
 */
#include "src/Controllers/Reward/TapCollect.h"

#include "engine/base/Guard.h"
#include "src/Common/Flights.h"
#include "src/Common/PlayerAttention.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/SystemController.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"

#include <algorithm>
#include <deque>
#include <limits>
#include <memory>
#include <vector>

namespace ravo {

struct TapCredit {
    // As the largest value it counts as later than a reply's stamp, so takeRepliedCoins adds a tap
    // that hasn't been sent yet without a special case.
    static constexpr int64_t kUnsent = std::numeric_limits<int64_t>::max();
    double coins = 0;  // what the player's balance holds of it
    int64_t stamp = kUnsent;
    int doubts = 0;  // the connection's, when the request went out

    void wasSent(int64_t at) {
        stamp = at;
        doubts = potp().repliesInDoubt();
    }
    /// Whether the server may have handled it before it answered this older question, which was asked again.
    bool mayBeIn(int64_t reply) const {
        // A tap sent at 120 against a reply stamped 100 is in doubt only if the connection's count
        // has changed since the send.
        return coins != 0 && stamp != kUnsent && stamp > reply && doubts != potp().repliesInDoubt();
    }
};

namespace {

struct TapRequest;

/// The latest taps.
struct TapCredits : Single<TapCredits>, Tracked {
    TapCredits() {
        systems().addRoutes({{std::string(LOGIN), [this](const Value&) { onLogin(); }}});
    }
    TappedCoins add(double coins) {
        constexpr size_t kMostKept = 64;
        // At 64 the oldest is forgotten: its request may still settle, but takeRepliedCoins no
        // longer counts it.
        if (all.size() >= kMostKept) all.pop_front();
        ++count;
        return all.emplace_back(std::make_shared<TapCredit>(TapCredit{.coins = coins}));
    }
    /// The login has replaced the balance, so that it holds none of them.
    void onLogin() {
        // Zeroed in place because requests share these records: when 500 are booked after a login,
        // settle finds 0 held and adds all 500.
        for (const auto& credit : all) credit->coins = 0;
    }

    std::deque<TappedCoins> all;
    std::vector<std::weak_ptr<TapRequest>> requests;
    int count = 0;
};

/// A tap's request on its way.
struct TapRequest {
    TapCollect collect;
    std::vector<AnswerCall> callers;  // one for each tap
    TappedCoins credit;
    int64_t userId;
    bool isOver = false;                   // answered, or its callers have given up
    bool isTapped = false;                 // by the player; else automatic spins have collected it
    std::shared_ptr<void> announced = {};  // while the coins fly

    ~TapRequest() {  // the game ends before the outcome
        for (AnswerCall& caller : callers) caller.drop();
    }

    bool isSame(const TapCollect& other) const {
        return !isOver && userId == User::getInstance().user_id && collect.command == other.command &&
               collect.payload == other.payload;
    }
    void finish(const Answer& answer) {
        isOver = true;
        // The request is marked over and the list emptied before anyone is called, so a caller
        // that taps the same prize again starts a new request.
        for (const AnswerCall& caller : std::exchange(callers, {})) guard(collect.command, [&] { caller(answer); });
    }
    /// What the server has booked for the tap.
    double booked(const Answer& answer) const {
        if (!answer) return 0;
        if (collect.furtherPrize) return collect.coins;
        const Value& prize = collect.prizeField.empty() ? answer.data : answer.data[collect.prizeField];
        return amount(prize["win"]);
    }
    void settle(const Answer& answer) {
        isOver = true;  // what the routes collect now is the next prize
        if (isTapped) playerAttention().onLateAnswer();
        User& user = User::getInstance();
        const double coins = booked(answer);
        // With 500 held, a booked 600 adds 100; a failed answer books 0 and takes the 500 back,
        // though the balance stops at zero. The record then holds the booked amount.
        const double missing = coins - std::exchange(credit->coins, coins);
        user.setCoins(std::max(0.0, user.coins + missing));
        if (!answer && collect.chips > 0 && user.header) user.header->updateChipsCount();
        if (collect.answered) collect.answered(answer);
    }
};

std::shared_ptr<TapRequest> underWay(const TapCollect& collect) {
    auto& requests = TapCredits::getInstance().requests;
    std::erase_if(requests, [](const auto& each) { return each.expired(); });
    for (const auto& each : requests)
        if (auto tap = each.lock(); tap->isSame(collect)) return tap;
    return nullptr;
}

void sendTapRequest(const std::shared_ptr<TapRequest>& tap) {
    // The account has changed during the flight: the callers hear of a lost connection, and settle
    // is skipped, so the new account's balance isn't touched.
    if (tap->userId != User::getInstance().user_id) return tap->finish({Answer::Outcome::ConnectionLost, {}});
    requests().send(tap->collect.command, tap->collect.payload, {.resend = true},
                    [tap](const Answer& answer) { tap->finish(answer); },
                    {.sent = [tap](int64_t stamp) { tap->credit->wasSent(stamp); },
                     .answered = [tap](const Answer& answer) { tap->settle(answer); }});
    tap->announced.reset();
}

}

TappedCoins noteTappedCoins(double coins) { return TapCredits::getInstance().add(coins); }

float collectAtTap(TapCollect collect, AnswerCall then) {
    User& user = User::getInstance();
    TapCredits& credits = TapCredits::getInstance();
    if (const auto first = underWay(collect)) {
        // A second tap on the same prize adds no coins; its caller gets the first one's answer.
        first->callers.push_back(std::move(then));
        return 0;
    }
    collect.coins = amount(collect.coins);
    float seconds = 0;
    if (collect.button && collect.coins > 0)
        seconds = flyCoinsOnButton(collect.button, collect.coins);
    else if (!collect.tapped)
        user.addCoins(collect.coins);
    if (collect.button && collect.chips > 0)
        seconds = std::max(seconds, flyChipsOnButton(collect.button, collect.chips));

    const auto tap = std::make_shared<TapRequest>();
    // `tapped` must be read before the next statement moves `collect` away.
    tap->credit = collect.tapped ? collect.tapped : credits.add(collect.coins);
    tap->collect = std::move(collect);
    tap->callers.push_back(std::move(then));
    credits.requests.push_back(tap);
    tap->userId = user.user_id;
    tap->isTapped = playerAttention().hasJustTapped();
    if (seconds <= 0 || tap->collect.atOnce) {
        sendTapRequest(tap);
        return seconds;
    }
    tap->announced = requests().announce(tap->collect.command, tap->collect.payload);
    // The waiting timer keeps the request alive, since `requests` holds it only weakly.
    timers().addCallFunc(
        std::to_string(credits.count), seconds, [tap] { sendTapRequest(tap); }, &credits);
    return seconds;
}

bool mayReplyHoldLaterTaps() {
    const auto mayHold = [](const TappedCoins& credit) { return credit->mayBeIn(potp().replyStamp()); };
    return std::ranges::any_of(TapCredits::getInstance().all, mayHold);
}

void takeRepliedCoins(const Value& balance) {
    double coins = amount(balance, -1);
    if (coins < 0) return;
    // A tap sent after the reply's stamp isn't in its balance. A balance of 1000 stamped 100
    // becomes 1700 with 500 sent at 120 and 200 still unsent; a tap sent at 90 is already inside.
    for (const auto& credit : TapCredits::getInstance().all)
        if (credit->stamp > potp().replyStamp()) coins += credit->coins;
    User::getInstance().takeCoins(coins);
}

}
