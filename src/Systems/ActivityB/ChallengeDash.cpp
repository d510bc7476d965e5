/*
 * Reads the open game's dash from one stored record and decides whether its prize is waiting or
 * taken. Nothing is cached, so each answer follows the latest setRecord; fields that are missing
 * give empty or false answers.
 */
#include "src/Systems/ActivityB/ChallengeDash.h"

#include "src/Model/ReplyFields.h"
#include "src/Network/Requests.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/UI/PopupController.h"

namespace ravo {

// Sending and the waiting check must use the same command, so both build it here.
static std::string collectCommand() {
    return challengeHub().getBZoneStdKey(challengeHub().getOpenBTag()) + "_dash_collect";
}

std::optional<double> ChallengeDash::number(std::string_view field) const {
    if (!_record[field].isNumber()) return {};
    return amount(_record[field]);
}

std::optional<int> ChallengeDash::getChallengeType() const {
    if (!_record.has("dash_idx")) return {};
    return smallNumber(_record["dash_idx"]);
}

Value ChallengeDash::getChallengePrize() const {
    const Value& prizes = _record["prizes"];
    if (!prizes.isMap()) return Value::map();
    // Prizes may come as a list under "0", "1" and so on, of which the first is used, or directly
    // as one prize.
    return prizes.has("0") ? prizes["0"] : prizes;
}

bool ChallengeDash::isReached() const {
    const auto count = getChallengeCurrent();
    const auto target = getChallengeTarget();
    return count && target && *count >= *target;
}

bool ChallengeDash::hadCollectedChallengePrize() const {
    if (_record.has("collected")) return _record["collected"].asInt() == 1;
    // Without a "collected" field, an empty "disconnection" on a reached target counts as
    // collected.
    return _record.has("disconnection") && _record["disconnection"].empty() && isReached();
}

bool ChallengeDash::showChallengeCollectNode() const {
    // The default of -1 keeps a missing field from passing as 0, "not collected". A request under
    // way also hides the prize.
    return !requests().isWaiting(collectCommand()) && _record["collected"].asInt(-1) == 0 &&
           !_record["disconnection"].empty() && isReached();
}

void ChallengeDash::sendChallengePrize() {
    if (challengeHub().getOpenBTag().empty()) return;
    Value payload = Value::map();
    if (const Value& index = _record["disconnection"][0]) payload.set("index", index);
    sendRequest(collectCommand(), payload, {.resend = true, .modalForTap = true});
}

void ChallengeDash::showChallengeDialog(const Value& data, Once<> callback) {
    popups().popupDialogDirectly("common_b_dash_popup", data, std::move(callback));
}

void ChallengeDash::showChallengePrizeDialog(const Value& data, Once<> callback) {
    popups().popupDialogDirectly("common_b_dash_collect", data, std::move(callback));
}

}
