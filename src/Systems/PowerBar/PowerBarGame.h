#pragma once
// The rules of the tapping game. It runs in steps of 1/60 s, so its result is the same at any frame rate.

#include <functional>
#include <vector>

namespace ravo {

class Random;

class PowerBarGame {
public:
    static constexpr int kNormalMilestones = 3, kDeluxeMilestones = 5, kTicks = 40;
    static constexpr float kSeconds = 20;
    struct Terms {
        double max_coins = 100000, max_chips = 100;
        int critical_strike_count = 0;
    };

    std::function<void(bool critical)> onHit;  ///< a tick with taps

    void resume(double fill, int collected);       ///< where an earlier game has left the bar
    void start(const Terms& terms, Random& dice);  ///< the bar and its milestones stay
    bool tap();                                    ///< false: it does not count
    void advance(double seconds);
    void turnDeluxe();  ///< the same milestones on the longer bar

    bool isNormal() const { return _normal; }
    int milestones() const { return _normal ? kNormalMilestones : kDeluxeMilestones; }
    double secondsLeft() const;
    double coins() const { return _coins; }
    double chips() const { return _chips; }
    double fill() const { return _fill; }
    int reached() const { return _reach_stage_current; }  ///< the highest milestone
    double fillToSend() const;                            ///< as a share of the deluxe bar
    int totalClickCount() const { return _totalClickCount; }

private:
    void step();
    void rollCoinsAndAddProgress(int tick);  // a tick with taps
    void reduce_progress();                  // one without
    void refreshProgressStage(double end);
    double decayRate() const;  // points of the bar a second

    Terms _terms;
    std::vector<int> _critical_strike_list;  // tick numbers
    bool _normal = true;
    double _coins = 0, _chips = 0, _fill = 0, _elapsed = 0;
    int _steps = 0, _click_count_each_s = 0, _totalClickCount = 0, _reach_stage_current = 0;

    /// What the last tick does to the bar, a step at a time. The next tick cuts it short.
    struct Motion {
        int rises = 0, falls = 0;
        double rise = 0, fall = 0;
    } _motion;
};

}
