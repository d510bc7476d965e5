/*
 * Darkens the dialog and blocks its touches while one tutorial step at a time shows its tip. The
 * constructor builds the layers and wires a button for each step, then updateGuideStep() switches
 * between steps. Nodes lifted by the base class appear above the shade but below the touch
 * blocker, unless liftTouchable() raises them past it.
 */
#include "src/Systems/AroundTheWorld/Map/GuideNode.h"

#include "engine/scene/Action.h"
#include "engine/scene/Input.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

namespace {
// What is lifted lies at 0.
enum GuideLayer { kGuideShade = -2, kGuideSwallow = 1, kGuideTouchable, kGuideSteps };
}

ATW_Guide_Node::ATW_Guide_Node(std::function<void()> guideFlyBag)
    : GuideOverlay(0), _guideFlyBag(std::move(guideFlyBag)) {
    constexpr float kSide = 4000;
    _shade = addChild(std::make_unique<ColorLayer>(Color{0, 0, 0, 255}, Size{kSide, kSide}), kGuideShade);
    // Centres the square on this node's origin, so that it reaches 2000 units to every side.
    _shade->setPosition({-kSide / 2, -kSide / 2});
    _shade->setOpacity(180);
    _swallowPanel = addChild(Node::create(), kGuideSwallow);
    // Claims each touch that reaches it, which leaves only the layers above it tappable.
    addTouchListener(*_swallowPanel, {.began = [](const Touch&) { return true; }});
    _steps = libUI::createCsbNode(*this, atwRes().getUIPath("guide_node"), kGuideSteps);

    for (int step = 1; step <= SeasonModel::getMaxGuideIndex(); ++step) {
        Node* button = tipOf(step)->item("guide_btn");
        addTouchEvent(button, [this, button] { onTouchGuide(*button); });
        if (Node* hand = tipOf(step)->parent()->item("hand_spine")) libUI::runBreathAction(hand, 0.15f);
    }
    hideSteps();
}

Node* ATW_Guide_Node::tipOf(int step) const { return _steps->item(fmt::format("guide_{}.tip_node", step)); }

bool ATW_Guide_Node::updateGuideStep(int step) {
    // Returns what the previous step lifted before the next step lifts its own nodes.
    putAllBack();
    for (int each = 1; each <= SeasonModel::getMaxGuideIndex(); ++each) tipOf(each)->parent()->setVisible(each == step);
    _shade->setVisible(step != 7 || atwModel().getCurrentSeason() != 7);
    nodeAt<Node>(*_steps, "xiaosun").setVisible(step == 1 || step == 3 || step == 5);
    Node* tip = tipOf(step);
    // A step without a tip hides the whole overlay, and the caller gets false.
    setVisible(tip != nullptr);
    if (!tip) return false;
    // Stops a pop that is still running, so that the tip starts again from zero and settles at
    // full size after 0.4 seconds.
    tip->stopActions();
    tip->setScale(0);
    tip->run(action::sequence(action::scaleTo(0.3f, 1.1f), action::scaleTo(0.1f, 1)));
    return true;
}

void ATW_Guide_Node::liftTouchable(Node* node) {
    lift(node);
    if (node) node->setZOrder(kGuideTouchable);
}

void ATW_Guide_Node::onTouchGuide(Node& button) {
    // Disabled at once, so a second tap cannot advance the guide twice.
    static_cast<Button&>(button).setEnabled(false);
    // At step 5 the callback takes over and the guide is not advanced here; without a callback it
    // moves on as usual.
    if (atwModel().getGuideIndex() == 5 && _guideFlyBag)
        _guideFlyBag();
    else
        atw().nextGuide();
}

}
