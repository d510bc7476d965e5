#pragma once
#include "engine/base/Value.h"

namespace ravo {

/// What the tap on a push message pays: coins for coming back, a gift for an e-mail address, or what lies in the inbox.
enum class PushReward { Recall, Email, Gift };

inline PushReward pushReward(const Value& rewardId) {
    const int64_t id = rewardId.asInt();
    if (id == 10004) return PushReward::Email;
    return id >= 10001 && id <= 10007 ? PushReward::Recall : PushReward::Gift;
}

}
