#pragma once
// The two views of a slot's game-master time.

#include "engine/base/SharedCallback.h"
#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"

namespace ravo {

class ScaleBubble;

/// Counts down. In the last five minutes it blinks and offers more time; at the end it leaves the sidebar.
class ActivityThemeIconGameMaster : public ActivityThemeEntryNode {
public:
    ActivityThemeIconGameMaster();
    void updateNode() override;
    void onTouchIcon() override;
    void onThemeListShow() override { updateNode(); }

private:
    void configTimeTipNode();
    void onChangeSide(bool isLeft);
    double tick();  ///< the time left; reminds when that has crossed five minutes
    void onTimeUp();
    void playTimesReminder(bool play);
    void playTimeTips();

    ScaleBubble* _bubble = nullptr;  // a component of a child
    SharedCallback _endTurn;
    bool _wasAboveReminder = false, _blinks = false, _ended = false;
};

struct GameMasterCountDownData {
    std::optional<int> themeId;  ///< left out: the slot that is played
    std::optional<Vec2> pos;
    std::function<void()> endFunc;
};

/// The bare count-down, for any parent. Hidden while no time is left.
class ActivityThemeCountDownGameMaster : public Node {
public:
    explicit ActivityThemeCountDownGameMaster(GameMasterCountDownData data);
    void show(const GameMasterCountDownData& data);  ///< takes the slot and the position, where they are given
    void updateNode();

private:
    double getLeftTime() const;

    GameMasterCountDownData _data;
    NodeHandle _layout;
};

ActivityThemeCountDownGameMaster& attachGameMasterCountDown(Node& parent, GameMasterCountDownData data = {});

}
