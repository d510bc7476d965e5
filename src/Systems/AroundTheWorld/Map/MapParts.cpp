/*
 * Small helpers that the map's dialogs share: button locks, the way to the store, prize and point
 * displays, the early end of the tutorial, and the linked activities. They keep no state of their
 * own and ask the model and the activity centre at each call. For the entrance, chooseEntrance()
 * decides which activity gets the place and addActivityEntrance() draws it and wires its tap.
 */
#include "src/Systems/AroundTheWorld/Map/MapParts.h"

#include "src/Common/Fonts.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/Promotion/PromotionControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwActivities.h"
#include "src/Systems/AroundTheWorld/AtwLinks.h"
#include "src/Systems/AroundTheWorld/AtwViews.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent/LanguageLabel.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo::atwMap {

namespace {

struct Entrance {
    const char* activity;
    bool onTheLeft = false;
};

bool isPlayable(std::string_view activity) {
    return activityCenter().hadDownloaded(activity) && activityCenter().canPlay(activity);
}

/// The first activity that runs has the place, even when it has nothing to offer.
std::optional<Entrance> chooseEntrance() {
    constexpr int kPinballMadnessId = 23035;
    // Season 10 has the deal and the bag blast on the right, other seasons on the left. The other
    // two activities are on the right in every season.
    const bool left = atwModel().getCurrentSeason() != 10;
    if (isPlayable("atw_wild_bag_game")) return Entrance{"atw_wild_bag_game"};
    if (isPlayable("atw_deal") && activityCenter().getActivityEnableByID("atw_deal")) {
        // Returning here, and not going on to the next activity, is what keeps the place empty
        // while a deal runs without a prize.
        if (StoreControl::getInstance().getStorePromotionInfo()["atw_season_end_prize"].size() == 0) return {};
        return Entrance{"atw_deal", left};
    }
    if (isPlayable("atw_bag_blast")) {
        const Value status = atwActivities().getBankDiscountStatus();
        // 4 of 5 collected is still an offer, 5 of 5 is not. A status without collect_count counts
        // as no offer.
        const bool offered =
            status.has("collect_count") && status["collect_count"].asInt() < status["max_count"].asInt();
        if (!offered || User::getInstance().level < atw().getUnlockLevel()) return {};
        return Entrance{"atw_bag_blast", left};
    }
    if (activityCenter().hadDownloaded("pinball_madness") &&
        activityCenter().getActivityLeftTimeByType(kPinballMadnessId) > 0)
        return Entrance{"pinball_madness"};
    return {};
}

}

// The button is off from this call until the callback runs, so the callback must go to something
// that will call it. It holds a handle, and so does nothing when the button has gone in the
// meantime.
SharedCallback lockUntilCalled(Button& button) {
    button.setEnabled(false);
    return SharedCallback([locked = Handle<Button>(&button)] {
        if (locked) locked->setEnabled(true);
    });
}

void openStore(Button& button, const char* page) {
    activityLobby().setEnterStoreActivity("atw");
    // The page's name itself becomes a key: "is_hotdeals" gives {is_hotdeals: true}, which the
    // check below looks for. Without a running promotion the same options go to the store dialog
    // instead.
    const Value options = Value::map({{page, true}, {"delay", 0.5}, {"from", "around_the_world"}});
    PromotionControl& promotion = PromotionControl::getInstance();
    if (options.has("is_hotdeals") && promotion.isPromotion())  // the hot deal is a dialog of its own
        promotion.showDealDialog(options, lockUntilCalled(button));
    else
        StoreControl::getInstance().showStoreDialog(options, lockUntilCalled(button));
}

void showPrizeBlock(Node& block, double coins, bool collected) {
    constexpr float kPrizeWidth = 430;
    Node& row = nodeAt<Node>(block, "prize_node");
    atwView::showPrizeRow(&row, coins, kPrizeWidth);
    row.setVisible(!collected);
    nodeAt<Node>(block, "complete_sp").setVisible(collected);
}

void showStorePoints(Label& label) {
    const std::string points = COIN_PARSER(static_cast<double>(atwModel().getAtwStorePoint()));
    ctorUIComponent<LanguageLabel>(&label).setStringConfig({"ATW.points_left", {points}});
}

// Callers that are about to show a step use the result to stop: true means that the step they hold
// no longer applies.
bool finishGuideBeyondFirstShop() {
    if (atwModel().isGuideEnd() || atwModel().getCurrentLevel() == 1) return false;
    atw().finishGuide();
    return true;
}

// ---- Linked activities ----

Node* addActivityEntrance(Node& parent) {
    const auto entrance = chooseEntrance();
    if (!entrance) return nullptr;
    const Vec2 place{entrance->onTheLeft ? -457.f : 457.f, 281};
    Node* icon = libUI::createCsbNode(parent, atwRes().getUIPath("activity_entrance"), 0, place);
    // Captures the name's pointer and not the entrance, which is gone by the time of a tap. The
    // names are string literals, so the pointer stays valid.
    addTouchEvent(icon->item("entrance_btn"), [activity = entrance->activity] {
        activityPopups().showActivityDialog(activity, 0, {}, true, Value::map({{"from", "atw"}}));
    });
    return icon;
}

bool isFinalSetRunning() { return activityCenter().canPlay("atw_final_set"); }

void showFinalSetTag(Node& tag, AtwGoodsId goods) {
    // Stricter than isFinalSetRunning(), which doesn't ask for the download. The label is written
    // even while the tag is hidden.
    tag.setVisible(isPlayable("atw_final_set") && !atwModel().isCommodityCollected(goods.level, goods.index));
    nodeAt<Label>(tag, "label").setText(fmt::format("+{}%", atwLinks().getAtwFinalSetRatio()));
}

}
