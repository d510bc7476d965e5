#pragma once
// The sidebar of a portrait slot. The player drags it, and it comes to rest at the left or the right edge. It shows a
// ball, the list that the ball opens into, one feature's large item, or nothing.

#include "src/Hosts/ActivityTheme/SidebarGeometry.h"
#include "src/Hosts/ActivityTheme/SidebarNodes.h"

#include <map>

namespace ravo {

class SidebarBall;
class SidebarPanel;

class ActivityTheme_B_Move_Node : public SidebarBNode {
public:
    ActivityTheme_B_Move_Node();

    void show() override;
    void hide() override;
    void onEnterTheme() override;
    void updateActivityB() override;

    // A second node under an id takes the place of the first.
    void addToList(std::string_view id, Own<Node> entry) override;
    void removeFromList(std::string_view id) override;
    Node* getBNodeByName(std::string_view id) const override;
    void addToItem(std::string_view id, Own<Node> item, const SidebarItemBlock& block) override;
    void removeFromItem(std::string_view id) override;
    Node* getItemById(std::string_view id) const override;
    void addToIcon(std::string_view id) override;
    void removeFromIcon(std::string_view id) override;
    void removeAllById(std::string_view id) override;
    std::optional<Vec2> getIconPos() const override { return worldPoint(); }

    void changeShowType(BShowType type, std::string_view id, bool quiet) override;  ///< refused while it is sent away
    std::optional<BShowType> getShowType() const override;                          ///< none while it is empty

    void showListPosById(std::string_view id, EntryShown done) override;    ///< never opens the list
    void scrollBNodeByName(std::string_view id, EntryShown done) override;  ///< opens it, scrolls, then calls back
    bool interruptsClick(const Node& entry, std::string_view id, const Touch& touch) const override;

private:
    enum class State { none, icon, list, item, empty };
    enum class Area { none, icon_btn, icon_move, list_icon, list_scroll, list_btn, list_move, item_btn, item_move };
    enum ActionTag { actionTag_self_move = 1, actionTag_state_show, kChangeEnd, kGlideEnd, kUnusedList };
    static constexpr int kLayerFade = 10;  // on the ball and the panel, beside their own actions
    using Waiting = std::vector<Function<void()>>;

    void listenEvent();
    void sendAway();
    void bringBack();
    bool entryShows(std::string_view id) const;
    static void answer(Waiting& waiting);

    // Where it stands: MoveNodePlace.cpp
    void readBorders(const WorldBorder& border);
    std::optional<BorderRect> extent() const;  // of what shows, around the origin
    void updateMoveRect();
    Vec2 checkMovePosition(Vec2 position) const;
    bool isBesideTournament(float y) const;
    Vec2 edgePoint(float y) const;
    Vec2 outPoint() const;
    void chooseSide(Vec2 from);
    void moveToSide(bool quiet = false, std::optional<float> seconds = {});
    void placeAt(Vec2 position);
    void initPos();
    void updateThemeSpecailPos(const Value& data);
    void recoverThemeSpecailPos();
    void checkRecordPos();

    // What it shows: MoveNodeStates.cpp
    void changeState(State state, std::string_view itemId = {}, bool quiet = false);
    void followEntries(State state, std::string_view itemId = {});
    void switchIconAndList(bool quiet);
    void closeListIfUnused();
    void closeUnusedListAfter(float seconds);
    void move(Action motion);
    void moveOutSide();
    void moveInSide();
    void moveOutSideChangeState();
    void endOutAndIn();
    void updateShowState();
    State stateWithoutShown() const;
    void announceStateAfter(float seconds);
    void endChangeAfter(float seconds);
    void endChange();
    void afterChange(Function<void()> call);  // at once when none runs; also when it is cut short

    // Touches: MoveNodeTouch.cpp
    void listenTouch();
    Area getTouchArea(Vec2 world) const;
    bool touchBegan(const Touch& touch);
    void touchMoved(const Touch& touch);
    void touchEnded(const Touch& touch);
    void drag(const Touch& touch);
    void onTouchMoveStart();
    void click(Area area, Vec2 world);
    void onTouchIconBtn();
    void onTouchListIcon(std::string_view id);
    bool checkListTouch(std::string_view id) const { return touchIconId == id; }
    bool checkItemTouch(std::string_view id) const { return touchItemId == id; }
    void countLockedDrag();
    void dropTouch();
    void enableTouch(bool enable);
    void updateMoveEnable(bool enable);
    void updateTouchEnable(bool enable);

    Handle<SidebarBall> ui_icon;
    Handle<SidebarPanel> ui_list;
    NodeHandle ui_item;
    std::map<std::string, NodeHandle, std::less<>> item_data;

    State showState = State::none;
    std::string item_id;           // of the item state
    bool _openedByItself = false;  // the list, and nobody has touched it since
    bool _isHiding = false;
    bool _changing = false, _changeStateMoving = false;  // the latter: out and back in
    Waiting _afterChange, _afterGlide;

    BorderRect move_border_world_rect, not_move_border_world_rect;  // the latter: the tournament's column
    float _worldScale = 1;
    BorderRect move_center_node_rect, not_move_center_node_rect;  // for the origin, in the parent's space
    bool _has_wt_side = false, _isLeft = true, _needRecordPos = false;
    std::optional<Vec2> _iconBackPos, themeSpecailPos;

    Area touchArea = Area::none;
    std::string touchIconId, touchItemId;  // what the last touch clicked
    bool _touchEnable = true;              // off during its own motions
    bool _touchAllowed = true, _moveEnable = true;
    bool _isTouchMoveStart = false, _isTouchScrollStart = false;
    int _touchMoveUnable = 0;
};

}
