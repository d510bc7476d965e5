#pragma once
// What the weekly reward's dialog and the prompt both show.

#include "engine/scene/Label.h"

namespace ravo {

struct PhonePlace {
    Vec2 landscape;
    float scale = 1;
};
/// The animated phone that shows where the switch is. Upright its place is the same in every dialog.
void addGiftPushPhone(Node& holder, bool isPortrait, PhonePlace ios, PhonePlace other);

/// Writes the coins out, and centres them beside their icon.
void showGiftPushCoins(Node& icon, Label& label, double coins, float maxWidth, Vec2 middle = {});

}
