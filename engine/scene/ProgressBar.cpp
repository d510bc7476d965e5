#include "engine/App.h"
#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"

namespace ravo {

Own<ProgressBar> ProgressBar::create(std::string_view image, Kind kind) {
    auto frame = app().frames().image(image);
    return frame ? std::make_unique<ProgressBar>(std::move(frame), kind) : nullptr;
}

ProgressBar::ProgressBar(SpriteFramePtr frame, Kind kind) : Sprite(std::move(frame)), _kind(kind) {}

void ProgressBar::setPercentage(float percent) {
    _percent = std::isfinite(percent) ? std::clamp(percent, 0.f, 100.f) : 0;
}

void ProgressBar::progressTo(float seconds, float percent) { run(action::progressFromTo(seconds, _percent, percent)); }

void ProgressBar::draw(Renderer& renderer, const Affine& world, Color tint) {
    const auto part = [&](float rate) { return 1 - rate + rate * _percent / 100; };
    const Size shown{part(_rate.x), part(_rate.y)};
    drawStretched(renderer, world, tint, _insets,
                  {_midpoint.x * (1 - shown.width), _midpoint.y * (1 - shown.height), shown.width, shown.height});
}

}
