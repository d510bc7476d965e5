#include "src/Systems/ChallengePage/BridgeNode.h"

#include "src/Common/MusicFade.h"
#include "src/Systems/AnimationCommon/AnimationCommon.h"

namespace ravo {

namespace {
constexpr float kDimmedMusic = 0.2f;
}

void Component_BridgeCreatorNode::entered() {
    CreatorNode::entered();
    setUpdate([this](double seconds) { runUpdate(seconds); });
    runHook(Hook::Init);
}

void Component_BridgeCreatorNode::enterFinished() {
    runHook(Hook::Start);
    visibilityChanged();
}

void Component_BridgeCreatorNode::show(double delay) {
    CreatorNode::show(delay);
    runHook(Hook::Show);
}

void Component_BridgeCreatorNode::hide() {
    if (isHiding()) return;
    runHook(Hook::Hide);
    CreatorNode::hide();
}

void Component_BridgeCreatorNode::onMessage(ViewMessage& message) {
    if (message.id == "close") hide();
}

void ComponentPopVolumeShowAndHide::onShow() {
    _dimmed = true;
    dealMusic_FadeLoopMusic(0.4, 1, kDimmedMusic);
}

void ComponentPopVolumeShowAndHide::onHide() {
    if (std::exchange(_dimmed, false)) dealMusic_FadeLoopMusic(0.3, kDimmedMusic, 1);
}

void ComponentDialogEnterAnim::appendEnterAnimNodeToList(std::vector<NodeHandle> nodes, float delay) {
    if (!nodes.empty()) _groups.push_back({std::move(nodes), delay});
}

void ComponentDialogEnterAnim::popIn(float delay) const {
    for (const Group& group : _groups) {
        delay += group.delay;
        for (const NodeHandle& node : group.nodes) {
            if (!node) continue;
            node->run(action::sequence(action::wait(delay), anim::createAnimPop(node->scale().x)));
            node->setScale(0);
        }
    }
}

}
