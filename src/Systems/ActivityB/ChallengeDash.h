#pragma once
// The open game's dash: a side challenge with a count, a target and a prize.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <optional>

namespace ravo {

class ChallengeDash {
public:
    void setRecord(Value record) { _record = std::move(record); }

    std::optional<double> getChallengeCurrent() const { return number("count"); }
    std::optional<double> getChallengeTarget() const { return number("target"); }
    std::optional<int> getChallengeType() const;
    Value getChallengePrize() const;
    bool hadCollectedChallengePrize() const;
    bool showChallengeCollectNode() const;  ///< it is finished, and its prize waits

    void sendChallengePrize();  ///< the game's controller hears the reply
    void showChallengeDialog(const Value& data = {}, Once<> callback = {});
    void showChallengePrizeDialog(const Value& data = {}, Once<> callback = {});

private:
    std::optional<double> number(std::string_view field) const;
    bool isReached() const;

    Value _record;
};

}
