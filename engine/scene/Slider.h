#pragma once
#include "engine/scene/Input.h"
#include "engine/scene/Sprite.h"

namespace ravo {

/// A thumb that is drawn along a track, from 0 at its left to 100. Turn the node for another direction.
class Slider : public Scale9Sprite {
public:
    Slider(SpriteFramePtr track, SpriteFramePtr fill, SpriteFramePtr thumb,
           Rect capInsets = {});  ///< fill, thumb: or none
    float value() const { return _value; }
    void setValue(float value);  ///< held inside 0..100; not reported
    void setOnChange(std::function<void(float value)> call) { _onChange = std::move(call); }  ///< every change by touch
    void setTouchEnabled(bool enabled) { _touchEnabled = enabled; }
    void setSize(Size size) override;

private:
    void touched(Vec2 at);
    void place();
    Handle<ProgressBar> _fill;
    Handle<Sprite> _thumb;
    std::function<void(float)> _onChange;
    float _value = 0;
    bool _touchEnabled = true;
};

}
