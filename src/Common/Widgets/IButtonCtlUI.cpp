/*
 * Switches the touches of a group of nodes on or off together, through handles that may outlive
 * the nodes.
 */
#include "src/Common/Widgets/IButtonCtlUI.h"

#include "engine/scene/Button.h"
#include "engine/scene/Lists.h"

namespace ravo {

// On a plain node only the mark changes; the handler that specialBtnFunc binds reads it at each
// event.
static void setTouchEnabled(Node& node, bool enable) {
    if (auto* button = dynamic_cast<Button*>(&node))
        button->setEnabled(enable), button->setBright(true);  // it keeps its look
    else if (auto* list = dynamic_cast<ScrollView*>(&node))
        list->setTouchEnabled(enable);
    else
        node.setMark("touchEnabled", enable);
}

void IButtonCtlUI::appendClickNodeToList(Node* btn, std::function<void(Node&)> onSetTouchEnabled) {
    if (!btn) return;
    if (onSetTouchEnabled) _onSetTouchEnabled[btn] = std::move(onSetTouchEnabled);
    _clickNodeList.push_back(btn);
}

void IButtonCtlUI::enableButtons(bool enable) {
    for (const NodeHandle& node : std::vector(_clickNodeList)) {  // a copy: what is called may add some
        if (!node) continue;
        // A nested group passes the switch on to its own nodes; a callback registered for the
        // group itself is not called.
        if (auto* group = dynamic_cast<IButtonCtlUI*>(node.get())) {
            group->enableButtons(enable);
            continue;
        }
        setTouchEnabled(*node, enable);
        const auto told = _onSetTouchEnabled.find(node);
        // Called through a copy, since the callback may register the same node again and replace
        // the stored function while it runs.
        if (told != _onSetTouchEnabled.end()) std::function(told->second)(*node);
    }
    std::erase_if(_clickNodeList, [](const NodeHandle& node) { return !node; });
    std::erase_if(_onSetTouchEnabled, [](const auto& each) { return !each.first; });
}

}
