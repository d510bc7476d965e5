/*
 * Swings a pointer in fixed steps, and turns the angle at which the player stops it into a
 * multiplier. A tap freezes the angle and reports the stop at once, while the result follows after
 * a pause. Later taps do nothing until the reel is reset.
 */
#include "src/Systems/AdvertiseSet/AdvertiseMulNode.h"

#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "src/Common/PageIds.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/CreatorUI/NodeAt.h"

namespace ravo {

static constexpr int kSwingLimit = 40, kSwingStep = 5, kMiddleZoneLimit = 24;

AdvertiseMulNode::AdvertiseMulNode(bool isNew) {
    const std::string layout = "advertise_set/advertise_mul/ui/advertise_mul";
    CreatorUITools::getInstance().createUi(isNew ? layout + "_new" : layout, *this);
    nodeAt<Button>(*this, "root.btn_mul").setOnTap([this] { onTouchBtnMul(); });
    resetMulNode();
}

// The pointer stands on multiples of 5, so -25 gives 2, -20 to 20 give 5, and 25 gives 3.
int AdvertiseMulNode::multiplierAt(int degrees) {
    if (degrees < -kMiddleZoneLimit) return 2;
    return degrees > kMiddleZoneLimit ? 3 : 5;
}

Node& AdvertiseMulNode::part(std::string_view name) const { return nodeAt(*childByName("root"), name); }

void AdvertiseMulNode::setBrightFalse() {
    for (const char* name : {"img_06", "pointer"}) part(name).setColor({104, 104, 104, 255});
}

void AdvertiseMulNode::resetMulNode() {
    _isStopped = false;
    _angle = 0;
    _step = -kSwingStep;
    Node& pointer = part("pointer");
    pointer.setRotation(0);
    // Ends the old swing before a new one starts, or two would move the pointer at once. It also
    // drops a result that is still waiting to be announced.
    pointer.stopActions();
    pointer.run(action::forever(action::sequence(action::call([this] { swing(); }), action::wait(1 / 24.f))));
}

void AdvertiseMulNode::swing() {
    // Turns before it moves: at -40 the step becomes 5 and the angle -35, so the pointer never
    // passes the limit. This needs a limit that is a multiple of the step.
    if (std::abs(_angle) >= kSwingLimit) _step = -_step;
    _angle += _step;
    part("pointer").setRotation(static_cast<float>(_angle));
}

void AdvertiseMulNode::onTouchBtnMul() {
    if (std::exchange(_isStopped, true)) return;
    adControl().recordADBtnClick(Value::map({{"pid", PID::ad_mul_reel}, {"bid", BID::play}, {"f", _from}}));
    // The result is fixed at the tap, so nothing that happens during the 1.2 s can change it.
    const auto announce = [result = Value::map({{"result_mul", multiplierAt(_angle)}})] {
        EventCenter::getInstance().pushEvent(EVENTNAMES::ADVERTISE::MUL_END_ROTATE, result);
    };
    part("pointer").stopActions();
    part("pointer").run(action::sequence(action::wait(1.2f), action::call(announce)));
    EventCenter::getInstance().pushEvent(EVENTNAMES::ADVERTISE::MUL_STOP_ROTATE);
}

}
