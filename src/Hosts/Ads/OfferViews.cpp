/*
 * Shows the offers of a video and carries out the player's answer. A dialog records that it was
 * seen, and the first answer sets _answered, so that a second tap or a close during the animation
 * does nothing. Watching goes through adControl. Declining may bring an interstitial, or send the
 * offer into the sidebar, where SidebarDialog shows the coins and the time left that ThemeOffers
 * keeps.
 */
#include "src/Hosts/Ads/OfferViews.h"

#include "engine/base/SharedCallback.h"
#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "src/Common/Fonts.h"
#include "src/Common/Music.h"
#include "src/Common/Nodes.h"
#include "src/Common/PageIds.h"
#include "src/Common/Spine.h"
#include "src/Common/ThemePause.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Ads/Interstitials.h"
#include "src/Hosts/Ads/ThemeOffers.h"
#include "src/UI/CountDown.h"
#include "src/UI/libUI.h"

#include <fmt/core.h>

namespace ravo {

namespace {

/// Leaves the offer in the sidebar, and lets its dialog fly there.
void closeIntoSidebar(Dialog& dialog, ADSource source) {
    // The offer is kept first, so that the dialog has an entry to fly to. The entry is looked up
    // again on landing, because it may have left the sidebar during the flight.
    themeOffers().keepInSidebar(source);
    const auto land = [] {
        if (Node* entry = sidebar().getThemeBNodeByName(ThemeOffers::kSidebarId))
            addSpineAnimation(entry, "kit/spines/sparkle/spine");
    };
    sidebar().closeDialogIntoBlist(ThemeOffers::kSidebarId, &dialog, SharedCallback(land));
}

}

// ---- The popups ----

VideoOfferDialog::VideoOfferDialog(const Value& data, std::string_view layout)
    : CreatorNode(layout), _source(adSourceOf(data["adSource"])) {
    showDelay = 0.5;
}

void VideoOfferDialog::loadControls() {
    Label& coins = at<Label>("root.coin_node.lb_price");
    // The text is asked for here and not in the constructor, where a virtual call would not reach
    // the override of a derived dialog.
    coins.setText(coinsText());
    libUI::adaptForTwoElement(&at("root.coin_node.coin_ad_login_pop"), &coins,
                              {.maxWidth = 520, .scale = 1, .gap = 10});
    onTap("root.btn_collect", [this] { watch(); });
}

std::string VideoOfferDialog::coinsText() const {
    // These two sources have amounts of their own. The others show the common reward.
    const bool hasOwnCoins = _source == ADSource::BigWin || _source == ADSource::ThemeRestore;
    return FONTS::format(hasOwnCoins ? themeOffers().coinsOf(_source) : adControl().getRewardCoin(), true);
}

// Later fields replace earlier ones: a restore offer starts as "common_pop" and ends as
// "restore_pop". Theme and orientation are added only when it is shown, and sources other than the
// two named here carry no pid.
Value VideoOfferDialog::record(bool isClick) const {
    Value fields = Value::map({{"ad_pop_type", "common_pop"}, {"source_id", toValue(_source)}});
    if (_source == ADSource::OutOfCoin) fields.set("pid", isClick ? PID::ad_outOfCoin_click : PID::ad_outOfCoin_show);
    if (_source != ADSource::ThemeRestore) return fields;
    fields.set("ad_pop_type", "restore_pop").set("pid", isClick ? PID::ad_restore_click : PID::ad_restore_show);
    if (!isClick) fields.set("theme_id", sidebar().getThemeId()).set("isPortrait", isPortrait ? 1 : 0);
    return fields;
}

void VideoOfferDialog::show(double delay) {
    adControl().recordADBtnShow(record(false));
    CreatorNode::show(delay);
}

// The click is recorded only if a video can really be shown. The dialog closes in either case.
void VideoOfferDialog::watch() {
    if (std::exchange(_answered, true)) return;
    playMusic("game2");
    if (_source != ADSource::None && adControl().canShowAds(ADType::REWARDVIDEO)) {
        adControl().recordADBtnClick(record(true));
        adControl().showAds(ADType::REWARDVIDEO, _source);
    }
    hide();
}

void VideoOfferDialog::onClose() {
    if (std::exchange(_answered, true)) return;
    playMusic("game2");
    // The interstitial is asked for before decline(), and only on this path. Whoever chose to
    // watch isn't shown another ad for it.
    interstitials().showAfterPopup();
    decline();
}

std::string AdvertiseDialog::coinsText() const { return FONTS::formatByCount4(adControl().getOOCcoins(), 10); }

// The choice is made before hide(), because onClosing and leaveScene read it. Without a footer or
// an enabled sidebar the dialog closes like a plain one, as it does after watch().
void RestoreDialog::decline() {
    _goesToSidebar = sidebar().footer() && sidebar().isBEnable();
    hide();
}

void RestoreDialog::onClosing() {
    if (!_goesToSidebar) VideoOfferDialog::onClosing();
}

void RestoreDialog::leaveScene() {
    constexpr float kLongestFlight = 3;
    if (!_goesToSidebar) return VideoOfferDialog::leaveScene();
    // The dialog removes itself after three seconds at the latest, even if the flight has not
    // ended by then.
    run(action::sequence(action::wait(kLongestFlight), action::removeSelf()));
    closeIntoSidebar(*this, _source);
}

// ---- Below a big win ----

void BigWinDialog::loadControls() {
    setName("big_win_offer");
    setText("root.btn_collect.txt_label", {"ADS.watch"}, 150);
    // The win itself counts once: a ratio of 2 is shown as "X3".
    const std::string times = fmt::format("X{}", 1 + themeOffers().getBigWinRatio());
    setText("root.ratio_label", {"COMMON_BUTTON.x_coins_upper", {times}}, 240);
    onTap("root.btn_collect", [this] { watch(); });
}

void BigWinDialog::watch() {
    if (std::exchange(_answered, true)) return;
    // Both answers push this event, and _answered sees to it that it is pushed once.
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::CLOSE_BIGWIN_AD);
    playMusic("game2");
    if (adControl().canShowAds(ADType::REWARDVIDEO)) {
        adControl().recordADBtnClick(Value::map({{"ad_pop_type", "bigwin_pop"}, {"pid", PID::ad_bigwin_click}}));
        adControl().showAds(ADType::REWARDVIDEO, ADSource::BigWin);
    }
    // Takes itself off the scene instead of calling hide(), since leaveScene would put an offer
    // that was just accepted into the sidebar.
    setVisible(false);
    run(action::removeSelf());
}

void BigWinDialog::onClose() {
    if (std::exchange(_answered, true)) return;
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::CLOSE_BIGWIN_AD);
    hide();
}

// Reached by declining, so the big win's offer stays open in the sidebar.
void BigWinDialog::leaveScene() { closeIntoSidebar(*this, ADSource::BigWin); }

// ---- In the sidebar ----

SidebarDialog::SidebarDialog() : ActivityThemeEntryNode(ThemeOffers::kSidebarId, "theme_ooc_pop/ui/theme_icon") {
    addTouch();
    updateOn(EVENTNAMES::THEME::FINISH_SPIN);  // another win may have raised the offer
    // Naming the class makes plain that the constructor runs this version, whatever a derived
    // class overrides.
    SidebarDialog::onThemeListShow();
}

// Runs at construction, when the list is shown and after each spin, so coins and countdown follow
// the offer now held.
void SidebarDialog::onThemeListShow() {
    at<Label>("root.coins")
        .setText(FONTS::formatByCount4(themeOffers().coinsOf(themeOffers().adSourceInSideBar()), 5, true));
    // The list may be in the middle of a refresh: the entry leaves a frame later.
    const auto expire = [this] {
        run(action::sequence(action::wait(0), action::call([] {
                                 // The time is read again in the later frame. If a new win has
                                 // renewed the offer meanwhile, the entry stays.
                                 if (themeOffers().sidebarSecondsLeft() < 1)
                                     themeOffers().removeNodeToThemeFooterList();
                             })));
    };
    libUI::configCountDownLabelWithTwoComponent(
        &at("root.time_label"), [] { return themeOffers().sidebarSecondsLeft(); }, expire);
}

// The source is read at the tap, because the entry can change from one offer to another while it
// stands. Any source but ThemeRestore is recorded as a big win.
void SidebarDialog::onTouchIcon() {
    if (!adControl().canShowAds(ADType::REWARDVIDEO)) return;
    const ADSource source = themeOffers().adSourceInSideBar();
    const bool isRestore = source == ADSource::ThemeRestore;
    adControl().recordADBtnClick(Value::map({{"ad_pop_type", ThemeOffers::kSidebarId},
                                             {"pid", isRestore ? PID::ad_sidebar_click : PID::ad_bigwin_click},
                                             {"from", isRestore ? "restore" : "bigwin"}}));
    adControl().showAds(ADType::REWARDVIDEO, source);
}

}
