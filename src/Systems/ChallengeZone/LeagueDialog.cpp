/*
 * Shows the league table and keeps two floating parts in step with its scrolling: the player's
 * pinned row and the jump bubble. refresh() copies the league's figures into _scroll, and the
 * table callbacks, the floats and the jumps all work from that copy. New rank data triggers
 * another refresh, scrolling moves the floats, and drags decide which way the bubble points.
 */
#include "src/Systems/ChallengeZone/LeagueDialog.h"

#include "engine/scene/Lists.h"
#include "src/Common/Fonts.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeZoneState.h"
#include "src/Systems/ChallengeZone/LeagueRow.h"
#include "src/UI/libUI.h"

#include <cmath>

namespace ravo {

namespace {

constexpr float kLeagueSlide = 0.4f;  // seconds

void fillLeagueCell(Node& cell, int row, const LeagueScroll& scroll, float width) {
    const ChallengeLeague& league = challengeHub().league();
    const ActivityB_Zone_Rank_Item_Node::Marks marks{row == scroll.markers.down, row == scroll.markers.up,
                                                     league.isRankSelf(row)};
    // If one row carries both markers, the demotion lift of 40 wins.
    const float lift = marks.down ? 40 : marks.up ? -5 : 0;  // leaves room for the marker
    // The cast relies on newCell, which gives each cell an item node as its first child.
    auto& item = static_cast<ActivityB_Zone_Rank_Item_Node&>(*cell.children().front());
    item.setPosition({width / 2, LeagueScroll::kRow / 2 + lift});
    item.updateNode(league.getRankDataByIndex(row), marks);
}

}

ActivityB_Zone_Rank_Dialog::ActivityB_Zone_Rank_Dialog()
    : ZonePopup("b_zone/ui/rank", {}), _geometry(isPortrait ? kPortrait : kLandscape) {}

void ActivityB_Zone_Rank_Dialog::loadControls() {
    onTap("root.btn_info", [] { challengeHub().zone().showBInfoDialog(Value::map({{"index", 3}})); });
    onTap("root.bubble_node.btn_click", [this] { jumpToLandmark(); });
    showZoneTimeLeft(at("root.time_node.lbl_time"), "ACTIVITY_B.x_day_left", "ACTIVITY_B.x_days_left");
    // The table and the pinned row must exist before refresh(), which uses both without a check.
    configTable();
    watchDrags();
    refresh();
    const auto onTable = [this] {
        // Rank data may still arrive while the popup is closing; it is then ignored.
        if (isHiding()) return;
        refresh();
        challengeHub().league().checkSeasonResult();
    };
    EventCenter::getInstance().registerObjectEvent(EVENTNAMES::ACTIVITY_B::GET_RANK_DATA, onTable, this);
}

void ActivityB_Zone_Rank_Dialog::configTable() {
    const float width = _geometry.table.width;
    const auto newCell = [this] {
        auto cell = Node::create();
        cell->addChild(std::make_unique<ActivityB_Zone_Rank_Item_Node>(isPortrait));
        return cell;
    };
    // Table indexes start at 0 and league rows at 1, hence the index + 1 in the callbacks.
    TableView::Source source{
        .count = [this] { return _scroll.count; },
        .cellSize =
            [=, this](int index) {
                return Size{width, _scroll.rowHeight(index + 1)};
            },
        .newCell = newCell,
        .fill = [=, this](Node& cell, int index) { fillLeagueCell(cell, index + 1, _scroll, width); }};
    _table = at("root.view_node")
                 .addChild(std::make_unique<TableView>(_geometry.table, Direction::Vertical, std::move(source)));
    _table->setPosition(_geometry.corner);
    _table->setOnScroll([this] { updateFloats(); });
    _pinned = at("root.self_item").addChild(std::make_unique<ActivityB_Zone_Rank_Item_Node>(isPortrait));
    _pinned->setName("pinned");
}

void ActivityB_Zone_Rank_Dialog::watchDrags() {
    const auto began = [this](const Touch& touch) {
        _dragStartY = touch.at.y;
        return true;
    };
    const auto moved = [this](const Touch& touch) {
        constexpr float kLeastDrag = 20;
        // The distance is measured from where the touch began, not from the last move. A drag from
        // y 300 to 250 sets _upwards, and coming back to 290 leaves it set, since 10 is within the
        // limit.
        if (std::abs(touch.at.y - _dragStartY) <= kLeastDrag) return;
        _upwards = touch.at.y < _dragStartY;
        _offersJump = true;
    };
    Node& watcher = at("root.touch_listener");
    // The listener only watches: it does not swallow the touch, so the table can still scroll with
    // it.
    setSwallow(watcher, addTouchListener(watcher, {.began = began, .moved = moved}), false);
}

void ActivityB_Zone_Rank_Dialog::refresh() {
    const ChallengeLeague& league = challengeHub().league();
    // This must be replaced before reloadData(), because the table reads its row count and heights
    // from it.
    _scroll = {.height = _geometry.table.height,
               .count = league.getRankCount(),
               .self = league.getRankSelfIndex(),
               .roomLevel = league.getRoomLevel().value_or(1),
               .markers = league.getRankUpDownIndex()};
    // Without data for the player, or when the whole table fits, there is nothing to follow: the
    // pinned row and the bubble stay hidden and the table is not moved to his row.
    _followsOwnRow = league.getSelfRankData() && _scroll.overflows();
    showOnlyNumber(at("root.sp_icon"), _scroll.roomLevel);
    at<Label>("root.pool.lbl_prize_pool").setText(FONTS::format(league.getRankPool(), true));
    _table->reloadData();
    _pinned->updateNode(league.getSelfRankData(), {.self = true});
    // The old spinner goes first, so repeated refreshes never stack several of them.
    libUI::removeNode(_spinner.get());
    if (league.getStateGetRank()) _spinner = addZoneSpinner(*root());
    // The floats depend on the table's offset, so the table is placed first.
    placeOnOwnRow();
    updateFloats();
}

void ActivityB_Zone_Rank_Dialog::placeOnOwnRow() {
    if (!_followsOwnRow) return;
    const RankSlide slide = challengeHub().league().getCurrentRankingOffset().value_or(RankSlide{});
    // The player's index can lie beyond the loaded rows, for instance 31 of 30; the table then
    // stays where it is.
    if (_scroll.count < _scroll.self) return;
    // An offset of -1 means no slide, and the table goes straight to the player's row. Otherwise
    // it is first set at the slide's start without animation, then moved to his row in 0.4
    // seconds.
    const bool slides = slide.offset != -1;
    if (slides) _table->setOffset({0, _scroll.slideStart(slide)});
    _table->setOffset({0, _scroll.ownOffset()}, slides ? kLeagueSlide : 0);
}

void ActivityB_Zone_Rank_Dialog::updateFloats() {
    using Edge = LeagueScroll::Edge;
    using Landmark = LeagueScroll::Landmark;
    constexpr float kBesidePinned = 70;
    const float offset = _table->offset().y;
    const Edge edge = _followsOwnRow ? _scroll.pinnedEdge(offset) : Edge::None;
    _pinned->setVisible(edge != Edge::None);
    _pinned->setPosition({0, edge == Edge::Upper ? _geometry.upperY : _geometry.lowerY});

    const Landmark landmark = _followsOwnRow ? _scroll.nextLandmark(offset, _upwards) : Landmark::None;
    Node& bubble = at("root.bubble_node");
    // A landmark alone is not enough: the bubble waits for a real drag, so it does not show when
    // the popup opens.
    bubble.setVisible(_offersJump && landmark != Landmark::None);
    // The bubble sits at the edge it points to and moves 70 inwards if the pinned row is there. In
    // landscape that gives 147 - 70 = 77 at the top and -223 + 70 = -153 at the bottom.
    bubble.setPosition({0, _upwards ? _geometry.upperY - (edge == Edge::Upper ? kBesidePinned : 0)
                                    : _geometry.lowerY + (edge == Edge::Lower ? kBesidePinned : 0)});
    nodeAt(bubble, "type_up").setVisible(_upwards);
    nodeAt(bubble, "type_down").setVisible(!_upwards);
    nodeAt(bubble, "sp_top").setVisible(landmark == Landmark::Top);
    nodeAt(bubble, "sp_up").setVisible(landmark == Landmark::Promotion);
    nodeAt(bubble, "sp_down").setVisible(landmark == Landmark::Demotion);
}

void ActivityB_Zone_Rank_Dialog::jumpToLandmark() {
    // Cleared before the slide, whose scrolling calls updateFloats() and would otherwise bring the
    // bubble back. The next real drag offers it again.
    _offersJump = false;
    at("root.bubble_node").setVisible(false);
    _table->setOffset({0, _scroll.offsetOf(_scroll.nextLandmark(_table->offset().y, _upwards))}, kLeagueSlide);
}

}
