/*
 * Builds one goods' panel of the shop page from its layout and fills it with the name, stars,
 * icon, progress and coins of the goods it is given. The constructor wires the touches once, and
 * updateRootNode sets _goods and redraws the rest. Both touch handlers read _goods when they fire,
 * so a panel can be given other goods without being wired again, but it needs one updateRootNode
 * before it is touched.
 */
#include "src/Systems/AroundTheWorld/Map/ShopItem.h"

#include "src/Common/Fonts.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwViews.h"
#include "src/Systems/AroundTheWorld/Map/MapParts.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

namespace ravo {

ATW_Shop_Item::ATW_Shop_Item(Page page) {
    libUI::createCsbNode(*this, atwRes().getUIPath("shop_item"))->setNoStep(true);
    _root = item("root");
    Button& area = nodeAt<Button>(*_root, "item_btn");
    area.setSwallow(false);  // the page hears swipes that begin here
    addTouchBtnMoveArea(&area, [this, touched = page.onTouchItem] { touched(_goods); });
    Node* collect = _root->item("btn_collect");
    addTouchEvent(collect, [this, collect, collected = page.onCollect] {
        collected(_goods, collect->worldPoint(collect->size().center()));
    });
}

void ATW_Shop_Item::updateRootNode(AtwGoodsId goods) {
    _goods = goods;
    const SeasonModel& model = atwModel();
    atwView::showGoodsName(_root->item("name_label"), goods, 200);
    nodeAt<Node>(*_root, "star_node").setVisible(model.getCurrentSeason() == 12);
    atwView::showStars(_root->item("star_node"), goods, 26);
    atwView::showGoodsIcon(_root->item("icon_sp"), goods);
    atwView::showProgress(_root->item("progress_node.track.bar"), _root->item("progress_node.progress_label"),
                          model.getCommodityProgress(goods.level, goods.index));
    nodeAt<Label>(*_root, "prize.label_coins")
        .setText(FONTS::formatByCount4(atwLinks().shownGoodsPrize(goods), 5, true));
    atwMap::showFinalSetTag(nodeAt<Node>(*_root, "final_set"), goods);

    // Goods whose prize is due show the button in place of the progress. Once they are collected,
    // due is false again, so the progress comes back together with complete_spine.
    const bool due = model.isCommodityPrizeDue(goods.level, goods.index);
    nodeAt<Node>(*_root, "complete_spine").setVisible(model.isCommodityCollected(goods.level, goods.index));
    nodeAt<Node>(*_root, "btn_collect").setVisible(due);
    nodeAt<Node>(*_root, "progress_node").setVisible(!due);
}

}
