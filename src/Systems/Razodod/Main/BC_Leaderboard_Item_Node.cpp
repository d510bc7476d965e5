/*
 * Fills the rows of the ranking views, with one layout for players and another for the bands of
 * prizes. Player rows all pass through showEntry(), whether the entry comes from the controller,
 * from the caller or is made up for an empty rank. Both kinds share showBCRank().
 */
#include "src/Systems/Razodod/Main/BC_Leaderboard_Item_Node.h"

#include "src/Absent/CashClubController.h"
#include "src/Common/Fonts.h"
#include "src/Common/Nodes.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"

namespace ravo {

void showBCRank(Node& row, int rank, const std::string& text) {
    constexpr int kMedals = 3;
    nodeAt(row, "rank_spine").setVisible(rank <= kMedals);
    nodeAt(row, "rank_normal").setVisible(rank > kMedals);
    // All three medals are set each time, so a reused row drops the medal of its former rank.
    for (int medal = 1; medal <= kMedals; ++medal)
        nodeAt(row, "rank_spine.spine" + std::to_string(medal)).setVisible(medal == rank);
    nodeAt<Label>(row, "rank_normal.rank_label").setText(text);
}

BC_Leaderboard_Item_Node::BC_Leaderboard_Item_Node(BCRowType type, bool isPortrait)
    : BCLayoutNode(type == BCRowType::PrizeBand ? "rank_reward_item" : "leaderboard_item", isPortrait) {
    if (type == BCRowType::MySelf) setName("leaderboard_item_self");
    if (type == BCRowType::Preview) setName("reward_leaderboard_item");
}

// The index counts from 1 but `placing` from 0: without an entry, index 12 becomes placing 11,
// which showEntry() prints as 12 again.
void BC_Leaderboard_Item_Node::displayLeaderBoardItem(int index) {
    const BCRankRow* entry = razodod().getRankData(index);
    const BCRankRow* own = razodod().getRankSelf();
    if (entry)
        showEntry(*entry, own && entry->isSamePlayer(*own), false);
    else
        showEntry({.placing = index - 1}, false, true);
}

void BC_Leaderboard_Item_Node::showEntry(const BCRankRow& entry, bool isOwn, bool isPlaceholder) {
    at("bg").setVisible(!isOwn);
    at("bg2").setVisible(isOwn);
    showBCRank(*this, entry.placing + 1, std::to_string(entry.placing + 1));

    Label& name = at<Label>("name_label");
    name.setText(CashClubController::getInstance().checkInputString(getShortName(entry.facebook_name, 29)));
    shrinkLabel(&name, isPortrait ? 206 : 154, 1);

    Label& score = at<Label>("exp_label");
    at("exp_sp").setVisible(!isPlaceholder);
    score.setVisible(!isPlaceholder);
    score.setText(FONTS::format(entry.score, true));
    shrinkLabel(&score, isPortrait ? 218 : 202, 1);
}

void BC_Leaderboard_Item_Node::displayRankItem(int band) {
    // Bands 1 to 3 match the medals and need no text; 4 and 5 lie above the medal count and show
    // their range.
    showBCRank(*this, band, band == 4 ? "4-10" : band == 5 ? "11-100" : "");
    Label& coins = at<Label>("label_coins");
    coins.setText(FONTS::format(razodod().getRankRewardPrize(band), true));
    shrinkLabel(&coins, isPortrait ? 140 : 233, 1);

    const BCRankRewardData* data = razodod().getRankRewardData(razodod().getCurrentSeason(), band);
    const Value others = data ? data->prize : Value();
    at("add_sp").setVisible(!others.empty());
    Node& group = at("other_node");
    const float width = updateCommonReward(&group, others, {.diffX = 120});
    // The usual scale holds unless the prizes would pass the limit: in portrait a width of 700
    // would take 350, so the scale becomes 300 / 700, about 0.43. A width of 0 never reaches the
    // division.
    const float scale = isPortrait ? 0.5f : 0.6f, limit = isPortrait ? 300 : 350;
    group.setScale(width * scale > limit ? limit / width : scale);
}

}
