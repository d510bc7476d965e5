/*
 * Draws the footer button that stands for a group of entries, and the bubble that lists them. The
 * button is a FooterEntryNode whose entry works out count, timer and dot from the unlocked members
 * whenever it is asked, so the base class draws them as for a plain entry. The bubble is built on
 * first demand through members(); from then on refresh() reaches its entries too.
 */
#include "src/Controllers/Lobby/View/ASetFooterNode.h"

#include "engine/scene/Action.h"
#include "src/Common/Touch.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

std::vector<const FooterEntry*> unlockedMembers() {
    std::vector<const FooterEntry*> members = LobbyFooterControl::getInstance().shownInASet();
    std::erase_if(members, [](const FooterEntry* member) { return User::getInstance().level < member->level; });
    return members;
}

int countOfMembers() {
    int sum = 0;
    for (const FooterEntry* member : unlockedMembers()) sum += member->count ? member->count() : 0;
    return sum;
}

bool anyMemberHasDot() {
    return std::ranges::any_of(unlockedMembers(),
                               [](const FooterEntry* member) { return member->redDot && member->redDot(); });
}

// The first unlocked member with time left decides, not the one that ends soonest: times of 0, 500
// and 200 give 500.
double timeOfFirstMember() {
    for (const FooterEntry* member : unlockedMembers())
        if (const double left = member->timeLeft ? member->timeLeft() : 0; left > 0) return left;
    return 0;
}

}

const FooterEntry& ASetFooterNode::entry() {
    static const FooterEntry button{.id = LobbyFooterControl::kASetId,
                                    .key = "a_set",
                                    .count = countOfMembers,
                                    .timeLeft = timeOfFirstMember,
                                    .redDot = anyMemberHasDot};
    return button;
}

ASetFooterNode::ASetFooterNode() : FooterEntryNode(entry()) {
    addTouchEventZoom(item("root.btn"), [this] { showSetBubble(!isBubbleShown()); }, 1.1f, {item("root.icon")});
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::LOBBY::REFRESH_A_SET_LOBBY, [this] { refresh(); }, this);
}

Node& ASetFooterNode::members() {
    // Both handles must be set before the calls below: fillBubble() adds to _members and
    // closeOnOtherTouches() listens on _bubble.
    if (!_members) {
        _bubble = &nodeAt(*libUI::createCreatorNode(*this, "lobby/ui/footer_bubble"), "tip_node");
        _members = &nodeAt(*_bubble, "members");
        fillBubble();
        closeOnOtherTouches();
    }
    return *_members;
}

void ASetFooterNode::fillBubble() {
    for (const FooterEntry* member : LobbyFooterControl::getInstance().shownInASet())
        _members->addChild(std::make_unique<FooterEntryNode>(*member));
}

/// The entries stand one above the other, so that the bubble also fits at the row's end. A name's second line hangs
/// below the first.
void ASetFooterNode::arrangeBubble() {
    // Two members with names 28 and 56 high: the first stands at 0, the second at 116 + 28 = 144
    // with its label moved down by 14. The sum is 260, so at scale 1 the panel gets 136 + (260 -
    // 116) = 280.
    constexpr float kRow = 116, kNameHeight = 28, kPanelHeight = 136;
    float height = 0;
    for (const auto& member : _members->children()) {
        auto& name = ctorUIComponent<LanguageLabel>(&nodeAt(*member, "root.label"));
        const float below = std::max(0.f, name.getLanguageSize().height - kNameHeight);
        name.setOriginOffset({0, -below / 2});
        member->setPosition({0, height + below});
        height += kRow + below;
    }
    Node& panel = nodeAt(*_bubble, "panel");
    panel.setSize({panel.size().width, kPanelHeight + std::max(0.f, height - kRow) * _members->scale().y});
    panel.setPosition({0, panel.size().height / 2});
}

void ASetFooterNode::closeOnOtherTouches() {
    // The entries lie above the bubble and take their own touches. All others go on to the lobby.
    const auto began = [this](const Touch& touch) {
        // The button is left out because its own tap toggles the bubble: closed here on
        // touch-down, it would open again on release.
        if (!containsPointByRepair(touch, nodeAt(*this, "root.btn"))) showSetBubble(false);
        return false;
    };
    addTouchListener(*_bubble, {.began = began});
}

void ASetFooterNode::refresh() {
    FooterEntryNode::refresh();
    if (!_members) return;
    // The cast relies on fillBubble() putting nothing but FooterEntryNodes into _members.
    for (const auto& member : _members->children()) static_cast<FooterEntryNode&>(*member).refresh();
}

void ASetFooterNode::showSetBubble(bool shown) {
    // Also keeps a request to hide from building a bubble that nobody has opened yet.
    if (shown == isBubbleShown()) return;
    members();
    _bubble->setVisible(shown);
    // Ends a pop-up still under way, which would go on scaling the bubble against the new one.
    _bubble->stopActions();
    if (!shown) return;
    arrangeBubble();
    _bubble->setScale(0.6f);
    _bubble->run(action::sequence(action::scaleTo(0.12f, 1.06f), action::scaleTo(0.06f, 1)));
}

}
