/*
 * Builds the free bonus page and keeps it in step with the daily bonus and the daily slot.
 * refresh() derives every clock and button from the controllers, so the page holds no state of its
 * own about rewards. A ready reward goes through openCard, which lays a scratch coat over the
 * amount, and then collectCard, which sends the claim. Red and blue share one scratch node, so one
 * card can be open at a time.
 */
#include "src/Systems/DailyBonus/FreeBonusPage.h"

#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "src/Absent/Pachinko.h"
#include "src/Common/Fonts.h"
#include "src/RavoPlugins/Eraser.h"
#include "src/Systems/DailyBonus/Multiplier/MultiplierPanel.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"
#include "src/UI/CountDown.h"
#include "src/UI/UIComponent/LanguageLabel.h"

namespace ravo {

namespace {

struct RewardPanel {
    TimedReward reward;
    std::string path;
};
const RewardPanel kRewardPanels[] = {{TimedReward::Red, "root.rewards.rewards_node_2"},
                                     {TimedReward::Blue, "root.rewards.rewards_node_3"}};

// The button paths are relative to their panel, because both slot blast panels have a child of the
// same name. A full path is the panel's path followed by the button's.
struct BoosterPanel {
    BonusBooster booster;
    std::string running, runningButton, idle, idleButton;
};
const BoosterPanel kBoosterPanels[] = {
    {BonusBooster::Speedy, "root.rewards.speedy_node.play_node", ".btn_play_info",
     "root.rewards.speedy_node.unplay_node", ".btn_buy_info"},
    {BonusBooster::SlotBlast, "root.rewards_node_1.slot_blast.activated_node", ".btn_play",
     "root.rewards_node_1.slot_blast.unactivited_node", ".btn_play"},
};

}

FreeBonusPage::FreeBonusPage(CreatorNode& frame) : _frame(frame) {
    // Must come first: the paths used below belong to nodes that this call builds.
    buildFreeBonusPage(*this);
    ctorUIComponent<LanguageLabel>(&nodeAt(*this, "root.megaball_bonus_node.content_root.btn_collect.price_font_small"))
        .setOriginMaxWidth(180)
        .setStringConfig({"COMMON_BUTTON.play_now2"});
    onTap("root.megaball_bonus_node.content_root.btn_collect", [] { dailyBonus().showVeDiveReDialogs({}); });
    constexpr Color kNotOpenYet{105, 105, 120, 255};
    if (!Pachinko::getInstance().isOpen()) nodeAt(*this, "root.megaball_bonus_node").setColor(kNotOpenYet);
    onTap("root.rewards_node_1.content_root.btn_collect", [] { dailySlot().play(Value::map({{"from_click", true}})); });
    for (const RewardPanel& panel : kRewardPanels) {
        onTap(panel.path + ".btn_collect", [this, reward = panel.reward] { openCard(reward); });
        onTap(panel.path + ".btn_ad", [reward = panel.reward] { dailyBonus().skipWait(reward); });
    }
    for (const BoosterPanel& panel : kBoosterPanels) {
        const auto explain = [booster = panel.booster] { dailyBonus().showBoosterInfo(booster); };
        onTap(panel.running + panel.runningButton, explain);
        onTap(panel.idle + panel.idleButton, explain);
    }

    // A new record shows at once through the event. The repeated refresh is needed as well, since
    // clocks run down and rewards become ready without any event.
    dailyBonus().listenEvent(DailyBonusController::kChanged, this, [this](const Value&) { refresh(); });
    constexpr float kRefreshSeconds = 0.25f;
    run(action::forever(action::sequence(action::wait(kRefreshSeconds), action::call([this] { refresh(); }))));
    refresh();

    constexpr float kFrameOpens = 0.5f;
    run(action::sequence(action::wait(kFrameOpens), action::call([this] {
                             // The player may close the frame during the half second of waiting,
                             // and notices must not open over a frame that is going away.
                             if (!_frame.isHiding()) showMultiplierNotices();
                         })));
}

void FreeBonusPage::onTap(const std::string& path, std::function<void()> call) {
    // Touches are registered with the frame, because the page is a plain Node and the frame is the
    // CreatorNode.
    _frame.addTouchEvent(&nodeAt(*this, path), std::move(call));
}

void FreeBonusPage::refresh() {
    const DailyBonusController& bonus = dailyBonus();
    const bool hasSpin = dailySlot().isReady();
    nodeAt(*this, "root.rewards_node_1.content_root.btn_collect").setVisible(hasSpin);
    nodeAt(*this, "root.rewards_node_1.content_root.progress").setVisible(!hasSpin);
    nodeAt(*this, "root.rewards_node_1.content_root.time").setVisible(!hasSpin);
    nodeAt<Label>(*this, "root.rewards_node_1.content_root.time.label").setText(clockText(dailySlot().getTimeLeft()));
    // With 90 seconds left the clock shows, and the video button too if an ad is allowed. With
    // none left and coins there, the collect button shows. Just after collecting, with no time
    // left and no coins, all three are hidden until the next record.
    for (const auto& [reward, path] : kRewardPanels) {
        const double left = bonus.getTimeLeft(reward);
        nodeAt(*this, path + ".btn_collect").setVisible(bonus.isReady(reward));
        nodeAt(*this, path + ".btn_ad").setVisible(bonus.canSkipWait(reward));
        nodeAt(*this, path + ".time").setVisible(left > 0);
        nodeAt<Label>(*this, path + ".time.label").setText(clockText(left));
    }
    for (const BoosterPanel& panel : kBoosterPanels) {
        const double left = bonus.getTimeLeft(panel.booster);
        nodeAt(*this, panel.running).setVisible(left > 0);
        nodeAt(*this, panel.idle).setVisible(left <= 0);
        nodeAt<Label>(*this, panel.running + panel.runningButton + ".label").setText(clockText(left));
    }
}

void FreeBonusPage::openCard(TimedReward reward) {
    Node& scratch = nodeAt(*this, "root.scratch_node");
    // The collect button may stay visible for up to a quarter second after the card was emptied,
    // so readiness is checked again before a card opens.
    if (!dailyBonus().isReady(reward)) return;
    scratch.setVisible(true);
    nodeAt<Label>(scratch, "prize.coins").setText(COIN_PARSER(dailyBonus().getCoins(reward)));
    // Enabled from the start, so the player can collect without scratching; this also undoes the
    // disabling by collectCard.
    nodeAt<Button>(scratch, "collect_btn").setEnabled(true);
    // Bound at each opening, because the tap has to collect the reward whose card is now shown.
    onTap("root.scratch_node.collect_btn", [this, reward] { collectCard(reward); });

    const char* coat =
        reward == TimedReward::Red ? "free_bonus/nopack/coat_red.png" : "free_bonus/nopack/coat_blue.png";
    auto card = std::make_unique<Eraser>(
        EraserData{.front_sp_path = coat, .point_sp_path = "commonpics/kong.png", .point_radius = 50});
    // The callback needs the raw pointer, since the unique_ptr is moved into the holder below and
    // would be null by then.
    card->registerEraseCallback([card = card.get()](Eraser::Event event, float progress, int) {
        constexpr float kEnough = 0.4f;
        // Judged only when a stroke ends: 0.3 cleared leaves the coat, 0.5 drops it. It is hidden,
        // not removed, because this callback is running on the card itself.
        if (event == Eraser::Event::end && progress > kEnough) card->setVisible(false);
    });
    Node& holder = nodeAt(scratch, "coat");
    holder.removeAllChildren();
    holder.addChild(std::move(card));
}

void FreeBonusPage::collectCard(TimedReward reward) {
    Button& button = nodeAt<Button>(*this, "root.scratch_node.collect_btn");
    // Disabled before anything is sent, so a second tap can't claim the same card again.
    button.setEnabled(false);
    nodeAt(*this, "root.scratch_node.coat").removeAllChildren();
    // The scratch node stays up until an answer arrives, and then closes whatever that answer
    // says.
    dailyBonus().collect(reward, &button,
                         {this, [this](const Answer&) { nodeAt(*this, "root.scratch_node").setVisible(false); }});
}

}
