#pragma once
#include "engine/base/Once.h"
#include "engine/scene/Sprite.h"

#include <functional>
#include <string>
#include <vector>

namespace ravo {

/// The lucky wheel: slices of coins below a pointer. Its origin is the wheel's middle.
class LuckyWheel : public Node {
public:
    /// `art`: the sheet with "wheel", "slice_light", "hub" and "pointer". `tick`: a pin passes the pointer.
    LuckyWheel(const std::string& art, const std::vector<double>& slices, std::function<void()> tick);
    void spin(int slice, Once<> stood);  ///< it comes to stand with that slice, from 0, below the pointer
    int pointed() const;                 ///< the slice below the pointer now
    void light();                        ///< that slice gleams

private:
    float travel(double seconds) const;  // degrees, clockwise
    void advance(double seconds);
    std::string _art;
    float _step;  // degrees of a slice
    std::function<void()> _tick;
    Handle<Sprite> _wheel, _pointer;
    double _time = 0;
    float _from = 0, _way = 0;  // degrees
    bool _turns = false;
    Once<> _stood;
};

}
