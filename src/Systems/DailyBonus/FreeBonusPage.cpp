#include "src/Systems/DailyBonus/FreeBonusPage.h"

#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "src/Common/Fonts.h"
#include "src/Controllers/Vip/VipDetailControl.h"
#include "src/Controllers/Vip/VipTables.h"
#include "src/RavoPlugins/Eraser.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"
#include "src/UI/CountDown.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUI/Controllers.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

struct RewardPanel {
    TimedReward reward;
    std::string path;
};
const RewardPanel kRewardPanels[] = {{TimedReward::Red, "root.rewards.rewards_node_2"},
                                     {TimedReward::Blue, "root.rewards.rewards_node_3"}};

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

struct SlotFactor {
    std::string nameKey;
    std::string icon;  // of the kit; empty: the player's VIP card
    double value;
};

void fillFactorRow(Node& row, const SlotFactor& factor, int vipLevel) {
    const bool isVip = factor.icon.empty();
    nodeAt(row, "root.icon").setVisible(!isVip);
    nodeAt(row, "root.icon_vip").setVisible(isVip);
    if (isVip)
        nodeAt<Sprite>(row, "root.icon_vip.icon").setImage("commonpics/card" + std::to_string(vipLevel) + "_vip_1.png");
    else
        nodeAt<Sprite>(row, "root.icon").setImage("#kit/textures/icons/" + factor.icon + ".png");
    nodeAt<Label>(row, "root.desc_label").setText(LanguageText{factor.nameKey}.text());
    nodeAt<Label>(row, "root.ratios_label").setText("X" + Value(factor.value).asText());
    if (Animation* shake = getController<Animation>(&nodeAt(row, "root")); shake && factor.value > 1) shake->play();
}

}

FreeBonusPage::FreeBonusPage(CreatorNode& frame) : _frame(frame) {
    CreatorUITools::getInstance().createUi(frame.isPortrait ? "free_bonus/ui/free_bonus_v" : "free_bonus/ui/free_bonus",
                                           *this);
    onTap("root.megaball_bonus_node.content_root.btn_collect", [] { dailyBonus().showVeDiveReDialogs({}); });
    onTap("root.rewards_node_1.content_root.btn_collect", [] { dailySlot().play(Value::map({{"from_click", true}})); });
    for (const RewardPanel& panel : kRewardPanels) {
        onTap(panel.path + ".btn_collect", [this, reward = panel.reward] { openCard(reward); });
        onTap(panel.path + ".btn_ad", [reward = panel.reward] { dailyBonus().skipWait(reward); });
    }
    for (const BoosterPanel& panel : kBoosterPanels) {
        const auto explain = [isSpeedy = panel.booster == BonusBooster::Speedy] {
            popups().popupDialogDirectly("bonus_booster_info", Value::map({{"speedy", isSpeedy}}));
        };
        onTap(panel.running + panel.runningButton, explain);
        onTap(panel.idle + panel.idleButton, explain);
    }

    dailyBonus().listenEvent(DailyBonusController::kChanged, this, [this](const Value&) {
        refresh();
        listFactors();
    });
    constexpr float kRefreshSeconds = 0.25f;
    run(action::forever(action::sequence(action::wait(kRefreshSeconds), action::call([this] { refresh(); }))));
    refresh();
    listFactors();
}

void FreeBonusPage::onTap(const std::string& path, std::function<void()> call) {
    _frame.addTouchEvent(&nodeAt(*this, path), std::move(call));
}

void FreeBonusPage::refresh() {
    const DailyBonusController& bonus = dailyBonus();
    const bool hasSpin = dailySlot().isReady();
    nodeAt(*this, "root.rewards_node_1.content_root.btn_collect").setVisible(hasSpin);
    nodeAt(*this, "root.rewards_node_1.content_root.time").setVisible(!hasSpin);
    nodeAt<Label>(*this, "root.rewards_node_1.content_root.time.label").setText(clockText(dailySlot().getTimeLeft()));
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

void FreeBonusPage::listFactors() {
    constexpr int kTopVipLevel = 7;
    constexpr float kRowStep = 60;
    const DailyBonusController& bonus = dailyBonus();
    const int vipLevel = std::clamp(VipDetailControl::getInstance().getStatusBoostLevel(), 1, kTopVipLevel);
    const SlotFactor factors[] = {{"FREE_BONUS.level", "star", bonus.getSocLevelMultiplier()},
                                  {std::string(vipTier(vipLevel)->nameKey), "", bonus.getSocVipMul()},
                                  {"FREE_BONUS.spin_multiplier", "wheel", bonus.getSocDailyBonusMultiplier()},
                                  {"FREE_BONUS.slot_blast", "bolt", bonus.getSocSlotBlastMul()}};
    Node& list = nodeAt(*this, "root.rewards_node_1.factors");
    list.removeAllChildren();
    float y = 0;
    for (const SlotFactor& factor : factors) {
        Node* row = list.addChild(CreatorUITools::getInstance().createUi("free_bonus/ui/bonus_item"));
        row->setPosition({0, y});
        fillFactorRow(*row, factor, vipLevel);
        y -= kRowStep;
    }
}

void FreeBonusPage::openCard(TimedReward reward) {
    Node& scratch = nodeAt(*this, "root.scratch_node");
    if (!dailyBonus().isReady(reward)) return;
    scratch.setVisible(true);
    nodeAt<Label>(scratch, "prize.coins").setText(COIN_PARSER(dailyBonus().getCoins(reward)));
    nodeAt<Button>(scratch, "collect_btn").setEnabled(true);
    onTap("root.scratch_node.collect_btn", [this, reward] { collectCard(reward); });

    const char* coat =
        reward == TimedReward::Red ? "free_bonus/nopack/coat_red.png" : "free_bonus/nopack/coat_blue.png";
    auto card = std::make_unique<Eraser>(
        EraserData{.front_sp_path = coat, .point_sp_path = "commonpics/kong.png", .point_radius = 50});
    card->registerEraseCallback([card = card.get()](Eraser::Event event, float progress, int) {
        constexpr float kEnough = 0.4f;
        if (event == Eraser::Event::end && progress > kEnough) card->setVisible(false);
    });
    Node& holder = nodeAt(scratch, "coat");
    holder.removeAllChildren();
    holder.addChild(std::move(card));
}

void FreeBonusPage::collectCard(TimedReward reward) {
    Button& button = nodeAt<Button>(*this, "root.scratch_node.collect_btn");
    button.setEnabled(false);
    nodeAt(*this, "root.scratch_node.coat").removeAllChildren();
    dailyBonus().collect(reward, &button,
                         {this, [this](const Answer&) { nodeAt(*this, "root.scratch_node").setVisible(false); }});
}

}
