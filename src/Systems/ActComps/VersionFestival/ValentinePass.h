#pragma once
// The Valentine pass (60039): spins earn tokens for levels with a free and a premium prize. Each level is also a piece
// of a puzzle, and the tokens rank the players.

#include "src/Systems/ActComps/Holidays/Holidays.h"
#include "src/Systems/ActComps/Holidays/PassWalk.h"

namespace ravo {

class ValentinePass {
public:
    static constexpr char kRankType[] = "valentine_pass_rank";  ///< also the lobby entry of the ranking's prize
    static constexpr int kLeastRankedTokens = 40;

    void load();
    void reset() { _state = {}; }  ///< the ranking stays

    void setValentinePassData(const Value& status);
    const Value& getValentinePassData() const { return _state.record; }
    const PassWalk& levels() const { return _state.levels; }
    bool getValentinePassUnlock() const { return _state.record["unlock"] == 1; }
    int64_t getValentinePassTokenNum() const { return _state.record["all_token"].asInt(); }
    void setValentinePassBenefitData(const Value& record) { keepBlock(record, _state.offer); }
    const Value& getValentinePassBenefitData() const { return _state.offer; }
    bool needShowValentinePassRed() const;
    void sendCollectValentinePassPrize(bool all, int index = 0, PassLane type = PassLane::Free);  ///< from 1

    // The puzzle: the pieces earned, those that the player has seen, and whether one waits to be viewed.
    int getValentinePuzzle() const;
    int64_t getValentinePassLocalPuzzle() const;
    void setValentinePassLocalPuzzle(int64_t pieces) const;
    bool getValentinePassNewPuzzleTag() const;
    void setValentinePassNewPuzzleTag(bool tag) const;
    void sendCollectValentinePassPuzzle();

    // The ranking, and its result.
    void trySendGetValentinePassRankData();
    const Value& getValentinePassRankData() const { return _rankData; }
    void setValentinePassRankPrizeInfo(const Value& info);
    const Value& owedRankPrize() const { return _state.rankPrize; }  ///< none once it is collected
    void sendCollectValentinePassRankPrize();
    void onCollectValentinePassRankPrize(const Value& reply);

private:
    void onCollectValentinePassPrize(const Value& reply);  ///< also of the puzzle
    void onGetValentinePassRankData(const Value& reply);

    struct State {
        Value record = Value::map();
        Value offer = Value::map();
        Value rankPrize;
        PassWalk levels;
    } _state;
    Value _rankData = Value::map();
    RequestThrottle _rankRequests{90};
};

}
