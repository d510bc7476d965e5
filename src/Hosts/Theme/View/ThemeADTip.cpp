/*
 * Builds the notice for a video offer, and shows the video when it is tapped. makeThemeADTip first
 * decides whether the offer still applies; describeVideo then picks the texts and the ad source,
 * which in turn decides who receives the outcome.
 */
#include "src/Hosts/Theme/View/ThemeADTip.h"

#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Ads/RewardedVideos.h"
#include "src/Hosts/Theme/ThemeControl.h"

namespace ravo {

namespace {

constexpr int64_t kMinute = 60;

// The key's presence decides, whatever its value.
bool isForGameMaster(const Value& offer) { return offer.has("from_game_master"); }

PlainNoticeSettings describeVideo(const Value& offer) {
    const ADSource source = isForGameMaster(offer) ? ADSource::ThemeSendGM : ADSource::ThemeSendFeature;
    // Keeps copies, since the tap comes later and offer is only a reference.
    const auto watch = [source, themeId = static_cast<int>(offer["theme_id"].asInt())] {
        rewardedVideos().setThemeID(themeId);
        adControl().showAds(ADType::REWARDVIDEO, source);
    };
    // Whole minutes are shown: 150 seconds become 2.
    if (source == ADSource::ThemeSendGM)
        return {.picture = "crown",
                .title = {"SLOT_ACTIVITY.game_master_title"},
                .text = {"ADS.tip_game_master", {offer["seconds"].asInt() / kMinute}},
                .onTap = watch};
    return {.picture = "star",
            .title = {"ADS.tip_title"},
            .text = {"ADS.tip_free_games", {offer["free_spins"].asInt()}},
            .onTap = watch};
}

}

ThemeADTip::ThemeADTip(const Value& offer) : ThemeATip(describeVideo(offer)) {}

Own<Node> makeThemeADTip(const Value& offer) {
    const ThemeControl* slot = themeCtl();
    if (!slot || slot->getThemeId() != offer["theme_id"].asInt()) return nullptr;
    if (!adControl().canShowAds(ADType::REWARDVIDEO)) return nullptr;
    // Offers of this kind must pass one more check, besides a video being ready.
    if (isForGameMaster(offer) && !adControl().checkHasADGameMasterLeft()) return nullptr;
    return std::make_unique<ThemeADTip>(offer);
}

}
