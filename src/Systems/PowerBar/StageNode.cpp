/*
 * Builds a milestone from its layout and keeps its look in line with two flags, normal and
 * reached. turnDeluxe and reach change a flag and then call updateStageNode, which works out all
 * visibility afresh from the flags. Each bubble gets the prize at construction, so a later change
 * of bubble needs no reward data.
 */
#include "src/Systems/PowerBar/StageNode.h"

#include "engine/scene/Action.h"
#include "src/Common/Spine.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Systems/ChallengeZone/ZoneParts.h"
#include "src/Systems/PowerBar/PowerBarGame.h"
#include "src/UI/CreatorUI/CreatorUITools.h"

namespace ravo {

Crazy_Click_Stage_Node::Crazy_Click_Stage_Node(int index, const Value& reward_data, bool is_normal)
    : _index(index), _normal(is_normal) {
    constexpr float kPrizeScale = 0.6f;
    setName("stage" + std::to_string(index));
    CreatorUITools::getInstance().createUi("crazy_click/ui/stage_node", *this);
    for (const char* numbers : {"normal_bg_node", "deluxe_bg_node", "num_reach_node"})
        showOnlyNumber(nodeAt(*this, numbers), index);
    for (const auto& bubble : nodeAt(*this, "bubble_node").children()) {
        Node& prize = nodeAt(*bubble, "reward_node");
        const float width = updateCommonReward(&prize, reward_data, {.order = {"coin"}, .scale = kPrizeScale});
        prize.setScale(kPrizeScale);
        // Moves the holder left by half of its scaled width: a width of 100 gives 100 * 0.6 / 2 =
        // 30.
        prize.setPosition(prize.position() - Vec2{width * kPrizeScale / 2, 0});
    }
    updateStageNode();
}

void Crazy_Click_Stage_Node::turnDeluxe() {
    _normal = false;
    updateStageNode();
}

void Crazy_Click_Stage_Node::reach() {
    // std::exchange sets the flag and returns its old value, so a second call ends here and
    // replays nothing.
    if (std::exchange(_reached, true)) return;
    updateStageNode();
    // These marks were made visible by updateStageNode just before; the fade only brings their
    // opacity up from zero.
    for (const char* path :
         {"num_reach_node", "bubble_node.center_bubble.yellow_node", "bubble_node.side_bubble.yellow_node"}) {
        Node& mark = nodeAt(*this, path);
        mark.setOpacity(0);
        mark.run(action::fadeIn(20.f / 30));
    }
    addSpineAnimation(item("spine_node"), "crazy_click/spines/stage_refresh/spine");
}

void Crazy_Click_Stage_Node::updateStageNode() const {
    nodeAt(*this, "normal_bg_node").setVisible(_normal);
    nodeAt(*this, "deluxe_bg_node").setVisible(!_normal);
    nodeAt(*this, "num_reach_node").setVisible(_reached);
    // The last stage depends on the mode: the one at kNormalMilestones wears side_bubble in normal
    // mode and changes to the other bubble when it turns deluxe.
    const bool isLast = _index == (_normal ? PowerBarGame::kNormalMilestones : PowerBarGame::kDeluxeMilestones);
    for (const auto& bubble : nodeAt(*this, "bubble_node").children()) {
        bubble->setVisible((bubble->name() == "side_bubble") == isLast);
        nodeAt(*bubble, "white_node").setVisible(!_reached);
        nodeAt(*bubble, "yellow_node").setVisible(_reached);
    }
}

}
