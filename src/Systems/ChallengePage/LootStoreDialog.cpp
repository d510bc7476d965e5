/*
 * Shows the store's goods in a scrolling grid and sends an order when one is tapped. The cells are
 * made once, for the number of goods at opening, and each B_STORE::REFRESH_DATA event fills them
 * again from the store. The store holds the points, prices, discounts and the guide's step; the
 * dialog keeps only its cells and whether a guide was asked for. A tap goes either to the question
 * dialog or straight to the purchase.
 */
#include "src/Systems/ChallengePage/LootStoreDialog.h"

#include "engine/scene/Lists.h"
#include "src/Common/Fonts.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/Systems/ActivityB/LuckyLootStore.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {

constexpr Size kLootCell{290, 254};

// The question dialog gets the whole order, with price and prize; the direct purchase takes one
// piece and needs just the id and the discount flag.
void orderLoot(const Value& order) {
    LuckyLootStore& store = challengeHub().store();
    if (store.isConfirmShowFlag()) return store.showConfirmDialog(order);
    store.sendCollectBStorePrize(static_cast<int>(order["id"].asInt()), 1, order["discount"].asBool());
}

}

LootStoreDialog::LootStoreDialog(const Value& data)
    : CreatorNode("b_system_common/ui/b_store"), _needsGuide(data.has("need_guide")) {}

void LootStoreDialog::loadControls() {
    // The grid comes first, because refresh fills only cells that exist.
    addGrid(challengeHub().store().getRealBStoreItemData().size());
    refresh();
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::B_STORE::REFRESH_DATA, [this] { refresh(); }, this);
    onTap("root.guide.btn_next", [this] {
        LuckyLootStore& store = challengeHub().store();
        // The step is kept in the store, not in the dialog. Once it passes the maximum, showGuide
        // hides the guide.
        store.setBStoreGuideIndex(store.getBStoreGuideIndex() + 1);
        showGuide();
    });
    showGuide();
}

void LootStoreDialog::showGuide() {
    const LuckyLootStore& store = challengeHub().store();
    const int step = store.getBStoreGuideIndex();
    Node& guide = at("root.guide");
    guide.setVisible(_needsGuide && step <= store.getBStoreGuideMaxIndex());
    if (guide.visible()) setText("root.guide.tip.label", {"CHALLENGE_PAGE.store_guide_" + std::to_string(step)});
}

void LootStoreDialog::addGrid(size_t count) {
    const size_t columns = isPortrait ? 2 : 3, shownRows = isPortrait ? 3 : 2;
    const Size view{kLootCell.width * columns, kLootCell.height * shownRows};
    // The row count is rounded up, and the inner height never falls below the view's. In portrait,
    // 7 goods take 4 rows, 1016 high, in a view of 762; 2 goods still get 762.
    const float height = std::max(view.height, kLootCell.height * ((count + columns - 1) / columns));
    auto* list = at("root.list").addChild(std::make_unique<ScrollView>(view, Direction::Vertical));
    list->setAnchor({});
    list->setPosition({-view.width / 2, -view.height / 2});
    list->setInnerSize({view.width, height});
    for (size_t index = 0; index < count; ++index) {
        // Places are cell centres, and y is counted down from the top. Among those 7 goods, index
        // 3 is in the second column and second row, at x 435 and y 635.
        const Vec2 place{(index % columns + 0.5f) * kLootCell.width,
                         height - (index / columns + 0.5f) * kLootCell.height};
        Node* cell = libUI::createCreatorNode(list->inner(), "b_system_common/ui/b_store_item", 0, place);
        if (!cell) return;
        cell->setName("good" + std::to_string(index + 1));
        _cells.emplace_back(cell);
    }
}

void LootStoreDialog::refresh() {
    LuckyLootStore& store = challengeHub().store();
    at<Label>("root.points.label").setText(FONTS::format(store.getPoints(), true));
    const std::vector<LootItem> items = store.getRealBStoreItemData();
    for (size_t index = 0; index < _cells.size(); ++index) {
        // The number of goods may have changed since the grid was made: spare cells are hidden,
        // and goods beyond the last cell are not shown.
        _cells[index]->setVisible(index < items.size());
        if (index < items.size()) fillCell(*_cells[index], items[index]);
    }
}

void LootStoreDialog::fillCell(Node& cell, const LootItem& item) {
    const LuckyLootStore& store = challengeHub().store();
    const auto discount = store.getDiscount(item.id);
    // A discount counts only while it has purchases left; after that the full price applies again.
    const bool onSale = discount && discount->left > 0;
    const double fullPrice = store.getPrice(item.id);
    const double price = onSale ? discount->price : fullPrice;
    const int left = store.getPurchasesLeft(item.id);

    Node& prize = nodeAt(cell, "prize");
    const float width = updateCommonReward(&prize, item.prize, {.order = {"coin"}, .diffX = 200});
    // The width comes back unscaled, so it is multiplied by the node's scale before halving: 200
    // at a scale of 0.5 moves the prize to -50.
    prize.setPosition({-width * prize.scale().x / 2, prize.position().y});
    ctorUIComponent<LanguageLabel>(&nodeAt(cell, "left"))
        .setStringConfig(left > 0 ? LanguageText{"CHALLENGE_PAGE.x_left", {left}}
                                  : LanguageText{"CHALLENGE_PAGE.sold_out"});
    nodeAt(cell, "sold_out").setVisible(left == 0);
    nodeAt(cell, "discount").setVisible(onSale && left > 0 && fullPrice > price);
    // A price of 75 against 100 gives "-25%".
    if (fullPrice > price)
        nodeAt<Label>(cell, "discount.label").setText(std::to_string(std::lround(100 * price / fullPrice) - 100) + "%");

    Button& button = nodeAt<Button>(cell, "btn");
    button.setVisible(left > 0);
    button.setEnabled(price <= store.getPoints());
    nodeAt<Label>(button, "label").setText(FONTS::format(price, true));
    // The order holds the price and discount as they are at this filling; the next refresh builds
    // a new one.
    const Value order = Value::map({{"id", item.id}, {"discount", onSale}, {"price", price}, {"prize", item.prize}});
    ravo::addTouchEvent(&button, [order] { orderLoot(order); });
}

}
