/*
 * Builds and fills the pieces that several mission views share: layouts, icons, flame numbers and
 * the flight of the flames. The functions keep no state of their own. The filling ones find their
 * labels and lines by name below the node they are given, so the layouts must contain those names.
 */
#include "src/Systems/Razodod/Cards/MissionParts.h"

#include "src/Controllers/Lobby/ThemeIcon.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

#include <cmath>

namespace ravo::missionParts {

namespace {

constexpr float kSlotIconScale = 0.76f, kFlameLabelWidth = 73;
constexpr Size kSlotIconBox{250, 184};

// The flame is put in place while still hidden, off the start by -20 to 19 on each axis, and then
// waits its turn. Number 7 appears after 0.2 + 0.35 s, stays 0.5 s and flies 0.5 s, so it lands at
// 1.55 s and removes itself.
Action flameFlight(Skeleton& flame, int number, Vec2 start, Vec2 end) {
    constexpr float kLead = 0.2f, kInterval = 0.05f, kStay = 0.5f, kFlight = 0.5f;
    constexpr Vec2 kBend{-100, 0};
    const auto jitter = [] { return static_cast<float>(app().random().whole(-20, 19)); };
    const auto appear = [&flame] {
        flame.play("animation1");
        flame.queue("animation2");
    };
    return action::sequence(action::wait(kLead), action::place(start + Vec2{jitter(), jitter()}),
                            action::wait(kInterval * static_cast<float>(number)), action::show(), action::call(appear),
                            action::wait(kStay), action::call([&flame] { flame.play("animation3"); }),
                            action::bezierTo(kFlight, start + kBend, end + kBend, end).eased(ease::inOut(3)),
                            action::removeSelf());
}

}

Node& addLayout(Node& parent, std::string_view name, bool isPortrait) {
    const std::string path = razodod().getCreatorUIPath(name);
    Node& layout = *parent.addChild(Node::create());
    layout.setNoStep(true);
    // Portrait has a layout of its own with the ending "_v", but both share the language table
    // under the plain path.
    CreatorUITools::getInstance().createUi(isPortrait ? path + "_v" : path, layout);
    LanguageController::getInstance().updateLanguageByLayout(layout, path);
    return layout;
}

const BCMissionConfigEntry* findEntry(const BCMissionState& mission) {
    const auto [kind, id] = RazododState::getMissionKind(mission.type);
    return RazododState::getMissionConfig(kind, id);
}

int percentOf(const BCMissionState& mission) {
    constexpr double kRounding = 1e-9;  // 29 of 100 is 28.999... percent
    // Progress beyond the goal counts as 100 percent. Rounding down keeps 999 of 1000 at 99, so an
    // unfinished mission does not read as full.
    const double share = std::min(1.0, BCMissionConfigEntry::progress_func(mission).value);
    return static_cast<int>(std::floor(share * 100 + kRounding));
}

void showIcon(Node& holder, const BCMissionConfigEntry& entry, const BCMissionState& mission) {
    // A card's holder is used again for other missions, so the last picture must go first.
    holder.removeAllChildren();
    if (entry.icon.empty() && libUI::updateThemeIconByType({&holder, mission.theme_id, true, kSlotIconBox}))
        return holder.setScale(kSlotIconScale);

    Sprite* person = holder.addChild(std::make_unique<Sprite>(nullptr));
    person->setName("person");
    RazododResources::updateResByConfig(person, "mission_icon", entry.icon.empty() ? "loading" : entry.icon);
    holder.setScale(entry.icon.empty() ? 1 : entry.icon_scale);
}

void showFlames(Node& expNode, Node& originNode, const BCMissionExp& flames, float baseScale) {
    auto& shown = nodeAt<Label>(expNode, "exp_label");
    shown.setText(fmt::format("{:.14g}", flames.shown));
    shrinkLabel(&shown, kFlameLabelWidth, 0.4f);

    auto& base = nodeAt<Label>(originNode, "origin_exp");
    base.setText(fmt::format("{:.14g}", flames.base));
    // shrinkLabel returns the scale it has set, which turns the label's own width into the width
    // on screen. A label 100 wide at scale 0.4 covers 40; the line is then 50 long and runs from
    // -25 to 25, five beyond each end.
    const float width = base.size().width * shrinkLabel(&base, kFlameLabelWidth, baseScale);
    Node& line = nodeAt(originNode, "line");
    // The anchor at the left end is what makes the x set below the start of the line.
    line.setAnchor({0, 0.5f});
    line.setSize({width + 10, 4});
    line.setPosition({-width / 2 - 5, line.position().y});
}

void showFlameInfo(double flames) {
    const Value info = Value::map(
        {{"key", "flame_exp"}, {"info_config", getCommonRewardInfoConfig("flame_exp")}, {"flame_exp", flames}});
    popups().popupDialogDirectly("common_reward_info", info);
}

void flyFlames(Node& parent, Vec2 from, Vec2 to) {
    constexpr int kFlames = 8, kAboveAll = 100;
    for (int number = 0; number < kFlames; ++number) {
        Skeleton* flame = addSpineAnimation(&parent, razodod().getSpinePath("exp_collect"),
                                            {.zOrder = kAboveAll, .animateName = "animation2", .isRetain = true});
        // Without the animation the flight is left out, and the caller's sequence goes on by its
        // own times.
        if (!flame) return;
        flame->setName("flying_flame");
        flame->setVisible(false);
        // Both points come in world coordinates, but the flames are children of `parent` and move
        // in its space.
        flame->run(flameFlight(*flame, number, parent.localPoint(from), parent.localPoint(to)));
    }
}

Action popIn() { return action::sequence(action::scaleTo(0.2f, 1.1f), action::scaleTo(0.2f, 1)); }
Action popOut() { return action::sequence(action::scaleTo(0.2f, 1.1f), action::scaleTo(0.2f, 0)); }

}
