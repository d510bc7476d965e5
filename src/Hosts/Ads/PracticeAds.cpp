/*
 * Plays the part of an ad network with a popup of the game itself. show uses up a loaded ad, opens
 * the panel and reports the outcome once it has closed, and the consent form goes the same way.
 * The panel tells that the countdown has ended through its Calls, which mark the result shared
 * with the closing callback.
 */
#include "src/Hosts/Ads/PracticeAds.h"

#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Native.h"
#include "src/UI/PopupController.h"

namespace ravo {

void PracticeAds::show(Kind kind, const std::string&, Function<void(Outcome, const Shown&)> closed) {
    // Even a failure is posted and not called from within show. RewardedVideos mutes the sound
    // after its call to show and unmutes it in this callback, so an immediate answer would leave
    // the game silent.
    if (!ready(kind)) return app().post([closed = std::move(closed)] { closed(Outcome::Failed, {}); });
    // One load is good for one show, and several loads before it count as one.
    _loaded.erase(kind);
    const auto shown =
        std::make_shared<Shown>(Shown{false, "practice", getCountry(), "0", "practice-" + std::to_string(++_shows)});
    // The result starts as not rewarded, so leaving early gives Cancelled. An interstitial has no
    // countdown and therefore closes as Cancelled too.
    const PracticeAdPanel::Calls calls{.watched = [shown] { shown->rewarded = true; }};
    const Value data = Value::map({{"kind", kind == Kind::Rewarded ? "video" : "interstitial"}});
    popups().popupDialogDirectly("practice_ad", PopupData(data).with(calls),
                                 [shown, closed = std::move(closed)]() mutable {
                                     app().post([shown, closed = std::move(closed)] {
                                         closed(shown->rewarded ? Outcome::Done : Outcome::Cancelled, *shown);
                                     });
                                 });
}

void PracticeAds::showConsentForm(Function<void()> closed) {
    popups().popupDialogDirectly("practice_ad", Value::map({{"kind", "consent"}}),
                                 [closed = std::move(closed)]() mutable { app().post(std::move(closed)); });
}

PracticeAdPanel::PracticeAdPanel(const PopupData& data)
    : CreatorNode("practice_ad/ui/practice_ad"), _kind(data["kind"].asText()), _calls(data.take<Calls>()) {
    zorderCount = DIALOG_ORDER::POPUP + 100;
}

void PracticeAdPanel::loadControls() {
    constexpr int kSeconds = 5;
    constexpr Size kAnyWindow{6000, 6000};
    onTap("root.btn_leave", [this] { hide(); });
    if (_kind == "consent") {
        setText("root.state", {"ADS.videos_open"}, 600);
        setText("root.desc", {"ADS.practice_consent"}, 600);
        return;
    }
    // A dark layer behind the controls. Moved back by half its size, 3000 each way, it is centred
    // on the panel. The consent form has returned before this and stays without it.
    Node* screen = node().addChild(std::make_unique<ColorLayer>(Color{8, 8, 20, 255}, kAnyWindow), -1);
    screen->setPosition({-kAnyWindow.width / 2, -kAnyWindow.height / 2});
    if (_kind == "video") countDown(kSeconds);
}

// Calls itself once a second with one less: 5, 4, 3, 2, 1, and at 0 the reward is earned. If the
// panel is already hiding, the chain ends and nothing is earned.
void PracticeAdPanel::countDown(int seconds) {
    if (isHiding()) return;
    if (seconds > 0) {
        setText("root.state", {"ADS.reward_in_x", {seconds}}, 600);
        run(action::sequence(action::wait(1), action::call([this, seconds] { countDown(seconds - 1); })));
        return;
    }
    setText("root.state", {"ADS.reward_earned"}, 600);
    if (_calls.watched) _calls.watched();
}

}
