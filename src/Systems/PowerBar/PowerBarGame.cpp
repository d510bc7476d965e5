/*
 * Turns taps and elapsed time into coins, chips and a bar with milestones. tap() only counts;
 * every half second step() settles the count, pays, and plans how the bar moves until the next
 * tick. advance() goes on after the clock is at zero, so the last motion can finish.
 */
#include "src/Systems/PowerBar/PowerBarGame.h"

#include "engine/base/Clock.h"

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {

constexpr int kStepsASecond = 60, kStepsATick = 30, kGameSteps = 1200, kRiseSteps = 15, max_each_s_click = 5;
constexpr double kCoinShareByTaps[] = {0, 0.25, 0.5, 0.75, 0.875, 0.9375};
constexpr double kStrikeShare = 0.5, kNormalShareOfDeluxe = 0.6;
constexpr double reduce_speed[] = {0,   0,   0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 0.9,
                                   1.0, 1.1, 1.2, 1.3, 1.5, 1.7, 2.0, 2.3, 2.7, 3.0};

}

void PowerBarGame::resume(double fill, int collected) {
    _fill = std::clamp(fill, 0.0, 1.0);
    // The small addend saves a fill that rounding left just under a milestone.
    _reach_stage_current = std::max(collected, static_cast<int>(_fill * milestones() + 1e-9));
}

void PowerBarGame::start(const Terms& terms, Random& dice) {
    _terms = terms;
    _coins = _chips = _elapsed = 0;
    _steps = _click_count_each_s = 0;
    _motion = {};
    _critical_strike_list.clear();
    // Repeated numbers are dropped and the draws are limited, so there may be fewer strikes than
    // asked for.
    for (int draw = 0; draw < kTicks && std::ssize(_critical_strike_list) < terms.critical_strike_count; ++draw) {
        const int tick = static_cast<int>(dice.whole(1, kTicks));
        if (std::ranges::count(_critical_strike_list, tick) == 0) _critical_strike_list.push_back(tick);
    }
}

double PowerBarGame::secondsLeft() const { return std::max(0, kGameSteps - _steps) / double{kStepsASecond}; }

bool PowerBarGame::tap() {
    if (_steps >= kGameSteps) return false;
    // Taps over the limit still enter the total; they just earn nothing.
    if (_normal) ++_totalClickCount;
    if (_click_count_each_s == max_each_s_click) return false;
    ++_click_count_each_s;
    return true;
}

// Time left over waits for the next call: 0.04 s gives two steps and keeps the rest.
void PowerBarGame::advance(double seconds) {
    _elapsed += seconds;
    while (_steps + 1 <= _elapsed * kStepsASecond + 1e-6) step();
}

void PowerBarGame::step() {
    ++_steps;
    if (_motion.rises > 0) {
        --_motion.rises;
        _fill = std::min(1.0, _fill + _motion.rise);
    } else if (_motion.falls > 0) {
        --_motion.falls;
        _fill -= _motion.fall;
    }
    const int tick = _steps / kStepsATick - 1;  // the first comes after a whole second
    if (_steps % kStepsATick != 0 || tick < 1 || tick > kTicks) return;
    if (_click_count_each_s > 0)
        rollCoinsAndAddProgress(tick);
    else
        reduce_progress();
    _click_count_each_s = 0;
}

// Up to a twentieth of the bar the rate is 0, so the bar cannot fall below empty.
void PowerBarGame::reduce_progress() { _motion = {.falls = 60, .fall = decayRate() / (_normal ? 1 : 3) / 6000}; }

double PowerBarGame::decayRate() const {
    return reduce_speed[std::clamp(static_cast<int>(std::ceil(_fill * 20)), 0, 20)];
}

void PowerBarGame::rollCoinsAndAddProgress(int tick) {
    const bool critical = std::ranges::count(_critical_strike_list, tick) > 0;
    // Two taps give 0.5 / 40 = 0.0125 of the coins, or 1250 of 100000; a strike doubles that to
    // 2500.
    const double share = (kCoinShareByTaps[_click_count_each_s] + (critical ? kStrikeShare : 0)) / kTicks;
    if (_coins < _terms.max_coins) {
        _coins = std::min(_terms.max_coins, _coins + share * _terms.max_coins);
        if (critical) _chips = std::min(_terms.max_chips, _chips + _terms.max_chips / _terms.critical_strike_count);
    }
    // The quarter second of rising already bears its own decay. At half full, two taps raise the
    // bar by 0.025 - 0.00225 = 0.02275, and 15 falling steps then take 0.00225.
    const double rise = _fill > 0 ? 2 * share - decayRate() / 400 : share;
    _motion = {kRiseSteps, 45, rise / kRiseSteps, decayRate() / 6000};
    refreshProgressStage(_fill + rise);
    if (onHit) onHit(critical);
}

/// A milestone counts by where the rise is planned to end.
void PowerBarGame::refreshProgressStage(double end) {
    for (int milestone = _reach_stage_current + 1; milestone <= milestones(); ++milestone)
        if (end >= static_cast<double>(milestone) / milestones()) _reach_stage_current = milestone;
}

void PowerBarGame::turnDeluxe() {
    // One of three milestones becomes one of five: 1/3 * 0.6 = 0.2. The check keeps a second call
    // from shrinking the bar again.
    if (_normal) _fill *= kNormalShareOfDeluxe;
    _normal = false;
    _motion = {};
}

double PowerBarGame::fillToSend() const {
    // The bar may have sunk since a milestone: a normal fill of 0.3 with one reached sends 0.2,
    // not 0.18.
    const double least =
        _reach_stage_current <= kNormalMilestones ? static_cast<double>(_reach_stage_current) / kDeluxeMilestones : 0;
    return std::max(_fill * kNormalShareOfDeluxe, least);
}

}
