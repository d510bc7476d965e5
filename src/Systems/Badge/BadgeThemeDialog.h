#pragma once
// Popup "badge_theme_main": the six tasks of one slot as cards, and what the chosen one asks for.

#include "src/UI/CreatorNode.h"

#include <optional>

namespace ravo {

class Badge_Theme_Main_Dialog : public CreatorNode {
public:
    explicit Badge_Theme_Main_Dialog(const Value& data);  ///< {from: "badge" or "theme"}
    void loadControls() override;
    void onClose() override;

private:
    void fillLeftPanel();
    void fillCard(int task);
    void fillBadgeArt(Node& icon, int task);
    void refreshCards();  ///< their locks, and which one is chosen
    void choose(int task);
    void fillMessage();
    void fillDescription(Node& part) const;
    void slidePanels(bool rightward);

    Node& card(int task) const;
    Node& panel(int index) const;  ///< 0 or 1
    bool isLocked(int task) const;
    std::optional<double> ratio(int task) const;

    const std::string _from;
    const int _tid;
    std::optional<int> _current;
    int _shownPanel = 0;
    NodeHandle _messages;
};

}
