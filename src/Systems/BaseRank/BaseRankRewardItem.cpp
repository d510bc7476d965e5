/*
 * Builds the gift of one row from a layout and fills the tooltip that a tap opens. updateNode,
 * updateCommonTip and updateCommon are alternative ways to fill it; they share showBand for the
 * rank and the coins, and differ in how they draw the extra prizes. A tap goes through
 * toggleTooltip, which has the controller hide other tooltips, picks a direction from the row's
 * place on screen and starts a countdown. The background has to be chosen before the tooltip
 * opens, because the height of the coin line depends on it.
 */
#include "src/Systems/BaseRank/BaseRankRewardItem.h"

#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "engine/scene/Lists.h"
#include "engine/scene/Skeleton.h"
#include "src/Common/Fonts.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/BaseRank/BaseRankController.h"
#include "src/UI/PopupController.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

#include <cmath>

namespace ravo {

namespace {

constexpr float kTooltipSeconds = 4;
constexpr float kTooltipMiddle = -110;

// Only updateNode hands this list to the reward row, in this order and with 0.5 for each kind.
constexpr const char* kExtraKinds[] = {"stamp_bonus",  "stamp_zorlex",   "stamp_pack",     "depot_legendary",
                                       "depot_epic",   "depot_rare",     "depot_common",   "lounge_point",
                                       "vip_point",    "booster_bundle", "stamp_ordinary", "stamp_diamond",
                                       "stamp_genie",  "bonus_stamp",    "bonus_ordinary", "bonus_diamond",
                                       "bonus_zorlex", "pack_zorlex",    "pack_ordinary",  "pack_mansion",
                                       "pack_club",    "pack_words",     "bag_common",     "bag_rare",
                                       "bag_deluxe",   "bag_epic",       "bag_premium",    "chip"};

/// Draws the extra prizes around the tooltip's middle.
void showExtras(Node* holder, const Value& prize, const RewardRow& row) {
    // The prizes are drawn first, since the call returns the width to centre: 180 puts the holder
    // at -110 - 90 = -200.
    applyStyle(holder, {.posX = kTooltipMiddle - updateCommonReward(holder, prize, row) / 2});
}

void setFlipped(Node* background, bool flipped) {
    if (!background) return;
    const float height = std::abs(background->scale().y);
    background->setScale({background->scale().x, flipped ? -height : height});
}

// Without a configured position the node keeps the one that an earlier step gave it.
void placeAt(Node* node, std::optional<Vec2> position) {
    if (node && position) node->setPosition(*position);
}

}

// The config has been moved from by the time the body runs, so the layout's name must come from
// _config.
BaseRankRewardItem::BaseRankRewardItem(RewardItemConfig config, RankRowPlace place, bool is_self)
    : _config(std::move(config)), _place(std::move(place)), _isSelf(is_self) {
    if (Node* layout = libUI::createCsbNode(*this, _config.csb)) layout->setNoStep(true);
    configNode();
}

void BaseRankRewardItem::configNode() {
    libUI::setNodeVisible(item("root.coins"), false);
    if (Node* holder = item("root.gift_node")) {
        holder->removeAllChildren();
        // The gift is shown at a quarter of its size; updateCommonTip sets the holder back to 1
        // for its own skeleton.
        holder->setScale(0.25f);
    }
    // closeTooltip and inTooltip do nothing until this is set, so the lookup comes before them.
    _tooltip = item("root.prize_node");
    closeTooltip();
    if (_tooltip) restyleNodes(*_tooltip, _config.nodes);
    addTouchEvent(item("root.btn_prize"), [this] { toggleTooltip(); });
}

// ---- The tooltip ----

void BaseRankRewardItem::toggleTooltip() {
    if (!_tooltip || !_place.ctl) return;
    // Read before hideOtherPrizeNode, so that whatever that call hides cannot turn a closing tap
    // into an opening one.
    const bool opens = !_tooltip->visible();
    _place.ctl->hideOtherPrizeNode();
    _tooltip->setVisible(opens);
    if (!opens) return;
    // Worked out at each opening, as the list may have scrolled since the last one.
    updateItemDirection();
    _place.ctl->addPrizeNode(*_tooltip, _place.cellNode.get());
    // The countdown runs on the tooltip itself, which lets closeTooltip cancel it through
    // stopActions.
    _tooltip->run(action::sequence(action::wait(kTooltipSeconds), action::call([this] {
                                       _tooltip->setVisible(false);
                                       // The controller is held by a handle and may be gone after
                                       // the wait, hence the second check.
                                       if (_place.ctl) _place.ctl->hideOtherPrizeNode();
                                   })));
}

// Also drops a running countdown. A row that is filled anew may stand for another rank, so
// updateNode and updateCommonTip start here.
void BaseRankRewardItem::closeTooltip() {
    if (!_tooltip) return;
    _tooltip->setVisible(false);
    _tooltip->stopActions();
}

void BaseRankRewardItem::updateItemDirection() {
    const Node* coins = inTooltip("coin_label");
    if (!coins) return;
    // Both directions set the coin line to fixed heights, so the shift is measured. If it goes
    // from -98 to -162, the coin picture, the rank text and the medals move by -64 too.
    const float before = coins->position().y;
    if (_place.cellNode && _place.tableView) {
        // The cell's height within the visible part of the table: a cell at 1000 with an offset of
        // -900 stands at 100, which is in the lower half of a table 440 high, so the tooltip opens
        // upward.
        const float y = _place.cellNode->position().y + _place.tableView->offset().y;
        y < _place.tableView->size().height / 2 ? openUpward() : openDownward();
    } else if (_isSelf) {
        // A pinned row has no cell to measure. At the top it opens downward, otherwise upward, in
        // both cases toward the list.
        _isPinnedOnTop ? openDownward() : openUpward();
    }
    // What stands in one line with the coins moves with them.
    for (const char* name : {"coin_sp", "rank_label", "rank_sp_1", "rank_sp_2", "rank_sp_3"})
        if (Node* node = inTooltip(name)) applyStyle(node, {.posY = node->position().y + coins->position().y - before});
}

void BaseRankRewardItem::openUpward() {
    Node* big = inTooltip("bg_big");
    Node* small = inTooltip("bg_small");
    // Holds for the flipped background only; with a frame of its own, prize_node_pos_up replaces
    // it below.
    applyStyle(_tooltip.get(), {.posY = 261});
    setFlipped(small, true);
    applyStyle(small, {.posY = -165});
    // The line sits lower when the small background shows, so chooseBackground must have run
    // before.
    applyStyle(inTooltip("coin_label"), {.posY = small && small->visible() ? -162 : -99});

    // Without a reverse frame the usual one is turned over and the configured upward positions are
    // not used.
    const bool hasOwnFrame = !_config.bg_big_reverse.empty();
    setFlipped(big, !hasOwnFrame);
    if (!hasOwnFrame) return;
    applyStyle(big, {.sprite = _config.bg_big_reverse});
    placeAt(big, _config.bg_big_pos_up);
    placeAt(_tooltip.get(), _config.prize_node_pos_up);
    placeAt(inTooltip("coin_label"), _config.coin_label_pos_up);
    libUI::setNodeVisible(inTooltip("bg_big.btn_mask"), _config.need_btn_mask);
}

void BaseRankRewardItem::openDownward() {
    Node* big = inTooltip("bg_big");
    Node* small = inTooltip("bg_small");
    setFlipped(big, false);
    setFlipped(small, false);
    applyStyle(small, {.posY = -105});
    applyStyle(inTooltip("coin_label"), {.posY = -98});
    // Puts the downward frame back after openUpward may have swapped in the reverse one.
    if (const auto style = _config.nodes.find("bg_big"); style != _config.nodes.end())
        applyStyle(big, {.sprite = style->second.sprite});
    placeAt(big, _config.bg_big_pos_down);
    placeAt(_tooltip.get(), _config.prize_node_pos_down);
    placeAt(inTooltip("coin_label"), _config.coin_label_pos_down);
    libUI::setNodeVisible(inTooltip("bg_big.btn_mask"), _config.need_btn_mask);
}

// ---- What it shows ----

void BaseRankRewardItem::updateNode(double coins, const RewardBand& band, std::optional<int> rewardLevel,
                                    bool is_self) {
    _isSelf = is_self;
    closeTooltip();
    // Reward level 3 plays "animation3". Without a level the gift stays as it was.
    if (rewardLevel) playGift("base_rank/spines/gift/spine", "animation" + std::to_string(*rewardLevel), {0, -40});
    showBand(coins, band);
    chooseBackground(!band.prize.empty());
    RewardRow row{.diffX = 90};
    for (const char* kind : kExtraKinds) row.reward.push_back({kind, 0.5f});
    showExtras(inTooltip("other_node"), band.prize, row);
}

void BaseRankRewardItem::updateCommonTip(double coins, const RewardBand& band, std::optional<int> rewardLevel) {
    closeTooltip();
    if (rewardLevel) {
        // Undoes the quarter size from configNode.
        applyStyle(item("root.gift_node"), {.scaleX = 1});
        playGift("base_rank/spines/gift_10/spine", "animation" + std::to_string(*rewardLevel) + "_1", {});
    }
    // Without a reward level both the gift and its button go, so there is nothing left to tap.
    libUI::setNodeVisible(item("root.gift_node"), rewardLevel.has_value());
    libUI::setNodeVisible(item("root.btn_prize"), rewardLevel.has_value());
    showBand(coins, band);
    // A cup does not count as an extra: a prize of only a cup gives 1 > 1 and the small
    // background, a cup with chips gives 2 > 1 and the big one.
    chooseBackground(band.prize.size() > (band.prize.has("cup") ? 1u : 0u));

    Node* extras = inTooltip("other_node");
    if (!extras) return;
    // Clears the extras of the previous band, so the scaling below touches only the new ones.
    extras->removeAllChildren();
    showExtras(extras, band.prize, {.diffX = 81});
    for (const auto& each : extras->children()) each->setScale(0.6f);
}

void BaseRankRewardItem::updateCommon(double coins, const Value& data) {
    if (!data) return;
    // Here the tooltip stands open from the start, with no tap and no countdown.
    libUI::setNodeVisible(_tooltip.get(), true);
    const Value& interval = data["interval"];
    // The interval's start counts from 0 and its end is already a rank: [3, 10] becomes the band 4
    // to 10.
    showBand(coins, {smallNumber(interval[0], 0) + 1, smallNumber(interval[1], 0), data["prize"]});
    updateCommonReward(inTooltip("other_node"), data["prize"],
                       {.order = {"stamp_list", "byd", "lounge_point", "lounge_pass", "booster_bundle", "coupon_list",
                                  "starter_kit"}});
}

void BaseRankRewardItem::playGift(const char* skeleton, const std::string& animation, Vec2 position) {
    // The skeleton is created once. Later calls change just the animation and ignore the skeleton
    // path and position passed in.
    if (_gift) return libUI::playSpineAnimation(_gift.get(), animation, true);
    _gift = addSpineAnimation(item("root.gift_node"), skeleton,
                              {.pos = position, .animateName = animation, .isRetain = true, .isLoop = true});
}

void BaseRankRewardItem::showBand(double coins, const RewardBand& band) {
    if (!_tooltip) return;
    // A band that starts at 1, 2 or 3 shows a medal; one from 4 to 10 shows "4 to 10".
    showRank(*_tooltip, band.min, std::to_string(band.min) + " to " + std::to_string(band.max));
    libUI::setNodeVisible(inTooltip("plus_sp"), !band.prize.empty());
    auto* label = _tooltip->item<Label>("coin_label");
    if (!label) return;
    const auto style = _config.nodes.find("coin_label");
    const float scale = style == _config.nodes.end() ? 1 : style->second.scaleX.value_or(1);
    label->setText(FONTS::formatByCount4(coins, 5, true));
    // The width limit shrinks with the label's styled scale: at 0.8 it is 235 * 0.8 = 188.
    libUI::adjustLabelByWidth(label, 235 * scale, scale);
}

void BaseRankRewardItem::chooseBackground(bool hasExtras) {
    Node* big = inTooltip("bg_big");
    Node* small = inTooltip("bg_small");
    // With coin_type 1, or when either background is missing, the layout's own visibility stays.
    // Otherwise exactly one of the two shows.
    if (_config.coin_type == 1 || !big || !small) return;
    big->setVisible(hasExtras);
    small->setVisible(!hasExtras);
}

// ---- The seasonal challenge's ----

BSystemRankRewardItem::BSystemRankRewardItem(RewardItemConfig config, RankRowPlace place, bool is_self)
    : BaseRankRewardItem(std::move(config), std::move(place), is_self) {
    // The base constructor has already hidden the coins through configNode, so they are shown
    // again here.
    libUI::setNodeVisible(item("root.coins"), true);
    if (auto* label = item<Label>("root.coins.coins_label")) {
        if (!_config.coins_label.fnt_name.empty()) label->setFont(_config.coins_label.fnt_name);
        applyStyle(label, {.scaleX = _config.coins_label.scale});
    }
    addTouchEvent(item("root.btn_prize"), [] { popups().popupDialogDirectly("b_pick_prize"); });
}

void BSystemRankRewardItem::updateNode(double coins, const RewardBand& band, std::optional<int> rewardLevel,
                                       bool is_self) {
    // The base fills the gift and the tooltip; what follows adds the amount beside the gift,
    // rounded down and formatted with 4 where the tooltip uses 5.
    BaseRankRewardItem::updateNode(coins, band, rewardLevel, is_self);
    auto* label = item<Label>("root.coins.coins_label");
    if (!label) return;
    const float scale = _config.coins_label.scale.value_or(1);
    label->setText(FONTS::formatByCount4(std::floor(coins), 4, true));
    libUI::adjustLabelByWidth(label, 72 * scale, scale);
}

}
