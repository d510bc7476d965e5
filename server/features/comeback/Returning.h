#pragma once
// Who counts as a returning player. His record "comeback" is {last_login, returned_at, days_away}.

#include "server/ActivityFeature.h"
#include "server/GameServer.h"

namespace ravo::server {

inline constexpr int64_t kComebackSeconds = 7 * 86'400;  ///< so long away, and then so long welcomed

/// For ActivityFeature::admits: a calendar row with `returning_only` is for him alone, and his welcome has its own
/// week, wherever the calendar's week turns. Any other run is for everybody.
inline bool admitsReturning(Request& request, ActivityRun& run) {
    if (!run.fields.has("returning_only")) return true;
    const Value& returnedAt = request.record("comeback")["returned_at"];
    run.start = returnedAt.asInt();
    run.end = run.start + kComebackSeconds;
    return returnedAt && request.server.now() < static_cast<double>(run.end);
}

/// The `welcome_back_flag` of his money bank: when its greeting ends. None without one.
inline Value endOfComebackBank(Request& request) {
    const std::optional<ActivityPlay> play = ActivityFeature::open(request, {"welcome_back_moneybank"});
    return play ? Value(play->run.end) : Value();
}

}
