/*
 * Runs the two reward popups, one driven by a tap and one by time. Collecting puts the controller
 * on hold, flies the coins, sends the request and lifts the hold once the flight is over. The
 * level popup needs no tap: it waits, appears, and after three seconds announces the unlock and
 * hides.
 */
#include "src/Systems/Razodod/Popups/BCRewardPops.h"

#include "engine/scene/Action.h"
#include "src/Common/Flights.h"
#include "src/Common/Fonts.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Razodod/Main/BCLayoutNode.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/DialogMotion.h"
#include "src/UI/LittleGame.h"
#include "src/UI/libUI.h"

namespace ravo {

// The total is read once, before anything is collected, so the label and the flight show the same
// amount.
BC_Reward_CollectAll_Pop::BC_Reward_CollectAll_Pop(const Value&)
    : CreatorNode(razodod().getCreatorUIPath("collect_all_pop")), _total(razodod().getRewardCanCollectTotalCoins()) {}

void BC_Reward_CollectAll_Pop::loadControls() {
    loadLanguageSpineToNode(&at("root.title_spine"), razodod().kPackage, "spines/collect_all_title",
                            {{"animation", true}});
    Label& total = at<Label>("root.node_coin.label_coins");
    total.setText(FONTS::format(_total, true));
    libUI::adaptForTwoElement(&at("root.node_coin.coin_sp"), &total, {.maxWidth = isPortrait ? 630.f : 730.f});

    Button& button = at<Button>("root.btn_collect");
    // The button starts invisible at scale 0 and pops up after the title: 0.36 s of waiting and
    // 18/30 s of bouncing bring it to full size at 0.96 s.
    button.setScale(0);
    button.run(action::sequence(action::wait(0.36f), action::scaleTo(10 / 30.f, 1.2f), action::scaleTo(4 / 30.f, 0.95f),
                                action::scaleTo(4 / 30.f, 1)));
    bcView::onTap(button, [this] { collect(); });
}

/// The coins only fly here. The controller adds them, and opens the mini-games, when the hold ends.
void BC_Reward_CollectAll_Pop::collect() {
    Node& button = at("root.btn_collect");
    // Blocks a second tap, which would send the request again.
    bcView::setTouchable(button, false);
    // The hold has to begin before the request goes out, or the reply could be handled while the
    // coins still fly.
    razodod().setDelayCollectReward(true, this);
    // With no coins to fly, a fixed second stands in for the flight's length.
    const float wait = _total > 0 ? flyCoinsOnButton(&button, _total, false, button.parent()) : 1;
    razodod().sendCollectAllBCPrize();
    const auto end = [this] {
        hide();
        razodod().setDelayCollectReward(false);
    };
    run(action::sequence(action::wait(wait), action::call(end)));
}

BC_Reward_LevelUp_Pop::BC_Reward_LevelUp_Pop(const Value&) : CreatorNode(razodod().getCreatorUIPath("level_up")) {}

void BC_Reward_LevelUp_Pop::loadControls() {
    loadLanguageSpineToNode(&at("root.bg_spine"), razodod().kPackage,
                            isPortrait ? "spines/level_item_v" : "spines/level_item", {{"animation", true}});
    at<Label>("root.label_level").setText(std::to_string(razodod().getPlayerLevel().level));
    razodod().playMusic("level_up");
}

void BC_Reward_LevelUp_Pop::show(double delay) {
    const auto appear = [this] {
        setVisible(true);
        popWin_4(root(), {.duration = 0.36f});
        showMask(isPortrait, 0.2);
    };
    const auto leave = [this] {
        EventCenter::getInstance().pushEvent(EVENTNAMES::RAZODOD_UZEDEREZU::SHOW_REWARD_UNLOCK);
        hide();
    };
    showActions();
    run(action::sequence(action::wait(static_cast<float>(delay)), action::call(appear), action::wait(3),
                         action::call(leave)));
}

}
