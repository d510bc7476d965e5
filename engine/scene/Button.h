#pragma once
#include "engine/scene/Input.h"
#include "engine/scene/Sprite.h"

namespace ravo {

/// An image that can be pressed. Screens add feedback and clicks through ravo::addTouchEvent.
class Button : public Node {
public:
    enum class Event { Began, Moved, Ended, Cancelled };  ///< Ended: released over the button; Cancelled: elsewhere
    static Own<Button> create(std::string_view normal, std::string_view pressed = {}, std::string_view disabled = {});
    Button(SpriteFramePtr normal, SpriteFramePtr pressed, SpriteFramePtr disabled, Rect capInsets = {});

    void setImages(SpriteFramePtr normal, SpriteFramePtr pressed, SpriteFramePtr disabled);
    const SpriteFramePtr& normalFrame() const { return _frames[0]; }
    void setSize(Size size) override;                     ///< stretches the image
    bool enabled() const { return _enabled; }
    void setEnabled(bool enabled);                        ///< disabled: no touches, its own image or grey
    void setBright(bool bright);                          ///< only the look
    void setSwallow(bool swallow) { _swallow = swallow; }
    void setPressedScale(float factor) { _pressedScale = factor; }  ///< 1.1 zooms by a tenth while pressed
    bool pressed() const { return _pressed; }

    void setHandler(std::function<void(Event, const Touch&)> handler) { _handler = std::move(handler); }  ///< all events
    void setOnTap(std::function<void()> tap) { _tap = std::move(tap); }
    /// In a list a release more than this far from its start is no tap; 0 takes every release over the button.
    void setTapTolerance(float distance) { _tolerance = distance; }
    void tap();                                           ///< as a player would, for journeys and code

private:
    void show();
    void fire(Event event, const Touch& touch);
    Scale9Sprite* _image;
    SpriteFramePtr _frames[3];
    std::function<void(Event, const Touch&)> _handler;
    std::function<void()> _tap;
    float _pressedScale = 1, _tolerance = 0;
    bool _enabled = true, _bright = true, _swallow = true, _pressed = false;
};

}
