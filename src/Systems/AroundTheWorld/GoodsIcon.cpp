/*
 * Builds the small view of one goods from a layout chosen by the caller's options, then fills it
 * from the season model. getAtwSingleShopItem() creates the node and passes it to
 * fillAtwSingleShopItem(), which can also be called directly on a node that exists already. The
 * activity look, switched on by a key in the data, changes the layout choice and the number format
 * and adds the tag for the last open goods.
 */
#include "src/Systems/AroundTheWorld/GoodsIcon.h"

#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "src/Common/Fonts.h"
#include "src/Common/Spine.h"
#include "src/Common/Touch.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/AtwViews.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

bool isActivityLook(const AtwGoodsIcon& icon) { return icon.data.has("isCActivity"); }

std::string goodsIconLayout(const AtwGoodsIcon& icon) {
    // An explicit layout wins over both flags, and the large look applies only outside activities.
    if (icon.data.has("csb")) return icon.data["csb"].asText();
    if (icon.is_new && !isActivityLook(icon)) return atwRes().getUIPath("shop_item_single");
    return atwRes().getUIPath(icon.is_vertical ? "shop_single_item" : "shop_single_item_h");
}

/// The animation of the tag that marks the last open goods of its shop or of the season; empty for any other.
std::string lastGoodsAnimation(AtwGoodsId goods) {
    // Collected goods are skipped. Another open goods in the same shop ends the search with no
    // tag, while one in a different shop only rules out the season. For goods {3, 2} with {5, 1}
    // still open, the result is the shop's tag.
    bool lastOfSeason = true;
    for (const AtwGoodsId other : atwModel().allGoods()) {
        if (other == goods || atwModel().getCommodityData(other.level, other.index)["collected"] != 0) continue;
        if (other.level == goods.level) return {};
        lastOfSeason = false;
    }
    // The translated tags number their animations the other way round.
    const LanguageController& languages = LanguageController::getInstance();
    const std::string language = languages.getResAvailableLanguageKey(atwRes().folder(), DOWNLOAD_TYPE::AATW);
    // Season and shop tags are animation2 and animation1 in English, animation1 and animation3 in
    // Chinese, and animation1 and animation2 in the other languages.
    if (language == LANGUAGE::ENGLISH) return lastOfSeason ? "animation2" : "animation1";
    if (lastOfSeason) return "animation1";
    return language == LANGUAGE::CHINESE ? "animation3" : "animation2";
}

void showLastGoodsTag(Node* holder, AtwGoodsId goods) {
    const std::string animation = lastGoodsAnimation(goods);
    if (!holder || animation.empty()) return;
    atwRes().updateRes(holder, Value::map({{"type", "spine"}, {"name", "shop_item_tag"}, {"ani", animation}}));
}

}

Own<Node> getAtwSingleShopItem(const AtwGoodsIcon& icon) {
    if (!atw().hasDownloaded()) return nullptr;
    Own<Node> node = libUI::createCreatorNode(goodsIconLayout(icon));
    if (node) fillAtwSingleShopItem(*node, icon);
    return node;
}

void fillAtwSingleShopItem(Node& node, const AtwGoodsIcon& icon) {
    // A layout without a root stays untouched. The points and progress labels may be absent too,
    // so a custom layout can leave them out.
    Node* root = node.item("root");
    if (!root) return;
    const AtwGoodsId goods = icon.goods;
    atwView::showGoodsName(root->item("desc_node.name"), goods, icon.is_new ? 210 : 150);
    atwView::showStars(root->item("desc_node.star_node"), goods, icon.is_new ? 40 : 25);
    atwView::showGoodsIcon(root->item("icon_sp"), goods);
    if (auto* points = root->item<Label>("add_points")) {
        // Activities print the plain digits; elsewhere the points are formatted like coins.
        const std::string number =
            isActivityLook(icon) ? std::to_string(icon.point) : COIN_PARSER(static_cast<double>(icon.point));
        points->setText("+" + number);
        points->setVisible(icon.point > 0);
    }
    const AtwProgress progress = atwModel().getCommodityProgress(goods.level, goods.index).capped();
    // No label is passed here because the text is written below in its own form, from the same
    // capped value as the bar.
    atwView::showProgress(root->item("progress_node.track.bar"), nullptr, progress);
    if (auto* label = root->item<Label>("progress_node.progress_label"))
        label->setText(fmt::format("{}/{}", progress.current, progress.target));  // narrow: without separators
    if (isActivityLook(icon)) showLastGoodsTag(root->item("tag_node"), goods);
    // The goods and the data are copied into the handler, since the icon is only borrowed for this
    // call and the tap comes later.
    addBtnEvent(root->item<Button>("show_btn"),
                [goods, data = icon.data] { atwOpeners().showShopItemDetail(goods.level, goods.index, data); });
}

}
