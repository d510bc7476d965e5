/*
 * Builds layouts from the challenge's package and offers small helpers for their nodes: taps,
 * shifts, fades, shakes and lock tips. Helpers that need to remember something attach it to the
 * node as a component, so callers keep no state of their own.
 */
#include "src/Systems/Razodod/Main/BCLayoutNode.h"

#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/UIComponent/CommonButton.h"
#include "src/UI/UIComponent/ScaleBubble.h"

namespace ravo {

namespace {

// Remembers the offset already applied to a node, so that shift can take it back.
struct LayoutShift : Component {
    Vec2 offset;
};

}

void buildBCLayout(Node& parent, std::string_view name, bool isPortrait) {
    const std::string path = razodod().getCreatorUIPath(name);
    // An upright screen uses the "_v" layout where there is one and the landscape layout
    // otherwise. The language update takes the plain path in both cases.
    CreatorUITools::getInstance().createUiNode(isPortrait && hasPortraitLayout(path) ? path + "_v" : path, parent);
    LanguageController::getInstance().updateLanguageByLayout(parent, path);
}

BCLayoutNode::BCLayoutNode(std::string_view layout, bool isPortrait) : isPortrait(isPortrait) {
    setName(layout);
    buildBCLayout(*this, layout, isPortrait);
}

namespace bcView {

void onTap(Button& button, std::function<void()> tap) {
    button.setOnTap([tap = std::move(tap)] {
        razodod().playMusic("click");
        tap();
    });
}

void setTouchable(Node& button, bool touchable) {
    ctorUIComponent<CommonButton>(&button).setTouchEnableWithoutGray(touchable);
}

LanguageLabel& setText(Node& label, LanguageText text) {
    return ctorUIComponent<LanguageLabel>(&label).setStringConfig(std::move(text));
}

void shift(Node& node, Vec2 offset) {
    // Only the difference is applied: a node at x = 100 shifted by 10 stands at 110, and a later
    // shift by 4 puts it at 110 + 4 - 10 = 104, not 114.
    const Vec2 earlier = std::exchange(ctorUIComponent<LayoutShift>(&node).offset, offset);
    node.setPosition(node.position() + offset - earlier);
}

void shiftByHalf(Node& node, bool isPortrait, float extra) {
    shift(node, isPortrait ? Vec2{0, extra / 2} : Vec2{extra / 2, 0});
}

void opacityShowAction(Node& node) {
    node.setOpacity(0);
    node.run(action::fadeIn(0.2f));
}

void playShakeActions(Node& node) {
    std::vector<Action> steps;
    for (const float degrees : {3.f, -3.f, 3.f, -2.f, 1.f}) steps.push_back(action::rotateTo(10 / 60.f, degrees));
    steps.push_back(action::wait(2));
    // Stops every action on the node, not only an earlier shake, so repeated calls don't pile up.
    node.stopActions();
    node.run(action::forever(action::sequence(std::move(steps))));
}

void stopShakeActions(Node& node) {
    node.stopActions();
    // The shake may have been stopped in mid-swing, which would leave the node tilted.
    node.setRotation(0);
}

void configLockTip(Node& tip) { ctorUIComponent<ScaleBubble>(&tip).setOptions({.hideTime = 0.2f, .autoDelay = 1}); }
void toggleLockTip(Node& tip) { ctorUIComponent<ScaleBubble>(&tip).updateShow({.opposite = true}); }

}

}
