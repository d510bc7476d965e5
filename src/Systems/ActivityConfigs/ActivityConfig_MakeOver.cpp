/*
 * Builds the cards of the makeover pack, the Halloween challenge and the endless tasks. The pack
 * has two looks chosen by season, and within each the state of the starter coupon decides between
 * the ratio and the redeemed picture. Season and coupon are asked again whenever a rule's function
 * runs, so nothing about them is stored here. The challenge card is driven by a record from the
 * activity centre.
 */
#include "engine/scene/Skeleton.h"
#include "src/Common/ChallengeTags.h"
#include "src/Common/ServerClock.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Systems/ActComps/CActivityInB/ActivityComponent_CActivityInB.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace cards::makeover {
namespace {

// ---- The coupon pack: painted in season 257, a layout from season 266 on ----

bool isPainted() { return challengeHub().getSeasonSuffixByBTag(ACTIVITY_B::MAKEOVER) == "_s257"; }

const char* packBackground() {
    // Outside the painted season the first picture stays even after the coupon is spent.
    const bool isSpent = isPainted() && !isStarterCouponLeft();
    return isSpent ? "activities/makeover_pack{season}/lobby_display1.png"
                   : "activities/makeover_pack{season}/lobby_display.png";
}

// Without a coupon the text is empty; showCouponState hides the ratio's node in that same state.
std::string ratioText() { return isStarterCouponLeft() ? bonusText(CouponLadder{}.ratio(), Bonus::Mul) : ""; }

void showCouponState(Node& layout) {
    // The two nodes take opposite conditions, so one of them is visible at a time.
    libUI::setNodeVisible(layout.item("ratio_node"), isStarterCouponLeft());
    libUI::setNodeVisible(layout.item("redeemed"), !isStarterCouponLeft());
}

Vec2 spentTextPlace() {
    const std::string& language = LanguageController::getInstance().getLanguageKey();
    if (language == LANGUAGE::CHINESE) return {-5, -14};
    return language == LANGUAGE::JAPANESE ? Vec2{7, -19} : Vec2{9, -28};
}

/// Drawn with the skeletons, so that each purchase renews it.
void drawPack(LobbyCard& card) {
    // The layout is built afresh on each draw and hung on the card's art node.
    if (challengeHub().getCurrentSeason() >= 266) {
        const Content layout = layoutNode("activities/makeover_pack{season}/ui/lobby_node",
                                          {{"ratio_node.label", ratioText, 0.05f, 160}}, showCouponState);
        layout(*libUI::createNode(card.art()));
    }
    // What follows is for the painted season with the coupon spent; in other cases the skeleton
    // stays visible.
    if (!isPainted() || isStarterCouponLeft()) return;
    // The skeleton shows the pack with its coupon, so it has to go before the logo and the text
    // are laid over the second background.
    libUI::setNodeVisible(card.spine(), false);
    const std::string folder = "activities/makeover_pack{season}{language}/lobby/";
    card.addSprite(card.art(), {.path = folder + "logo.png", .pos = Vec2{0, 160}, .zOrder = 1});
    card.addSprite(card.art(), {.path = folder + "lbl.png", .pos = spentTextPlace(), .zOrder = 1});
}

ActivityRules pack() {
    // Shown in the painted season alone, because the later layout brings its own ratio in
    // ratio_node.label.
    const LabelStyle ratio{.font = {"activities/makeover_pack{season}/fonts/ZT1.fnt", Vec2{}, 1, 205},
                           .breath = {{0.05f}},
                           .slot = {{.name = "label1"}},
                           .shown = isPainted};
    const Text art = choose(isPainted, "activities/makeover_pack{season}/spines_l/bg_display/spine", "");
    return starterPack({.waiting = {popup("makeover_pack_popup", Open::AtOnce), "COMMON_BUTTON.redeem_now"},
                        .usedUp = {store(), kGetCoins},
                        .label = ratio},
                       {.bgFunc = packBackground, .spineConfigFunc = skeleton(art), .spineSpecialFunc = drawPack});
}

// ---- The Halloween challenge ----

Value challenge() { return activityCenter().getActivityDataById(10414, "data"); }

bool isChallengeOffered() {
    const Value record = challenge();
    // No record counts as offered, so the card can appear before the challenge has any data.
    if (!record) return true;
    // end_ts is in seconds and the server time in milliseconds: an end_ts of 1000 becomes 1000000
    // before the two are compared. The offer ends at that very moment, as equal times no longer
    // pass.
    return record["challenge_status"] == 1 && record["end_ts"].asNumber() * 1000 > static_cast<double>(getServerTime());
}

bool isChallengeBegun() {
    const Value record = challenge();
    // Either kind of progress is enough: 0 steps with 3 points counts as begun, while 0 of both
    // does not.
    return record["challenge_status"] == 1 &&
           (record["steps"].asNumber() > 0 || record["total_honeycomb_points"].asNumber() > 0);
}

}
}

ActivityRuleTable rulesOfMakeOver() {
    using namespace cards;
    // The choice of dialog is a function too, so a challenge begun after the table was built gets
    // the main dialog instead of the advertisement.
    return {
        {"makeover_pack", makeover::pack()},
        {"makeover_halloween",
         {.enable_func = makeover::isChallengeOffered,
          .popup_dialog = choose(makeover::isChallengeBegun, "MakeoverMainDialog", "MakeoverADDialog")}},
        {"makeover_endless_tasks",
         {.enable_func =
              [] { return activity<ActivityComponent_CActivityInB>().getThemeACABTestData("abtest_10415") == 1; }}},
    };
}

}
