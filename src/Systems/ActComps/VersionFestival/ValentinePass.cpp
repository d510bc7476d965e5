/*
 * Keeps the pass's record, derives its levels and puzzle pieces from it, and sends the requests
 * for prizes and ranking. A status from the server and one inside a collect reply take the same
 * path through setValentinePassData, which stores the fields, rebuilds the levels and then tells
 * the screens. What the player has seen of the puzzle lies in local storage, and the ranking lies
 * outside _state, so reset touches neither.
 */
#include "src/Systems/ActComps/VersionFestival/ValentinePass.h"

#include "src/Common/libMM.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

namespace ravo {

namespace {

namespace VALENTINE = EVENTNAMES::VALENTINE_PASS;

constexpr char kCollectValentineLevel[] = "collect_valentine_pass";
constexpr char kCollectValentineLevels[] = "collect_valentine_pass_all";
constexpr char kCollectValentinePuzzle[] = "collect_valentine_pass_puzzle";
constexpr char kGetValentineRanking[] = "get_valentine_pass_ranking";
constexpr char kCollectRankResult[] = "collect_rank_manager";
constexpr std::string_view kSeenPuzzlePieces = "valentine_pass_local_puzzle";
constexpr std::string_view kNewPuzzlePiece = "valentine_pass_new_puzzle";
constexpr size_t kLeastFreePrizeFields = 2;

}

void ValentinePass::load() {
    // The three commands share one handler, as it needs nothing from the reply but the pass
    // status, and passes the rest on with the event.
    for (const char* command : {kCollectValentineLevel, kCollectValentineLevels, kCollectValentinePuzzle}) {
        systems().addRoutes({{command, [this](const Value& reply) { onCollectValentinePassPrize(reply); }}});
        addPlainPayment({command, "prize_info"});
    }
    systems().addRoutes({{kGetValentineRanking, [this](const Value& reply) { onGetValentinePassRankData(reply); }}});
    addPlainPayment({kCollectRankResult, "valentine_rank_prize"});
}

void ValentinePass::setValentinePassData(const Value& status) {
    if (!status) return;
    Value& record = _state.record;
    if (const Value& token = status["token"]; token && token != record["all_token"]) {
        // Stored before the event, so that a listener asking for the total gets the new one. An
        // unchanged token pushes no TOKEN_UPDATE.
        record.set("all_token", token);
        activities::pushEvent(VALENTINE::TOKEN_UPDATE, token);
    }
    if (const Value& pay = status["pay"]) {
        // Must run before unlock is overwritten, as it saves the former value. A first status with
        // pay 0 sets both to 0; a purchase then gives last_pay 0 and unlock 1; the next status
        // with pay 1 makes both 1.
        record.set("last_pay", record.has("unlock") ? Value(record["unlock"]) : pay);
        record.set("unlock", pay);
    }
    takeFields(status, record,
               {"target_list",
                {"free_reward", "free_prize_config"},
                {"haunt_reward", "high_prize_config"},
                {"free_collected", "free_collected_dict"},
                {"haunt_collected", "high_collected_dict"},
                "puzzle_max_num",
                "puzzle_reward",
                "puzzle_collected",
                "transfer_coins",
                "ranking_reward",
                "ranking_type"});
    // The levels are worked out from the fields just taken, and screens redraw on RELOAD_DATA, so
    // the rebuild has to stand between the two.
    _state.levels.rebuild(record, kLeastFreePrizeFields);
    activities::pushEvent(VALENTINE::RELOAD_DATA);
}

// Any one of three reasons is enough: a prize to collect, a piece not yet noted as seen (3 noted,
// 4 earned), or a new piece still waiting to be viewed.
bool ValentinePass::needShowValentinePassRed() const {
    return _state.levels.all_collect_prize_num > 0 || getValentinePassLocalPuzzle() < getValentinePuzzle() ||
           getValentinePassNewPuzzleTag();
}

void ValentinePass::sendCollectValentinePassPrize(bool all, int index, PassLane type) {
    // Collecting everything ignores index and type. For a single level the count shifts from 1 to
    // 0, so level 1 goes out as idx 0.
    if (all) return activities::send(kCollectValentineLevels, {});
    activities::send(kCollectValentineLevel, Value::map({{"idx", index - 1}, {"prize_type", type}}));
}

void ValentinePass::onCollectValentinePassPrize(const Value& reply) {
    setValentinePassData(reply["valentine_pass_status"]);
    activities::pushEvent(VALENTINE::ON_COLLECT_DATA, reply ? reply : Value::map());
}

// ---- The puzzle ----

int ValentinePass::getValentinePuzzle() const { return _state.levels.nextLevel - 1 + _state.levels.isFull(); }

int64_t ValentinePass::getValentinePassLocalPuzzle() const { return libMM::getIntegerForKey(kSeenPuzzlePieces); }
void ValentinePass::setValentinePassLocalPuzzle(int64_t pieces) const {
    libMM::setIntegerForKey(kSeenPuzzlePieces, pieces);
}
bool ValentinePass::getValentinePassNewPuzzleTag() const { return libMM::getIntegerForKey(kNewPuzzlePiece) == 1; }
void ValentinePass::setValentinePassNewPuzzleTag(bool tag) const { libMM::setIntegerForKey(kNewPuzzlePiece, tag); }
void ValentinePass::sendCollectValentinePassPuzzle() { activities::send(kCollectValentinePuzzle, {}); }

// ---- The ranking ----

void ValentinePass::trySendGetValentinePassRankData() {
    // Tokens are checked first, so a player with 39 does not use up a turn of the throttle; from
    // 40 on the throttle decides.
    if (getValentinePassTokenNum() >= kLeastRankedTokens && _rankRequests.pass())
        activities::send(kGetValentineRanking);
}

void ValentinePass::onGetValentinePassRankData(const Value& reply) {
    keepBlock(reply, _rankData);
    activities::pushEvent(VALENTINE::RANK_UPDATE);
}

void ValentinePass::setValentinePassRankPrizeInfo(const Value& info) {
    // The lobby entry is queued only when keepBlock reports that it took the info. Its key is the
    // one under which the screens register their handler.
    if (keepBlock(info, _state.rankPrize)) activities::addEnterHandleData(kRankType, info);
}

void ValentinePass::sendCollectValentinePassRankPrize() {
    activities::send(kCollectRankResult, Value::map({{"rank_type", kRankType}}));
}

void ValentinePass::onCollectValentinePassRankPrize(const Value& reply) {
    // Cleared before the event: the prize popup refreshes on it, finds nothing owed and closes.
    _state.rankPrize = {};
    activities::pushEvent(VALENTINE::ON_COLLECT_DATA, reply ? reply : Value::map());
}

}
