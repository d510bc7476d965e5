#pragma once
// The reward tab: the track, and the five bubbles that point to what lies outside its view.

#include "engine/scene/Lists.h"
#include "src/Systems/Razodod/Cards/BCMissionHost.h"
#include "src/Systems/Razodod/Main/BCScrollRules.h"

#include <map>

namespace ravo {

class BC_Main_Dialog;
class BCRewardCell;

class BCRewardTab {
public:
    BCRewardTab(BC_Main_Dialog& dialog, Node& page, bool isPortrait);
    ~BCRewardTab();

    void adapt(float extra);
    void updateRewardShow(bool show);
    void updateRewardNode();
    void updateRewardRank();  ///< the closing cell, if it shows

    // --- A new level
    void scrollToLevel(int level, float seconds);
    void scrollToCollectBeside(float seconds);  ///< if the last level's last reward is what waits
    void playLevelUnlock(int level);

    // --- For the cells
    void setRewardPageTouchSwallow(bool swallows);
    bool getTouchCollectRewardLock() const { return _isLocked; }
    void setTouchCollectRewardLock(bool locked) { _isLocked = locked; }

    // --- For the tutorial
    Node& page() const { return _page; }
    ScrollView* scrollView() const { return _table.get(); }
    BCRewardOffsetData getRewardTableViewOffsetData() const;
    Node* getLastRewardItemNode() const { return _lastRewardItem.get(); }
    void setIsShowRewardPos(bool jumps) { _isShowRewardPos = jumps; }

private:
    using ITEMTYPE = BCRewardTrack::ITEMTYPE;

    void configBubbles();
    void showRewardTableView();
    void updateRewardTableViewConfig();
    void fillCell(Node& cell, int index);
    Own<BCRewardCell> takeContent(ITEMTYPE type);
    BCRewardCell* contentAt(int index) const;
    void updateBubbleShow();
    float offset() const;
    void scrollTo(std::optional<float> offset, float seconds = 0);

    BC_Main_Dialog& _dialog;
    Node& _page;
    const bool _isPortrait;
    float _extra = 0;
    BCRewardTrack _track;
    Handle<TableView> _table;
    std::map<ITEMTYPE, std::vector<Own<Node>>> _itemPool;
    NodeHandle _lastRewardItem;
    bool _isFilled = false, _wasShown = false, _isShowRewardPos = false, _isLocked = false;
};

}
