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

/// His welcome has its own week, wherever the calendar's week turns.
inline int64_t endOfWelcome(ActivityPlay& play) {
    if (!play.run.fields.has("returning_only")) return play.run.end;
    return play.request.record("comeback")["returned_at"].asInt() + kComebackSeconds;
}

/// In place of `play.state`: a record that lasts as long as the welcome.
inline Value& welcomeState(ActivityPlay& play) {
    if (!play.run.fields.has("returning_only")) return play.state;
    const int64_t end = endOfWelcome(play);
    Value& state = play.request.record(std::string(play.name) + "_welcome");
    if (state["end"] != end) state = Value::map({{"end", end}});
    return state;
}

/// The `welcome_back_flag` of his money bank: when its greeting ends. None without one.
inline Value endOfComebackBank(Request& request) {
    std::optional<ActivityPlay> play = ActivityFeature::open(request, {"welcome_back_moneybank"});
    return play && isWelcomed(*play) ? Value(endOfWelcome(*play)) : Value();
}

/// The view or handler, silent for those who are not welcomed.
inline ActivityFeature::View ifWelcomed(ActivityFeature::View view) {
    return [view = std::move(view)](ActivityPlay& play) { return isWelcomed(play) ? view(play) : Value(); };
}

}
