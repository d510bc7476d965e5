/*
 * Shows one shop at a time and slides between them with two slots that swap roles: _shownSlot
 * holds the current goods, _spareSlot waits hidden. _level names the shop; updateFrame() draws
 * everything around the goods from it, and updateShopItem() fills a slot. _sliding drops further
 * turns during a slide, and _collecting blocks navigation while a prize is collected. _guide
 * exists only if the tutorial was unfinished when the dialog was built, so it is tested before
 * use.
 */
#include "src/Systems/AroundTheWorld/Map/ShopDialog.h"

#include "engine/scene/Action.h"
#include "src/Common/AudioControl.h"
#include "src/Common/HeaderWidget.h"
#include "src/Event/EventNames.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/AtwViews.h"
#include "src/Systems/AroundTheWorld/Map/GuideNode.h"
#include "src/Systems/AroundTheWorld/Map/MapParts.h"
#include "src/Systems/AroundTheWorld/Map/ShopItem.h"
#include "src/Systems/AroundTheWorld/PrizeChain.h"
#include "src/UI/Adapt.h"
#include "src/UI/Pager.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

#include <algorithm>

namespace ravo {

namespace {

constexpr float kShopSlideWidth = 1560;
constexpr float kShopSlideSeconds = 0.5f;

// The tables are read at count - 1: three goods stand 340 apart, or 350 in season 13. Counts
// outside 1 to 7 get 170, which also keeps the index inside the tables.
float goodsSpacing(int count) {
    constexpr float kUsual[] = {1200, 200, 340, 250, 229, 184, 164};
    constexpr float kSeason13[] = {1200, 200, 350, 280, 245, 202, 170};
    if (count < 1 || count > 7) return 170;
    return (atwModel().getCurrentSeason() == 13 ? kSeason13 : kUsual)[count - 1];
}

// Brings any number into the season's range: with 10 shops, 0 becomes 1 and 11 becomes 10. The
// inner max keeps the upper bound at 1 or more, since std::clamp needs bounds in order even when
// the season has no shops.
int nearestShop(int level) { return std::clamp(level, 1, std::max(1, atwModel().getLevelCount())); }

}

ATW_Shop_Dialog::ATW_Shop_Dialog(const Value& data)
    : AtwDialog("shop_dialog", {.closesOnWildBagQuit = true, .sound = ""}),
      _level(nearestShop(smallNumber(data["level"]))) {}

void ATW_Shop_Dialog::loadControls() {
    atwMap::finishGuideBeyondFirstShop();
    listenEvents();
    _itemView = &at("root.item_view");
    _prizeBlock = &at("root.level_prize_node");
    _shownSlot = _itemView->item("item_1");
    _spareSlot = _itemView->item("item_2");
    atwView::showBackdrop(item("root.bg_sp"));
    onTap("root.bag_btn", [this] { atwMap::openStore(at<Button>("root.bag_btn"), "is_coins"); });
    configNavigation();
    updateFrame();
    updateShopItem(*_shownSlot, _level);
    if (atwModel().isGuideEnd()) return;
    _guide = root()->addChild(std::make_unique<ATW_Guide_Node>(), 10);
    updateGuideNode();
}

void ATW_Shop_Dialog::listenEvents() {
    for (const char* event : {"commodity_data", "on_hide_bag_prize_pop"}) {
        listenEvent(event, [this] {
            updateFrame();
            updateShopItem(*_shownSlot, _level);
        });
    }
    listenEvent("on_collect_atw_shop", [this] { updateFrame(); });
    listenEvent("guide_index", [this] { onGuideIndex(); });
    // Outside season 7 the page slides to the player's current shop, or stays when it is already
    // there. In season 7 it stays put and only the tutorial is refreshed.
    listenEvent("on_hide_shop_prize_pop", [this] {
        if (atwModel().getCurrentSeason() == 7)
            updateGuideNode();
        else
            updateShopItemShowIndex(atwModel().getCurrentLevel());
    });
    listenEvent("after_collect_atw_all_shop", [this] {
        updateFrame();
        updateShopItem(*_shownSlot, 1);
        hide();
    });
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::ATW::OPEN_ALL_PURCHASE_BTN, [this] { updateFrame(); }, this);
}

void ATW_Shop_Dialog::configNavigation() {
    onTap("root.left_btn", [this] { updateShopItemShowIndex(_level - 1); });
    onTap("root.right_btn", [this] { updateShopItemShowIndex(_level + 1); });
    // A negative distance leads to the next shop: a swipe of -80 at shop 3 opens shop 4. Turning
    // is off during a collection and while a tip shows. The arrows don't pass through here, so
    // setCollecting() disables them itself.
    const auto turn = [this](float distance) {
        if (!_collecting && !(_guide && _guide->visible())) updateShopItemShowIndex(_level + (distance < 0 ? 1 : -1));
    };
    // Swipes of 50 or less are ignored; mouse input turns the page whatever its distance.
    addSwipeEvent(*root(), [turn](float distance) {
        if (std::abs(distance) > 50) turn(distance);
    });
    registerMouseDirectionEvent(*root(), turn);
}

void ATW_Shop_Dialog::place() {
    AtwDialog::place();
    adaptBackground(item("root.bg_sp"));
}

void ATW_Shop_Dialog::onShown() {
    // The conditions are tested after the second has passed, because the player may have closed
    // the page or begun to collect in the meantime.
    run(action::sequence(action::wait(1), action::call([this] {
                             if (!isHiding() && !_collecting && atwModel().isGuideEnd())
                                 atwPrizes().checkPrizeCollectable();
                         })));
}

void ATW_Shop_Dialog::onClosing() {
    AudioControl::getInstance().stopAllEffects();
    // Closing in the middle of a collection shows the balance at once, without waiting for the
    // request's answer.
    if (_collecting) atw().showBalance();
    AtwDialog::onClosing();
}

// ---- Drawing ----

void ATW_Shop_Dialog::updateFrame() {
    const SeasonModel& model = atwModel();
    atwView::showShopIcon(item("root.bg_node.icon_sp"), _level);
    setText("root.bg_node.title.label", atwView::shopName(_level));
    setText("root.bg_node.level_node.label_level", {"ATW.shop_level", {_level}});
    atwView::showProgress(item("root.bg_node.progress_node.track.bar"),
                          item("root.bg_node.progress_node.progress_label"), model.getLevelProgressNew(_level));
    atwMap::showPrizeBlock(*_prizeBlock, model.getLevelRewardData(_level), model.isLevelCollected(_level));
    at("root.left_btn").setVisible(_level > 1);
    at("root.right_btn").setVisible(_level < model.getLevelCount());
    atwMap::showStorePoints(at<Label>("root.points.label_point"));
}

void ATW_Shop_Dialog::updateShopItem(Node& slot, int level) {
    Node& cells = nodeAt<Node>(slot, "item_node");
    const int count = atwModel().getLevelCommodityCount(level);
    const float spacing = goodsSpacing(count);
    // Cells are kept and reused, so all are hidden before the needed ones are shown. After a shop
    // with six goods, one with four leaves the fifth and sixth hidden.
    for (const Own<Node>& cell : cells.children()) cell->setVisible(false);
    for (int index = 1; index <= count; ++index) {
        const std::string name = fmt::format("goods_{}", index);
        auto* cell = cells.item<ATW_Shop_Item>(name);
        if (!cell) {
            cell = cells.addChild(std::make_unique<ATW_Shop_Item>(
                ATW_Shop_Item::Page{.onTouchItem = [this](AtwGoodsId goods) { onTouchItem(goods); },
                                    .onCollect = [this](AtwGoodsId goods, Vec2 world) { collect(goods, world); }}));
            cell->setName(name);
        }
        // Shrinks a cell to leave a gap of 6, and never enlarges it: a spacing of 164 leaves 158
        // for the cell.
        const float scale = std::min(1.f, (spacing - 6) / ATW_Shop_Item::kWidth);
        cell->setScale(scale);
        // Centres the row on 0: three goods 340 apart stand at -340, 0 and 340, four goods 250
        // apart at -375, -125, 125 and 375.
        cell->setPosition({(index - (count + 1) / 2.f) * spacing, 0});
        cell->setVisible(true);
        cell->updateRootNode({level, index});
    }
}

// ---- Sliding ----

void ATW_Shop_Dialog::updateShopItemShowIndex(int level) {
    // Clamped before the comparison, so going left from shop 1 asks for shop 1 again and nothing
    // moves.
    level = nearestShop(level);
    if (_sliding || level == _level) return;
    const float from = level > _level ? kShopSlideWidth : -kShopSlideWidth;
    _level = level;
    _sliding = true;
    fadeFrame(0);
    // From here on _shownSlot is the one that comes in. For a later shop it starts at 1560 and
    // moves to 0, while the old one leaves for -1560 and is hidden there.
    std::swap(_shownSlot, _spareSlot);
    _spareSlot->stopActions();
    _spareSlot->run(action::sequence(action::moveTo(kShopSlideSeconds, {-from, 0}), action::hide()));

    updateShopItem(*_shownSlot, level);
    _shownSlot->stopActions();
    _shownSlot->setPosition({from, 0});
    _shownSlot->setVisible(true);
    _shownSlot->run(action::sequence(action::moveTo(kShopSlideSeconds, {0, 0}), action::call([this] {
                                         // The slide has landed: turns are allowed again, and the
                                         // frame gets its new texts while it is still faded out,
                                         // before it fades back in.
                                         _sliding = false;
                                         updateFrame();
                                         fadeFrame(255);
                                     })));
}

void ATW_Shop_Dialog::fadeFrame(float opacity) {
    // Before season 9 the frame stays visible through the slide, and its contents simply change at
    // the end.
    if (atwModel().getCurrentSeason() < 9) return;
    for (Node* part : {item("root.bg_node"), _prizeBlock.get()}) {
        part->stopActions();
        part->run(action::fadeTo(kShopSlideSeconds, opacity));
    }
}

// ---- Goods ----

void ATW_Shop_Dialog::onTouchItem(AtwGoodsId goods) {
    // The exchange tests and sets the flag in one step, so a second tap can't open another popup.
    // The popup's callback clears it, through a handle because this dialog may have gone by then.
    if (isHiding() || std::exchange(_showsCommodityPop, true)) return;
    const SharedCallback closed([self = Handle<ATW_Shop_Dialog>(this)] {
        if (self) self->_showsCommodityPop = false;
    });
    atwOpeners().showCommodityPop(Value::map({{"level", goods.level}, {"index", goods.index}}), closed);
}

// The coins fly first, the request goes out when they land, and half a second later the buttons
// are free again. Without a prize, or without a header to fly to, the flight takes 0 seconds and
// the request follows at once.
void ATW_Shop_Dialog::collect(AtwGoodsId goods, Vec2 world) {
    if (isHiding() || _collecting || atw().isCollecting(goods)) return;
    setCollecting(true);
    const User& user = User::getInstance();
    const double prize = atwModel().getCommodityRewardData(goods.level, goods.index);
    const float flight =
        prize > 0 && user.header ? user.header->flyCoinsAsHorizontal(world, user.getCoins(), prize, root()) : 0;
    run(action::sequence(action::wait(flight), action::call([this, goods] { sendCollect(goods); }), action::wait(0.5f),
                         action::call([this] { setCollecting(false); })));
}

void ATW_Shop_Dialog::sendCollect(AtwGoodsId goods) {
    // Asked again because the flight took time: the page may be closing or the prize no longer
    // due. Then nothing is sent and only the balance is shown.
    if (isHiding() || !atwModel().isCommodityPrizeDue(goods.level, goods.index)) return atw().showBalance();
    // The controller owns the answer: the page may be gone by then.
    atw().sendCollectATWProduct(goods.level, goods.index, {&atw(), [](const Answer& answer) {
                                                               // The balance is shown whatever the answer; the next
                                                               // prize is offered only after a success.
                                                               atw().showBalance();
                                                               if (answer) atwPrizes().offerNextOnMap();
                                                           }});
}

void ATW_Shop_Dialog::setCollecting(bool collecting) {
    _collecting = collecting;
    for (const char* path : {"root.left_btn", "root.right_btn", "root.btn_close"})
        at<Button>(path).setEnabled(!collecting);
}

// ---- The tutorial ----

void ATW_Shop_Dialog::onGuideIndex() {
    const int step = atwModel().getGuideIndex();
    if (step == 4) return onClose();  // that step belongs to the main dialog
    // In season 7 the tip disappears at step 5, though the tutorial itself goes on.
    if (_guide && step == 5 && atwModel().getCurrentSeason() == 7) return _guide->hideSteps();
    updateGuideNode();
}

void ATW_Shop_Dialog::updateGuideNode() {
    if (!_guide) return;
    const int step = atwModel().getGuideIndex();
    // This page has tips for steps 3 to 6 only. Any other step, or a tutorial that this very call
    // has ended, hides the overlay.
    if (atwMap::finishGuideBeyondFirstShop() || step < 3 || step > 6) return _guide->hideSteps();
    _guide->updateGuideStep(step);
    // Step 3 lifts the goods and the shop's prize above the shade; the later steps show their tip
    // alone.
    if (step != 3) return;
    _guide->lift(_itemView.get());
    _guide->lift(_prizeBlock.get());
}

}
