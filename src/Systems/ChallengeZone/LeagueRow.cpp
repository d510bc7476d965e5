/*
 * Fills one row of the league's table with a player. The constructor builds the layout for the
 * orientation and wires the gift button once; updateNode can then run again and again on the same
 * row. It works out the place and hands it to showPlace and showPrize, which switch their nodes
 * both on and off, so that a row used again for another player carries nothing over.
 */
#include "src/Systems/ChallengeZone/LeagueRow.h"

#include "src/Common/Fonts.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeLeague.h"
#include "src/Systems/ActivityB/LuckyLootStore.h"
#include "src/Systems/ChallengeZone/ZoneParts.h"
#include "src/UI/PopupController.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent/CommonHead.h"
#include "src/UI/libUI.h"

namespace ravo {

ActivityB_Zone_Rank_Item_Node::ActivityB_Zone_Rank_Item_Node(bool isPortrait)
    : _root(&nodeAt(*libUI::createCreatorNode(*this, isPortrait ? "b_zone/ui/rank_item_v" : "b_zone/ui/rank_item"),
                    "root")) {
    addTouchEvent(&nodeAt(*_root, "gift_node.btn_gift"), [] { popups().popupDialogDirectly("b_pick_prize"); });
    setStoreTokenArt(nodeAt<Sprite>(*_root, "sp_bstore"), challengeHub().store().getBStoreSmallIconPath());
}

void ActivityB_Zone_Rank_Item_Node::updateNode(const Value& player, Marks marks) {
    // Without a record the row stays as it was, with the former player still in it.
    if (!player) return;
    nodeAt(*_root, "normal_bg").setVisible(!marks.self);
    nodeAt(*_root, "self_bg").setVisible(marks.self);
    nodeAt(*_root, "down_node").setVisible(marks.down);
    nodeAt(*_root, "up_node").setVisible(marks.up);
    ctorUIComponent<CommonHead>(&nodeAt(*_root, "head_node"))
        .updateHead({.user_icon_id = player["user_icon_id"].asInt(), .head_size = 50});
    nodeAt<Label>(*_root, "lbl_name").setText(player["nick_name"].asText());
    nodeAt<Label>(*_root, "lbl_rank").setText(std::to_string(player["score"].asInt()));
    // `placing` counts from 0: the leader's 0 becomes place 1.
    const int place = smallNumber(player["placing"]) + 1;
    showPlace(place);
    showPrize(place);
}

void ActivityB_Zone_Rank_Item_Node::showPlace(int place) {
    constexpr int kCrowns = 3;
    Skeleton& crown = nodeAt<Skeleton>(*_root, "num_node.crown_spine");
    // Place 3 still gets a crown, place 4 is the first with a number.
    crown.setVisible(place <= kCrowns);
    crown.play("animation" + std::to_string(place), true);
    Label& number = nodeAt<Label>(*_root, "num_node.lbl_num");
    number.setVisible(place > kCrowns);
    number.setText(std::to_string(place));
}

void ActivityB_Zone_Rank_Item_Node::showPrize(int place) {
    const ChallengeLeague& league = challengeHub().league();
    const std::optional<int> tier = league.getBRankRewardTypeByRanknum(place);
    // A place without a tier counts as 0 coins, so the return below also guards the later use of
    // `*tier`.
    const double coins = tier ? league.getRankRewardPrize(*tier) : 0;
    nodeAt(*_root, "gift_node").setVisible(coins > 0);
    if (coins <= 0) return;
    nodeAt<Label>(*_root, "gift_node.lbl_coins").setText(FONTS::formatByCount4(coins, 4, true));
    nodeAt<Skeleton>(*_root, "gift_node.btn_gift.spine_gift").play("animation" + std::to_string(*tier), true);
}

}
