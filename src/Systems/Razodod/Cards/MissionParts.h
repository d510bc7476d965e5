#pragma once
// What the mission card and the tips draw alike.

#include "engine/scene/Action.h"
#include "engine/scene/Node.h"
#include "src/Systems/Razodod/RazododUzederezuConfig.h"

namespace ravo::missionParts {

/// Builds a layout of the challenge's package in a new child of `parent`, and applies its language table.
Node& addLayout(Node& parent, std::string_view name, bool isPortrait = false);

const BCMissionConfigEntry* findEntry(const BCMissionState& mission);  ///< nullptr: not in the catalogue
int percentOf(const BCMissionState& mission);

/// The entry's own icon, else the slot's picture, else the loading sign. Sets the holder's scale.
void showIcon(Node& holder, const BCMissionConfigEntry& entry, const BCMissionState& mission);

/// Fills "exp_label" of `expNode`, and strikes the base through in `originNode`.
void showFlames(Node& expNode, Node& originNode, const BCMissionExp& flames, float baseScale);
void showFlameInfo(double flames);
/// Eight flames from one point of the world to another; the last one lands after 1.55 s.
void flyFlames(Node& parent, Vec2 from, Vec2 to);

// How a bubble comes and goes; each takes 0.4 s.
Action popIn();
Action popOut();

}
