/*
 * Draws the goods and shops of the bag dialogs and turns taps into steps or selections. A shop's
 * updateNode takes a level, asks atw().wild() for its open goods, and hands one goods or none to
 * each cell, which redraws itself through refresh and the showAllocation of its kind. Cells hold
 * no points of their own: a tap goes to the controller, and the "update_wild_bag_button" event
 * makes cells read the allocation again. As cells are used again for other goods, a handler must
 * read _goods when it runs.
 */
#include "src/Systems/AroundTheWorld/WildBag/WildBagItems.h"

#include "engine/scene/Label.h"
#include "engine/scene/Lists.h"
#include "src/Common/Fonts.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwViews.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/Systems/AroundTheWorld/WildBag/HoldToRepeat.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

#include <cmath>

namespace ravo {

namespace {

constexpr size_t kGridColumns = 4;
constexpr float kGridStep = 150;

// A place past the end is no error but an empty cell: with five goods, place 5 gives none and the
// sixth cell hides.
std::optional<AtwGoodsId> openGoodsAt(const std::vector<AtwGoodsId>& open, size_t place) {
    return place < open.size() ? std::optional(open[place]) : std::nullopt;
}

}

WildBagPiece::WildBagPiece(std::string_view layout) {
    setName(layout);
    _layout = libUI::createCsbNode(*this, atwRes().getUIPath(layout));
    if (!_layout) _layout = libUI::createNode(*this);
    _layout->setNoStep(true);
}

// ---- Goods ----

WildBagGoodsCell::WildBagGoodsCell(std::string_view layout) : WildBagPiece(layout) {
    // showAllocation is pure virtual here, so refresh may run from the event later but must not be
    // called in this constructor.
    atw().listenEvent("update_wild_bag_button", this, [this] { refresh(); });
}

void WildBagGoodsCell::updateNode(std::optional<AtwGoodsId> goods) {
    setVisible(goods.has_value());
    if (!goods) return;
    _goods = *goods;
    setName(fmt::format("goods_{}_{}", _goods.level, _goods.index));
    atwView::showGoodsIcon(&at("root.item_sp"), _goods);
    atwView::showStars(&at("root.star_node"), _goods, 20);
    refresh();
}

void WildBagGoodsCell::refresh() {
    const int64_t placed = atw().wild().getWildBagSendTblByIndex(_goods);
    AtwProgress progress = atwModel().getCommodityProgress(_goods.level, _goods.index);
    // The model's progress lacks what is placed but not yet sent, so it is added to this copy: 30
    // of 100 with 20 placed shows 50 of 100.
    progress.current += placed;
    atwView::showProgress(&at("root.progress_node.track.bar"), &at("root.progress_node.progress_label"), progress);
    showAllocation(placed);
}

ATW_Wild_Bag_Small_Item::ATW_Wild_Bag_Small_Item() : WildBagGoodsCell("wild_bag_item_small") {
    constexpr float kDrag = 10;
    addHoldToRepeat(
        at<Button>("root.reduce_btn"), [this] { atw().stepWildBag(_goods, false); }, kDrag);
    addHoldToRepeat(
        at<Button>("root.add_btn"), [this] { atw().stepWildBag(_goods, true); }, kDrag);
    // The shop's list sends this event when it scrolls; without it a held button could go on
    // stepping during the scroll.
    atw().listenEvent("wild_bag_scroll_stop_plus_reduce", this, [this] {
        stopRepeating(at<Button>("root.reduce_btn"));
        stopRepeating(at<Button>("root.add_btn"));
    });
}

void ATW_Wild_Bag_Small_Item::showAllocation(int64_t placed) {
    atwView::showGoodsName(&at("root.title"), _goods, 170);
    at<Label>("root.btn_label").setText(std::to_string(placed));
    // The goods draw on the same points, so a step on one can change what another's buttons allow;
    // both are asked again on every refresh.
    enableRepeating(at<Button>("root.reduce_btn"), atw().wild().canLower(_goods));
    enableRepeating(at<Button>("root.add_btn"), atw().wild().canRaise(_goods));
}

ATW_Wild_Bag_Small_Item_S13::ATW_Wild_Bag_Small_Item_S13() : WildBagGoodsCell("wild_bag_item_small_s13") {
    at<Button>("root.choice_btn").setHandler([this](Button::Event event, const Touch& touch) {
        constexpr float kScroll = 30;  // the list scrolls up and down only: a finger may slip sideways
        if (event == Button::Event::Ended && std::abs(touch.at.y - touch.start.y) <= kScroll)
            atw().setWildBagSelectedIndex(_goods);
    });
    atw().listenEvent("wild_bag_item_small", this, [this] { refresh(); });
}

void ATW_Wild_Bag_Small_Item_S13::showAllocation(int64_t placed) {
    auto& mark = at<Label>("root.add_label");
    mark.setText(fmt::format("+{}", placed));
    mark.setVisible(placed > 0);
    const bool selected = atw().getWildBagSelectedIndex() == _goods;
    at("root.choice_btn").setVisible(!selected);
    at("root.choice_spine").setVisible(selected);
}

// ---- Shops ----

ATW_Wild_Bag_Big_Item::ATW_Wild_Bag_Big_Item() : WildBagPiece("wild_bag_item_big") {
    // fillRow casts the children by position, so a row must hold these two cells and nothing
    // before them.
    const auto newRow = [] {
        auto row = std::make_unique<Node>();
        for (int i = 0; i < 2; ++i) row->addChild(std::make_unique<ATW_Wild_Bag_Small_Item>());
        return row;
    };
    // Rounds up to whole rows of two: five goods give (5 + 1) / 2 = 3 rows, none give 0.
    TableView::Source source{.count = [this] { return static_cast<int>(_open.size() + 1) / 2; },
                             .cellSize =
                                 [](int) {
                                     return Size{400, 250};
                                 },
                             .newCell = newRow,
                             .fill = [this](Node& row, int index) { fillRow(row, index); }};
    _list = at("root.item_node")
                .addChild(std::make_unique<TableView>(Size{400, 330}, Direction::Vertical, std::move(source)));
    _list->setAnchor({});
    _list->setPosition({-200, -175});
    _list->setBounces(false);
    _list->setOnScroll([] { atw().updateEvent("wild_bag_scroll_stop_plus_reduce"); });
    atw().listenEvent("update_wild_bag_button", this, [this] { updateChoosenNode(); });
}

void ATW_Wild_Bag_Big_Item::fillRow(Node& row, int index) const {
    for (int side = 0; side < 2; ++side) {
        auto& cell = static_cast<WildBagGoodsCell&>(*row.children()[side]);
        // A single goods sits in the middle of the 400 wide row; otherwise the two sides stand at
        // 95 and 305.
        cell.setPosition({_open.size() == 1 ? 200.f : 95.f + 210 * side, 125});
        cell.updateNode(openGoodsAt(_open, 2 * index + side));
    }
}

void ATW_Wild_Bag_Big_Item::updateNode(int level) {
    _level = level;
    // _open must be set before reloadData, since the table's count and fill read it.
    _open = atw().wild().getWildBagCommodityList(level);
    ctorUIComponent<LanguageLabel>(&at("root.level")).setStringConfig({"ATW.shop_level", {level}});
    _list->reloadData();
    _list->scrollToIndex(0);
    updateChoosenNode();
}

void ATW_Wild_Bag_Big_Item::updateChoosenNode() {
    at("root.choosen_node").setVisible(atw().wild().isPlusWildPointsByLevel(_level));
}

float ATW_Wild_Bag_Big_Item_S13::heightOf(int level) {
    return atw().wild().getWildBagCommodityList(level).size() <= kGridColumns ? 245 : 390;
}

void ATW_Wild_Bag_Big_Item_S13::updateNode(int level) {
    const std::vector<AtwGoodsId> open = atw().wild().getWildBagCommodityList(level);
    const int all = atwModel().getLevelCommodityCount(level);
    ctorUIComponent<LanguageLabel>(&at("root.label_level")).setStringConfig({"ATW.shop_level", {level}});
    // Goods that need nothing more are missing from open, so 8 goods with 3 open read 5/8.
    at<Label>("root.lable_index").setText(fmt::format("{}/{}", all - static_cast<int>(open.size()), all));
    at<Label>("root.label_coins").setText(FONTS::formatByCount4(atwModel().getLevelRewardData(level), 15));
    while (_cells.size() < open.size()) {
        const size_t column = _cells.size() % kGridColumns;
        const size_t line = _cells.size() / kGridColumns;
        WildBagGoodsCell* cell = at("root.item_node").addChild(std::make_unique<ATW_Wild_Bag_Small_Item_S13>());
        cell->setPosition({kGridStep * (column + 0.5f), -kGridStep * (line + 0.5f)});
        _cells.emplace_back(cell);
    }
    // Runs over the cells, not the goods, so those left over from a longer shop are hidden.
    for (size_t i = 0; i < _cells.size(); ++i) _cells[i]->updateNode(openGoodsAt(open, i));
}

}
