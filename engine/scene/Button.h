#pragma once
#include "engine/scene/Input.h"
#include "engine/scene/Sprite.h"

namespace ravo {

/// An image that can be pressed. Screens add feedback and clicks through ravo::addTouchEvent.
///
/// Inside a list (below a node with the mark "isScrollView") a button lets its touches pass, so that the list scrolls
/// under the finger, and a release more than 20 units from its start, in x or in y, is no tap.
class Button : public Scale9Sprite {
public:
    enum class Event { Began, Moved, Ended, Cancelled };  ///< Ended: released over the button; Cancelled: elsewhere
    /// Images as in Sprite::create; nullptr when there is no normal one.
    static Own<Button> create(std::string_view normal, std::string_view pressed = {}, std::string_view disabled = {});
    Button(SpriteFramePtr normal, SpriteFramePtr pressed = {}, SpriteFramePtr disabled = {}, Rect capInsets = {});

    /// A button that was stretched keeps its size.
    void setImages(SpriteFramePtr normal, SpriteFramePtr pressed, SpriteFramePtr disabled);
    const SpriteFramePtr& normalFrame() const { return _frames[0]; }
    const SpriteFramePtr& pressedFrame() const { return _frames[1]; }
    const SpriteFramePtr& disabledFrame() const { return _frames[2]; }
    bool enabled() const { return _enabled; }
    void setEnabled(bool enabled);  ///< disabled: no touches, its own image or grey
    void setBright(bool bright);    ///< only the look
    void setSwallow(bool swallow) { _swallow = swallow; }
    void setPressedScale(float factor) { _pressedScale = factor; }  ///< 1.1 zooms by a tenth while pressed
    bool pressed() const { return _pressed; }                       ///< a release now would be a tap

    /// Hears all events: a long press, for one, is built on them.
    void setHandler(std::function<void(Event, const Touch&)> handler) { _handler = std::move(handler); }
    void setOnTap(std::function<void()> tap) { _tap = std::move(tap); }
    /// A release more than this far from its start, in x or in y, is no tap; 0 takes every release over the button.
    void setTapTolerance(float distance) { _tolerance = distance; }
    void tap();  ///< as a player would, for journeys and code

protected:
    void visit(Renderer& renderer, const Affine& parentWorld, Color parentTint) override;

private:
    void show();
    void press(bool pressed);
    bool isTap(const Touch& touch) const;
    bool begin(const Touch& touch);
    void move(const Touch& touch);
    void end(const Touch& touch, bool over);
    void fire(Event event, const Touch& touch);

    SpriteFramePtr _frames[3];
    std::function<void(Event, const Touch&)> _handler;
    std::function<void()> _tap;
    ListenerId _listener = 0;
    float _pressedScale = 1, _tolerance = 0;
    bool _enabled = true, _bright = true, _swallow = true, _pressed = false, _inList = false;
};

}
