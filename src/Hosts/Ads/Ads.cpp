/*
 * Connects the ad offers to the rest of the game when it starts: server replies, background and
 * foreground events, popups, steps of lobby entry and words for journeys. loadAds does all the
 * registering, and afterwards control comes in through those handlers. A reply to enter_lobby
 * first stores the user type and, after a slot, leaves data for the "ad_login_pop" step, which
 * chooses between a video offer and an interstitial. Replies to claims go on to RewardedVideos,
 * and replies to interstitial reports to Interstitials.
 */
#include "src/Hosts/Ads/Ads.h"

#include "engine/platform/Device.h"
#include "engine/scene/Button.h"
#include "src/Common/DownloadTypes.h"
#include "src/Common/Packages.h"
#include "src/Common/ServerClock.h"
#include "src/Common/Tables.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Ads/AdAttribution.h"
#include "src/Hosts/Ads/AdReceivers.h"
#include "src/Hosts/Ads/AdService.h"
#include "src/Hosts/Ads/Interstitials.h"
#include "src/Hosts/Ads/OfferViews.h"
#include "src/Hosts/Ads/PracticeAds.h"
#include "src/Hosts/Ads/RewardedVideos.h"
#include "src/Hosts/Ads/ThemeOffers.h"
#include "src/Journey/FeatureSteps.h"
#include "src/UI/PopupController.h"
#include "src/UI/UIComponent/LanguageLabel.h"

namespace ravo {

namespace {

/// Who comes back from a slot is offered a video once a day; after that an interstitial may come.
void offerVideoInLobby(const Value& data, Once<> next) {
    // Only a return from a slot is bound to the daily turn. Any other source is offered a video
    // whenever one can be shown, and gets no interstitial here.
    const bool isBack = adSourceOf(data["adSource"]) == ADSource::EnterLobby;
    if (adControl().canShowAds(ADType::REWARDVIDEO) && (!isBack || interstitials().showRewardToLobby())) {
        // The day is marked before the popup is queued, so a declined offer also uses up today's
        // turn.
        if (isBack) interstitials().setRewardKey();
        return popups().addDialogToPopupTail("ad_login_pop", data, std::move(next));
    }
    // Reached when no video can be shown or today's turn is gone. The interstitial makes its own
    // checks, and next() runs at once without waiting for it. Each path must hand on or call next,
    // or the steps after this one would not run.
    if (isBack) interstitials().showInternalInLobby("TOLOBBY", "Internal_TOLOBBY");
    next();
}

// The user type is taken from each reply, but only a player who comes from a slot goes through
// consent and the offer. The data is added before handleEnterLobby, under the name with which
// loadAds registers the handler.
void onEnterLobby(const Value& reply) {
    adControl().setAdUserType(reply);
    if (reply["from"].asInt() != static_cast<int>(LobbyFrom::Theme)) return;
    adService().askForConsent();
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    lobby.addEnterHandleData("ad_login_pop", Value::map({{"adSource", toValue(ADSource::EnterLobby)}}));
    lobby.handleEnterLobby();
}

/// A video doubles what a spin's levels have brought.
bool offerDoubling(Node& show, const Value& levels) {
    // False leaves the button untouched: there is no button, the first level brought no coins, or
    // no video can be shown.
    auto* button = show.item<Button>("root.btn_double");
    if (!button || !levels[0].has("coins") || !adControl().canShowAds(ADType::REWARDVIDEO)) return false;
    ctorUIComponent<LanguageLabel>(button->item("label")).setOriginMaxWidth(240).setStringConfig({"ADS.double_it"});
    // The video may close after the view has gone, so the handle is tested before the button is
    // used.
    const auto wantAgain = [button = Handle<Button>(button)] {  // who has left the video early
        if (button) button->setEnabled(true);
    };
    // The level is copied now, because claimFields runs only after the video, when the list behind
    // the reference may no longer exist. With several levels in one spin the last one is named.
    const auto nameLevel = [level = table::last(levels)["level"]] { return Value::map({{"level", level}}); };
    // The receiver is set at the tap, so that it belongs to this button. Availability is asked
    // again, since the stock may have changed since the button was set up.
    button->setOnTap([button, wantAgain, nameLevel] {
        button->setEnabled(false);
        setAdReceiver(ADSource::LevelUp, {.failure = wantAgain, .claimFields = nameLevel});
        if (adControl().canShowAds(ADType::REWARDVIDEO)) adControl().showAds(ADType::REWARDVIDEO, ADSource::LevelUp);
    });
    return true;
}

// "batch_spin" stands twice on purpose: the same reply feeds the user type and the offers in the
// theme.
void addAdRoutes() {
    systems().addRoutes({
        {"login", reply(&ADSControl::onLogin)},
        {"keepalive", reply(&ADSControl::onKeepAlive)},
        {"enter_lobby", onEnterLobby},
        {"collect_store", reply(&ADSControl::setAdUserType)},
        {"batch_spin", reply(&ADSControl::setAdUserType)},
        {"batch_spin", reply(&ThemeOffers::onBatchSpin)},
        {"collect_ad_reward", reply(&RewardedVideos::onClaimReply)},
        {"collect_free_ad_reward", reply(&Interstitials::onReportReply)},
        {"update_usertype", reply(&ADSControl::onUpdateUserType)},
        {"get_usertype", reply(&AdAttribution::onServerRecord)},
    });
    systems().listenToSlots<ThemeOffers>();
    sidebar().addProvider([] { themeOffers().returnToSidebar(); });

    EventCenter& events = EventCenter::getInstance();
    events.registerEvent(EVENTNAMES::SYSTEM::ENTER_BACKGROUND, "ADSControl",
                         [] { interstitials().onEnterBackground(); });
    events.registerEvent(EVENTNAMES::SYSTEM::ENTER_FOREGROUND, "ADSControl",
                         [] { interstitials().onEnterForeground(); });
    events.registerEvent(EVENTNAMES::THEME::SIDEBAR_AD, "ADSControl", [](const Value& data) {
        themeOffers().addNodeToThemeFooterList(adSourceOf(data["adSource"]));
    });
}

// Returns a step whose text is empty on success and otherwise says what went wrong. With another
// ad service the cast gives null, and the step reports it.
JourneyStep stockPracticeAds(bool stocked) {
    return [stocked](const StepWords&) -> std::string {
        auto* ads = dynamic_cast<PracticeAds*>(app().device().services().ads.get());
        if (!ads) return "the game has no practice ads";
        ads->setStocked(stocked);
        return "";
    };
}

// The last word is looked up as a source name. An unknown name yields an empty row, whose source
// is None.
std::string showVideoStep(const StepWords& words) {
    const ADSource source = adSourceRow(words.back()).source;
    if (source == ADSource::None) return "no such ad source";
    adControl().showAds(ADType::REWARDVIDEO, source);
    return "";
}

}

void loadAds() {
    HeaderFooterControl::getInstance().setLevelUpOffer(offerDoubling);
    constexpr int kSystem = static_cast<int>(DOWNLOAD_TYPE::SYSTEM);
    addAdRoutes();
    loadAdReceivers();
    popups().mergePopupConfig({
        {"ad_login_pop", {popup<VideoOfferDialog>, {kSystem, "advert_pop2"}}},
        {"new_ooc_popup", {popup<AdvertiseDialog>, {kSystem, "theme_ooc_pop"}}},
        {"restore_popup", {popup<RestoreDialog>, {kSystem, "theme_ooc_pop"}}},
        {"practice_ad", {popup<PracticeAdPanel>, {}}},
    });
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    // The consent step passes its next on to the ad service, which decides when lobby entry goes
    // on.
    lobby.addEnterHandler("ad_consent",
                          [](const Value&, Once<> next) { adService().delayShowCmpAndLoadAds(std::move(next)); });
    lobby.addEnterHandler("ad_login_pop", offerVideoInLobby, EnterOrder::Offers);
    addJourneyStep("ads ready", stockPracticeAds(true));
    addJourneyStep("ads none", stockPracticeAds(false));
    addJourneyStep("ads show", showVideoStep);
}

}
