#pragma once
// The levels of a token pass, worked out from its record: how full each is, and which prizes wait.

#include "engine/base/Value.h"

#include <vector>

namespace ravo {

enum class PassPrizeState { Ready = 0, Collected = 1, Locked = 2 };
enum class PassLane { Free = 0, Paid = 1 };  ///< as the commands name them

struct PassPrize {
    Value reward;
    PassPrizeState state = PassPrizeState::Locked;  ///< a paid prize is ready also while the pass is not bought
};

struct PassLevel {
    int target = 0;      ///< the level, from 1
    double percent = 0;  ///< unbounded: above 100 on passed levels, negative beyond the next one
    double cur_token = 0, need_token = 0;
};

struct PassWalk {
    /// `record`: {target_list, free_prize_config, high_prize_config, free_collected_dict, high_collected_dict, unlock,
    /// all_token}. A free prize with fewer than `leastFreeFields` fields is no prize.
    void rebuild(const Value& record, size_t leastFreeFields);

    bool isFull() const { return !passData.empty() && passData.back().cur_token >= passData.back().need_token; }

    int nextLevel = 1;  ///< carried over from walk to walk; never beyond the last level
    std::vector<PassLevel> passData;
    std::vector<PassPrize> freePrizeData, highPrizeData;
    int all_collect_prize_num = 0;
    Value all_collect_prize = Value::map();
    int show_pass_number = 0;  ///< the first level that is not full or holds a waiting prize; 0: none
};

}
