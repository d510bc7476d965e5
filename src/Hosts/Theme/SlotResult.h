#pragma once
// What a result brings is shown in a fixed order: each step takes its own key off the record and hands on. With no key
// left the spin is over.
//
//   slot.result().rets.set("setFeatureWinCoins", coins);  // one more step

#include "engine/base/Once.h"
#include "engine/base/Scheduler.h"
#include "engine/base/Value.h"
#include "src/Hosts/Theme/SlotPart.h"

#include <optional>
#include <string_view>

namespace ravo {

class SlotResult : public SlotPart {
public:
    using SlotPart::SlotPart;

    Value rets;               ///< the result in work; none between the spins
    void handleResult();      ///< runs the steps that are left, each handing on once and only in its own spin
    void clear();             ///< a spin begins: what the last result still does no longer counts
    bool hasFeature() const;  ///< a step that is left may win something more
    bool isProcessing() const { return _isProcessing; }
    void setProcessing(bool on) { _isProcessing = on; }  ///< for a game without a spin; the end of a spin clears it
    void addTimeLockWithDelay(double seconds);           ///< the steps don't begin before that

    // --- Steps that can be played on their own
    void spin_wheel(Value& result, Once<> next);
    void playBonusGame(const Value& data, Once<> next);
    void playJackpotGame(const Value& data, Once<> next);
    void free_random_pick(Value& result, Once<> next, bool tryResume = false);

private:
    using Step = void (SlotResult::*)(Value& result, Once<> next);
    struct StepRow;
    static const StepRow kSteps[];
    template <auto part, auto step>
    void stepOf(Value& result, Once<> next) {
        ((_slot.*part)().*step)(result, std::move(next));
    }
    bool runNextStep();  ///< false: none is left
    Once<> handOn(std::string_view step);
    void stopControlDelay();

    void jackpot_sync_data(Value& result, Once<> next);
    void control_add_delay(Value& result, Once<> next);
    void handle_themeinfo(Value& result, Once<> next);
    void jackpot_win(Value& result, Once<> next);
    void compensateReward(Value& result, Once<> next);
    void before_win_show(Value& result, Once<> next);
    void jackpot_game(Value& result, Once<> next);
    void bonus_game(Value& result, Once<> next);
    void pickStep(Value& result, Once<> next) { free_random_pick(result, std::move(next)); }
    void booster_tips(Value& result, Once<> next);
    void system_popup(Value& result, Once<> next);
    void finish_actions(Value& result, Once<> next);

    bool _isProcessing = false;
    uint64_t _turn = 0;                        ///< raised by every spin and every step: older hand-ons are void
    bool _running = false, _handedOn = false;  ///< the loop of handleResult
    std::optional<double> _lockTime;           ///< engine clock before which the steps don't begin
    Scheduler::Id _delay = 0;
};

}
