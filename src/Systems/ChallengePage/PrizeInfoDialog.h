#pragma once
// The list of everything that the open game's round pays. One pair of layouts serves all games.

#include "src/Systems/ChallengePage/PrizeTable.h"
#include "src/Systems/ChallengeZone/ZoneParts.h"

namespace ravo {

class ActivityB_Reward_Item_Node : public Node {
public:
    explicit ActivityB_Reward_Item_Node(std::string b_tag);
    void updateNode(const ChallengePrizeRow& row);

private:
    void updateRes() const;
    void drawPrize(const Value& prize) const;
    std::string _tag;
};

/// Its data: {b_tag, reward_type: "stamp", "byd" or "atw"}.
class ActivityB_System_Prize_Info_Pop : public ZonePopup {
public:
    static constexpr std::string_view kKey = "b_system_info";
    explicit ActivityB_System_Prize_Info_Pop(const Value& data);
    void loadControls() override;

private:
    void onClosing() override {}  ///< without a sound
    void leaveScene() override { removeFromParent(); }
    void configViewNode();
    std::string _tag, _type;
    std::vector<ChallengePrizeRow> _rows;
};

}
