/*
 * Lets the player spread a wild bag's points, with a base class for the common controls and two
 * layouts that supply the list of shops. The allocation is not kept here: it lies in atw().wild(),
 * the selected goods lie in the controller, and events bring refresh() to show their state. The
 * base loadControls() calls buildList() and then refresh(), so a layout must prepare what these
 * need before it calls the base. After a confirm, the prize callback closes the dialog.
 */
#include "src/Systems/AroundTheWorld/WildBag/WildBagDialogs.h"

#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "engine/scene/Lists.h"
#include "engine/scene/Slider.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Touch.h"
#include "src/Include/Screen.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/AtwViews.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/Systems/AroundTheWorld/WildBag/HoldToRepeat.h"
#include "src/Systems/AroundTheWorld/WildBag/WildBagItems.h"
#include "src/Systems/AroundTheWorld/WildBag/WildBagPops.h"
#include "src/UI/CountDown.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr Size kShopColumn{520, 575};
constexpr Size kShopList{610, 446};

/// The shop piece of a list's cell, which gets one at its first use.
template <class Piece>
Piece& shopPieceOf(Node& cell) {
    // Cells are reused for other shops, so a piece is made just for an empty cell and refilled
    // later. The cast holds as long as a list uses one Piece type and puts nothing else first in
    // its cells.
    if (cell.children().empty()) cell.addChild(std::make_unique<Piece>());
    return static_cast<Piece&>(*cell.children().front());
}

}

// The shops are fixed here because both lists look them up by cell index; a shop completed while
// the dialog is open must not shift the others.
AtwWildBagDialog::AtwWildBagDialog(std::string_view layout)
    : AtwDialog(layout, {.closesOnWildBagQuit = true, .counted = true, .sound = ""}),
      _shops(atwModel().getUnfinishedShops()) {}

void AtwWildBagDialog::loadControls() {
    listenEvent("hide_wild_bag_dialog", [this] { hide(); });
    listenEvent("update_wild_bag_button", [this] { refresh(); });
    // Passed on as the button event, so that its other listeners update along with this dialog.
    listenEvent("commodity_data", [] { atw().updateEvent("update_wild_bag_button"); });
    onTap("root.confirm_btn", [this] { onTouchConfirmBtn(); });
    const auto touched = [this](const Touch&) {
        hideTip();
        // Not claiming the touch lets it go on to the controls, so one tap both hides the tip and
        // does its work.
        return false;
    };
    addEventToNode(&at("root.tip_node"), {.began = touched, .swallow = false});
    buildList();
    refresh();
}

void AtwWildBagDialog::refresh() {
    at<Label>("root.point_label").setText(std::to_string(atw().wild().getWildBagPoint()));
    // This changes just the look. The button must still take taps, since a tap too early is what
    // shows the tip.
    at<Button>("root.confirm_btn").setBright(atw().wild().canConfirm());
}

void AtwWildBagDialog::onTouchConfirmBtn() {
    // A confirmed allocation ignores further taps, so the same points are not sent twice.
    if (atw().wild().isConfirmed()) return;
    if (!atw().wild().canConfirm()) return showTip();
    // Set before the request, so that it is in place when the answer comes. The handle covers a
    // dialog that has gone by then.
    atw().setPrizeCollectCallback([self = Handle<AtwWildBagDialog>(this)] {
        if (!self) return;
        self->hide();
        if (atwModel().getCurrentSeason() == 7) atwOpeners().showAtwDialog({}, {}, {.overlap_wild = true});
    });
    // After a refusal the points are back in the bag.
    atw().ConsumeAtwWildBag([](const Answer&) { atw().updateEvent("update_wild_bag_button"); });
    // Sent at once as well, so that the controls do not wait for the answer to show the new state.
    atw().updateEvent("update_wild_bag_button");
}

void AtwWildBagDialog::showTip() {
    Node& tip = at("root.tip_node");
    // A second tap starts the tip afresh instead of mixing two runs. Untouched, it is gone after
    // 0.22 + 0.1 + 2.5 + 0.2 = 3.02 seconds.
    tip.stopActions();
    tip.setScale(0);
    tip.run(action::sequence(action::show(), action::scaleTo(0.22f, 1.1f), action::scaleTo(0.1f, 1), action::wait(2.5f),
                             action::scaleTo(0.2f, 0), action::hide()));
}

void AtwWildBagDialog::hideTip() {
    Node& tip = at("root.tip_node");
    // Without this, the remaining steps of showTip() would go on scaling the tip against the ones
    // below.
    tip.stopActions();
    tip.run(action::sequence(action::scaleTo(0.2f, 0), action::hide()));
}

void AtwWildBagDialog::onClose() {
    // When play is not possible there is nothing to ask: the allocation is reset and the dialog
    // closes directly.
    if (!atw().canPlay()) {
        atw().resetWildBagInfo();
        return hide();
    }
    // The flag is set and tested in one step and cleared when the question closes, so repeated
    // close taps open a single question.
    if (std::exchange(_asking, true)) return;
    openDialog(makeCreatorNode<ATW_Wild_Bag_Close_Pop>(), 0, [self = Handle<AtwWildBagDialog>(this)] {
        if (self) self->_asking = false;
    });
}

void AtwWildBagDialog::place() {
    AtwDialog::place();
    // Comes after the base has placed the dialog, so that this scale is the one that stays.
    node().setScale(SHRINKSCALE_H());  // it has turned the screen to landscape
}

// ---- The first layout ----

void ATW_Wild_Bag_Pop_Dialog::buildList() {
    const auto fill = [this](Node& cell, int index) {
        auto& column = shopPieceOf<ATW_Wild_Bag_Big_Item>(cell);
        // A single shop is centred in the whole view, at x 520 of 1040; otherwise each stands in
        // the middle of its own column, at 260.
        column.setPosition({_shops.size() == 1 ? kShopColumn.width : kShopColumn.width / 2, 252.5f});
        column.updateNode(_shops[index]);
    };
    const Size view{2 * kShopColumn.width, kShopColumn.height};
    TableView::Source source{.count = [this] { return static_cast<int>(_shops.size()); },
                             .cellSize = [](int) { return kShopColumn; },
                             .fill = fill};
    _list = at("root.item_node").addChild(std::make_unique<TableView>(view, Direction::Horizontal, std::move(source)));
    _list->setAnchor({});
    // With the anchor at the corner, a shift by one column centres the view, two columns wide, on
    // its node.
    _list->setPosition({-kShopColumn.width, -314.5f});
    _list->setBounces(false);
    // Two columns just fill the view, so there is something to scroll from the third shop on.
    _list->setTouchEnabled(_shops.size() > 2);
    _list->setOnScroll([this] {
        updateBtnNode();
        atw().updateEvent("wild_bag_scroll_stop_plus_reduce");
    });
    // A press moves by a whole view, that is two shops. Going left raises the offset.
    onTap("root.left_btn", [this, view] { scrollBy(view.width); });
    onTap("root.right_btn", [this, view] { scrollBy(-view.width); });
    updateBtnNode();
}

void ATW_Wild_Bag_Pop_Dialog::updateBtnNode() {
    // The offset is at its maximum at the left end and at its minimum at the right end, so each
    // arrow disappears at its own end.
    at("root.left_btn").setVisible(_list->offset().x < _list->maxOffset().x);
    at("root.right_btn").setVisible(_list->offset().x > _list->minOffset().x);
}

void ATW_Wild_Bag_Pop_Dialog::scrollBy(float distance) {
    _list->setOffset({_list->offset().x + distance, _list->offset().y}, 0.3f);
}

// ---- The layout of season 13 ----

void ATW_Wild_Bag_Pop_Dialog_S13::loadControls() {
    libUI::runBreathAction(&at("root.bag_icon"));
    // Both fills share one track: the points before the allocation lie over those after it.
    libUI::changeOnlyParent(&at("root.selected.track_g.bar"), &at("root.selected.progress_bar_g"));
    // The bar has left this node by now and stays visible.
    at("root.selected.track_g").setVisible(false);
    libUI::configCountDownLabelInTime(&at("root.time.label"), [] { return atwModel().getWildBagLeftTime(); });
    addHoldToRepeat(at<Button>("root.reduce_btn"), [this] { changePoint(false); });
    addHoldToRepeat(at<Button>("root.add_btn"), [this] { changePoint(true); });
    std::vector<AtwGoodsId> open;
    if (!_shops.empty()) open = atw().wild().getWildBagCommodityList(_shops.front());
    // The first open goods of the first shop start out selected. Without any, the selection is
    // empty and refresh() hides the panel.
    atw().setWildBagSelectedIndex(open.empty() ? std::nullopt : std::optional(open.front()));
    listenEvent("wild_bag_item_small", [this] { refresh(); });
    // Last, because it builds the list and refreshes, which needs the moved bar, the button
    // handlers and the selection.
    AtwWildBagDialog::loadControls();
}

void ATW_Wild_Bag_Pop_Dialog_S13::buildList() {
    std::vector<float> heights;
    for (const int shop : _shops) heights.push_back(ATW_Wild_Bag_Big_Item_S13::heightOf(shop));
    const auto fill = [this, heights](Node& cell, int index) {
        auto& row = shopPieceOf<ATW_Wild_Bag_Big_Item_S13>(cell);
        // The row's origin lies in the middle of the cell's top edge: for a cell 300 high, at x
        // 305 and y 300.
        row.setPosition({kShopList.width / 2, heights[index]});
        row.updateNode(_shops[index]);
    };
    TableView::Source source{.count = [this] { return static_cast<int>(_shops.size()); },
                             .cellSize =
                                 [heights](int index) {
                                     return Size{kShopList.width, heights[index]};
                                 },
                             .fill = fill};
    auto* list =
        at("root.item_node").addChild(std::make_unique<TableView>(kShopList, Direction::Vertical, std::move(source)));
    list->setAnchor({});
    list->setPosition({-472, -237});
    addSlider(*list);
}

void ATW_Wild_Bag_Pop_Dialog_S13::addSlider(TableView& list) {
    const float top = list.minOffset().y;
    const float range = list.maxOffset().y - top;
    const auto track = Sprite::create(atwRes().getImagePath("slider_track", true));
    const auto thumb = Sprite::create(atwRes().getImagePath("slider_thumb", true));
    // A list that fits needs no slider, and leaving here also keeps a range of 0 out of the
    // division below.
    if (range <= 0 || !track || !thumb) return;
    auto* slider = at("root.slider_node").addChild(std::make_unique<Slider>(track->frame(), nullptr, thumb->frame()));
    slider->setRotation(90);
    // The two conversions are inverse. With top at -400 and a range of 400, 25 percent sets the
    // offset to -300, and an offset of -300 sets the slider to 25.
    slider->setOnChange([&list, top, range](float percent) { list.setOffset({0, top + range * percent / 100}); });
    list.setOnScroll([&list, slider, top, range] { slider->setValue((list.offset().y - top) / range * 100); });
}

void ATW_Wild_Bag_Pop_Dialog_S13::refresh() {
    AtwWildBagDialog::refresh();
    const WildBagAllocation& wild = atw().wild();
    const std::optional<AtwGoodsId> goods = atw().getWildBagSelectedIndex();
    // Done before the early return, so that losing the selection also disables both buttons and
    // ends a hold.
    enableRepeating(at<Button>("root.reduce_btn"), goods && wild.canLower(*goods));
    enableRepeating(at<Button>("root.add_btn"), goods && wild.canRaise(*goods));
    at("root.selected").setVisible(goods.has_value());
    if (!goods) return;
    const int64_t placed = wild.getWildBagSendTblByIndex(*goods);
    const AtwProgress before = atwModel().getCommodityProgress(goods->level, goods->index);
    atwView::showGoodsIcon(&at("root.selected.item_icon"), *goods);
    atwView::showStars(&at("root.selected.star_node"), *goods, 30);
    at<Label>("root.selected.item_point_label").setText(std::to_string(placed));
    // With 30 of 100 points stored and 20 placed, this bar shows 30 and the next one 50; the strip
    // between them is the allocation.
    atwView::showProgress(&at("root.selected.progress_bar_g.bar"), nullptr, before);
    atwView::showProgress(&at("root.selected.progress_bar_y.bar"), &at("root.selected.progress_label"),
                          {before.current + placed, before.target});
}

void ATW_Wild_Bag_Pop_Dialog_S13::changePoint(bool isAdd) {
    // The selection is read at each step, so a held button acts on whatever goods are selected at
    // that moment.
    if (const auto goods = atw().getWildBagSelectedIndex()) atw().stepWildBag(*goods, isAdd);
}

void ATW_Wild_Bag_Pop_Dialog_S13::onClosing() {
    // The listeners go first, so that clearing the selection cannot refresh a dialog that is
    // closing. The controller holds the selection, which would otherwise outlast the dialog.
    atw().cancelEvent(this);
    atw().setWildBagSelectedIndex();
    AtwWildBagDialog::onClosing();
}

}
