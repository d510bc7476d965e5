/*
 * Gives sidebar entries what they share: a name, an optional layout, a click, a badge, a countdown
 * and a redraw at an event. Derived classes choose among these helpers and fill in onTouchIcon and
 * updateNode.
 */
#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"

#include "src/Common/Music.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/UI/libUI.h"

namespace ravo {

ActivityThemeEntryNode::ActivityThemeEntryNode(std::string_view id, std::string_view layout) : _id(id) {
    setName(id);
    if (layout.empty()) return;
    if (Node* built = libUI::createCreatorNode(*this, layout)) built->setNoStep(true);
}

void ActivityThemeEntryNode::cancelEvent() { EventCenter::getInstance().removeObject(this); }

void ActivityThemeEntryNode::addTouch() {
    // The entry is passed twice, as the thing clicked and as the root of the button, so the button
    // lies over the entry itself.
    sidebar().addCommmonSidebarIconTouch(*this, *this, _id, [this] {
        playMusic("game2");
        onTouchIcon();
    });
}

void ActivityThemeEntryNode::updateOn(std::string_view eventName) {
    EventCenter::getInstance().registerObjectEvent(
        eventName, [this] { updateNode(); }, this);
}

ActivityThemeCommonCountNode& ActivityThemeEntryNode::addCountNode() {
    return *addChild(std::make_unique<ActivityThemeCommonCountNode>());
}

ActivityThemeCommonTimeNode& ActivityThemeEntryNode::addTimeNode() {
    auto* time = addChild(std::make_unique<ActivityThemeCommonTimeNode>());
    time->setPosition({0, -36});
    return *time;
}

}
