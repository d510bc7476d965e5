#pragma once
// Lets a label roll to its number, and to a new one that comes while it still rolls:
//
//   auto& roll = ctorUIComponent<LabelNumRoll>(label);
//   roll.nrInit(coins, 25, parseValueWithoutKB);
//   roll.nrStartRoll({}, coins + won, 1);

#include "engine/scene/Node.h"
#include "src/Common/RollingNumbers.h"

namespace ravo {

class LabelNumRoll : public Component {
public:
    void nrInit(double beginNum = 0, int secFrame = 25, NumberParser parserFunc = {});
    struct Hooks {
        std::function<void(double)> nrValueFunc;    ///< hears each new value
        std::function<void(double)> setStringFunc;  ///< shows a value in place of the parser
    };
    /// Without `beginNum` from the value that shows. A roll that runs goes on to the new target, with the hooks that it
    /// has.
    void nrStartRoll(std::optional<double> beginNum, double endNum, double playDur, NumberParser parserFunc = {},
                     Hooks hooks = {});
    void nrStopRoll();  ///< where it is
    void nrOverRoll();  ///< at its target
    void nrSetCurValue(double val, const NumberParser& parser = {});
    double nrCurValue() const { return _current; }
    double nrEndNum() const { return _end; }

private:
    void step();
    void show();
    void write(const NumberParser& parser);
    double _current = 0, _end = 0, _step = 1;
    int _perSecond = 25;
    NumberParser _parser;
    Hooks _hooks;
};

/// Stops the label's roll, if it has one.
void cleanLabelNumRoll(const Node* label);

}
