#pragma once
// The row of every ranking view: a player with his flames, or a band of ranks with its prizes.

#include "src/Systems/Razodod/Main/BCLayoutNode.h"
#include "src/Systems/Razodod/RazododRecords.h"

namespace ravo {

enum class BCRowType { Item, MySelf, PrizeBand, Preview };

/// Shows the medal of ranks 1 to 3 in the row's "rank_spine", or else `text` in its "rank_normal".
void showBCRank(Node& row, int rank, const std::string& text);

class BC_Leaderboard_Item_Node : public BCLayoutNode {
public:
    BC_Leaderboard_Item_Node(BCRowType type, bool isPortrait);

    void displayLeaderBoardItem(int index);  ///< from 1; beyond the list only the rank shows
    void updateMySelfNode(const BCRankRow& entry) { showEntry(entry, true, false); }
    void displayRankItem(int band);  ///< 1 to 5

private:
    void showEntry(const BCRankRow& entry, bool isOwn, bool isPlaceholder);
};

}
