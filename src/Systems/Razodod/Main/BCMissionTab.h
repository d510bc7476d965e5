#pragma once
// The mission tab: the list of cards, the buttons that jump to its ends, and the clock of the daily refresh.

#include "engine/scene/Lists.h"
#include "src/Systems/Razodod/Main/BCScrollRules.h"

namespace ravo {

class BCMissionCard;
class BCMissionHost;
class Button;

class BCMissionTab {
public:
    BCMissionTab(BCMissionHost& dialog, Node& page, bool isPortrait);

    void adapt(float extra);
    void updateMissionShow(bool show, bool fadesIn = false);
    void updateMissionNode();       ///< makes or reloads the list
    void updateCollectedMission();  ///< only the card that has been collected, where that is enough

    bool hasList() const { return _table.alive(); }
    void jumpTo(int index, bool animated);
    BCMissionCard* getMissionItem(int index) const;  ///< nullptr while it is off screen
    bool missionHitTest(Vec2 point) const;

    bool getTouchCollectMissionLock() const { return _isLocked; }
    void setTouchCollectMissionLock(bool locked);

private:
    void configJumpButton(Button& button, int position, const char* message);
    void placeJumpButtons();
    void updateResetNode();
    void createTableView();
    Own<Node> createCell();
    void fillCell(Node& cell, int position);
    void updateMissionBubbleShow();
    static std::optional<int> hiddenPosition();

    BCMissionHost& _dialog;
    Node& _page;
    Button &_forward, &_backward;
    BCMissionListRules _rules;
    Handle<TableView> _table;
    bool _isLocked = false;
};

}
