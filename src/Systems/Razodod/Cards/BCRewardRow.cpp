/*
 * Arranges one to three reward columns on a mission card and plays the row's part in a collect.
 * update first stores the flames and the third reward, then places the columns, and then refreshes
 * each one, at once or with a delayed growth. The collect methods shrink the columns away, and a
 * later update sets their visibility and scale anew.
 */
#include "src/Systems/Razodod/Cards/BCRewardRow.h"

#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "src/Absent/MissionPassNewController.h"
#include "src/Common/Nodes.h"
#include "src/Systems/Razodod/Cards/CardControls.h"
#include "src/Systems/Razodod/Cards/MissionParts.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"

#include <fmt/format.h>

namespace ravo {

namespace {

/// The x of each column, for one, two and three of them.
constexpr float kWideColumns[3][3] = {{0}, {-52, 52}, {-87, 0, 87}};
// A line is picked by the number of columns less one; the places beyond that number are zero and
// never read.
constexpr float kUprightColumns[3][3] = {{13}, {-37, 67}, {-70, 13, 95}};

void showColumnPart(
    Node& node, std::optional<float> flipDelay, float scale, Function<void()> change = [] {}) {
    // The optional is tested for presence, so a delay of zero still animates. The change of
    // content goes along with the growth; without a delay it runs at once.
    if (flipDelay) return cardControls::growIn(node, *flipDelay, scale, std::move(change));
    cardControls::rest(node, scale);
    change();
}

}

BCRewardRow::BCRewardRow(Node& layout, BCMissionHost& dialog, bool isPortrait)
    : _layout(layout), _isPortrait(isPortrait) {
    // Reads the flames when tapped, so it shows the values of the latest update.
    cardControls::onTap(nodeAt<Button>(layout, "exp_node.exp_btn"), dialog,
                        [this] { missionParts::showFlameInfo(_flames.shown); });
    // Made once, so whether the row has this column is settled here.
    if (Own<MissionPassExpNode> made = MissionPassNewController::getInstance().createExpNode()) {
        made->setName("mp_node");
        _passExp = part("mp_parent").addChild(std::move(made));
    }
}

Node& BCRewardRow::part(std::string_view path) const { return nodeAt(_layout, path); }

void BCRewardRow::update(const BCMissionState& mission, int index, std::optional<float> flipDelay) {
    _flames = razodod().getMissionExp(mission, index);
    // Must come before placeColumns, which counts this reward, and before the parts below, whose
    // scale drops to 0.9 when it exists.
    _third = BCThirdReward(mission, index);
    placeColumns();
    updateExpNode(flipDelay);
    updateReward3Node(flipDelay);
    updateMpNode(index, mission.grade, flipDelay);
}

/// A column without a reward leaves no gap.
void BCRewardRow::placeColumns() {
    // Each bool adds 0 or 1. With a third reward but no pass exp the count is 2, so on a wide card
    // the flames stand at -52 and the third reward at 52.
    const int count = 1 + hasPassExp() + haveThridReward();
    const float* next = (_isPortrait ? kUprightColumns : kWideColumns)[count - 1];
    // Moves on to the next x only after a column that shows, so the order of the calls is the
    // order from left to right. Each part keeps its own y.
    const auto place = [&](bool shows, std::initializer_list<const char*> paths) {
        for (const char* path : paths) {
            part(path).setVisible(shows);
            if (shows) part(path).setPosition({*next, part(path).position().y});
        }
        if (shows) ++next;
    };
    place(true, {"bg_blue.bg3", "exp_node", "origin_node"});
    place(hasPassExp(), {"bg_blue.bg4", "mp_parent"});
    place(haveThridReward(), {"bg_blue.bg5", "reward_3"});
}

void BCRewardRow::updateExpNode(std::optional<float> flipDelay) {
    const bool isRaised = _flames.multiplier > 1;
    part("double_node").setVisible(isRaised);
    // The format drops needless zeros: 2.0 reads "2X" and 1.5 reads "1.5X".
    nodeAt<Label>(_layout, "double_node.label").setText(fmt::format("{:.14g}X", _flames.multiplier));
    part("origin_node").setVisible(isRaised);

    // Raised flames take 0.9 even without a third reward.
    showColumnPart(part("exp_node"), flipDelay, isRaised ? 0.9f : columnScale(),
                   [this] { missionParts::showFlames(part("exp_node"), part("origin_node"), _flames, 0.3f); });
    showColumnPart(part("bg_blue.bg3"), flipDelay, columnScale());
    showColumnPart(part("origin_node"), flipDelay, 1);
}

void BCRewardRow::updateReward3Node(std::optional<float> flipDelay) {
    if (!_third) return;
    showColumnPart(part("reward_3"), flipDelay, columnScale(), [this] { _third.show(part("reward_3"), 0.65f); });
    showColumnPart(part("bg_blue.bg5"), flipDelay, columnScale());
}

void BCRewardRow::updateMpNode(int index, int grade, std::optional<float> flipDelay) {
    if (!_passExp) return;
    // Undoes the forced hiding that flyPassExp leaves behind.
    _passExp->setForceHide(false);
    // Index and grade are captured by value, since with a delay this can run after the method has
    // returned.
    showColumnPart(*_passExp, flipDelay, columnScale(),
                   [=, this] { _passExp->updateExp(RazododState::getMissionTypeByIndex(index), grade); });
    showColumnPart(part("bg_blue.bg4"), flipDelay, columnScale());
}

Vec2 BCRewardRow::swellFlames() {
    // scaleBy multiplies the present scale, so a column at 0.9 swells to 0.9 * 1.2 = 1.08.
    part("exp_node").run(action::scaleBy(cardControls::kStep, {1.2f, 1.2f}));
    return getWorldPos(&part("exp_node.exp_spine"));
}

void BCRewardRow::hideFlames() {
    for (const char* path : {"origin_node", "exp_node", "bg_blue.bg3"}) cardControls::shrinkAway(part(path));
}

void BCRewardRow::flyPassExp(Node& flyRoot, Vec2 end) {
    if (!_passExp) return;
    // Stays hidden until the next update lifts it.
    _passExp->setForceHide(true);
    _passExp->flyNode(flyRoot, end, 0.5f, 0.5f);
    cardControls::shrinkAway(part("bg_blue.bg4"));
}

Node& BCRewardRow::hideThirdReward() {
    cardControls::shrinkAway(part("bg_blue.bg5"));
    cardControls::shrinkAway(part("reward_3"));
    return part("reward_3");
}

}
