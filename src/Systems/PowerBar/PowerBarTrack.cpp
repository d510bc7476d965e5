/*
 * Hangs five stage nodes on the bar and keeps raw pointers to them, while the scene tree owns
 * them. The constructor places them for the current mode and then runs follow, which sets the fill
 * and marks the reached stages at once. A switch to deluxe goes through changeProgress and
 * fadeInDeluxeIcon, which animate the same nodes.
 */
#include "src/Systems/PowerBar/PowerBarTrack.h"

#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"
#include "src/Systems/PowerBar/PowerBarGame.h"
#include "src/Systems/PowerBar/StageNode.h"
#include "src/UI/CreatorUI/NodeAt.h"

namespace ravo {

namespace {
constexpr float kNormalStageX[] = {-113, 114, 325, 2000, 2000};  // the last two lie off the bar
constexpr float kDeluxeStageX[] = {-207, -70, 70, 206, 325};
}

PowerBarTrack::PowerBarTrack(Node& node, const Value& rewards, const PowerBarGame& game) : _node(node) {
    for (int index = 0; index < PowerBarGame::kDeluxeMilestones; ++index) {
        auto stage = std::make_unique<Crazy_Click_Stage_Node>(index + 1, rewards[index], game.isNormal());
        stage->setPosition({(game.isNormal() ? kNormalStageX : kDeluxeStageX)[index], 0});
        _stages.push_back(nodeAt(node, "stage_node").addChild(std::move(stage)));
    }
    nodeAt(node, "progress_icon_normal").setVisible(game.isNormal());
    nodeAt(node, "progress_icon_deluxe").setVisible(!game.isNormal());
    follow(game);
}

void PowerBarTrack::follow(const PowerBarGame& game) const {
    nodeAt<ProgressBar>(_node, "progress.bar").setPercentage(static_cast<float>(game.fill() * 100));
    // Goes through the reached stages from the first on every call; a stage that is already
    // reached ignores it, so only new ones play their show.
    for (int index = 0; index < game.reached(); ++index) _stages[index]->reach();
}

void PowerBarTrack::fadeInDeluxeIcon() const {
    Node& icon = nodeAt(_node, "progress_icon_deluxe");
    icon.setVisible(true);
    icon.setOpacity(0);
    icon.run(action::fadeIn(1));
}

void PowerBarTrack::changeProgress(double fill) const {
    for (int index = 0; index < PowerBarGame::kDeluxeMilestones; ++index) {
        Crazy_Click_Stage_Node& stage = *_stages[index];
        const Vec2 place{kDeluxeStageX[index], 0};
        stage.turnDeluxe();
        // Stages within the normal count are already on the bar, so they slide. The later ones
        // jump to their place unseen, wait one second for the slide to end, and then fade in.
        if (index < PowerBarGame::kNormalMilestones) {
            stage.run(action::moveTo(1, place));
            continue;
        }
        stage.setPosition(place);
        stage.setOpacity(0);
        stage.run(action::sequence(action::wait(1), action::fadeIn(1)));
    }
    auto& bar = nodeAt<ProgressBar>(_node, "progress.bar");
    // Starts from the percentage on show, so the bar doesn't jump. The fill is a fraction: 0.5
    // runs to 50.
    bar.run(action::progressFromTo(1, bar.percentage(), static_cast<float>(fill * 100)));
}

}
