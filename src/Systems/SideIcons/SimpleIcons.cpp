/*
 * Builds four sidebar icons, each from its own layout and redrawn by its updateNode. Three of them
 * tie updateNode to an event in their constructor; the video icon instead refreshes when it is
 * built and when it is shown. A tap ends in onTouchIcon, which opens a popup or starts the ad. No
 * icon stores the state of its offer: each update asks the activity, the lounge or the ad control
 * again.
 */
#include "src/Systems/SideIcons/SimpleIcons.h"

#include "src/Absent/LoungeControl.h"
#include "src/Common/Fonts.h"
#include "src/Common/Music.h"
#include "src/Common/PageIds.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/IconTools.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Systems/ActComps/RepeatWin/ActivityComponent_RepeatWin.h"
#include "src/Systems/ActComps/Win/ActivityComponent_Win.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

// Exactly one of the two looks shows: the enabled picture with its animation, or the disabled
// picture. The layout must hold all three names.
void showEnabledLook(const Node& icon, bool enabled) {
    nodeAt(icon, "enable_sp").setVisible(enabled);
    nodeAt(icon, "spine_node").setVisible(enabled);
    nodeAt(icon, "disable_sp").setVisible(!enabled);
}

/// The analytics expect 0 for an upright slot.
Value videoButtonRecord(std::string_view pid) {
    return Value::map({{"pid", std::string(pid)},
                       {"tid", sidebar().getThemeId()},
                       {"isPortrait", sidebar().getFooterPortrait() ? 0 : 1}});
}

}

// ---- Repeat win plus ----

ActivityThemeIconRepeatWinPlus::ActivityThemeIconRepeatWinPlus()
    : ActivityThemeEntryNode("repeat_win_plus", sidebar().getCsbPath("icon_repeat_win_plus")) {
    addTouch();
    updateOn(EVENTNAMES::ACTIVITY_THEME::C_UPDATE_REPEAT_WIN_PLUS);
    // The event only reports later changes, so the first look has to be set here. The class is
    // named because a constructor doesn't dispatch to a derived override.
    ActivityThemeIconRepeatWinPlus::updateNode();
}

void ActivityThemeIconRepeatWinPlus::updateNode() {
    showEnabledLook(*this, activity<ActivityComponent_RepeatWin>().isRepeatWinPlusEnabled());
}

void ActivityThemeIconRepeatWinPlus::onTouchIcon() {
    const auto& offer = activity<ActivityComponent_RepeatWin>();
    Value data = Value::map({{"from", "theme_icon"}});
    // Without the running offer the dialog learns only where the tap came from. Coins and limit
    // are added just for the enabled case.
    if (!offer.isRepeatWinPlusEnabled()) return activityPopups().showActivityDialog(id(), 0, {}, false, data);
    data.set("coins", offer.getRepeatWinPlus());
    data.set("limit", offer.getRepeatWinPlusLimit());
    activityPopups().showActivityThemeDialog(id(), data);
}

// ---- Boosted wins ----

ActivityThemeIconBoostedWins::ActivityThemeIconBoostedWins()
    : ActivityThemeEntryNode("boosted_wins", sidebar().getCsbPath("icon_boosted_wins")) {
    addTouch();
    updateOn(EVENTNAMES::ACTIVITY_THEME::C_UPDATE_BOOSTED_WINS);
    ActivityThemeIconBoostedWins::updateNode();
}

void ActivityThemeIconBoostedWins::updateNode() {
    showEnabledLook(*this, activity<ActivityComponent_Win>().isBoostedWinsEnabled());
}

void ActivityThemeIconBoostedWins::onTouchIcon() { activityPopups().showActivityDialog(id()); }

// ---- Spin rewards ----

ActivityThemeIconSpinRewards::ActivityThemeIconSpinRewards()
    : ActivityThemeEntryNode("spin_reward", sidebar().getCsbPath("icon_spin_rewards")), _time(&addTimeNode()) {
    addTouch();
    updateOn(EVENTNAMES::ACTIVITY_THEME::C_UPDATE_SPIN_REWARDS);
    ActivityThemeIconSpinRewards::updateNode();
}

void ActivityThemeIconSpinRewards::updateNode() {
    // Passed on as a function, not as a number, so that the time node can ask for the current
    // remaining time itself.
    const auto left = [] { return LoungeControl::getInstance().getLoungeDealLeftTime(); };
    at("spine_node").setVisible(left() > 0);
    // The callback leads back to updateNode, which judges the sparkle by the time left then: at 0
    // it is hidden.
    _time->updateTime(left, [this] { updateNode(); });
}

void ActivityThemeIconSpinRewards::onTouchIcon() { popups().addDialogToPopupFront("lounge_deal"); }

// ---- The video ----

ActivityThemeIconAdvertise::ActivityThemeIconAdvertise()
    : ActivityThemeEntryNode("advertise", sidebar().getCsbPath("icon_advertise")) {
    ActivityThemeIconAdvertise::updateNode();
}

void ActivityThemeIconAdvertise::updateNode() {
    at<Label>("coin_label").setText(FONTS::formatByCount4(adControl().getRewardCoin(), 7));
}

// The reward is read again here, since no event keeps this label up to date while the icon is
// hidden.
void ActivityThemeIconAdvertise::onShow() {
    adControl().recordADBtnShow(videoButtonRecord(PID::ad_theme_footer_show));
    updateNode();
    setVisible(true);
}

void ActivityThemeIconAdvertise::onTouchIcon() {
    playMusic("game2");
    // The click is recorded before the ad is requested, so it counts whatever becomes of the ad.
    adControl().recordADBtnClick(videoButtonRecord(PID::ad_theme_footer));
    adControl().showAds(ADType::REWARDVIDEO, ADSource::ThemeFooter);
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::C_SIDE_UPDATE);
}

}
