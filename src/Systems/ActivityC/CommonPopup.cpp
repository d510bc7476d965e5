/*
 * Builds several advertising popups from one class, with the Row's style deciding the layout path,
 * the skeletons and where the button leads. The constructor settles the layout; loadControls then
 * adds the slot's picture and skeletons and sets up the button. Only a deal can lead to the store,
 * and only while the player has no bought time running for its slot.
 */
#include "src/Systems/ActivityC/CommonPopup.h"

#include "src/Common/Spine.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Systems/ActComps/GameMaster/ActivityComponent_GameMaster.h"
#include "src/Systems/ActivityC/SlotPopupParts.h"

#include <fmt/format.h>

namespace ravo {

namespace {

// For slot 7 a deal gives "game_master_deal/game_master_deal7/ui/game_master_deal7" and a master
// popup "game_master/game_master7/game_master7". Other styles ignore the slot:
// "activities/super7/super7". The slot's number is empty when the activity has none.
std::string commonPopupLayout(const CommonPopup::Row& row, std::string_view activity) {
    const std::string slot = slotSuffix(activity);
    if (row.style == CommonPopup::Style::Deal) return fmt::format("{0}/{0}{1}/ui/{0}{1}", row.name, slot);
    if (row.style == CommonPopup::Style::Master) return fmt::format("{0}/{0}{1}/{0}{1}", row.name, slot);
    return fmt::format("activities/{0}/{0}", row.name);
}

}

CommonPopup::CommonPopup(const Row& row, const Value& data)
    : ActivityBaseDialog(commonPopupLayout(row, data["activity_name"].text()),
                         row.style == Style::Deal ? data : Value::map({{"activity_name", data["activity_name"]}})),
      _row(row) {
    if (row.style == Style::Deal) zorderCount = DIALOG_ORDER::POPUP + 1;
}

void CommonPopup::loadControls() {
    showSlotPicture(*this);
    addSkeletons();
    // showMasterTime also writes the deal's texts, so it must run for a deal, and the style test
    // keeps it from running for others. The result is copied into the handler: the button keeps
    // its target even if the bought time ends while the popup is open.
    const bool isForSale = _row.style == Style::Deal && !showMasterTime();
    if (Node* timer = item("root.timer")) timer->setVisible(isForSale);
    labelTime = item<Label>("root.timer.label");
    preCountDownLabel.clear();
    addTouchEvent(item("root.btn_play"), [this, isForSale] {
        if (isForSale)
            openStore();
        else
            enterTheme();
    });
}

/// While the time that he has bought runs, the deal leads to its slot. Returns whether it does.
bool CommonPopup::showMasterTime() {
    // An activity without a slot is asked for as slot 0.
    auto& master = activity<ActivityComponent_GameMaster>();
    const int slot = activityCenter().getActivityThemeID(activityName).value_or(0);
    const bool runs = master.isGameMasterDealTheme(slot);
    if (runs) {
        setText("root.btn_play.label", {"COMMON_BUTTON.theme_play_now"});
        master.setSlotTold(slot);
    }
    // A layout without this text still gets the button's label and the right return value.
    if (!item("root.text")) return runs;
    if (runs)
        setText("root.text", {"SLOT_ACTIVITY.game_master_rules", {master.getWinPercent()}});
    else
        setText("root.text", {"SLOT_ACTIVITY.game_master_deal", {master.getWinPercent(), master.getDealMinutes()}});
    return runs;
}

void CommonPopup::addSkeletons() {
    switch (_row.style) {
        case Style::Plain:
            break;
        case Style::Upgrade:
            for (const std::string number : {"1", "2"})
                addSpineAnimation(item("root.spine_" + number),
                                  ActivityUtils::getPromotionSpinePath("game_upgrade", "bg_" + number),
                                  {.isRetain = true, .isLoop = true});
            break;
        case Style::Master:
            for (const ADAnimSpineEntry& entry : popupSkeletons(activityName, activityName))
                entry.play(*this, entry.placement == 2 ? "spine2" : "spine1", "animation");
            break;
        // The anchor depends on whether the popup is in the hall. An empty one means that the
        // skeleton doesn't belong there, and play() then adds nothing.
        case Style::Deal:
            for (const ADAnimSpineEntry& entry : popupSkeletons(activityName, activityName))
                entry.play(*this, entry.dealAnchor(isInEAO()), entry.fields["anim"].asText("animation"));
            break;
    }
}

}
