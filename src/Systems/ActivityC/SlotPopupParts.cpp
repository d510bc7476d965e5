/*
 * Holds what the slot popups share: the slot's number as a path suffix, its picture, and the
 * skeletons listed in the animation config. popupSkeletons turns stored lists into entries; a
 * popup then asks an entry for its anchor and passes that to play(). An empty anchor is the sign
 * that the skeleton isn't shown in this place.
 */
#include "src/Systems/ActivityC/SlotPopupParts.h"

#include "src/Common/Spine.h"
#include "src/Controllers/Lobby/ThemeIcon.h"
#include "src/Hosts/Activity/ADAnim.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"

namespace ravo {

std::string slotSuffix(std::string_view activity) {
    const std::optional<int> themeId = activityCenter().getActivityThemeID(activity);
    return themeId ? std::to_string(*themeId) : std::string();
}

void showSlotPicture(ActivityBaseDialog& popup) {
    const std::optional<int> themeId = activityCenter().getActivityThemeID(popup.activityName);
    Node* holder = popup.item("root.slot");
    if (!holder || !themeId) return;
    // The layout's motif is hidden only once the icon has been set, so a failure leaves the motif
    // in view.
    if (!libUI::updateThemeIconByType({.node = holder, .themeId = *themeId, .withName = true, .box = {400, 440}}))
        return;
    if (Node* standIn = popup.item("root.motif")) standIn->setVisible(false);
}

std::string_view ADAnimSpineEntry::dealAnchor(bool isInHall) const {
    // A button entry is made either for the hall or for outside it, and gets an anchor only where
    // the two agree.
    if (isOnButton()) return isInHall == (placement == kOnButtonInHall) ? "btn_play" : "";
    return placement == 2 ? "spine_btn" : "spine_1";
}

std::string_view ADAnimSpineEntry::newThemeAnchor(bool isInHall) const {
    if (isOnButton()) return dealAnchor(isInHall);
    // The flag limits placement 2 to the hall and placement 3 to outside it; without it they show
    // in both. So a flagged pair of 2 and 3 shows exactly one of them in either place. Placements
    // 21 and 22 split the button's spine in the same way, without a flag.
    switch (placement) {
        case 2:
            return isInHall || !flag ? "spine_1" : "";
        case 3:
            return !isInHall || !flag ? "spine_2" : "";
        case 21:
            return isInHall ? "" : "spine_btn";
        case 22:
            return isInHall ? "spine_btn" : "";
        default:
            return "spine_0";
    }
}

Skeleton* ADAnimSpineEntry::play(ActivityBaseDialog& popup, std::string_view anchor,
                                 const std::string& animation) const {
    Node* parent = anchor.empty() ? nullptr : popup.item("root." + std::string(anchor));
    if (!parent) return nullptr;
    // On the button the skeleton sits at the centre of its size; other anchors are used at their
    // own origin.
    const Vec2 at = anchor == "btn_play" ? parent->size().center() : Vec2{};
    return addSpineAnimation(parent, path, {.pos = at, .animateName = animation, .isRetain = true, .isLoop = true});
}

// A stored entry is a list: four parts of the path, the placement, the flag, and a map of further
// fields. The order of the config is kept.
std::vector<ADAnimSpineEntry> popupSkeletons(std::string_view key, std::string_view activity) {
    std::vector<ADAnimSpineEntry> entries;
    for (const Value& stored : ActiveADAnimConfig()[key][slotSuffix(activity)].items()) {
        const Value& where = stored[0];
        entries.push_back({.path = ActivityUtils::getActiveResPath_Anim(
                               {where[0].asText(), where[1].asText(), where[2].asText(), where[3].asText()}),
                           .placement = static_cast<int>(stored[1].asInt()),
                           .flag = static_cast<bool>(stored[2]),
                           .fields = stored[3]});
    }
    return entries;
}

}
