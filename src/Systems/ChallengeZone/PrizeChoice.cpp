/*
 * Shows the prizes a place unlocks and, in final mode, collects one pick per unlocked column and
 * sends them. loadControls fills the columns for the room level and wires the buttons; pick
 * records choices in `_ladder`, onCollect either asks for confirmation or points at the columns
 * still without a pick, and claim sends the list and hides the popup. Outside final mode the same
 * layout only displays, since the choose, info and collect buttons stay hidden.
 */
#include "src/Systems/ChallengeZone/PrizeChoice.h"

#include "engine/scene/Action.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityServices.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeLeague.h"
#include "src/Systems/ActivityB/ChallengePopups.h"
#include "src/UI/GuideOverlay.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

// A `rank_value` handed in counts from 1 and is taken as it is, while `placing` counts from 0 and
// gets 1 added. With neither the place is 0, which unlocks no column.
int placeForPrizes(const Value& data) {
    if (data.has("rank_value")) return smallNumber(data["rank_value"]);
    const Value& own = challengeHub().league().getSelfRankData();
    return own.has("placing") ? smallNumber(own["placing"]) + 1 : 0;
}

void showLadderPrizeInfo(const Value& prize) {
    const std::vector<RewardItem> items = rewardItems(prize);
    if (items.empty()) return;
    const std::string& kind = items.front().kind->name;
    const Value config = getCommonRewardInfoConfig(kind);
    if (!config) return;
    popups().popupDialogDirectly("common_reward_info",
                                 Value::map({{"key", kind}, {"info_config", config}, {kind, items.front().text}}));
}

Button* addLadderButton(Node& holder, std::string_view name, Vec2 place, std::function<void()> tap) {
    Button* button = getActivityCommonButtonV2(holder, {.btn_pos = place,
                                                        .btn_scale = 0.8f,
                                                        .languageConfig = LanguageText{"COMMON_BUTTON.collect"},
                                                        .touchFunc = std::move(tap)});
    button->setName(name);
    return button;
}

}

// `_ladder` reads `_place`, so `_place` must stay declared before it. Final mode depends on the
// key `final` being there, not on its value.
ActivityB_Rank_Choose_Prize_Pop::ActivityB_Rank_Choose_Prize_Pop(const Value& data)
    : ZonePopup("b_system_common/ui/b_system_rank", {}),
      _place(placeForPrizes(data)),
      _roomLevel(smallNumber(data["ranking_level"], challengeHub().league().getRoomLevel().value_or(1))),
      _final(data.has("final")),
      _ladder(_place) {}

void ActivityB_Rank_Choose_Prize_Pop::loadControls() {
    configTitle();
    at<ProgressBar>("root.progress_node.bar").setPercentage(_ladder.percent());
    for (int column = 1; column <= PrizeLadder::kColumns; ++column) {
        columnMark(column).setVisible(_ladder.isUnlocked(column));
        // `kind` follows the order of the children, so the layout must list the prizes in the
        // order of PrizeLadder::kKinds and hold no more than those three.
        int kind = 0;
        for (const auto& item : nodeAt(columnNode(column), "list").children()) configItem(*item, column, ++kind);
    }
    at("root.btn_close").setVisible(!_final);
    at("root.lbl_not_final").setVisible(!_final);
    at("root.btn_collect").setVisible(_final);
    addLadderButton(at("root.btn_collect"), "collect", {}, [this] { onCollect(); });
    addLadderButton(at("root.claim_node"), "btn_claim", {0, -137}, [this] { claim(); });
    // Above the overlay of highlightMissingPicks, which is added at 2.
    at("root.claim_node").setZOrder(3);
    onTap("root.claim_node.cancel_btn", [this] { at("root.claim_node").setVisible(false); });
    _tip = &at("root.unable_tip_node_parent.unable_tip_node");
    _tip->setScale(0);
}

void ActivityB_Rank_Choose_Prize_Pop::configTitle() {
    at("root.title.current").setVisible(!_final);
    at("root.title.final").setVisible(_final);
    at<Label>("root.title.rank_num").setText(std::to_string(_place));
    std::vector<Node*> row{&at("root.title.current"), &at("root.title.final"), &at("root.title.rank_num")};
    if (isPortrait) {
        libUI::adaptForElementList(row, {.maxWidth = 500, .scale = 0.9f, .gap = 6});
    } else {
        row.insert(row.begin(), &at("root.title.main"));
        libUI::adaptForElementList(row, {.maxWidth = 1000, .gap = 14});
    }
}

void ActivityB_Rank_Choose_Prize_Pop::configItem(Node& item, int column, int kind) {
    constexpr float kPrizeScale = 0.8f;
    const bool unlocked = _ladder.isUnlocked(column);
    // Columns run against tiers: column 1 reads tier 8 and column 8 tier 1. `kind` counts from 1,
    // the array from 0.
    const Value prize =
        ChallengeLeague::getRankRewardConfig(_roomLevel, 0, PrizeLadder::tierOf(column))[PrizeLadder::kKinds[kind - 1]];
    Node& holder = nodeAt(item, "item_node");
    const float width = updateCommonReward(&holder, prize, {.can_show_info = false});
    holder.setScale(kPrizeScale);
    // Centres the prize by its scaled width: 100 wide becomes 80, so it starts at -40.
    holder.setPosition({-width * kPrizeScale / 2, holder.position().y});

    nodeAt(item, "available").setVisible(unlocked);
    Node& choose = nodeAt(item, "button_choose");
    choose.setVisible(_final && unlocked);
    addTouchEvent(&choose, [=, this, &item] { pick(item, column, kind); });
    Node& info = nodeAt(item, "btn_info");
    info.setVisible(_final);
    info.setOpacity(unlocked ? 255 : 140);
    addTouchEvent(&info, [prize] { showLadderPrizeInfo(prize); });
}

// A new pick in a column replaces the old one, and exactly the picked item is lit. The pick that
// completes the ladder also takes the tip away; its actions are stopped first, or a running scale
// would bring it back.
void ActivityB_Rank_Choose_Prize_Pop::pick(Node& item, int column, int kind) {
    _ladder.pick(column, kind);
    for (const auto& each : item.parent()->children()) nodeAt(*each, "light").setVisible(each.get() == &item);
    if (!_ladder.isComplete()) return;
    _tipShown = false;
    _tip->stopActions();
    _tip->setScale(0);
}

// Three outcomes: with all picks made the confirmation opens; a tap that has just removed the
// highlight does no more; else the tip is toggled and the missing columns are lifted out.
void ActivityB_Rank_Choose_Prize_Pop::onCollect() {
    const bool wasHighlighted = static_cast<bool>(_highlight);
    libUI::removeNode(_highlight.get());
    if (_ladder.isComplete()) return at("root.claim_node").setVisible(true);
    if (wasHighlighted) return;
    showTip(!_tipShown);
    highlightMissingPicks();
}

void ActivityB_Rank_Choose_Prize_Pop::highlightMissingPicks() {
    GuideOverlay* guide = root()->addChild(std::make_unique<GuideOverlay>(), 2);
    guide->setName("guide_parent");
    for (int column = 1; column <= PrizeLadder::kColumns; ++column) {
        if (!_ladder.lacksPick(column)) continue;
        guide->lift(&columnMark(column));
        guide->lift(&columnNode(column));
    }
    guide->lift(&at("root.btn_collect"));
    guide->lift(_tip->parent());
    guide->setOnTap([guide] { guide->removeFromParent(); });
    _highlight = guide;
}

void ActivityB_Rank_Choose_Prize_Pop::showTip(bool shown) {
    _tipShown = shown;
    // Ends the pending four-second wait of an earlier showing, which would otherwise close this
    // one too early.
    _tip->stopActions();
    if (!shown) return _tip->run(action::sequence(action::scaleTo(0.1f, 1.1f), action::scaleTo(0.2f, 0)));
    _tip->run(action::sequence(action::scaleTo(0.2f, 1.1f), action::scaleTo(0.1f, 0.9f), action::scaleTo(0.1f, 1),
                               action::wait(4), action::call([this] { showTip(false); })));
}

// onCollect opens claim_node only with a complete ladder, and picks can afterwards be swapped but
// not undone. Locked columns go out as 0.
void ActivityB_Rank_Choose_Prize_Pop::claim() {
    challengeHub().popupProcess().sendCollectBSystemRankingPrize(
        Value::map({{"choose_prize_list", _ladder.picksByTier()}}));
    hide();
}

}
