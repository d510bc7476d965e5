/*
 * Fills a scrolling list with the reward track and keeps five bubbles in step with it.
 * BCRewardTrack does the sums: its entries say what a cell shows, its offsets say where the list
 * goes and which bubbles apply. A refresh takes a new track from the controller, reloads the
 * table, scrolls if it is the first fill, and then sets the bubbles, so that they all read the
 * same track. Cell contents come from a pool kept per type, and scrolling the list brings the
 * bubbles up to date through updateBubbleShow().
 */
#include "src/Systems/Razodod/Main/BCRewardTab.h"

#include "src/Systems/Razodod/Main/BCRewardCells.h"
#include "src/Systems/Razodod/Main/BC_Main_Dialog.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

#include <algorithm>

namespace ravo {

namespace {

using TrackTip = BCRewardTrack::Tip;

struct TrackBubble {
    TrackTip tip;
    std::string_view name;
    bool pointsBack;
};
constexpr TrackBubble kTrackBubbles[] = {
    {TrackTip::CollectLeft, "collect_left_tip", true}, {TrackTip::CollectRight, "collect_right_tip", false},
    {TrackTip::CurrentLeft, "current_left_tip", true}, {TrackTip::CurrentRight, "current_right_tip", false},
    {TrackTip::Level, "level_rewards_tip", false},
};

BCRewardCell* contentOfCell(const Node* cell) { return cell ? cell->item<BCRewardCell>("rewardItemNode") : nullptr; }

}

BCRewardTab::BCRewardTab(BC_Main_Dialog& dialog, Node& page, bool isPortrait)
    : _dialog(dialog), _page(page), _isPortrait(isPortrait), _track({}, 0, isPortrait, 0) {
    configBubbles();
    showRewardTableView();
}

BCRewardTab::~BCRewardTab() = default;

void BCRewardTab::configBubbles() {
    for (const TrackBubble& bubble : kTrackBubbles) {
        Node& node = nodeAt(_page, bubble.name);
        const char* back = _isPortrait ? "bar_4" : "bar_1";
        const char* forward = _isPortrait ? "bar_2" : "bar_3";
        nodeAt(node, bubble.pointsBack ? back : forward).setVisible(true);
        nodeAt(node, "sp").setVisible(bubble.tip != TrackTip::Level);
        // The offset is read at the tap, not here. targetOf() gives nothing once the bubble no
        // longer applies, so a late tap leaves the list where it is.
        bcView::onTap(nodeAt<Button>(node, "btn"),
                      [this, tip = bubble.tip] { scrollTo(_track.targetOf(tip, offset()), 0.3f); });
    }
}

void BCRewardTab::showRewardTableView() {
    const auto cellSize = [this](int index) {
        const float length = _track.lengthOf(_track.entries()[static_cast<size_t>(index)].type);
        const Size view = _track.sizes().view;
        return _isPortrait ? Size{view.width, length} : Size{length, view.height};
    };
    // The count stays 0 until updateRewardNode() sets _isFilled: the track built in the
    // constructor has no rewards, yet it already holds a closing header and the jackpot.
    TableView::Source source{.count = [this] { return _isFilled ? static_cast<int>(_track.entries().size()) : 0; },
                             .cellSize = cellSize,
                             .fill = [this](Node& cell, int index) { fillCell(cell, index); }};
    const Direction direction = _isPortrait ? Direction::Vertical : Direction::Horizontal;
    auto table = std::make_unique<TableView>(_track.sizes().view, direction, std::move(source));
    table->setName("scrollview");
    table->setAnchor({});
    table->setPosition(Vec2{} - _track.sizes().view.center());
    table->setOnScroll([this] { updateBubbleShow(); });
    _table = nodeAt(_page, "tableview").addChild(std::move(table));
}

void BCRewardTab::adapt(float extra) {
    const float forward = _isPortrait ? -extra : extra;
    for (const TrackBubble& bubble : kTrackBubbles)
        bcView::shiftByHalf(nodeAt(_page, bubble.name), _isPortrait, bubble.pointsBack ? -forward : forward);
    if (_isPortrait) bcView::shift(nodeAt(_page, "label_reward"), {0, -extra / 2});

    // Only the growth since the last call moves the table, as the new position builds on the
    // present one. Growing by 100 in landscape widens the view from 1208 to 1308 and moves its
    // left edge from -604 to -654, which keeps it centred.
    const float grown = extra - std::exchange(_extra, extra);
    if (grown == 0 || !_table) return;
    updateRewardTableViewConfig();
    _table->setSize(_track.sizes().view);
    _table->setPosition(_table->position() - (_isPortrait ? Vec2{0, grown / 2} : Vec2{grown / 2, 0}));
    updateBubbleShow();
}

void BCRewardTab::updateRewardTableViewConfig() {
    _track = BCRewardTrack(razodod().getRewardList(), razodod().getPlayerLevel().exp, _isPortrait, _extra);
}

void BCRewardTab::updateRewardShow(bool show) {
    _page.setVisible(show);
    if (!show) return;
    // The first showing fills the list. currentPos() then has an answer only if nothing waits to
    // be collected, so it does not undo a scroll to a collectable reward. Later showings keep the
    // player's place unless setIsShowRewardPos() asked for a jump, and even then move only if the
    // reward lies before the view.
    if (!std::exchange(_wasShown, true)) {
        updateRewardNode();
        scrollTo(_track.currentPos(offset()));
    } else if (std::exchange(_isShowRewardPos, false)) {
        scrollTo(_track.targetOf(TrackTip::CollectLeft, offset()));
    }
}

void BCRewardTab::updateRewardNode() {
    if (!_table) return;
    const int level = razodod().getPlayerLevel().level;
    Node& hint = nodeAt(_page, "label_reward");
    hint.setVisible(level < razodod().getMaxLevel());
    bcView::setText(hint, {"RAZODOD_UZEDEREZU.reach_l_x_to_up_bonus", {level + 1}});

    // _isFilled has to be set before reloadData(), or the first fill would count no cells.
    const bool isFirst = !std::exchange(_isFilled, true);
    updateRewardTableViewConfig();
    _table->reloadData();
    if (isFirst) scrollTo(_track.firstCollectablePos());
    updateBubbleShow();
    setTouchCollectRewardLock(false);
    _dialog.header().updateCollectAll();
}

// ---- Cells ----

void BCRewardTab::fillCell(Node& cell, int index) {
    BCRewardCell* content = contentOfCell(&cell);
    if (content) content->stopActionCollectRewardItem();
    if (index >= std::ssize(_track.entries())) return;  // ending a collect may have brought a shorter track

    const BCRewardTrack::Entry entry = _track.entries()[static_cast<size_t>(index)];
    // A cell that turns from a level header into a reward swaps its content; one that keeps its
    // type just shows the new entry.
    if (content && content->type() != entry.type) {
        _itemPool[content->type()].push_back(content->detach());
        content = nullptr;
    }
    if (!content) content = cell.addChild(takeContent(entry.type));
    content->show(entry);
    cell.setZOrder(index);
    cell.setName(entry.type == ITEMTYPE::RANK ? "closing_cell"
                                              : fmt::format("reward_{}_{}", entry.levelIndex, entry.itemIndex));
    if (BCRewardNumber{entry.levelIndex, entry.itemIndex} == razodod().getLastRewardNumber()) _lastRewardItem = content;
}

Own<BCRewardCell> BCRewardTab::takeContent(ITEMTYPE type) {
    if (auto& pool = _itemPool[type]; !pool.empty()) {
        // The pool holds plain nodes, but only fillCell() adds to it, and what it adds is a
        // BCRewardCell under its own type, so the cast holds. A pooled node keeps its name and
        // position, as neither depends on _extra.
        Own<BCRewardCell> pooled(static_cast<BCRewardCell*>(pool.back().release()));
        pool.pop_back();
        return pooled;
    }
    Own<BCRewardCell> content = makeBCRewardCell(type, _dialog, _isPortrait);
    // The closing cell's origin is the middle of its jackpot part.
    const BCTrackSizes& sizes = _track.sizes();
    const float length = _track.lengthOf(type);
    // In landscape the jackpot's middle is 270 / 2 = 135 from the cell's start. Upright it is
    // taken from the other end: 614 - 194 / 2 = 517.
    const float middle = (type == ITEMTYPE::RANK ? sizes.jackpotWidth : length) / 2;
    content->setPosition(_isPortrait ? Vec2{sizes.view.width / 2, length - middle}
                                     : Vec2{middle, sizes.view.height / 2});
    content->setName("rewardItemNode");
    return content;
}

BCRewardCell* BCRewardTab::contentAt(int index) const {
    return _table ? contentOfCell(_table->cellAtIndex(index)) : nullptr;
}

void BCRewardTab::updateRewardRank() {
    const auto& entries = _track.entries();
    // The track ends with the jackpot even when there are no rewards, so back() has something to
    // return.
    if (BCRewardCell* content = contentAt(static_cast<int>(entries.size()) - 1)) content->show(entries.back());
}

void BCRewardTab::playLevelUnlock(int level) {
    const auto& entries = _track.entries();
    // A level's header is added before its rewards, so the first match is the header. If that cell
    // is not there or holds something else, the cast gives null and nothing plays.
    const auto header = std::ranges::find(entries, level, &BCRewardTrack::Entry::levelIndex);
    if (auto* cell = dynamic_cast<BC_Reward_Level_Item_Node*>(contentAt(static_cast<int>(header - entries.begin()))))
        cell->updateRewardLevel(level, true);
}

void BCRewardTab::setRewardPageTouchSwallow(bool swallows) { nodeAt(_page, "btn_swallow").setVisible(swallows); }

// ---- Scrolling ----

float BCRewardTab::offset() const {
    if (!_table) return 0;
    // Clamped, so that a list pulled past its end counts as resting there and the bubbles do not
    // react to the overshoot.
    return _track.clamp(_isPortrait ? _table->offset().y : _table->offset().x);
}

// An empty offset means there is nowhere to go, so callers pass on what the track returns without
// checking it.
void BCRewardTab::scrollTo(std::optional<float> offset, float seconds) {
    if (offset && _table) _table->setOffset(_isPortrait ? Vec2{0, *offset} : Vec2{*offset, 0}, seconds);
}

void BCRewardTab::scrollToLevel(int level, float seconds) { scrollTo(_track.levelPos(level), seconds); }

void BCRewardTab::scrollToCollectBeside(float seconds) { scrollTo(_track.collectBesidePos(offset()), seconds); }

void BCRewardTab::updateBubbleShow() {
    for (const TrackBubble& bubble : kTrackBubbles) {
        Node& node = nodeAt(_page, bubble.name);
        // Text and picture are set only on a bubble that shows, as nextLevel() has no real answer
        // when no level lies ahead.
        node.setVisible(_track.shows(bubble.tip, offset()));
        if (!node.visible()) continue;
        if (bubble.tip == TrackTip::Level)
            nodeAt<Label>(node, "label_level").setText(fmt::format("LV.{}", _track.nextLevel(offset())));
        else
            razodod().updateResByConfig(&nodeAt(node, "sp"), "minigame_icon", _track.tipIcon());
    }
}

BCRewardOffsetData BCRewardTab::getRewardTableViewOffsetData() const {
    const BCTrackSizes& sizes = _track.sizes();
    return {_track.minLimitWidth(), sizes.rankWidth, sizes.itemWidth, sizes.levelWidth, sizes.view};
}

}
