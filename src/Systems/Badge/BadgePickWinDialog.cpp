/*
 * Shows the prize won by the picks and lets the player collect it. The prize is drawn once on
 * loading, and a tap on the button sends the request. The popup then closes either at once, on an
 * answer without a prize, or later, on the collect event.
 */
#include "src/Systems/Badge/BadgePickWinDialog.h"

#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "engine/scene/Skeleton.h"
#include "src/Common/Flights.h"
#include "src/Common/GameScene.h"
#include "src/Common/Music.h"
#include "src/Event/EventNames.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/Systems/Badge/BadgePrizeGrid.h"
#include "src/UI/DialogMotion.h"
#include "src/UI/PopupController.h"

namespace ravo {

Badge_PickWin_Dialog::Badge_PickWin_Dialog() : CreatorNode("badge/ui/pick_win") {}

void Badge_PickWin_Dialog::loadControls() {
    constexpr float kItemScale = 1.4f;
    Node& items = at("root.other_prize");
    Node& frames = at("root.prize_node");
    // Fill before the holder is scaled, since the fill reads the scale it finds.
    const int count = BadgePrizeGrid::fill(items, badges().picks().getPickPrize());
    const float scale = BadgePrizeGrid::popupScale(count);
    items.setScale(scale * kItemScale);
    frames.setScale(scale);
    // Items and frames must end up on the same spots although their holders differ in scale. With
    // five items the scale is 0.8: items are 200 * 1.12 = 224 apart, and frames 280 * 0.8 = 224.
    // Frames beyond the item count are hidden.
    BadgePrizeGrid::arrange(items, BadgePrizeGrid::inPopup(count, 1));
    BadgePrizeGrid::arrange(frames, BadgePrizeGrid::inPopup(count, kItemScale));

    auto& ribbon = at<Skeleton>("root.spine_ribbon");
    ribbon.setOnComplete([&ribbon](const std::string&) { ribbon.removeFromParent(); });
    onTap("root.btn_collect", [this] { collect(); });
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::BADGE::COLLECT_BADGE_BONUS_GAME, [this] { hide(); }, this);
}

void Badge_PickWin_Dialog::show(double delay) {
    CreatorNode::show(delay);
    run(action::sequence(action::wait(static_cast<float>(delay) + 0.36f),
                         action::call([] { playMusic("badge/sounds/pick_win", ""); })));
}

void Badge_PickWin_Dialog::leaveScene() {
    // The layout key is copied and the parent is passed along, because the callback runs after
    // this dialog is gone.
    closeDialog(this, popExitWin, {.callback_remove = {parent(), [key = layout()] { popups().setHideKey(key); }}});
}

void Badge_PickWin_Dialog::collect() {
    auto& button = at<Button>("root.btn_collect");
    // Disabled before anything is sent, so a second tap cannot collect again.
    button.setEnabled(false);
    const double chips = amount(badges().picks().getPickPrize()["chips"]);
    if (chips > 0) flyChipsOnButton(&button, chips, false, nullptr, {0, 50});
    badges().sendCollectBadgeBonusGame(&button, {this, [this](const Answer& answer) { onAnswer(answer); }});
}

/// A prize is shown first, and its end closes the popup. After any other outcome nothing more will come.
void Badge_PickWin_Dialog::onAnswer(const Answer& answer) {
    if (!answer.data.has("badge_bonus_prize")) hide();
}

}
