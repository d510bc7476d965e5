/*
 * Ties a layout node's life in the scene to the hooks of its components: entering runs Init, the
 * end of entering runs Start, and frame updates and leaving run further ones. The dialog kind puts
 * off its show hooks, while the other kind runs them at once.
 */
#include "src/Systems/ChallengePage/BridgeNode.h"

#include "engine/App.h"
#include "engine/scene/Action.h"
#include "engine/storage/Files.h"
#include "src/Common/Reports.h"
#include "src/Systems/ChallengePage/DialogComponents.h"

namespace ravo {

namespace {

std::string_view layoutIfPresent(std::string_view layout) {
    if (app().files().exists(std::string(layout) + ".json")) return layout;
    libDebug::reportClientError(REPORT_CLIENT_ERROR::MISS_FILE,
                                Value::map({{"msg", "ComponentComNode csb not exist"}, {"path", layout}}));
    return {};
}

}

IComponentContentBase::IComponentContentBase(std::string_view layout) : CreatorNode(layout) {
    setComType(ComponentType::MAIN);
}

void IComponentContentBase::entered() {
    CreatorNode::entered();
    setUpdate([this](double seconds) { runHook(Hook::Update, seconds); });
    runHook(Hook::Init);
}

void IComponentContentBase::enterFinished() {
    runHook(Hook::Start);
    followVisibility(visible());
}

void IComponentContentBase::onMessage(ViewMessage& message) {
    message.looked(*this);
    if (message.getID() == "close") hide();
}

void Component_BridgeCreatorNode::show(double delay) {
    setVisible(true);
    node().setVisible(false);
    // The layout stays hidden during this wait; a dialog that began to hide meanwhile is not shown
    // again.
    run(action::sequence(action::wait(0), action::call([this, delay] {
                             if (!isHiding()) runShow(delay);
                         })));
}

void Component_BridgeCreatorNode::onClosing() {
    // With a ComponentDialogShowHide present the closing is left to it, so the default must not
    // run too.
    if (!getComponent<ComponentDialogShowHide>()) CreatorNode::onClosing();
}

void Component_BridgeCreatorNode::leaveScene() {
    close();
    CreatorNode::leaveScene();
}

ComponentComNode::ComponentComNode(std::string_view layout) : IComponentContentBase(layoutIfPresent(layout)) {
    setSwallowTouches(true);
}

void ComponentComNode::show(double delay) {
    setVisible(true);
    runShow(delay);
}

}
