#pragma once
// The rules that most activities are made of. Each works on a record of the player's, a whole one or a field of it, and
// is made where it is used:
//
//   Value reply = Track(play.state, steps).collect(play.request, index, Track::Lane::Free);
//
// A collect returns the granted prize (Request::grant); when nothing is due it refuses the request and returns none.

#include "server/Request.h"

#include <vector>

namespace ravo::server {

Value coinPrize(int64_t coins);

/// Points that pass thresholds, each with a free prize and perhaps a paid one. Without paid prizes it is a counter.
class Track {
public:
    struct Step {
        int64_t target = 0;  ///< points in all, rising
        Value free;
        Value paid = {};
    };
    enum class Lane { Free, Paid };
    enum class Status { Locked, Due, Collected };

    Track(Value& state, std::vector<Step> steps) : _state(state), _steps(std::move(steps)) {}

    const std::vector<Step>& steps() const { return _steps; }
    int64_t points() const { return _state["points"].asInt(); }
    int reached() const;  ///< how many steps
    bool isFinished() const { return reached() == static_cast<int>(_steps.size()); }
    int add(int64_t points);  ///< up to the last target; returns how many steps it has passed

    bool isPaid() const { return _state.has("paid"); }
    void unlockPaid() { _state.set("paid", true); }

    /// Steps count from 0. One without a prize in the lane, or outside the track, is locked.
    Status status(int64_t step, Lane lane = Lane::Free) const;
    std::vector<int> due(Lane lane = Lane::Free) const;
    Value collect(Request& request, int64_t step, Lane lane = Lane::Free);
    Value collectAll(Request& request);  ///< both lanes, as one prize
    Value takeAll();                     ///< the same, not granted yet: for ActivityFeature::owes

private:
    Value take(int64_t step, Lane lane);
    Value& _state;
    std::vector<Step> _steps;
};

/// What was won and is paid when the player collects it. Several wait in a row; when their activity's run ends they
/// go to his inbox.
class WaitingResult {
public:
    explicit WaitingResult(Value& state) : _state(state) {}

    /// `shown` is what the client is told of it; left out: the prize. `table`: the prizes that it was drawn from.
    void put(Value prize, Value shown = {}, Value table = {});
    size_t count() const { return _state["waiting"].size(); }
    /// Of the first, or of that place in the row; none when nothing waits there.
    Value shown(size_t place = 0) const { return _state["waiting"][place]["shown"]; }
    /// What a wheel or board shows: while a result waits, the prizes that it was drawn from. Prizes grow with the
    /// player.
    Value table(Value now) const;
    Value collect(Request& request, size_t place = 0);

private:
    Value& _state;
};

/// One prize a day, in the order of the list; a missed day is not lost.
class DailySignIn {
public:
    DailySignIn(Value& state, std::vector<Value> prizes) : _state(state), _prizes(std::move(prizes)) {}

    int signedDays() const { return static_cast<int>(_state["signed_days"].asInt()); }
    bool isDue(const Request& request) const;
    Value collect(Request& request);
    Value take(int64_t day);  ///< that day's, not granted yet: for ActivityFeature::owes. None when it was signed

private:
    bool isDueOn(int64_t day) const;
    Value& _state;
    std::vector<Value> _prizes;
};

/// Tokens that play earns and a shop or a draw takes.
class Tokens {
public:
    explicit Tokens(Value& state) : _state(state) {}

    int64_t count() const { return _state["tokens"].asInt(); }
    void add(int64_t tokens) { _state.set("tokens", count() + tokens); }
    bool spend(int64_t tokens);  ///< false: he has fewer
    Value buy(Request& request, int64_t price, const Value& prize);

private:
    Value& _state;
};

}
