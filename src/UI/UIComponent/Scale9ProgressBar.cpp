/*
 * Shows a percentage either through a ProgressBar or by resizing the node, and moves the glow to
 * the end of the fill. All changes pass through setPercentage.
 */
#include "src/UI/UIComponent/Scale9ProgressBar.h"

#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"

#include <algorithm>

namespace ravo {

namespace {
constexpr int kProgress = 0x9BA5;
}

void Scale9ProgressBar::attached() { _width = node().size().width; }

Scale9ProgressBar& Scale9ProgressBar::setTopSpine(Node* spine) {
    _top = spine;
    setPercentage(_percent);
    return *this;
}

void Scale9ProgressBar::resetProgressWidth(float width) {
    _width = width;
    setPercentage(_percent);
}

void Scale9ProgressBar::setPercentage(float percent) {
    _percent = std::clamp(percent, 0.0f, 100.0f);
    const float left = node().boundingBox().x, scale = node().scale().x, end = _width * _percent / 100;
    if (auto* bar = dynamic_cast<ProgressBar*>(&node())) {
        bar->setPercentage(_percent);
    } else {
        node().setSize({end, node().size().height});
        // Resizing moves the left edge unless the anchor is there. With a centred anchor, 200
        // shrinking to 100 moves it 50 to the right, so the node goes back by 50.
        node().setPosition({node().position().x + left - node().boundingBox().x, node().position().y});
    }
    if (!_top) return;
    _top->setPosition({left + end * scale, _top->position().y});
    _top->setVisible(_percent > 0 && _percent < 100);
}

void Scale9ProgressBar::progressTo(float seconds, float percent) {
    // Fixed at the start, because each step overwrites _percent: from 20 to 80 it reads 50 at half
    // time.
    const float from = _percent;
    node().run(
        action::tween(seconds, [this, from, percent](Node&, float t) { setPercentage(from + (percent - from) * t); }),
        kProgress);
}

}
