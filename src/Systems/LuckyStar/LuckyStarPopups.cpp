/*
 * Shows the rules, opens the day's box and pays the two kinds of prize. The base class takes the
 * week when a popup is made, and the popup draws and claims from that record. The box plays its
 * timed steps and asks the controller for the sign-in reward. Both reward dialogs go through
 * offer(), which draws the prize, waits for the tap, sends the claim and hides once the flight is
 * over.
 */
#include "src/Systems/LuckyStar/LuckyStarPopups.h"

#include "engine/render/Texture.h"
#include "src/Common/Music.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/Dashboard/PrizeRow.h"
#include "src/Include/Screen.h"
#include "src/Systems/LuckyStar/LuckyStarLook.h"
#include "src/Systems/LuckyStar/WelcomeBackWeekController.h"
#include "src/UI/DialogSteps.h"
#include "src/UI/Italics.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

namespace ravo {

LuckyStarPopup::LuckyStarPopup(std::string_view name)
    : CreatorNode(luckyStar().getCreatorUIPath(name)), week(luckyStar().getLuckyStarData()) {}

void LuckyStarPopup::show(double delay) {
    if (!root()) return hide();
    popDialogIn(*this, delay, [this] { onOpened(); });
}

// ---- The rules ----

void LuckyStarRuleDialog::loadControls() {
    const float lineHeight = isPortrait ? 105 : 48;
    if (!root()) return;
    for (const std::string number : {"1", "2", "3"}) {
        setText("root.label_" + number, {"LUCKY_STAR.rule" + number}).setOriginLineHeight(lineHeight);
        setItalics(at("root.label_" + number));
    }
}

void LuckyStarRuleDialog::place() {
    constexpr float kUprightScale = 0.55f;
    LuckyStarPopup::place();
    // Set after the base has placed the dialog, so this scale has the last word.
    node().setScale(SHRINKSCALE_H() * (isPortrait ? kUprightScale : 1));
}

void LuckyStarRuleDialog::onClose() {
    playMusic("click_btn");
    hide();
}

// ---- The box ----

LuckyStarSignBoxDialog::LuckyStarSignBoxDialog() : LuckyStarPopup("lucky_star_popup") { hasPortraitRes = true; }

void LuckyStarSignBoxDialog::loadControls() {
    if (!root()) return;
    lucky_star::addTitle(at("root.spine_title"));
    lucky_star::addLoop(&at("root.spine_bg"), "pop_glow");
    libUI::nodePopupAction(&at("root.spine_bg"), 0.5f);
    // The three delays start together, not one after another: the box at 0.5 seconds, the reward
    // at 2, the closing at 2.5. So the reward is called up half a second before the box goes.
    lucky_star::after(*this, 0.5f, [this] {
        lucky_star::addLoop(&at("root.spine_caidai"), "pop_caidailizi");
        Skeleton* box = addSpineAnimation(&at("root.spine_box"), luckyStar().getSpinePath("main_box"),
                                          {.animateName = lucky_star::boxAnimation(week.today(), 1), .isRetain = true});
        // On day 3, animation3_1 opens the box and animation3_2 then loops.
        if (box) box->queue(lucky_star::boxAnimation(week.today(), 2), true);
    });
    lucky_star::after(*this, 2, [] { luckyStar().showLuckyStarSignRewardDialog(); });
    lucky_star::after(*this, 2.5f, [this] { hide(); });
}

// ---- The rewards ----

void LuckyStarPrizePopup::offer(const Value& prize, std::function<float(const Node* button)> collect) {
    showPrize(prize);
    const auto hideWithItsDay = [this] {
        // The event alone does not prove a new day, so the controller's day is compared with the
        // popup's own.
        if (luckyStar().getLuckyStarData().today() != week.today()) hide();
    };
    EventCenter::getInstance().registerObjectEvent(EVENTNAMES::LUCKY_STAR::UPDATE_THEME_ICON, hideWithItsDay, this);
    Node& button = at("root.btn_collect");
    ctorUIComponent<CommonButton>(&button);
    onTap("root.btn_collect", [this, &button, collect = std::move(collect)] {
        // Switched off before the claim is sent, so that a second tap does not send it again.
        ctorUIComponent<CommonButton>(&button).setTouchEnableWithoutGray(false);
        // collect() runs at once, as an argument; only hide() waits, for the seconds it returns.
        lucky_star::after(*this, collect(&button), [this] { hide(); });
    });
}

void LuckyStarPrizePopup::showPrize(const Value& prize) {
    constexpr float kGroundScale = 0.8f;
    Node& holder = at("root.reward_node");
    updateCommonReward(&holder, prize, {.order = {"coin"}});
    // The items are listed first, because the loop below adds ground sprites to the same holder.
    std::vector<Node*> items;
    for (const auto& item : holder.children()) items.push_back(item.get());

    app().frames().loadSheet(luckyStar().getPackPath("prize"));
    const int count = static_cast<int>(items.size());
    int number = 0;
    for (Node* item : items) {
        ++number;
        const float scale = getPrizeScale(count, isPortrait);
        item->setPosition(getPrizePos(number, count, isPortrait));
        item->setScale(scale);
        item->setZOrder(1);
        libUI::createSprite(holder, "#lucky_star/textures/prize/zorlex_mission_popup_img09.png",
                            {.position = item->position(), .scale = scale * kGroundScale});
    }
}

void LuckyStarSignRewardDialog::loadControls() {
    if (!root()) return;
    const int day = week.today();
    at<Label>("root.title_node.label_day").setText(std::to_string(day));
    // The new number can change the label's width, so the row is laid out after it.
    libUI::adaptChildrenHorizontally(&at("root.title_node"), {.maxWidth = 560, .gap = 12});
    at("root.reward_node").setScale(isPortrait ? 1 : 1.2f);
    offer(week.signPrize(day), [this, day](const Node* button) {
        return luckyStar().sendLuckyStarSignRewardCollect(day, week.signPrize(day), button);
    });
}

void LuckyStarRewardDialog::loadControls() {
    if (!root()) return;
    // Taken once, so the prize shown and the claim sent are the same.
    const LuckyStarRecord::Claim claim = week.nextClaim();
    offer(claim.prize, [this, claim](const Node* button) {
        return luckyStar().sendLuckyStarTaskRewardCollect(week.today(), claim, button);
    });
}

void LuckyStarRewardDialog::onOpened() { lucky_star::playSound("collect"); }

}
