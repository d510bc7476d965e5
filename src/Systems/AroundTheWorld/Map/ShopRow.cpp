/*
 * Lays the shops out in a horizontal table and draws each one's look, name, progress and number of
 * due prizes from the season model. The table counts its slots from 0 while levels start at 1, so
 * fill and shop() convert between the two. attached() must have built the table before the row is
 * reloaded, centred or asked for a shop. A touched shop passes the level it shows at that moment
 * to the row's callback.
 */
#include "src/Systems/AroundTheWorld/Map/ShopRow.h"

#include "src/Include/Screen.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwViews.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr Size kShopSlot{390, 500};
constexpr const char* kShopCellName = "level_item";

float marginBeforeShop(int index) {
    if (index > 0) return 0;
    return atwModel().getCurrentSeason() == 9 ? 60 : 100;
}

// The first slot and the one at index 9 are wider, which leaves room beside their shops: in season
// 9 the first is 60 + 390 = 450 wide, the other 390 + 170 = 560.
Size shopSlotSize(int index) {
    const float marginBehind = index == 9 ? 170 : 0;
    return {marginBeforeShop(index) + kShopSlot.width + marginBehind, kShopSlot.height};
}

}

// ---- A shop ----

ATW_Level_Item::ATW_Level_Item(std::function<void(int level)> onTouchItem) {
    setName(kShopCellName);
    libUI::createCsbNode(*this, atwRes().getUIPath("level_item"))->setNoStep(true);
    _root = item("root");
    Button& button = nodeAt<Button>(*_root, "item_btn");
    button.setSwallow(false);
    addTouchBtnMoveArea(&button, [this, onTouchItem = std::move(onTouchItem)] { onTouchItem(_level); });
}

void ATW_Level_Item::updateRootNode(int level, bool play_plus_action) {
    _level = level;
    const SeasonModel& model = atwModel();
    const bool collected = model.isLevelCollected(level);
    const bool plusLook = model.isAtwPlus() && !play_plus_action;
    nodeAt<Node>(*_root, "bg_normal").setVisible(!plusLook);
    nodeAt<Node>(*_root, "bg_plus").setVisible(plusLook);
    atwRes().updateRes(_root->item("icon_sp"), plusLook ? atwRes().getRoundRes("level_icon", level)
                                                        : atwRes().getSeasonRes("level_icon", level));
    ctorUIComponent<LanguageLabel>(_root->item("current_label"))
        .setOriginMaxWidth(290)
        .setStringConfig(atwView::shopName(level));

    nodeAt<Node>(*_root, "light_spine").setVisible(collected);
    nodeAt<Node>(*_root, "complete_sp").setVisible(collected);
    nodeAt<Node>(*_root, "progress_node").setVisible(!collected);
    atwView::showProgress(_root->item("progress_node.track.bar"), _root->item("progress_node.progress_label"),
                          model.getLevelProgressNew(level));

    int due = 0;
    for (int index = 1; index <= model.getLevelCommodityCount(level); ++index)
        due += model.isCommodityPrizeDue(level, index);
    libUI::updateCommonRedCount(_root->item("red_node"), due);
}

// ---- The row ----

void AtwShopRow::attached() {
    const float width = std::max(1280.f, FRAME_WIDTH());
    TableView::Source source{.count = [] { return atwModel().getLevelCount(); },
                             .cellSize = shopSlotSize,
                             .fill = [this](Node& slot, int index) { fill(slot, index); }};
    _table = node().addChild(
        std::make_unique<TableView>(Size{width, kShopSlot.height}, Direction::Horizontal, std::move(source)));
    _table->setName("tableview");
    _table->setAnchor({0, 0});
    _table->setPosition({-width / 2, -260});
    _table->setBounces(false);
}

void AtwShopRow::fill(Node& slot, int index) {
    auto* item = slot.item<ATW_Level_Item>(kShopCellName);
    // An item already in the slot is found by the name its constructor set, and is then only
    // refilled.
    if (!item) item = slot.addChild(std::make_unique<ATW_Level_Item>(_onTouchItem));
    // The margin lies before the shop and so shifts its centre: index 0 in season 9 gives 60 + 195
    // = 255.
    item->setPosition({marginBeforeShop(index) + kShopSlot.width / 2, 200});
    item->updateRootNode(index + 1, _beforePlus);
    slot.setName("shop_" + std::to_string(index + 1));
}

void AtwShopRow::reload() { _table->reloadData(); }

// Brings the shop's middle to half the table's width. Level 3 in season 9 has its middle at 60 +
// 2.5 * 390 = 1035, so a table 1280 wide gets the offset 640 - 1035 = -395. The extra width behind
// index 9 is not counted, so the sum holds up to level 10.
void AtwShopRow::centre(int level) {
    const float middle = marginBeforeShop(0) + (level - 0.5f) * kShopSlot.width;
    _table->setOffset({_table->size().width / 2 - middle, 0});
}

void AtwShopRow::turnToPlus() {
    // Must come before the reload, because fill hands this flag to the shops it draws.
    _beforePlus = false;
    reload();
    for (int level = 1; level <= atwModel().getLevelCount(); ++level) atwView::bounceIn(shop(level));
}

Node* AtwShopRow::shop(int level) const {
    const Node* slot = _table->cellAtIndex(level - 1);
    return slot ? slot->childByName(kShopCellName) : nullptr;
}

}
