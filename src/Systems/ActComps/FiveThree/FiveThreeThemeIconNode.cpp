/*
 * Picks a line of text from the challenge's state and shows it in a bubble beside the sidebar
 * icon. The greeting and the news of a finished mission both end in showBubble, which keeps the
 * caller's callback in _endTurn until the bubble hides and its onChange calls it. A finished
 * mission first sets _isMissionDone, which is told at once outside a spin or feature, or else at
 * FINISH_SPIN.
 */
#include "src/Systems/ActComps/FiveThree/FiveThreeThemeIconNode.h"

#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/IconTools.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Systems/ActComps/FiveThree/FiveThreeChallenge.h"
#include "src/UI/PopupController.h"
#include "src/UI/UIComponent/LanguageLabel.h"
#include "src/UI/UIComponent/ScaleBubble.h"
#include "src/UI/libUI.h"

namespace ravo {

FiveThreeThemeIconNode::FiveThreeThemeIconNode(const PlainIconSettings& settings, FiveThreeChallenge& challenge)
    : PlainSidebarIcon(settings), _challenge(challenge) {
    addBubble();
    EventCenter::getInstance().registerObjectEvent(
        _challenge.variant().statusEvent,
        [this] {
            _isMissionDone = true;
            if (!themeCtl() || !themeCtl()->isSpinOrFeatureState()) tellMissionDone();
        },
        &at("tip"));
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::THEME::FINISH_SPIN, [this] { tellMissionDone(); }, this);
}

void FiveThreeThemeIconNode::addBubble() {
    if (Node* layout = libUI::createCreatorNode(*this, "five_three/ui/theme_icon_tip")) layout->setNoStep(true);
    _bubble = &at("tip").addComponent<ScaleBubble>();
    _bubble->setOptions({.autoDelay = 5, .onChange = [this](bool shown) {
                             // The callback leaves the field before it runs, so it ends one turn
                             // only, even if it leads to a new bubble that fills the field again.
                             if (!shown) std::exchange(_endTurn, {})();
                         }});
    at<Button>("tip.btn").setHandler([this](Button::Event event, const Touch&) {
        if (event == Button::Event::Ended) onTouchIcon();
    });
    followSidebarSide(*this, [this](bool isLeft) { turnBubble(isLeft); });
}

void FiveThreeThemeIconNode::turnBubble(bool isLeft) {
    constexpr float kMiddle = 200;
    const float side = isLeft ? 1 : -1;
    at("tip.bubble").setScale({side, 1});
    // Label and button are moved, not mirrored like the picture, or the text would read backwards:
    // x is 200 on the left side and -200 on the right.
    for (const char* part : {"tip.label", "tip.btn"}) at(part).setPosition({kMiddle * side, 0});
}

void FiveThreeThemeIconNode::greet(Once<> done) {
    const int unlocked = _challenge.variant().isSummer ? _challenge.getSummerFiveThreeNewUnlockNum() : 0;
    LanguageText text{"FIVE_THREE_CHALLENGE.theme_lbl_first"};
    // A prize that waits to be collected goes before newly unlocked missions.
    if (_challenge.grid().isFiveThreeCollectReward())
        text = {"FIVE_THREE_CHALLENGE.theme_lbl_prize"};
    else if (unlocked > 0)
        text = {"FIVE_THREE_CHALLENGE.theme_lbl_mission", {unlocked}};
    showBubble(text, std::move(done));
}

/// A mission that was skipped in the challenge's own dialog needs no bubble.
void FiveThreeThemeIconNode::tellMissionDone() {
    // The flag is cleared before the dialog is looked for, so news held back by an open dialog is
    // dropped, not told at a later spin.
    if (!std::exchange(_isMissionDone, false) || popups().getDialog(id() + "_popup")) return;
    const auto show = [this](Once<> done) {
        // Read when the bubble's turn comes, not when it is queued, so the text fits the state at
        // that moment.
        const bool isPrizeDue = _challenge.grid().isFiveThreeCollectReward();
        const char* text =
            isPrizeDue ? "FIVE_THREE_CHALLENGE.theme_lbl_prize" : "FIVE_THREE_CHALLENGE.theme_lbl_challenge";
        showBubble({text}, std::move(done));
    };
    const auto hide = [this] { _bubble->updateShow({.show = false}); };
    sidebar().showThemeTipList({.key = id(), .pop_func = show, .retract_func = hide, .node = this});
}

void FiveThreeThemeIconNode::showBubble(const LanguageText& text, Once<> done) {
    _endTurn = SharedCallback(std::move(done));
    at<Label>("tip.label").setText(text.text());
    _bubble->updateShow({.show = true});
}

}
