/*
 * Puts up a button that plays a rewarded video for free games. Four times a second refresh() shows
 * or hides it by canOfferFreeGames() and asks the slot for games that are due; a tap goes to
 * watch().
 */
#include "src/Hosts/Theme/View/FreeGamesVideo.h"

#include "engine/scene/Action.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Ads/RewardedVideos.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/libUI.h"

namespace ravo {

static bool canOfferFreeGames() {
    const ThemeControl* slot = themeCtl();
    return slot && !slot->isSpinOrFeatureState() && !slot->spinButton().isAutoSpin() &&
           adControl().canShowAds(ADType::REWARDVIDEO) &&
           LobbyThemeControl::getInstance().isADSendFeatureTheme(slot->getThemeId());
}

FreeGamesVideo::FreeGamesVideo() {
    setVisible(false);
    if (Node* view = libUI::createCreatorNode(*this, "slot/ui/free_games_video"))
        nodeAt<Button>(*view, "root.btn_video", "free_games_video").setOnTap([this] { watch(); });
    // Has to go on while the node is hidden, since refresh() is what shows it again.
    run(action::forever(action::sequence(action::wait(0.25f), action::call([this] { refresh(); }))));
}

void FreeGamesVideo::refresh() {
    setVisible(canOfferFreeGames());
    if (ThemeControl* slot = themeCtl(); slot && slot->videoGame().canTriggerADFeature())
        slot->videoGame().requestADFeature();
}

void FreeGamesVideo::watch() {
    // Asked again because the button may lag up to 0.25 s behind; it also makes sure that there is
    // a slot for the next line.
    if (!canOfferFreeGames()) return;
    rewardedVideos().setThemeID(themeCtl()->getThemeId());
    adControl().showAds(ADType::REWARDVIDEO, ADSource::ThemeSendFeature);
}

}
