#pragma once
// The rewards on a mission card: flames with their multiplier, the mission pass's exp, and a third reward.

#include "src/Systems/Razodod/Cards/ThirdReward.h"

namespace ravo {

class BCMissionHost;
class MissionPassExpNode;

class BCRewardRow {
public:
    BCRewardRow(Node& layout, BCMissionHost& dialog, bool isPortrait);

    /// With a delay the columns vanish, and grow in with their new values after it.
    void update(const BCMissionState& mission, int index, std::optional<float> flipDelay);
    double flames() const { return _flames.shown; }
    bool haveThridReward() const { return static_cast<bool>(_third); }
    bool hasPassExp() const { return _passExp; }

    // The steps of a collect.
    Vec2 swellFlames();  ///< returns where they start, in world space
    void hideFlames();
    void flyPassExp(Node& flyRoot, Vec2 end);
    Node& hideThirdReward();  ///< returns its holder

private:
    Node& part(std::string_view path) const;
    void placeColumns();
    void updateExpNode(std::optional<float> flipDelay);
    void updateReward3Node(std::optional<float> flipDelay);
    void updateMpNode(int index, int grade, std::optional<float> flipDelay);
    float columnScale() const { return _third ? 0.9f : 1; }

    Node& _layout;
    const bool _isPortrait;
    MissionPassExpNode* _passExp = nullptr;  // in the layout; none without a mission pass
    BCMissionExp _flames;
    BCThirdReward _third;
};

}
