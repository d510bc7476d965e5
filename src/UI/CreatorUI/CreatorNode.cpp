/*
 * Builds a layout-drawn dialog a single time and wires its controls; the two other methods are
 * thin helpers over touch events and the root's timeline.
 */
#include "src/UI/CreatorUI/CreatorNode.h"

#include "src/UI/CreatorUI/Controllers.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/TouchEvents.h"

namespace ravo {

void CreatorNode::build() {
    // Set before the work, so a loadControls that leads back here returns at once.
    if (std::exchange(_built, true)) return;
    if (!layout().empty()) CreatorUITools::getInstance().createUi(layout(), node());
    loadControls();
}

void CreatorNode::addTouchEvent(Node* button, std::function<void()> tap) {
    ravo::addTouchEvent(button, std::move(tap));
}

void CreatorNode::runTimeLine(int frame) {
    if (auto* timeline = getController<Animation>(root())) timeline->showFrame(frame);
}

}
