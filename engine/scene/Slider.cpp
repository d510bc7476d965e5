/*
 * Turns touches on a track or its thumb into a value from 0 to 100 and lays out fill and thumb to
 * match. Changes of value or size end in place(); only touched() reports to the callback.
 */
#include "engine/scene/Slider.h"

namespace ravo {

Slider::Slider(SpriteFramePtr track, SpriteFramePtr fill, SpriteFramePtr thumb, Rect capInsets)
    : Scale9Sprite(std::move(track), capInsets) {
    if (fill) _fill = addChild(std::make_unique<ProgressBar>(std::move(fill)));
    if (thumb) _thumb = addChild(std::make_unique<Sprite>(std::move(thumb)));
    place();
    addTouchListener(*this,
                     {.began =
                          [this](const Touch& touch) {
                              if (!_touchEnabled || !(hits(*this, touch.at) || (_thumb && hits(*_thumb, touch.at))))
                                  return false;
                              touched(touch.at);
                              return true;
                          },
                      .moved = [this](const Touch& touch) { touched(touch.at); }});
}

void Slider::setValue(float value) {
    // NaN fails the comparison as well and becomes 0.
    _value = value > 0 ? std::min(value, 100.0f) : 0;
    place();
}

void Slider::setSize(Size size) {
    Scale9Sprite::setSize(size);
    place();
}

void Slider::touched(Vec2 at) {
    const float before = _value;
    // A touch 50 from the left of a track 200 wide gives 25.
    if (size().width > 0) setValue(100 * localPoint(at).x / size().width);
    // Dragging on beyond an end gives the same held value, so it is not reported again.
    if (_value == before) return;
    if (const auto call = _onChange) call(_value);  // a copy: the call may replace itself
}

void Slider::place() {
    const Vec2 middle = size().center();
    if (_fill) {
        _fill->setPosition(middle);
        _fill->setPercentage(_value);
    }
    if (_thumb) _thumb->setPosition({size().width * _value / 100, middle.y});
}

}
