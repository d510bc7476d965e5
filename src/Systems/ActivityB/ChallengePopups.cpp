/*
 * Shows what waits at the lobby's entrance one popup at a time, and calls the lobby back when
 * nothing is left. The end of a popup calls showNext() again, so what was queued meanwhile still
 * gets its turn. Claiming a prize sets a flag that keeps later records from queuing it again.
 */
#include "src/Systems/ActivityB/ChallengePopups.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Network/Requests.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

namespace ravo {

void ChallengePopups::reset() {
    _seasonEndWaits = false;
    _rankPrize = {};
    _claimed = _running = false;
    _whenDone.drop();
    // A popup opened before the reset holds the old number, so its end no longer continues the
    // chain.
    ++_logins;
}

void ChallengePopups::addCheckRankPrizeData(const Value& lastRanking) {
    if (!_claimed) _rankPrize = lastRanking;
}

void ChallengePopups::handleBDialog(Once<> done) {
    _whenDone.drop();
    _whenDone = std::move(done);
    // While a chain runs only the callback is replaced; another showNext() would open a second
    // popup beside the first.
    if (!std::exchange(_running, true)) showNext();
}

void ChallengePopups::showNext() {
    const auto goOn = [this, login = _logins] {
        if (login == _logins) showNext();
    };
    if (std::exchange(_seasonEndWaits, false)) {
        popups().popupDialogDirectly("b_zone_end", Value::map({{"delay", libUI::popup_delay_other}}), {this, goOn});
    } else if (Value prize = std::exchange(_rankPrize, {})) {
        checkRankPrize(prize.set("delay", libUI::popup_delay_other), {this, goOn});
    } else {
        // Cleared before the callback runs, so that the callback may start a new chain.
        _running = false;
        std::exchange(_whenDone, {})();
    }
}

void ChallengePopups::checkRankPrize(const Value& lastRanking, Once<> callback) {
    if (lastRanking["has_prize"].asInt() != 1) return callback();
    popups().popupDialogDirectly("b_zone_prize", lastRanking, std::move(callback));
}

void ChallengePopups::sendCollectBSystemRankingPrize(const Value& payload) {
    _rankPrize = {};
    _claimed = true;
    sendRequest("collect_b_system_ranking_prize", payload, {.resend = true, .modalForTap = true},
                {this, [this](const Answer& answer) {
                     if (answer.outcome == Answer::Outcome::Refused) _claimed = false;
                 }});
}

void ChallengePopups::onCollectBPrize(const Value& reply) {
    _rankPrize = {};
    _claimed = false;
    if (reply) collectCommonReward(reply, {.update_chips = true});
}

}
