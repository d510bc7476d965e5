/*
 * Keeps the client's record of the Christmas tree activity and carries it between the server and
 * the popups. The kTree requests are answered under the same names through the routes that load()
 * registers, so load() has to run before one is sent. Reply handlers write into the one shared
 * record first and push an event afterwards, because the popups redraw from that record. The ids
 * of invitations already seen are kept in local storage, outside the record.
 */
#include "src/Systems/ActComps/Christmas/ChristmasTree.h"

#include "src/Common/libMM.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/UI/CommonPopController.h"

#include <algorithm>

namespace ravo {

namespace {

namespace TREE = EVENTNAMES::XMAS_TREE;

constexpr char kTreeRanking[] = "christmas_get_ranking_list";
constexpr char kTreeCandidates[] = "christmas_get_activity_list";
constexpr char kTreeInvite[] = "christmas_invite_companions";
constexpr char kTreeInvitations[] = "christmas_get_all_invitation_data";
constexpr char kTreeAnswer[] = "christmas_reply_invitation";
constexpr char kTreeSpin[] = "christmas_tree_spin";
constexpr char kTreeCollect[] = "christmas_collect_progress_prize";
constexpr std::string_view kSeenInvitations = "respond_list_60037";
constexpr int kInvitationLimitError = 5;

}

void ChristmasTree::load() {
    systems().addRoutes({
        {kTreeRanking, [this](const Value& data) { onSendChristmasGetRankingList(data); }},
        {kTreeCandidates, [this](const Value& data) { onSendChristmasGetActivityList(data); }},
        {kTreeInvite, [this](const Value& data) { onSendChristmasInviteCompanions(data); }},
        {kTreeInvitations, [this](const Value& data) { onSendChristmasGetAllInvitationData(data); }},
        {kTreeAnswer, [this](const Value& data) { onSendChristmasReplyInvitation(data); }},
        {kTreeSpin, [this](const Value& data) { onSendChristmasTreeSpin(data); }},
        {kTreeCollect, [this](const Value& data) { onSendChristmasCollectProgressPrize(data); }},
    });
    loadChristmasTreeScreens();
}

// ---- The record ----

void ChristmasTree::updateActivity60037Data(const Value& data) {
    // Read before the merge, which writes into the same record. The first token to arrive and an
    // unchanged count announce nothing; going from 5 to 8 pushes both events.
    const Value lastToken = _state.activity_60037["token"];
    mergeBlock(data, _state.activity_60037);
    if (!lastToken || lastToken == _state.activity_60037["token"]) return;
    activities::pushEvent(TREE::UPDATE_TOKEN);
    activities::pushEvent(TREE::UPDATE_OUT_RED);
}

// Compares the partner before and after the merge, so gaining one (0 to 77) and losing one (77 to
// 0) both push SUCCESS_COO.
void ChristmasTree::takeSyncedStatus(const Value& status) {
    const int64_t before = partnerId();
    updateActivity60037Data(status);
    if (partnerId() != before) activities::pushEvent(TREE::SUCCESS_COO);
}

// Replaces the whole field instead of merging, so entries that the server dropped disappear. An
// absent list leaves the old one in place, pushes nothing and returns false.
bool ChristmasTree::takeList(const Value& list, std::string_view field, std::string_view event) {
    if (!list) return false;
    _state.activity_60037.set(field, list);
    activities::pushEvent(event);
    return true;
}

double ChristmasTree::sharedProgress() const {
    const Value& record = _state.activity_60037;
    return record["cooperate_progress"].asNumber() + record["another_progress"].asNumber();
}

// With targets 50 and 100, a sum of 75 is unfinished and 100 is finished. An empty target list
// counts as finished, since all_of holds for no elements.
bool ChristmasTree::isSharedFinished() const {
    const auto targets = _state.activity_60037["cooperate_target_list"].items();
    return std::ranges::all_of(targets, [this](const Value& target) { return sharedProgress() >= target.asNumber(); });
}

// Targets and collected marks are matched by index. With targets 50 and 100 and a sum of 75, marks
// 0, 0 give true; marks 1, 0 give false, because the second target is still out of reach.
bool ChristmasTree::CanCollect60037CooperatePrize() const {
    const Value& record = _state.activity_60037;
    for (size_t i = 0; i < record["cooperate_target_list"].size(); ++i)
        if (sharedProgress() >= record["cooperate_target_list"][i].asNumber() && record["cooperate_collected"][i] == 0)
            return true;
    return false;
}

void ChristmasTree::show60037MainDialog(Once<> callback, bool overlap) const {
    holidays::showScreen("xmas_tree", "xmas_tree_main_popup", std::move(callback), overlap);
}

// ---- Playing ----

void ChristmasTree::sendChristmasTreeSpin(const Value& data) {
    if (!data.has("multi") || !data.has("spin_type")) return;
    activities::send(kTreeSpin, Value::map({{"multi", data["multi"]}, {"spin_type", data["spin_type"]}}));
}

void ChristmasTree::onSendChristmasTreeSpin(const Value& data) {
    if (!data.has("christmas_tree_status")) return;
    updateActivity60037Data(data["christmas_tree_status"]);
    activities::pushEvent(TREE::UPDATE_PROGRESS);
}

void ChristmasTree::sendChristmasCollectProgressPrize(const Value& data) {
    Value payload = Value::map();
    takeFields(data, payload, {"type", "index"});
    activities::send(kTreeCollect, std::move(payload));
}

void ChristmasTree::onSendChristmasCollectProgressPrize(const Value& data) {
    // Merged before the prize is handed over, so that COLLECT_PRIZE listeners redraw from the
    // updated record.
    if (const Value& status = data["christmas_tree_status"]) updateActivity60037Data(status);
    if (const Value& prize = data["prize_info"])
        festival::collectCreditedPrize(prize, [] { activities::pushEvent(TREE::COLLECT_PRIZE); });
}

void ChristmasTree::sendChristmasGetRankingList() { activities::send(kTreeRanking); }

// Ranking and candidates have a throttle apiece, so a request for one does not hold back the
// other. The plain send methods bypass both.
bool ChristmasTree::check60037Rank() {
    if (!_state.ranking.pass()) return false;
    sendChristmasGetRankingList();
    return true;
}

void ChristmasTree::onSendChristmasGetRankingList(const Value& data) { takeList(data, "rank_data", TREE::UPDATE_RANK); }

// ---- Inviting ----

void ChristmasTree::sendChristmasGetActivityList() { activities::send(kTreeCandidates); }

bool ChristmasTree::tryGetNewChristmasActivityList() {
    if (!_state.recommended.pass()) return false;
    sendChristmasGetActivityList();
    return true;
}

void ChristmasTree::onSendChristmasGetActivityList(const Value& data) {
    takeList(data["christmas_activity_list"], "invite_list", TREE::UPDATE_INVITE_LIST);
}

// Without an id nothing is sent and the callback is dropped. An empty callback is not parked, so
// it cannot displace one that still waits.
void ChristmasTree::sendChristmasInviteCompanions(const Value& id, Once<> callback) {
    if (!id) return callback.drop();
    if (callback) _state.invited.park(std::move(callback));
    activities::send(kTreeInvite, Value::map({{"invited_id", id}}));
}

void ChristmasTree::onSendChristmasInviteCompanions(const Value& data) {
    if (data.has("invited_user_list")) return _state.invited.run();
    if (data["error_code"] != kInvitationLimitError) return;
    // The invitation did not go out, so the parked callback is discarded; otherwise a later
    // successful reply would run it.
    _state.invited = {};
    CommonPopController::getInstance().showCommonSmallPop1(
        {.title = {"ACTIVITY_C.c_60037_pop_fail_title"},
         .content =
             plain::moreTomorrow("xmas_tree", {"ACTIVITY_C.c_60037_pop_invite_limit"}, {"HOLIDAYS.no_invitation_left"}),
         .btnLabel = {"COMMON_BUTTON.ok"}});
}

void ChristmasTree::sendCashClubActivityInvite(const Value& data) {
    if (data.has("type")) activities::send("cash_club_activity_invite", data);
}

// ---- Being invited ----

void ChristmasTree::sendChristmasGetAllInvitationData() { activities::send(kTreeInvitations); }

bool ChristmasTree::takeInvitations(const Value& data) {
    return takeList(data["christmas_invitation_data"], "respond_list", TREE::UPDATE_RESPOND_LIST);
}

void ChristmasTree::sendChristmasReplyInvitation(const Value& data) {
    if (!data.has("user_id")) return;
    // A missing agree counts as consent and is sent as 1; refusing needs an explicit 0.
    activities::send(kTreeAnswer, Value::map({{"agree", data["agree"].asInt(1)}, {"user_id", data["user_id"]}}));
}

// A status means that the partnership stands. Otherwise the reply may carry a fresh invitation
// list, which the condition itself stores through takeInvitations(); an error code is announced
// only when neither came.
void ChristmasTree::onSendChristmasReplyInvitation(const Value& data) {
    if (const Value& status = data["christmas_tree_status"]) {
        updateActivity60037Data(status);
        activities::pushEvent(TREE::SUCCESS_COO);
    } else if (!takeInvitations(data) && data.has("error_code")) {
        activities::pushEvent(TREE::FAIL_COO, Value::map({{"error_code", data["error_code"]}}));
    }
}

ChristmasTree::UnseenInvitations ChristmasTree::get60037InviteRedCount() const {
    // The default makes a first run treat the invitations as unseen. Seen ids 11 and 12 against
    // invitations from 12, 15 and 17 give a count of 2, with 15 as the first.
    const auto seen = json::parse(libMM::getStringForKey(kSeenInvitations, "[]")).items();
    UnseenInvitations unseen;
    for (const Value& invitation : _state.activity_60037["respond_list"].items()) {
        if (std::find(seen.begin(), seen.end(), invitation["user_id"]) != seen.end()) continue;
        if (++unseen.count == 1) unseen.first = invitation;
    }
    return unseen;
}

// Overwrites the stored ids with those of the present list, so they do not pile up, and a player
// who left the list and invites again later counts as unseen.
void ChristmasTree::markInvitationsSeen() const {
    const Value& invitations = _state.activity_60037["respond_list"];
    if (!invitations) return;
    Value seen = Value::list();
    for (const Value& invitation : invitations.items()) seen.push(invitation["user_id"]);
    libMM::setStringForKey(kSeenInvitations, json::write(seen));
}

}
