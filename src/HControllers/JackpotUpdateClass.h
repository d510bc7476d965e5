#pragma once
// Makes a label a jackpot meter: it grows 16 times a second, and follows what the server reports.

#include "engine/scene/Node.h"

#include <memory>
#include <optional>
#include <string>

namespace ravo {

/// One tier of a jackpot. Its owner and every meter that shows it hold the same record, and a report written into it
/// shows from the next tick on.
struct JackpotPoolRecord {
    double mul = 1;         ///< the server's bet multiple
    double resetValue = 0;  ///< what is there after a win, for the bet of the meter that takes the record next
    std::optional<double> increment;     ///< on top of it; a meter that finds none starts at 0
    double increaseRate = 0;             ///< added to the increment at every tick
    std::optional<double> aimIncrement;  ///< the server's increment, not yet reached
    bool isUpdated = false;              ///< the owner wrote a report; a meter takes it up
    int64_t ticks = 0;                   ///< so that several meters don't advance it faster than one
};

class JackpotUpdateClass : public Component {
public:
    static constexpr double updateTime = 1.0 / 16;

    float maxWidth = 0;   ///< the widest that the label may be shown; 0: as wide as it is
    float baseScale = 1;  ///< its largest scale then

    void initial(bool allowK = false);  ///< allowK: whole thousands, "1,234K"
    void startRoll(std::shared_ptr<JackpotPoolRecord> record);
    void updateRollData(std::shared_ptr<JackpotPoolRecord> record);  ///< a new or changed record for a running meter
    void updateJackpotScale();
    void stopRoll();
    void pauseRoll();   ///< keeps its text
    void resumeRoll();  ///< goes on where it stopped
    std::string parserFunc(double value) const;
    double getShowValue() const;
    double getAimValue() const;  ///< what it grows to

private:
    void tick();
    void follow();
    void show();
    std::shared_ptr<JackpotPoolRecord> _record;
    double _resetValue = 0;  ///< for this meter's bet; others of the tier have theirs
    double _baseRate = 0;
    int64_t _ticks = 0;
    bool _allowK = false, _handedOver = false, _paused = false;
};

}
