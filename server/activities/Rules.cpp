#include "server/activities/Rules.h"

#include "server/GameServer.h"

#include <algorithm>

namespace ravo::server {

namespace {

const char* collectedField(Track::Lane lane) { return lane == Track::Lane::Free ? "free_collected" : "paid_collected"; }

const Value& prizeOfLane(const Track::Step& step, Track::Lane lane) {
    return lane == Track::Lane::Free ? step.free : step.paid;
}

}

Value coinPrize(int64_t coins) { return Value::map({{"coins", coins}}); }

// ---- Track ----

int Track::reached() const {
    return static_cast<int>(
        std::ranges::count_if(_steps, [this](const Step& step) { return step.target <= points(); }));
}

int Track::add(int64_t more) {
    const int before = reached();
    if (!_steps.empty()) _state.set("points", std::clamp<int64_t>(points() + more, 0, _steps.back().target));
    return reached() - before;
}

Track::Status Track::status(int64_t step, Lane lane) const {
    if (step < 0 || step >= reached()) return Status::Locked;
    if (_state[collectedField(lane)].has(step)) return Status::Collected;
    if (lane == Lane::Paid && !isPaid()) return Status::Locked;
    return prizeOfLane(_steps[static_cast<size_t>(step)], lane) ? Status::Due : Status::Locked;
}

std::vector<int> Track::due(Lane lane) const {
    std::vector<int> steps;
    for (int step = 0; step < reached(); ++step)
        if (status(step, lane) == Status::Due) steps.push_back(step);
    return steps;
}

Value Track::take(int64_t step, Lane lane) {
    _state.edit(collectedField(lane)).set(std::to_string(step), true);
    return prizeOfLane(_steps[static_cast<size_t>(step)], lane);
}

Value Track::collect(Request& request, int64_t step, Lane lane) {
    if (status(step, lane) != Status::Due) return request.refuse("that prize is not due");
    return request.grant(take(step, lane));
}

Value Track::takeAll() {
    Sale sum;  // adds prizes up
    for (const Lane lane : {Lane::Free, Lane::Paid})
        for (const int step : due(lane)) sum.addBonus(take(step, lane));
    return sum.bonus;
}

Value Track::collectAll(Request& request) {
    const Value prize = takeAll();
    return prize.empty() ? request.refuse("no prize is due") : request.grant(prize);
}

// ---- WaitingResult ----

void WaitingResult::put(Value prize, Value shown, Value table) {
    Value result = Value::map({{"prize", prize}, {"shown", shown ? shown : prize}});
    if (table) result.set("table", table);
    _state.edit("waiting").push(result);
}

Value WaitingResult::table(Value now) const {
    const Value& first = _state["waiting"][0];
    return first.has("table") ? first["table"] : now;
}

Value WaitingResult::collect(Request& request, size_t place) {
    if (place >= count()) return request.refuse("no prize waits");
    const Value prize = _state["waiting"][place]["prize"];
    _state.edit("waiting").erase(place);
    return request.grant(prize);
}

// ---- DailySignIn ----

bool DailySignIn::isDue(const Request& request) const { return isDueOn(request.server.today()); }

bool DailySignIn::isDueOn(int64_t day) const {
    return static_cast<size_t>(signedDays()) < _prizes.size() && _state["signed_on"].asInt(-1) != day;
}

Value DailySignIn::collect(Request& request) {
    const Value prize = take(request.dayOfGift(_state["signed_on"]));
    return prize ? request.grant(prize) : request.refuse("no prize is due today");
}

Value DailySignIn::take(int64_t day) {
    if (!isDueOn(day)) return {};
    const int place = signedDays();
    _state.set("signed_days", place + 1).set("signed_on", day);
    return _prizes[static_cast<size_t>(place)];
}

// ---- Tokens ----

bool Tokens::spend(int64_t tokens) {
    if (tokens < 0 || tokens > count()) return false;
    add(-tokens);
    return true;
}

Value Tokens::buy(Request& request, int64_t price, const Value& prize) {
    return spend(price) ? request.grant(prize) : request.refuse("too few tokens");
}

}
