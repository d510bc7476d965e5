#pragma once
#include "engine/base/Once.h"
#include "engine/scene/Sprite.h"

#include <functional>
#include <string>
#include <vector>

namespace ravo {

/// The lucky wheel: slices of coins, or other nodes, below a pointer. Its origin is the wheel's middle.
class LuckyWheel : public Node {
public:
    static constexpr float kSpinSeconds = 6.75f;
    struct Form {
        float slicesAt = 198, pointerAt = 292;  ///< from the middle
        bool hang = false;                      ///< the slices stay upright: cabins of a ferris wheel
    };
    /// `art`: the sheet with "wheel", "slice_light", "hub" and "pointer". `tick`: a pin passes the pointer.
    LuckyWheel(const std::string& art, const std::vector<double>& slices, std::function<void()> tick);
    LuckyWheel(const std::string& art, std::vector<Own<Node>> slices, Form form, std::function<void()> tick);
    void turnTo(int slice);              ///< at once
    void spin(int slice, Once<> stood);  ///< it comes to stand with that slice, from 0, below the pointer
    int pointed() const;                 ///< the slice below the pointer now
    void light();                        ///< that slice gleams

private:
    float travel(double seconds) const;  // degrees, clockwise
    void advance(double seconds);
    void turn(float degrees);
    std::string _art;
    float _step;  // degrees of a slice
    std::function<void()> _tick;
    Handle<Sprite> _wheel, _pointer;
    std::vector<NodeHandle> _hanging;
    double _time = 0;
    float _from = 0, _way = 0;  // degrees
    bool _turns = false;
    Once<> _stood;
};

}
