#pragma once
// What the lobby shows: the hall, a row of activity and slot cards (two upright), the entries at its foot. The header
// above them is Header.

#include "engine/scene/Lists.h"
#include "engine/scene/Node.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"

#include <string_view>

namespace ravo {

class ASetFooterNode;

class LobbyView : public Node {
public:
    LobbyView();

    // The cards.
    void refreshCards();
    void refreshCardParts();  ///< only what features have put on the slots' cards
    bool moving() const { return _cards->moving(); }
    void scrollTo(int themeId);
    bool scrollToActivity(int id);  ///< to its own card; false when it has none

    // The footer.
    void refreshFooter();
    void refreshBadges();
    Node* footerEntry(std::string_view key) const;
    ASetFooterNode* aSetNode() const;

protected:
    void entered() override;

private:
    void place();
    void placeCards();
    void scrollToGameMasters();
    void listActivities();
    int placesAhead() const;  ///< of the activities, before the slots; the others follow them
    const LobbyRow::Place* activityAt(int index) const;  ///< null at a slot
    int cardCount() const;
    Size cardSize(int index) const;
    Size columnSize(int column) const;
    Node* drawnCard(int index) const;  ///< null when it is out of sight
    void fillColumn(Node& column, int number) const;
    void fillCell(Node& cell, int index) const;
    void fillCard(Node& cell, const LobbyTheme& theme) const;

    std::vector<LobbyRow::Place> _activities;
    NodeHandle _activityWatch;
    Handle<Sprite> _hall;
    Handle<TableView> _cards;
    Handle<Scale9Sprite> _bar;
    NodeHandle _footer;
};

void slideIn(Node& node, Vec2 from);  ///< to where it stands, or is put meanwhile, from so far off

/// The one that shows, or nullptr.
LobbyView* lobbyView();

}
