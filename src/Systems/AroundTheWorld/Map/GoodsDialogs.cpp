/*
 * Two detail views share the helpers that draw a goods' name, picture, stars and progress. The
 * shop's view keeps the current goods in _goods; paging changes its index, and updateRootNode()
 * redraws everything from the model, as it does when one of the listened events arrives. The view
 * for other features is drawn once in loadControls(): variantOf() decides which cards are visible,
 * how far the row is shifted and which total is shown.
 */
#include "src/Systems/AroundTheWorld/Map/GoodsDialogs.h"

#include "engine/scene/Action.h"
#include "src/Common/Fonts.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwLinks.h"
#include "src/Systems/AroundTheWorld/AtwViews.h"
#include "src/Systems/AroundTheWorld/Map/MapParts.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/Pager.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr float kLargeGoodsScale = 1.3f;

AtwGoodsId goodsNamedBy(const Value& data) {
    // Both numbers count from 1, and anything lower is raised to it: {3, 0} becomes the first
    // goods of shop 3.
    return {std::max(1, smallNumber(data["level"])), std::max(1, smallNumber(data["index"]))};
}

void showProgressOf(const Node& holder, AtwProgress progress) {
    atwView::showProgress(holder.item("progress_node.track.bar"), holder.item("progress_node.progress_label"),
                          progress);
}

void showGoodsOn(const Node& holder, AtwGoodsId goods, float nameWidth, float starSpacing) {
    atwView::showGoodsName(holder.item("name_label"), goods, nameWidth);
    atwView::showGoodsIcon(holder.item("icon_sp"), goods);
    atwView::showStars(holder.item("star_node"), goods, starSpacing);
    showProgressOf(holder, atwModel().getCommodityProgress(goods.level, goods.index));
}

}

// ---- From the shop page ----

ATW_Commodity_Pop::ATW_Commodity_Pop(const Value& data)
    : AtwDialog("commodity_pop", {.closesOnWildBagQuit = true}), _goods(goodsNamedBy(data)) {}

void ATW_Commodity_Pop::loadControls() {
    for (const char* event : {"commodity_data", "on_hide_bag_prize_pop"})
        listenEvent(event, [this] { updateRootNode(); });
    // The label nodes are handed over first, because updateRootNode() later passes only an amount
    // for them.
    atwLinks().sendAtwFinalSetLabel(item("root.final_set.old_coins"), item("root.final_set.line"));
    const auto showPage = [this](int page) {
        // Pages count from 0 and goods from 1, so page 3 is goods 4; the pager's starting page
        // below makes the reverse step.
        _goods.index = page + 1;
        updateRootNode();
        bounceIcon(0);
    };
    Pager::attach(at("root"), {.count = atwModel().getLevelCommodityCount(_goods.level),
                               .first = _goods.index - 1,
                               .previous = &at("root.left_btn"),
                               .next = &at("root.right_btn"),
                               .show = showPage});
    // Capturing the node by reference works because the action runs on that same node and ends
    // with it. It repeats while the tick is hidden too, so updateRootNode() only has to switch the
    // visibility.
    Node& check = at("root.node_gou");
    check.run(
        action::forever(action::sequence(action::call([&check] { libUI::runShakeAction(&check); }), action::wait(3))));
}

void ATW_Commodity_Pop::onShown() { bounceIcon(0.36f); }  // once the frame has popped in

void ATW_Commodity_Pop::bounceIcon(float delay) {
    // The icon's own scale is multiplied, not replaced: one of 0.8 ends at 1.04.
    const float scale = kLargeGoodsScale * atwRes().getCommodityIconDetialScale(_goods.level, _goods.index);
    atwView::bounceIn(item("root.icon_sp"), scale, delay);
}

void ATW_Commodity_Pop::updateRootNode() {
    const auto [level, index] = _goods;
    // Complete and collected are separate states. A full goods whose prize is still due has the
    // light on and no tick, and its uncomplete_spine stays visible until the prize is collected.
    const bool collected = atwModel().isCommodityCollected(level, index);
    showGoodsOn(at("root"), _goods, 440, 40);
    at("root.light_spine").setVisible(atwModel().isCommodityComplete(level, index));
    at("root.uncomplete_spine").setVisible(!collected);
    at("root.node_gou").setVisible(collected);
    atwMap::showPrizeBlock(at("root"), atwLinks().shownGoodsPrize(_goods), collected);
    atwMap::showFinalSetTag(at("root.final_set"), _goods);
    // This label takes the plain reward from the model, while the prize block above shows the
    // amount from shownGoodsPrize().
    if (atwMap::isFinalSetRunning()) atwLinks().setAtwFinalSetLabel(atwModel().getCommodityRewardData(level, index));
}

// ---- From another feature's icon ----

ATW_Shop_Item_Detail_Dialog::Variant ATW_Shop_Item_Detail_Dialog::variantOf(const SeasonModel& model,
                                                                            AtwGoodsId goods) {
    // Starts from the widest case and narrows it with each uncollected goods found. For goods {2,
    // 1}, an open {4, 3} lowers the result to Shop and the search goes on, while an open {2, 2}
    // settles it as Normal at once.
    Variant variant = Variant::Season;
    for (const AtwGoodsId other : model.allGoods()) {
        if (other == goods || model.getCommodityData(other.level, other.index)["collected"] != 0) continue;
        if (other.level == goods.level) return Variant::Normal;
        variant = Variant::Shop;
    }
    return variant;
}

ATW_Shop_Item_Detail_Dialog::ATW_Shop_Item_Detail_Dialog(const PopupData& data)
    : AtwDialog("shop_item_detail", {.closesOnSeasonChange = false, .sound = ""}),
      _goods(goodsNamedBy(data)),
      _calls(data.take<AtwDetailCalls>()) {}

void ATW_Shop_Item_Detail_Dialog::loadControls() {
    constexpr int kShopsBeforeTheLast = 9;
    const Variant variant = variantOf(atwModel(), _goods);
    showGoodsOn(at("root.cards.item_node"), _goods, 200, 30);
    atwView::showShopIcon(item("root.cards.shop_item.icon_sp"), _goods.level);
    showProgressOf(at("root.cards.shop_item"), atwModel().getLevelProgressNew(_goods.level));
    // This card is visible only when no other goods of the season is open, so its bar uses the
    // constant instead of asking the model.
    showProgressOf(at("root.cards.season_item"), {kShopsBeforeTheLast, atwModel().getLevelCount()});
    at("root.cards.shop_item").setVisible(variant != Variant::Normal);
    at("root.cards.season_item").setVisible(variant == Variant::Season);

    constexpr float kCardDistance = 260;
    // Each further card moves the row left by half a card distance to keep the visible ones
    // centred: 0 for Normal, -130 for Shop and -260 for Season.
    at("root.cards").setPosition({-kCardDistance / 2 * static_cast<int>(variant), at("root.cards").position().y});
    showCoins(variant);
}

void ATW_Shop_Item_Detail_Dialog::showCoins(Variant variant) {
    const double shown = atwLinks().shownGoodsPrize(_goods);
    const double goods = atwModel().getCommodityRewardData(_goods.level, _goods.index);
    const double shop = atwModel().getLevelRewardData(_goods.level);
    const double season = atwModel().getSeasonRewardData();
    at<Label>("root.cards.item_node.label_merchandise").setText(COIN_PARSER(shown));
    at<Label>("root.cards.shop_item.label_shop_small").setText(COIN_PARSER(shop));
    at<Label>("root.cards.season_item.label_season_small").setText(COIN_PARSER(season));
    // Indexed by the variant, so the order here must follow the enum. With 100 for the goods, 500
    // for the shop and 2000 for the season, Shop shows 600 and Season 2600.
    const double totals[] = {shown, goods + shop, goods + shop + season};
    atwView::showPrizeRow(item("root.prize_node"), totals[static_cast<int>(variant)], 600);
}

void ATW_Shop_Item_Detail_Dialog::show(double delay) {
    AtwDialog::show(delay);
    // Runs after the base class has shown the dialog, and may be left unset by the caller.
    if (_calls.onShowFunc) _calls.onShowFunc(*this);
}

}
