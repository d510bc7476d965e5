#pragma once
// The footer's button of the collection features. A tap opens a bubble with their entries; the button sums them up.

#include "src/Controllers/Lobby/View/FooterEntryNode.h"

namespace ravo {

class ASetFooterNode : public FooterEntryNode {
public:
    static const FooterEntry& entry();

    ASetFooterNode();
    void refresh() override;
    void showSetBubble(bool shown);
    bool isBubbleShown() const { return _bubble && _bubble->visible(); }
    Node* memberEntry(std::string_view key) { return members().childByName(key); }

private:
    Node& members();
    void fillBubble();
    void arrangeBubble();
    void closeOnOtherTouches();

    NodeHandle _bubble, _members;  // none until somebody wants to see them
};

}
