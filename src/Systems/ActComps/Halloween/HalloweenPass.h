#pragma once
// The Halloween pass (60019): levels that the thriller reaches, each with a free and a paid prize.

#include "src/Systems/ActComps/Holidays/PassWalk.h"

#include <optional>

namespace ravo {

class HalloweenPass {
public:
    /// Where the thriller stands. On a full track the span stays the last one.
    struct Span {
        int stage = 0;  ///< levels reached
        double min_thriller = 0, max_thriller = 0;
    };
    struct NextInfo {
        int stage = 0;
        double cur_progress = 0, max_progress = 0;
        Value free_reward, pass_reward;
        bool is_pay = false;
        int reward_count = 0;
    };

    void load();

    void setHalloweenPassData(const Value& data);
    void updateHalloweenPassThriller(const Value& data);           ///< {thriller}
    const Value& getHalloweenPassData() const { return _record; }  ///< with `last_pay`, the `pay` of the one before
    const Span& span() const { return _span; }
    PassPrize prizeOf(int level, PassLane lane) const;  ///< from 1
    bool canCollectHalloweenPass() const { return getHalloweenPassUncollectCount() > 0; }
    int getHalloweenPassUncollectCount() const;
    std::optional<NextInfo> getHalloweenPassNextInfo() const;

    void sendCollectHalloweenPass(PassLane prize_type, int idx);  ///< from 0
    void sendCollectHalloweenPassAll();

private:
    Span findSpan(int firstLevel) const;
    void onCollectHalloweenPass(const Value& data);  ///< also of "collect all"

    Value _record;
    Span _span;
};

}
