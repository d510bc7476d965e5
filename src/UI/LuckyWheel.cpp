/*
 * Builds a wheel of evenly spaced slices and turns it so that a chosen slice stops below the
 * pointer. `spin` fixes the start angle and the whole way in advance; each update then adds to the
 * time, gets the angle for it from `travel`, and turns the wheel, so the end does not depend on
 * the frame rate. The same update moves the pointer, calls the tick for passing pins and, when the
 * time is up, the callback given to `spin`.
 */
#include "src/UI/LuckyWheel.h"

#include "engine/App.h"
#include "engine/base/Guard.h"
#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "src/Common/Fonts.h"
#include "src/Common/Nodes.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace ravo {

namespace {

// A hand draws it back, throws it, and lets it run out.
constexpr double kDrawn = 0.45, kThrown = 0.3, kRunsOut = LuckyWheel::kSpinSeconds - kDrawn - kThrown;  // seconds
// Degrees that the wheel is drawn back, and the full turns in each spin.
constexpr float kBack = 14, kWheelTurns = 5;
// Must stay below 0.5, or the wheel could stop on a neighbouring slice.
constexpr float kOffMiddle = 0.3f;  // of a slice, at most

constexpr float kAmountWidth = 90, kAmountSize = 34;
constexpr Vec2 kPointerPivot{0.5f, 0.68f};
constexpr float kTouches = 8;                 // degrees in which a pin pushes the pointer
constexpr float kPushed = 26, kSprings = 16;  // degrees; how fast it comes back

// Brings negative angles into the circle too: -90 becomes 270.
float round360(float degrees) { return degrees - 360 * std::floor(degrees / 360); }

std::vector<Own<Node>> amountLabels(const std::vector<double>& amounts) {
    std::vector<Own<Node>> labels;
    for (const double each : amounts) {
        auto label = Label::bitmap("commonfonts/prize_fnt01.fnt", FONTS::formatByCount4(each, 5, true));
        label->setFontSize(kAmountSize);
        shrinkLabel(label.get(), kAmountWidth, 1);
        labels.push_back(std::move(label));
    }
    return labels;
}

}

LuckyWheel::LuckyWheel(const std::string& art, const std::vector<double>& slices, std::function<void()> tick)
    : LuckyWheel(art, amountLabels(slices), Form{}, std::move(tick)) {}

// The slice count is held to at least 1, so an empty list does not divide by zero. Eight slices
// give a step of 45 degrees.
LuckyWheel::LuckyWheel(const std::string& art, std::vector<Own<Node>> slices, Form form, std::function<void()> tick)
    : _art(art), _step(360 / static_cast<float>(std::max<size_t>(slices.size(), 1))), _tick(std::move(tick)) {
    const auto sprite = [&](const char* name) {
        return std::make_unique<Sprite>(app().frames().find(_art + "/" + name + ".png"));
    };
    _wheel = addChild(sprite("wheel"));
    const Vec2 middle = _wheel->size().center();
    for (size_t i = 0; i < slices.size(); ++i) {
        const float angle = _step * static_cast<float>(i), radians = angle * std::numbers::pi_v<float> / 180;
        Node* slice = _wheel->addChild(std::move(slices[i]), 1);
        // Slice 0 stands at the top and the others follow clockwise, so sine gives x and cosine y:
        // at 90 degrees and a distance of 198 the offset is (198, 0).
        slice->setPosition(middle + Vec2{std::sin(radians), std::cos(radians)} * form.slicesAt);
        if (form.hang)
            _hanging.emplace_back(slice);
        else
            slice->setRotation(angle);
    }
    // Hub and pointer are children of this node and not of the wheel, so they do not turn with it.
    addChild(sprite("hub"));
    _pointer = addChild(sprite("pointer"));
    _pointer->setAnchor(kPointerPivot);
    _pointer->setPosition({0, form.pointerAt});
    setUpdate([this](double seconds) { advance(seconds); });
}

void LuckyWheel::turn(float degrees) {
    _wheel->setRotation(degrees);
    // Hanging slices are turned back by the same angle, which keeps them upright.
    for (const NodeHandle& each : _hanging) each->setRotation(-degrees);
}

void LuckyWheel::turnTo(int slice) { turn(-_step * static_cast<float>(slice)); }

void LuckyWheel::spin(int slice, Once<> stood) {
    const float offMiddle = static_cast<float>(app().random().real() * 2 - 1) * kOffMiddle * _step;
    _from = _wheel->rotation();
    // The way is the full turns plus what is missing to the target. With eight slices, slice 2, a
    // start at 0 and no offset, the target is -90, so the way is 1800 + 270 = 2070 degrees.
    _way = 360 * kWheelTurns + round360(-_step * static_cast<float>(slice) + offMiddle - _from);
    _time = 0;
    _turns = true;
    _stood = std::move(stood);
}

// Half a step is added because a slice reaches half a step to both sides of its middle. At a
// rotation of -90 with steps of 45, 112.5 / 45 is 2.5, hence slice 2.
int LuckyWheel::pointed() const { return static_cast<int>(round360(_step / 2 - _wheel->rotation()) / _step); }

// The angle since the start, in three parts: back by `kBack` until at rest, forward with steadily
// growing speed, then a cubic slowdown. For a way of 2070 the top speed is 2084 / (0.15 + 2),
// about 969 degrees a second; the throw covers about 145 of them, from -14 to 131, and the
// slowdown the remaining 1939.
float LuckyWheel::travel(double seconds) const {
    if (seconds < kDrawn) return -kBack * static_cast<float>(std::sin(std::numbers::pi / 2 * seconds / kDrawn));
    // Full speed is where both parts of the way meet without a jerk.
    const double speed = (_way + kBack) / (kThrown / 2 + kRunsOut / 3), thrown = seconds - kDrawn;
    if (thrown < kThrown) return static_cast<float>(speed * thrown * thrown / (2 * kThrown)) - kBack;
    // The cap at 1 keeps the wheel exactly at the end of its way when the last update overshoots
    // the time.
    const double left = 1 - std::min((thrown - kThrown) / kRunsOut, 1.0);
    return _way - static_cast<float>(speed * kRunsOut / 3 * left * left * left);
}

void LuckyWheel::advance(double seconds) {
    const float before = _wheel->rotation();
    // The pointer springs back by a factor that depends on the time passed. It stands before the
    // test for turning, so the pointer also settles after the wheel has stopped.
    float pushed = -_pointer->rotation() * static_cast<float>(std::exp(-kSprings * seconds));
    if (_turns) {
        _time += seconds;
        const float now = _from + travel(_time);
        turn(now);
        // A pin stands at each slice's end.
        const auto pins = [this](float degrees) { return std::floor((degrees + _step / 2 + kTouches / 2) / _step); };
        const float since = round360(now + _step / 2 + kTouches / 2);
        // Degrees since a pin first touched the pointer; contact is centred on the slice's end.
        // With steps of 45 and the wheel at 22.5, 49 - 45 = 4, which pushes the pointer by 26 * 4
        // / 8 = 13 degrees.
        const float touched = since - _step * std::floor(since / _step);
        if (touched < kTouches) pushed = std::max(pushed, kPushed * touched / kTouches);
        // Compares the pins passed before and after this update: drawing back does not tick, and
        // several pins in one update tick once.
        if (pins(now) > pins(before)) _tick();
    }
    _pointer->setRotation(-pushed);
    if (!_turns || _time < kSpinSeconds) return;
    _turns = false;
    // The flag is cleared and the callback moved out before it is called, so the callback may
    // start the next spin without its new state being overwritten.
    guard("the wheel stands", [&] { std::exchange(_stood, {})(); });
}

void LuckyWheel::light() {
    auto gleam = std::make_unique<Sprite>(app().frames().find(_art + "/slice_light.png"));
    gleam->setAnchor({0.5f, 0});
    gleam->setPosition(_wheel->size().center());
    // As a child of the wheel, the gleam takes the slice's own angle on it and turns along with
    // it.
    gleam->setRotation(_step * static_cast<float>(pointed()));
    gleam->setBlend(Blend::Additive);
    gleam->run(action::forever(action::sequence(action::fadeTo(0.2f, 60), action::fadeTo(0.2f, 255))));
    _wheel->addChild(std::move(gleam));
}

}
