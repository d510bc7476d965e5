/*
 * Runs the ready-made motions of UI nodes: popping up, breathing, shaking, dropping in, striking
 * out a price and sweeping light. The motions that change a node's scale first ask restingScale
 * for the scale to end on, which is kept as a mark on the node, and only then change it. Actions
 * are handed to the node and play later, so each function returns at once.
 */
#include "engine/scene/Skeleton.h"
#include "src/Common/Flights.h"
#include "src/UI/libUI.h"

namespace ravo::libUI {

namespace {

// The pop-up, appear and hit-down motions share kPop, so restingScale can ask for them with one
// tag.
constexpr int kPop = 0x909, kBreath = 0xB4EA, kShake = 0x5AFE, kLight = 0x11647;

/// The scale that a node goes back to, also when a motion starts before the last one has ended.
Vec2 restingScale(Node& node) {
    // The scale is measured only while neither motion runs. A second pop-up during the first one's
    // wait would otherwise read 0 and leave the node invisible for good.
    if (!node.hasAction(kPop) && !node.hasAction(kBreath))
        node.setMark("restingScale", Value::list({node.scale().x, node.scale().y}));
    const Value& scale = node.mark("restingScale");
    return {static_cast<float>(scale[0].asNumber(1)), static_cast<float>(scale[1].asNumber(1))};
}

}

void nodePopupAction(Node* node, float delay) {
    if (!node) return;
    const Vec2 scale = restingScale(*node);
    node->setVisible(true);
    // Scale 0 hides the node during the delay although it is set visible. The resting scale has to
    // be read before this line.
    node->setScale(0);
    // Overshoots, dips and settles within 0.4 seconds after the delay: a node resting at 0.5 goes
    // to 0.56, 0.48 and back to 0.5.
    node->run(action::sequence(action::wait(delay), action::scaleTo(0.2f, scale * 1.12f).eased(ease::sineOut()),
                               action::scaleTo(0.1f, scale * 0.96f), action::scaleTo(0.1f, scale)),
              kPop);
}

float popupSuccessively(const std::vector<Node*>& nodes, float delay, float interval) {
    for (Node* each : nodes) {
        // A null node takes no turn. The result is the delay for whatever comes next: three nodes
        // from 0 with an interval of 0.1 give 0.3.
        if (!each) continue;
        nodePopupAction(each, delay);
        delay += interval;
    }
    return delay;
}

void runScaleAppearAction(Node* node, float delay) {
    if (!node) return;
    const Vec2 scale = restingScale(*node);
    node->setVisible(true);
    node->setScale(0);
    // The backOut easing overshoots by itself, so one step is enough here.
    node->run(action::sequence(action::wait(delay), action::scaleTo(0.3f, scale).eased(ease::backOut())), kPop);
}

void runBreathAction(Node* node, float amplitude) {
    if (!node) return;
    const Vec2 scale = restingScale(*node);
    node->run(action::forever(action::sequence(action::scaleTo(0.8f, scale * (1 + amplitude)).eased(ease::inOut(2)),
                                               action::scaleTo(0.8f, scale).eased(ease::inOut(2)))),
              kBreath);
}

void runShakeAction(Node* node) {
    // The turns are relative, so a second shake on top of the first is refused.
    if (!node || node->hasAction(kShake)) return;
    std::vector<Action> turns;
    // The degrees add up to 0 (8 - 14 + 11 - 8 + 3), which brings the node back to its old angle
    // after 0.35 seconds.
    for (const float degrees : {8.0f, -14.0f, 11.0f, -8.0f, 3.0f}) turns.push_back(action::rotateBy(0.07f, degrees));
    node->run(action::sequence(std::move(turns)), kShake);
}

void hitDownAction(Node* node, float delay) {
    if (!node) return;
    const Vec2 scale = restingScale(*node);
    node->setVisible(true);
    // Opacity hides the node during the delay, since its scale starts large instead of at 0.
    node->setOpacity(0);
    node->setScale(scale * 2.5f);
    node->run(action::sequence(action::wait(delay), action::scaleTo(0.18f, scale).eased(ease::in(2)),
                               action::scaleTo(0.06f, scale * 0.93f), action::scaleTo(0.08f, scale)),
              kPop);
    // Runs beside the scaling with the same delay; the node is opaque after 0.1 seconds, before it
    // lands at 0.18.
    node->run(action::sequence(action::wait(delay), action::fadeIn(0.1f)));
}

void playLineationActions(Node* oldPrice, Node* newPrice, float delay) {
    if (!oldPrice || !newPrice) return;
    newPrice->setVisible(false);
    auto line = std::make_unique<ColorLayer>(Color{230, 40, 40, 255}, Size{oldPrice->size().width, 4});
    line->setPosition({0, oldPrice->size().height / 2 - 2});
    line->setScale({0, 1});
    oldPrice->addChild(std::move(line))->run(action::sequence(action::wait(delay), action::scaleTo(0.25f, {1, 1})));
    // The new price may be gone when the call comes, so a handle is captured and tested instead of
    // the bare pointer. The call comes 0.1 seconds after the line is fully drawn.
    const NodeHandle next(newPrice);
    oldPrice->run(action::sequence(action::wait(delay + 0.35f), action::call([next] {
                                       if (next) hitDownAction(next.get());
                                   })));
}

void spineCurvePos(Node* node, Vec2 from, Vec2 to, float seconds) {
    if (!node) return;
    node->setPosition(from);
    node->run(getBezierAction_n(from, to, seconds, {.p1_l = 0.3f, .p2_l = 0.3f}));
}

void playSpineAnimation(Node* skeleton, std::string_view animation, bool loop) {
    // The cast yields null for a null pointer and for a node of another type, and both are then
    // ignored.
    if (auto* found = dynamic_cast<Skeleton*>(skeleton)) found->play(animation, loop);
}

void addShaderLightToSprite(Sprite* sprite) {
    if (!sprite) return;
    const Handle<Sprite> lit(sprite);
    // At t = 1 the effect is taken off, so the sprite stands unlit for the 2 seconds until the
    // next sweep.
    const auto sweep = [lit](Node&, float t) { lit->setEffect(t < 1 ? Effect::Sweep : Effect::None, t); };
    sprite->run(action::forever(action::sequence(action::tween(1, sweep), action::wait(2))), kLight);
}

}
