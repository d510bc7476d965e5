#include "src/Systems/DailyBonus/Slot/GameController.h"

#include "src/Systems/DailyBonus/Slot/DailyBonusLoadingDialog.h"
#include "src/Systems/DailyBonus/Slot/DailyBonusWheelDialog.h"
#include "src/Systems/DailyBonus/Slot/SocBoosterSaleDialog.h"
#include "src/Systems/DailyBonus/Slot/VeDiveReLoadingDialog.h"

namespace ravo {

namespace {

struct GameControllers : Single<GameControllers> {
    GameController wheel{{"wheel", "wheel_loading"},
                         {{"WheelDialog", popup<DailyBonusWheelDialog>},
                          {"SocBoosterSaleDialog", popup<SocBoosterSaleDialog>},
                          {"WheelLoadingDialog", popup<DailyBonusLoadingDialog>}}};
    GameController wheelLoading{{"wheel_loading"},
                                {{"SocBoosterSaleDialog", popup<SocBoosterSaleDialog>},
                                 {"WheelLoadingDialog", popup<DailyBonusLoadingDialog>}}};
    GameController pachinkoLoading{{"vedivere_loading"}, {{"", popup<VeDiveReLoadingDialog>}}};
};

}

GameController& GameController::wheel() { return GameControllers::getInstance().wheel; }
GameController& GameController::wheelLoading() { return GameControllers::getInstance().wheelLoading; }
GameController& GameController::pachinkoLoading() { return GameControllers::getInstance().pachinkoLoading; }

std::vector<Package> GameController::getResource() const {
    std::vector<Package> packages;
    for (const std::string& key : _keys) packages.push_back({DOWNLOAD_TYPE::SYSTEM, key});
    return packages;
}

GameController::DialogClass GameController::getActivityClassByName(std::string_view name) const {
    for (const Entry& entry : _dialogs)
        if (entry.name.empty() || entry.name == name) return entry.make;
    return nullptr;
}

Popup GameController::popupOf(std::string_view name) const {
    return {getActivityClassByName(name), {DOWNLOAD_TYPE::SYSTEM, _keys.front()}};
}

void addDailyGamePopups() {
    popups().mergePopupConfig(
        {{"wheel", GameController::wheel().popupOf("WheelDialog")},
         {"wheel_loading", GameController::wheelLoading().popupOf("WheelLoadingDialog")},
         {"soc_booster_sale", GameController::wheelLoading().popupOf("SocBoosterSaleDialog")},
         {"vedivere_loading", GameController::pachinkoLoading().popupOf("VeDiveReLoadingDialog")}});
}

}
