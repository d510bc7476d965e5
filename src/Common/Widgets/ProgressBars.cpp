/*
 * Moves bars between percentages and builds round loading bars. A linear bar remembers its last
 * target in _end, so each call of progressTo depends on the one before. The round bar is put
 * together from up to three sprites that share a position and are stacked by z-order in the
 * parent.
 */
#include "src/Common/Widgets/ProgressBars.h"

#include "engine/App.h"
#include "engine/scene/Action.h"
#include "src/Common/Reports.h"

namespace ravo {

void RavoProgressBar::changeToertical() {
    setMidpoint({0.5f, 0});
    setChangeRate({0, 1});
}

void RavoProgressBar::progressTo(float x, float time) {
    // Squeezes 0 to 100 into the range from _start to 100: with _start 20, a percent of 50 is
    // shown at 60.
    const auto shown = [this](float percent) { return _start + (100 - _start) * percent / 100; };
    stopActions();
    // With _start 20 and _end 50, a target of 80 runs from 60 to 84, while a target of 30 starts
    // over at 20 and runs to 44.
    const float from = x < _end ? _start : shown(_end);
    setPercentage(from);
    run(action::progressFromTo(time, from, shown(x)));
    _end = x;
}

Own<RavoProgressBar> newProgressBar(std::string_view pic) {
    auto frame = app().frames().image(pic);
    if (!frame) return nullptr;
    auto bar = std::make_unique<RavoProgressBar>(std::move(frame));
    bar->setAnchor({0, 0});
    return bar;
}

CircleLoadingBar createCircleLoadingBar(std::string_view background, std::string_view loading,
                                        std::string_view forground, Node* parent, Vec2 pos) {
    const auto missing = [](const char* what) {
        libDebug::reportClientError(REPORT_CLIENT_ERROR::INVALID_NODE, Value::map({{"msg", what}}));
        return CircleLoadingBar();
    };
    // Every sprite is made and checked before the first one is added, so a failure leaves the
    // parent unchanged.
    if (!parent) return missing("parent is nil");
    auto behind = background.empty() ? nullptr : Sprite::create(background);
    if (!background.empty() && !behind) return missing("spriteBg is nil");
    auto bar = ProgressBar::create(loading, ProgressBar::Kind::Radial);
    if (!bar) return missing("sprite is nil");
    auto before = forground.empty() ? nullptr : Sprite::create(forground);
    if (!forground.empty() && !before) return missing("spriteFg is nil");

    const auto add = [&]<class T>(Own<T> node, int z) -> T* {
        if (!node) return nullptr;
        node->setPosition(pos);
        return parent->addChild(std::move(node), z);
    };
    Sprite* added = add(std::move(behind), 1);
    add(std::move(before), 3);
    return {add(std::move(bar), 2), added};
}

}
