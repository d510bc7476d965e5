// The small popups around the grid, which both variants share, and the summer variant's tip at the bet.

#include "engine/scene/Action.h"
#include "src/Common/Fonts.h"
#include "src/Common/Views.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Systems/ActComps/FiveThree/ActivityComponent_FiveThree.h"
#include "src/Systems/ActComps/FiveThree/FiveThreeDialog.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

// Both activities open the same dialog class, which finds its variant by the activity's name.
constexpr ViewClass kGridViews[] = {{"five_three_challenge", "FiveThreeChallenge", view<FiveThreeDialog>},
                                    {"summer_five_three", "SummerFiveThree", view<FiveThreeDialog>}};

FiveThreeChallenge& gridVariant(std::string_view name) { return activity<ActivityComponent_FiveThree>().variant(name); }

// The texts share one key and differ only in the rule number passed to it, so a further rule needs
// its text and a higher kRules.
void fillGridRules(PlainPage& page) {
    constexpr int kRules = 4;
    for (int rule = 1; rule <= kRules; ++rule) page.lines.push_back({.text = {"FIVE_THREE.rules", {rule}}});
}

void fillGridIntroduction(PlainPage& page) {
    page.text = {"FIVE_THREE.introduction"};
    page.prize = gridVariant(page.activity).grid().getFiveThreeFinalPrize();
}

// Builds on the introduction's text and prize, then adds the bar of finished missions, for example
// 4 of 15, and a button to the grid.
void fillGridHotPopup(PlainPage& page) {
    fillGridIntroduction(page);
    const auto [done, missions] = gridVariant(page.activity).grid().getFiveThreeProgress();
    page.progress = {static_cast<double>(done), static_cast<double>(missions), "PLAIN_POPUP.bar_missions"};
    // The name is copied because the tap comes after this function has returned.
    const auto openGrid = [name = page.activity] { activities::openPopup(name + "_popup", true); };
    page.buttons = {plain::button("btn_go", {"COMMON_BUTTON.lets_go"}, openGrid).closing()};
}

/// Without an index it is the final prize.
void fillGridChestInfo(PlainPage& page) {
    const char* chestRule = page.data.has("isGold") ? "FIVE_THREE.gold_rule" : "FIVE_THREE.silver_rule";
    page.text = {page.data.has("index") ? chestRule : "FIVE_THREE.final_rule", {page.data["index"].asInt()}};
    page.prize = page.data["prize"];
}

// The variant comes from the data that the dialog passed along. The final prize has no chest
// number, so 0 is sent as its index.
void fillGridFinalPrize(PlainPage& page) {
    const auto collect = [name = page.data["variant"].asText()] {
        gridVariant(name).sendFiveThreeCollectPrize("final", 0);
    };
    page.headline = {"PLAIN_POPUP.grand_prize"};
    page.prize = page.data["prize"];
    page.buttons = {plain::collect(collect).closing()};
}

// Shows one of two short messages at the bet: that it is too low for the last mission, or that it
// has just become high enough. The two conditions exclude each other, as one needs a bet below the
// least and the other a bet at or above it.
void showSummerBetTip() {
    constexpr std::string_view kBubble = "five_three_bet_tip";
    constexpr float kSecondsShown = 3;
    const FiveThreeGrid& grid = activity<ActivityComponent_FiveThree>().summer().grid();
    Node* tips = themeCtl() ? themeCtl()->bars().betTips() : nullptr;
    // Without a theme there is no place for the bubble. A bet that calls for no message returns
    // before the removal below, so a bubble already showing lives out its time.
    if (!tips || (!grid.getSFTShouldshowTip5() && !grid.getSFTshouldHideTip5())) return;
    // Quick bet changes would otherwise pile up bubbles. The old one is found by the name set
    // below.
    libUI::removeNode(tips->item(kBubble));
    Node* bubble = libUI::createCreatorNode(*tips, "poster/ui/bet_bubble");
    if (!bubble) return;
    const char* text = grid.getSFTShouldshowTip5() ? "FIVE_THREE.bet_tip" : "FIVE_THREE.bet_counts";
    bubble->setName(kBubble);
    nodeAt<Label>(*bubble, "root.label")
        .setText(LanguageText{text, {COIN_PARSER(grid.getSFTMission10MinBet())}}.text());
    bubble->run(action::sequence(action::wait(kSecondsShown), action::removeSelf()));
}

}

// Ties the popup keys to the functions that fill them, so it has to run before one of these popups
// is opened. The first four keys serve both variants; the hot and chest popups have a key for
// each.
void loadFiveThreePopups() {
    Views::getInstance().add(kGridViews);
    const std::vector<std::string> variants = {"five_three_challenge", "summer_five_three"};
    addPlainPopup({.key = "five_three_challenge_info", .activities = variants, .fill = fillGridRules});
    addPlainPopup({.key = "five_three_challenge_introduction", .activities = variants, .fill = fillGridIntroduction});
    addPlainPopup({.key = "five_three_challenge_chest_info", .activities = variants, .fill = fillGridChestInfo});
    addPlainPopup({.key = "five_three_challenge_completed", .activities = variants, .fill = fillGridFinalPrize});
    addPlainPopups({"five_three_challenge_hot_popup", "summer_five_three_hot_popup"}, {.fill = fillGridHotPopup});
    addPlainPopups({"five_three_challenge_chest_completed", "summer_five_three_chest_completed"},
                   {.fill = plain::showPrize("rewardInfo"), .outlasts = true});
    // The handler takes no bet from the event but reads the one in the grid, so setSummerFTCurBet
    // must have run first for the tip to fit the new bet.
    EventCenter::getInstance().registerEvent(EVENTNAMES::SUMMER_FIVE_THREE::THEME_BET_CHANGE, "FiveThreePopups",
                                             [] { showSummerBetTip(); });
}

}
