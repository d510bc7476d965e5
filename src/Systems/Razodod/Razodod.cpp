/*
 * Connects the challenge to the rest of the game at start-up. It signs in an adapter through which
 * the dashboard reaches the challenge's controller, loads the controller, tips, cards, games and
 * popups, and registers plain popups with functions that fill their pages. Those functions read
 * the controller's data at the moment of filling and keep none of it.
 */
#include "src/Systems/Razodod/Razodod.h"

#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Dashboard/DashboardMissions.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Systems/Razodod/RazododTips.h"
#include "src/Systems/Razodod/RazododUzederezuConfig.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/Systems/Razodod/RazododViews.h"

namespace ravo {

namespace {

void fillBoosterDeal(PlainPage& page) {
    page.headline = plain::words("2X");
    page.text = {"RAZODOD_UZEDEREZU.booster_deal"};
    // Without an offer the page keeps its headline and text but sells nothing.
    if (const Value& offer = razodod().getBoosterOffer()) page.sell(offer);
}

void fillSeasonTip(PlainPage& page) {
    const auto open = [] {
        DashboardNewController& dashboard = DashboardNewController::getInstance();
        // If the dashboard already shows missions, the button just closes the popup.
        if (dashboard.getMissionShowKey().empty()) dashboard.showRazododUzederezu();
    };
    const bool isEnding = page.activity == "razodod_uzederezu_end";
    page.text = {isEnding ? "RAZODOD_UZEDEREZU.season_tip" : "RAZODOD_UZEDEREZU.season_start_tip"};
    page.buttons = {plain::button("btn_go", {"COMMON_BUTTON.lets_go"}, open).closing()};
}

// The page depends on the premium mission's state. Without one it finishes while the challenge is
// running, and otherwise stays with its OK button. An unlocked or unlockable mission gets the
// "open" text, a locked one the "info" text, and both show the prize.
void fillPremiumInfo(PlainPage& page) {
    page.buttons = {plain::ok()};
    const BC31006Data* premium = razodod().get31006Data();
    if (!premium) {  // it is collected, and the next one comes tomorrow
        if (razodod().isRunning()) page.finish();
        return;
    }
    const bool isOpen = !premium->locked || premium->canUnlock;
    page.text = {isOpen ? "RAZODOD_UZEDEREZU.premium_open" : "RAZODOD_UZEDEREZU.premium_info"};
    page.prize = premium->prize;
    if (premium->canUnlock) return;  // the old mission's bar is full
    const BCMissionState* mission = razodod().getMissionState(kBCPremiumIndex);
    // The type holds kind and id in one number: 2014 is looked up as kind 2, id 14. If the mission
    // or its entry is missing, the page simply has no progress line.
    const BCMissionConfigEntry* entry =
        mission ? RazododUzederezuConfig::missionConfig(mission->type / 1000, mission->type % 1000) : nullptr;
    if (entry) page.lines = {{.text = entry->desc_func(*mission), .progress = {mission->progress, mission->target}}};
}

// Builds on the info page and replaces its OK button with one that opens the challenge. Without
// premium data the info page's outcome stands, since there is nothing to check.
void fillPremiumInvitation(PlainPage& page) {
    fillPremiumInfo(page);
    if (!razodod().get31006Data()) return;
    const auto open = [] {
        DashboardNewController::getInstance().showRazododUzederezu(Value::map({{"from", "31006"}}));
    };
    page.buttons = {plain::button("btn_go", {"COMMON_BUTTON.check_now"}, open).closing()};
}

/// The dashboard's missions are this challenge's.
struct ChallengeMissions : DashboardMissions {
    void reset() const override { razodod().reset(); }
    bool isAvailable() const override { return razodod().isAvailable(); }
    int getUnlockLevel() const override { return razodod().getUnlockLevel(); }
    bool canPlay() const override { return razodod().canPlay(); }
    int getRedCount() const override { return razodod().getRedCount(); }
    DayChallenge getDayChallenge() const override { return razodod().getDayChallenge(); }
    bool isExtraMission(int index) const override {
        // The tier is decided by the mission's place, not by its content.
        return RazododState::getMissionTypeByIndex(index) == BC_MISSION::EXTRA;
    }
    void onChanged(const Tracked& view, std::function<void()> changed) const override {
        // The view is passed along as the listener, which ties the callback to it.
        razodod().listenEvent("bc_data_changed", &view, std::move(changed));
    }

    Own<DashboardTab> makeTab(const DashboardTabOptions& options) const override {
        Own<BCMainView> tab = makeBCMainDialog(options);
        // The controller gets a plain pointer, while ownership goes to the caller with the
        // returned tab.
        razodod().setUI(tab.get());
        return tab;
    }
    void setNeedJumpToSpecifiedMission(bool jumps) const override { razodod().setNeedJumpToSpecifiedMission(jumps); }
    void hideLobbyMissionTip() const override { razodod().hideLobbyMissionTip(); }
    void showUserGuide(const Value& options) const override { razodod().showUserGuide(options); }
};

}

void loadRazodod() {
    app().single<ChallengeMissions>().signIn();
    razodod().load();
    RazododTips::getInstance().load();
    loadRazododCards();
    loadRazododGames();
    loadRazododPopups();

    addPlainPopup({.key = "razodod_uzederezu_deal_popup", .fill = fillBoosterDeal, .outlasts = true});
    // The season's clock opens these two, whether or not the calendar has them.
    addPlainPopups({"razodod_uzederezu_display_popup", "razodod_uzederezu_end_popup"},
                   {.fill = fillSeasonTip, .timeLeft = [] { return razodod().getSeasonLeftTime(); }, .outlasts = true});
    // The info popup and the two invitations belong to the same activity; they differ in the
    // button, which confirms here and leads to the challenge there.
    addPlainPopup({.key = "bc_mission_info_popup", .activities = {"bc_mission"}, .fill = fillPremiumInfo});
    addPlainPopups({"bc_mission_popup", "bc_mission_tip_popup"},
                   {.activities = {"bc_mission"}, .fill = fillPremiumInvitation});
}

}
