#pragma once
// What the popups that advertise a slot share: its picture, and the skeletons of res/config/ad_animations.json.

#include "engine/base/Value.h"

#include <optional>
#include <string>
#include <vector>

namespace ravo {

class ActivityBaseDialog;
class Node;
class Skeleton;

/// The activity's slot as it stands in paths and keys; empty without one.
std::string slotSuffix(std::string_view activity);
void showSlotPicture(ActivityBaseDialog& popup);  ///< on "root.slot", where the layout has it

/// Stored as [[dir, name, type, id], placement, flag, {anim, animName, animShow, abTestTag ...}].
struct ADAnimSpineEntry {
    static constexpr int kOnButtonInPopup = 10, kOnButtonInHall = 11;

    std::string path;
    int placement = 0;
    bool flag = false;
    Value fields;

    bool isOnButton() const { return placement == kOnButtonInPopup || placement == kOnButtonInHall; }
    /// The child of "root" that carries it, "btn_play" for the button. Empty: it does not show in this form.
    std::string_view dealAnchor(bool isInHall) const;
    std::string_view newThemeAnchor(bool isInHall) const;
    /// Adds it there and loops the animation. nullptr when the anchor or its files are missing.
    Skeleton* play(ActivityBaseDialog& popup, std::string_view anchor, const std::string& animation) const;
};
std::vector<ADAnimSpineEntry> popupSkeletons(std::string_view key, std::string_view activity);

}
