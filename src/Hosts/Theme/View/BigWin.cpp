/*
 * Runs the show over the slot for a big win: shade, title, coin rain, music and sometimes a video
 * offer. The caller opens it and feeds count() with the growing amount; when that reaches a higher
 * tier, showTier() swaps the title and thickens the rain. Taps, keys and the answer to the offer
 * all go to the caller's `onTap`, so the caller decides when close() comes. close() fades the
 * node, puts the old music back and tells the rest of the game.
 */
#include "src/Hosts/Theme/View/BigWin.h"

#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "engine/scene/Input.h"
#include "src/Common/AudioControl.h"
#include "src/Common/FadeAway.h"
#include "src/Common/Fonts.h"
#include "src/Common/GameScene.h"
#include "src/Common/Music.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Ads/Interstitials.h"
#include "src/Hosts/Ads/ThemeOffers.h"
#include "src/Hosts/Theme/View/CoinRain.h"
#include "src/UI/Adapt.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/Dialog.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

struct Tier {
    double multiple;  ///< of the bet, from which it counts
    const char* name;
    const char* track;
    int coins;  ///< in the air
};
constexpr Tier kTiers[] = {{BigWin::kFrom, "SLOT.big_win", "BigWin", 24},
                           {25, "SLOT.mega_win", "MegaBigWin", 44},
                           {50, "SLOT.colossal_win", "ColossalBigWin", 70}};

// The last tier whose threshold is reached wins, so the table must rise: 30 times the bet passes
// 10 and 25 but not 50, and gives 1. Anything below 10 gives 0 as well.
int tierOf(double multiple) {
    int tier = 0;
    for (int i = 0; const Tier& each : kTiers) {
        if (multiple >= each.multiple) tier = i;
        ++i;
    }
    return tier;
}

constexpr int kAboveHeader = 2;  // and below the dialogs
constexpr float kTitleWidth = 980, kAmountWidth = 620, kOfferBelow = 225;
constexpr Size kDesign{1020, 720};

}

Handle<BigWin> BigWin::open(double coins, double totalBet, std::function<void()> onTap) {
    if (!scene()) return {};
    return scene()->addChild(std::make_unique<BigWin>(coins, totalBet, std::move(onTap)), kAboveHeader);
}

BigWin::BigWin(double coins, double totalBet, std::function<void()> onTap) : _coins(coins), _bet(totalBet) {
    setName("big_win");
    setMark("holdsPopups", true);
    _shade = addChild(std::make_unique<ColorLayer>(Color{10, 2, 30, 255}, app().view().size()));
    _shade->setOpacity(0);
    _shade->run(action::fadeTo(0.3f, 170));
    _show = libUI::createCreatorNode(*this, "slot/ui/big_win");
    if (_show) _show->setNoStep(true);
    // Before place(), which also puts the offer in its spot.
    offerVideo(onTap);
    place();
    onWindowChanged(*this, [this] { place(); });
    _rain = CoinRain::in(item("root.rain"), kTiers[0].coins);
    addTouchListener(*this, {.began = [](const Touch&) { return true; }, .ended = [onTap](const Touch&) { onTap(); }});
    addKeyListener(*this, [onTap](Key) { return onTap(), true; });
    if (Node* light = item("root.light")) light->run(action::forever(action::rotateBy(12, 360)));
    showTier(0);
    startMusic();
}

void BigWin::place() {
    const Size window = app().view().size();
    _shade->setSize(window);
    if (!_show) return;
    _show->setPosition(window.center());
    _show->setScale(scaleToFit(kDesign, window));
    if (!_offer) return;
    _offer->setPosition(window.center() - Vec2{0, kOfferBelow});
    // Shrinks for a small window, but never grows beyond its own size.
    _offer->setScale(std::min(1.f, scaleToFit(nodeAt(*_offer, "root.bg").size(), window)));
}

/// The offer stands in the scene, so that it can fly into the sidebar while this fades.
void BigWin::offerVideo(const std::function<void()>& onAnswer) {
    Own<Dialog> offer = scene() ? themeOffers().showBigWinAdNode() : nullptr;
    if (!offer) return;
    _offer = scene()->addChild(std::move(offer), kAboveHeader + 1);
    _hadOffer = true;
    const auto goOn = [this, onAnswer] {
        // From here on waitsForOffer() is false, and close() leaves the dialog alone.
        _offer = {};
        onAnswer();  // ends the count,
        onAnswer();  // and the rest after it
    };
    EventCenter::getInstance().registerObjectEvent(EVENTNAMES::THEME::CLOSE_BIGWIN_AD, goOn, this);
}

void BigWin::declineOffer() {
    if (_offer) _offer->onBackKey();
}

/// The music of the slot sinks first; what it was comes back at the end.
void BigWin::startMusic() {
    constexpr float kSinks = 0.55f;
    // Chosen by the final amount, while the title starts at the lowest tier: a win of 60 times the
    // bet gets the third track while the title still names the first.
    _track = kTiers[tierOf(_coins / _bet)].track;
    run(action::sequence(action::wait(kSinks), action::call([this] {
                             AudioControl& audio = AudioControl::getInstance();
                             // Has to be read before playMusic() below replaces it.
                             _putBackMusic = [last = audio.getCurMusicParams()] {
                                 if (last)
                                     AudioControl::getInstance().playMusic(*last);
                                 else
                                     stopMusic();
                             };
                             audio.volumeGroupAudio(1);
                             playMusic(_track);
                         })));
}

void BigWin::count(double coins) {
    if (auto* label = item<Label>("root.amount.label")) {
        label->setText(COIN_PARSER(coins));
        shrinkLabel(label, kAmountWidth, 1);
    }
    // The title only climbs: `_tier` keeps the highest one shown, and a jump from 9 to 55 times
    // the bet goes straight to the third.
    if (const int tier = tierOf(coins / _bet); tier > _tier) showTier(tier);
}

void BigWin::showTier(int tier) {
    _tier = tier;
    if (Node* title = item("root.label_title")) {
        title->stopActions();
        ctorUIComponent<LanguageLabel>(title).setOriginMaxWidth(kTitleWidth).setStringConfig({kTiers[tier].name});
        const Vec2 scale = title->scale();
        title->setScale(scale * 2.4f);
        title->run(action::scaleTo(0.3f, scale).eased(ease::in(2)));
    }
    if (_rain) _rain->setCount(kTiers[tier].coins);
    playMusic("level_up");
}

void BigWin::close() {
    constexpr float kFade = 0.35f;
    setMark("isHiding", true);  // a popup that opens now doesn't stop the fading
    removeAllListeners(*this);
    // Also drops a music change that still waits: within the first 0.55 s `_putBackMusic` is
    // empty, and the music of the slot simply goes on.
    stopActions();
    fadeAway(*this, kFade);  // first: whoever hears of the end may open a popup
    if (const auto putBack = std::exchange(_putBackMusic, nullptr)) putBack();
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::STOP_BIG_WIN);
    // After this an answer to the offer no longer reaches the handler, which holds `this`.
    EventCenter::getInstance().removeObject(this);
    // A child of the scene, not of this node, so the fading doesn't take it along.
    if (_offer) _offer->run(action::removeSelf());
    if (!_hadOffer) interstitials().showAdsAfterBigWin();
}

}
