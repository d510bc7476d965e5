#pragma once
// Collecting a prize whose coins the client knows: they are added at the tap, and the server is told afterwards.
//
//   collectAtTap({.command = "collect_badge_bonus_game", .coins = coins, .button = button,
//                 .prizeField = "badge_bonus_prize"},
//                {this, [this](const Answer&) { hide(); }});
//
// The request goes out resendable when the coins have landed, even if the dialog is gone by then. From the tap on,
// requests().isWaiting(command) is true. A second tap for the same prize, as in a popup that was opened anew, adds and
// sends nothing meanwhile: its caller hears the first one's outcome. Before the routes hear the reply, the difference
// between its `win` and the tapped coins is credited; a refusal takes them back. The route therefore shows the rest of
// the prize with collectCommonReward(prize, {.tapped = true}).

#include "src/Network/Requests.h"

#include <functional>
#include <memory>
#include <string>

namespace ravo {

class Node;

struct TapCredit;
/// Coins that the player has and the server has yet to hear of.
using TappedCoins = std::shared_ptr<TapCredit>;
/// For a popup that has just added them, when their request has to wait: it takes them along as TapCollect::tapped.
TappedCoins noteTappedCoins(double coins);

struct TapCollect {
    std::string command;
    Value payload = Value::map();
    double coins = 0;
    TappedCoins tapped;            ///< in place of `coins`: he has them already
    const Node* button = nullptr;  ///< the coins fly from it; left out: the header rolls, and the request goes at once
    std::string prizeField;        ///< the prize record's place in the reply; left out: the reply itself
    bool furtherPrize = false;     ///< the reply's `win` leaves the tapped coins out, and the route credits it whole
    bool atOnce = false;  ///< the request doesn't wait for the flight: nobody else knows what the player has won
    std::function<void(const Answer&)> answered = {};  ///< hears the server's answer also after the time-out
    double chips = 0;  ///< they only fly: the route takes the new balance from the reply
};
/// Returns the seconds of the flight, 0 when nothing flies.
float collectAtTap(TapCollect collect, AnswerCall then = {});

/// Takes the player's balance from the reply that is being handled. Coins of taps that the server had not handled yet
/// when it sent this reply are added.
void takeRepliedCoins(const Value& balance);
/// After a lost line a question is asked again. The server may have handled the request of a later tap before it
/// answers, and nobody can tell whether the balance in the reply holds its coins.
bool mayReplyHoldLaterTaps();

}
