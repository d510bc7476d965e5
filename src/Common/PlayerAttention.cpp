#include "src/Common/PlayerAttention.h"

#include "engine/base/Clock.h"
#include "engine/scene/Input.h"

namespace ravo {

/// A dialog that opens, or is asked for, within this time after a touch counts as opened by the player.
static constexpr double kTapOpens = 0.5;
/// How long the popups wait for the answer to a tap, which may bring a prize.
static constexpr double kAnswerWait = 2;

bool PlayerAttention::hasJustTapped() const { return app().clock().monotonic() - app().input().lastUsed() < kTapOpens; }
bool PlayerAttention::isAskedFor() const {
    return _isFromPurchase || hasJustTapped() || app().clock().monotonic() - _answered < kTapOpens;
}

bool PlayerAttention::isTapUnderWay() const {
    return app().input().isTelling() || app().clock().monotonic() - _asked < kAnswerWait;
}

void PlayerAttention::onTapAsks(int64_t stamp) {
    _stamp = stamp;
    if (stamp > 0) _asked = app().clock().monotonic();
}

void PlayerAttention::onReply(int64_t stamp) {
    if (stamp > 0 && stamp == _stamp) _answered = app().clock().monotonic();
}

void PlayerAttention::onLateAnswer() { _answered = app().clock().monotonic(); }

void PlayerAttention::onReplyTaken(int64_t stamp) {
    if (_stamp > 0 && stamp >= _stamp) _asked = -1e9;
}

}
