#pragma once
// An amount on its plate in the header: it rolls to each new balance, and what is won flies into it.

#include "engine/scene/Label.h"
#include "src/Common/Flights.h"

namespace ravo {

class Balance {
public:
    /// A plate with the children "icon", where flights land, and "label".
    Balance(Node* plate, ANIMATE::FrameSet coins, float maxWidth);

    void show(double balance);                 ///< at once
    void rollTo(double balance);               ///< from what shows now
    double target() const { return _target; }  ///< what shows when all has landed

    /// From a world position. The counter begins to roll when the first coin lands. Answers the seconds until it is
    /// done.
    float fly(Vec2 from, double before, double amount, Node* parent, Vec2 offset);

private:
    void raise(float seconds);  ///< shows the counter above whatever covers or dims the header

    Handle<Label> _label;
    NodeHandle _icon;
    ANIMATE::FrameSet _coins;
    float _maxWidth;
    double _target = 0;
};

}
