#pragma once
// Who counts as a returning player. His record "comeback" is {last_login, returned_at, days_away}.

#include "server/ActivityFeature.h"
#include "server/GameServer.h"

namespace ravo::server {

inline constexpr int64_t kComebackSeconds = 7 * 86'400;  ///< so long away, and then so long welcomed

/// A calendar row with `returning_only` is for him alone; any other run is for everybody.
inline bool isWelcomed(ActivityPlay& play) {
    if (!play.run.fields.has("returning_only")) return true;
    const Value& returnedAt = play.request.record("comeback")["returned_at"];
    return returnedAt && play.request.server.now() < returnedAt.asNumber() + kComebackSeconds;
}

/// The view or handler, silent for those who are not welcomed.
inline ActivityFeature::View ifWelcomed(ActivityFeature::View view) {
    return [view = std::move(view)](ActivityPlay& play) { return isWelcomed(play) ? view(play) : Value(); };
}

}
