/*
 * Offers the prizes for goods, a shop and the season, which share one way of collecting. A derived
 * popup fills in its layout and calls offer, which sets the coins and the button. A tap flies the
 * coins and sends the request through the derived send(); when both are done, onCollected asks the
 * chain whether this prize is still due. If it is, the chain ends here, otherwise goOn passes to
 * the next prize. The season's popup also reopens the main dialog as it leaves.
 */
#include "src/Systems/AroundTheWorld/Bags/PrizePops.h"

#include "engine/base/Steps.h"
#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "engine/scene/Skeleton.h"
#include "src/Common/HeaderWidget.h"
#include "src/Common/Nodes.h"
#include "src/Common/Spine.h"
#include "src/Common/Widgets/TaskWait.h"
#include "src/Include/Screen.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwLinks.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/AtwViews.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/libUI.h"

namespace ravo {

// `prize` has to be the id under which the chain names this prize, since onCollected compares the
// two. A shop therefore uses its level with index 0.
AtwPrizePop::AtwPrizePop(std::string_view layout, std::string_view sound, const PopupData& data, AtwGoodsId prize,
                         Collecting collecting)
    : AtwDialog(layout, {.closesOnWildBagQuit = true, .sound = sound}),
      _prize(prize),
      _endCB(data.take<AtwChainCalls>().endCB),
      _collecting(collecting) {}

// `coins` is the amount that flies to the header and `shownCoins` the one written in the row; they
// can differ for goods.
void AtwPrizePop::offer(double coins, double shownCoins) {
    _coins = coins;
    atwView::showPrizeRow(&at("root.coin_node"), std::floor(shownCoins), 480);
    onTap("root.collect_btn", [this] { onTouchCollect(); });
}

// Ends at the scale that the layout gave the piece, not at 1.
void AtwPrizePop::bounceIn(std::string_view path, float delay) {
    Node& piece = at(path);
    atwView::bounceIn(&piece, piece.scale().x, delay);
}

void AtwPrizePop::place() {
    AtwDialog::place();
    node().setScale(SHRINKSCALE_H());  // fits both ways: the main dialog may turn the screen below it
}

void AtwPrizePop::onShown() { lowerMusic(0); }

void AtwPrizePop::leaveScene() {
    AtwDialog::leaveScene();
    atw().showBalance();
}

void AtwPrizePop::onTouchCollect() {
    auto& button = at<Button>("root.collect_btn");
    // Disabled at once, so a second tap cannot send the request again.
    button.setEnabled(false);
    const User& user = User::getInstance();
    // Stays 0 when there are no coins or no header to fly to; the wait below is then just the rest
    // time.
    float flight = 0;
    if (_coins > 0 && user.header)
        flight = user.header->flyCoinsAsHorizontal(getWorldPos(&button), user.getCoins(), _coins, &node());
    // The coins have flown, the server has answered.
    const auto wait = TaskWait::createTask(2, [this] { onCollected(); });
    const auto request = [this, wait] {
        // The popup may be gone when the answer arrives, hence the handle. In that case the
        // balance is shown and the chain is not continued from here.
        const bool sent = send([self = Handle<AtwPrizePop>(this), wait](const Answer&) {
            if (!self || self->isHiding()) return atw().showBalance();
            wait->done();
        });
        // Without a request no answer will come, so its half of the task is marked done here.
        if (!sent) wait->done();
    };
    // The two halves may finish in either order. Goods and season send now, while the coins fly; a
    // shop sends when they have landed.
    if (!_collecting.sendsAfterFlight) request();
    steps(this).wait(flight + _collecting.rest).then([this, wait, request] {
        if (isHiding()) return;
        if (_collecting.sendsAfterFlight) request();
        wait->done();
    });
}

void AtwPrizePop::onCollected() {
    // Going on from a prize that is still due would offer it again, for ever.
    _failed = PrizeChain::nextPrize(atwModel(), false) == _prize;
    if (!_failed) return goOn();
    // A failed prize ends the chain: the end callback runs and no further prize is offered.
    hide();
    _endCB();
}

void AtwPrizePop::goOn() {
    hide();
    atwPrizes().checkPrizeCollectable(false, _endCB);
}

// ---- Goods ----

ATW_Commodity_Prize_Pop::ATW_Commodity_Prize_Pop(const PopupData& data)
    : AtwPrizePop("commodity_prize_pop", "good_complete", data,
                  {smallNumber(data["level"], 1), smallNumber(data["index"], 1)}, {.rest = 1}) {}

void ATW_Commodity_Prize_Pop::loadControls() {
    atwView::showGoodsIcon(&at("root.icon_sp"), _prize);
    atwView::showGoodsName(&at("root.desc_node.name_label"), _prize, 420);
    atwView::showStars(&at("root.desc_node.star_node"), _prize, 35);
    const double coins = atwModel().getCommodityRewardData(_prize.level, _prize.index);
    // The row shows the figure from atwLinks, while the coins that fly are the model's reward.
    offer(coins, atwLinks().shownGoodsPrize(_prize));
}

// Returns whether a request went out; onTouchCollect counts on `then` being called later if so.
bool ATW_Commodity_Prize_Pop::send(AnswerCall then) {
    return atw().sendCollectATWProduct(_prize.level, _prize.index, std::move(then));
}

// The pieces come in from the picture to the button. The button starts at 1.6 s and, with 0.75 s
// of bouncing, rests at 2.35 s.
void ATW_Commodity_Prize_Pop::onShown() {
    AtwPrizePop::onShown();
    bounceIn("root.icon_sp", 0.4f);
    bounceIn("root.title", 0.7f);
    bounceIn("root.desc_node", 0.7f);
    bounceIn("root.around_prize_lbl01", 0.9f);
    // The strip behind the coins fades in instead of growing, and starts 0.3 s before the coins
    // do.
    at("root.coin_bg").setOpacity(0);
    at("root.coin_bg").run(action::sequence(action::wait(1), action::fadeIn(0.5f)));
    bounceIn("root.coin_node", 1.3f);
    bounceIn("root.collect_btn", 1.6f);
}

// ---- Shop ----

ATW_Shop_Prize_Pop::ATW_Shop_Prize_Pop(const PopupData& data)
    : AtwPrizePop("shop_prize_pop", "store_complete", data, {smallNumber(data["level"], 1), 0},
                  {.sendsAfterFlight = true}) {}

void ATW_Shop_Prize_Pop::loadControls() {
    atwView::showShopIcon(&at("root.icon_node.icon_sp"), _prize.level);
    setText("root.icon_node.level_label", atwView::shopName(_prize.level), 350);
    const double coins = atwModel().getLevelRewardData(_prize.level);
    offer(coins, coins);
}

bool ATW_Shop_Prize_Pop::send(AnswerCall then) { return atw().sendCollectATWShop(_prize.level, std::move(then)); }

void ATW_Shop_Prize_Pop::onShown() {
    AtwPrizePop::onShown();
    libUI::runScaleAppearAction(&at("root.title_1"), 0.1f);
    libUI::runScaleAppearAction(&at("root.title_2"), 0.2f);
    bounceIn("root.icon_node", 0.35f);
    bounceIn("root.coin_node", 0.7f);
    bounceIn("root.collect_btn", 0.9f);
}

// The event goes out after the base class has left the scene and shown the balance.
void ATW_Shop_Prize_Pop::leaveScene() {
    AtwPrizePop::leaveScene();
    atw().updateEvent("on_hide_shop_prize_pop");
}

// ---- Season ----

ATW_Season_Prize_Pop::ATW_Season_Prize_Pop(const PopupData& data)
    : AtwPrizePop("season_prize_pop", atwModel().getCurrentSeason() == 10 ? "popup" : "season_prize_pop", data, {},
                  {.rest = 1.5f}) {}

void ATW_Season_Prize_Pop::loadControls() {
    const double coins = atwModel().getSeasonRewardData();
    offer(coins, coins);
}

bool ATW_Season_Prize_Pop::send(AnswerCall then) { return atw().sendCollectATWAllShop(std::move(then)); }

void ATW_Season_Prize_Pop::onShown() {
    AtwPrizePop::onShown();
    const int season = atwModel().getCurrentSeason();
    Skeleton* sun =
        addSpineAnimation(&at("root.sun_spine"), atwRes().getSpinePath("season_prize_sun"), {.isRetain = true});
    // Queued behind the clip that the skeleton starts with, and repeated from then on.
    if (sun) sun->queue("animation2", true);
    // Upright from season 9 on, the pieces stay as the layout has them and just the sun is
    // animated.
    if (isPortrait && season >= 9) return;
    // The seconds until the prize appears: about 3.9 in season 13, else 5, which brings the button
    // in at 5.5.
    const float sunrise = season == 13 ? 118 / 30.f : 5;
    bounceIn("root.coin_node", season == 13 ? 0 : 0.5f);
    if (season == 10) steps(this).wait(1).then([] { atwRes().playMusic("season_pop"); });
    bounceIn("root.prize_bg", sunrise);
    libUI::runScaleAppearAction(&at("root.title_1"), sunrise + 0.2f);
    libUI::runScaleAppearAction(&at("root.title_2"), sunrise + 0.4f);
    bounceIn("root.collect_btn", sunrise + 0.5f);
}

/// The chain's end closes the wild bag's page, and closing this popup may open it anew.
void ATW_Season_Prize_Pop::goOn() {
    // The end callback is not passed here, as leaveScene hands it to the reopened dialog.
    atwPrizes().checkPrizeCollectable();
    hide();
}

void ATW_Season_Prize_Pop::onSeasonChange() {
    // Set before hide(), since leaveScene uses it to choose when to reopen.
    _seasonChanges = true;
    hide();
}

void ATW_Season_Prize_Pop::leaveScene() {
    AtwPrizePop::leaveScene();
    // After a failure onCollected calls the end callback itself, so reopening with it here would
    // use it twice.
    if (_failed) return;
    atw().updateEvent("after_collect_atw_all_shop");
    // Holds its own copy of the callback, because it may run when this popup is gone. For the same
    // reason the delayed case below hangs on atw() and not on the popup.
    const auto reopen = [endCB = _endCB] {
        const bool entersPlus = atwModel().getCurretRound() == 2;
        atwOpeners().showAtwDialog(Value::map({{"from", "ATW_Season_Prize_Pop"}, {"play_plus_action", entersPlus}}),
                                   endCB);
    };
    if (_seasonChanges)
        steps(&atw()).wait(0).then(reopen);  // the new season is not stored yet
    else
        reopen();
}

}
