/*
 * Turns touches on a stretchable image into press looks, events and taps. begin() decides whether
 * the button takes the touch, move() keeps the pressed look in step with the finger, and end()
 * reports the release and, if it counts, calls the tap function. tap() sends a made-up touch the
 * same way. Handlers may destroy the button, so a Handle is checked before its members are used
 * after such a call.
 */
#include "engine/scene/Button.h"

#include "engine/App.h"

namespace ravo {
namespace {

constexpr float listTolerance = 20;

// Starts at the parent: a mark on the node itself does not count.
bool insideList(const Node& node) {
    for (const Node* each = node.parent(); each; each = each->parent())
        if (each->mark("isScrollView")) return true;
    return false;
}

}

Own<Button> Button::create(std::string_view normal, std::string_view pressed, std::string_view disabled) {
    const auto image = [](std::string_view name) { return name.empty() ? nullptr : app().frames().image(name); };
    auto frame = image(normal);
    if (!frame) return nullptr;
    return std::make_unique<Button>(std::move(frame), image(pressed), image(disabled));
}

Button::Button(SpriteFramePtr normal, SpriteFramePtr pressed, SpriteFramePtr disabled, Rect capInsets)
    : Scale9Sprite(normal, capInsets), _frames{std::move(normal), std::move(pressed), std::move(disabled)} {
    _listener = addTouchListener(*this, {.began = [this](const Touch& touch) { return begin(touch); },
                                         .moved = [this](const Touch& touch) { move(touch); },
                                         .ended = [this](const Touch& touch) { end(touch, hits(*this, touch.at)); },
                                         .cancelled = [this](const Touch& touch) { end(touch, false); }});
}

void Button::setImages(SpriteFramePtr normal, SpriteFramePtr pressed, SpriteFramePtr disabled) {
    // Compared with the old image, so this must come before the frames are replaced.
    const bool stretched = _frames[0] && size() != _frames[0]->size;
    _frames[0] = std::move(normal);
    _frames[1] = std::move(pressed);
    _frames[2] = std::move(disabled);
    if (!stretched && _frames[0]) setSize(_frames[0]->size);
    show();
}

void Button::setEnabled(bool enabled) {
    _enabled = enabled;
    // Set directly, without press(), since setBright() refreshes the look anyway. A touch under
    // way then ends as Cancelled.
    if (!enabled) _pressed = false;
    setBright(enabled);
}

void Button::setBright(bool bright) {
    _bright = bright;
    show();
}

void Button::show() {
    // A missing pressed or disabled image falls back to the normal one; only the missing disabled
    // one is also greyed.
    const SpriteFramePtr& own = _frames[!_bright ? 2 : _pressed ? 1 : 0];
    setFrameKeepingSize(own ? own : _frames[0]);
    setEffect(_bright || own ? Effect::None : Effect::Gray);
}

void Button::press(bool pressed) {
    if (pressed == _pressed) return;
    _pressed = pressed;
    show();
}

bool Button::isTap(const Touch& touch) const {
    // A tolerance that was set wins over the list's; otherwise a release at any distance passes.
    const float tolerance = _tolerance > 0 ? _tolerance : _inList ? listTolerance : INFINITY;
    const Vec2 way = touch.at - touch.start;
    return std::abs(way.x) <= tolerance && std::abs(way.y) <= tolerance;
}

bool Button::begin(const Touch& touch) {
    if (!_enabled || !hits(*this, touch.at)) return false;
    // Asked anew at each touch, as the button may have been moved to another parent. isTap()
    // relies on it until the next begin().
    _inList = insideList(*this);
    ravo::setSwallow(*this, _listener, _swallow && !_inList);
    press(true);
    fire(Event::Began, touch);
    return true;
}

void Button::move(const Touch& touch) {
    // Follows the present position, not the farthest one: in a list, 25 units away releases the
    // look, and coming back to 10 presses it again.
    press(_enabled && isTap(touch) && hits(*this, touch.at));
    fire(Event::Moved, touch);
}

void Button::end(const Touch& touch, bool over) {
    press(false);
    over = over && _enabled;
    const Handle<Button> self(this);
    fire(over ? Event::Ended : Event::Cancelled, touch);
    // A release over the button but too far from its start is still Ended, without a tap. The
    // handler may also have destroyed or disabled the button.
    if (!over || !isTap(touch) || !self || !_enabled) return;
    if (const auto tap = _tap) tap();  // a copy: the call may replace itself
}

void Button::fire(Event event, const Touch& touch) {
    // Calls a copy, so that a handler may replace itself or destroy the button while it runs.
    if (const auto handler = _handler) handler(event, touch);
}

void Button::tap() {
    if (!_enabled) return;
    // Start and end are the same point, so isTap() holds under any tolerance.
    const Vec2 middle = worldPoint(size().center());
    const Touch touch{middle, middle, middle};
    const Handle<Button> self(this);
    press(true);
    fire(Event::Began, touch);
    if (self) end(touch, true);
}

// The zoom is of the picture, with all that stands on the button; the box that takes touches keeps its size.
void Button::visit(Renderer& renderer, const Affine& parentWorld, Color parentTint) {
    if (!_pressed || _pressedScale == 1) return Scale9Sprite::visit(renderer, parentWorld, parentTint);
    const Vec2 middle = toParent().apply(size().center());
    const float f = _pressedScale;
    // Scales about the middle in the parent's coordinates. With a factor of 1.1 and a middle at x
    // = 100, 100 stays where it is and 150 goes to 155.
    const Affine zoom{f, 0, 0, f, middle.x * (1 - f), middle.y * (1 - f)};
    Scale9Sprite::visit(renderer, parentWorld * zoom, parentTint);
}

}
