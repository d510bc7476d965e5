/*
 * Loads the daily bonus's three controllers and registers its popups, which all name the same
 * free_bonus download here. DailyBonusController opens several of them by these string keys, so a
 * key renamed here must be renamed there too.
 */
#include "src/Systems/DailyBonus/DailyBonus.h"

#include "src/Systems/DailyBonus/BonusDialog.h"
#include "src/Systems/DailyBonus/BoosterInfoDialog.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"
#include "src/Systems/DailyBonus/Multiplier/SpinMultiplier.h"
#include "src/Systems/DailyBonus/PowerUpInfoDialog.h"
#include "src/Systems/DailyBonus/Prize/DailyPrizeController.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"
#include "src/Systems/DailyBonus/Slot/GameController.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

// Takes the popup's data as the other dialogs do and ignores it, so showVeDiveReDialogs can pass
// its state whichever of its two popups it opens.
struct OpensSoonDialog : CreatorNode {
    explicit OpensSoonDialog(const Value&) : CreatorNode("free_bonus/ui/opens_soon") {}
};

}

void loadDailyBonus() {
    dailyBonus().load();
    dailySlot().load();
    dailyPrize().load();
    addDailyGamePopups();
    addMultiplierPopups();
    popups().mergePopupConfig(
        {{"bonus", {popup<BonusDialog>, {DOWNLOAD_TYPE::SYSTEM, "free_bonus"}}},
         {"bonus_booster_info", {popup<BoosterInfoDialog>, {DOWNLOAD_TYPE::SYSTEM, "free_bonus"}}},
         {"bonus_power_ups", {popup<PowerUpInfoDialog>, {DOWNLOAD_TYPE::SYSTEM, "free_bonus"}}},
         {"bonus_opens_soon", {popup<OpensSoonDialog>, {DOWNLOAD_TYPE::SYSTEM, "free_bonus"}}}});
}

}
