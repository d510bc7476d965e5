#include "src/Systems/DailyBonus/Slot/DailyGamePackage.h"

#include "src/Systems/DailyBonus/Slot/DailyBonusLoadingDialog.h"
#include "src/Systems/DailyBonus/Slot/DailyBonusWheelDialog.h"
#include "src/Systems/DailyBonus/Slot/SocBoosterSaleDialog.h"
#include "src/Systems/DailyBonus/Slot/VeDiveReLoadingDialog.h"

namespace ravo {

namespace {

struct DailyGamePackages : Single<DailyGamePackages> {
    DailyGamePackage wheel{{"wheel", "wheel_loading"},
                           {{"WheelDialog", popup<DailyBonusWheelDialog>},
                            {"SocBoosterSaleDialog", popup<SocBoosterSaleDialog>},
                            {"WheelLoadingDialog", popup<DailyBonusLoadingDialog>}}};
    DailyGamePackage wheelLoading{{"wheel_loading"},
                                  {{"SocBoosterSaleDialog", popup<SocBoosterSaleDialog>},
                                   {"WheelLoadingDialog", popup<DailyBonusLoadingDialog>}}};
    DailyGamePackage pachinkoLoading{{"vedivere_loading"}, {{"", popup<VeDiveReLoadingDialog>}}};
};

}

DailyGamePackage& DailyGamePackage::wheel() { return DailyGamePackages::getInstance().wheel; }
DailyGamePackage& DailyGamePackage::wheelLoading() { return DailyGamePackages::getInstance().wheelLoading; }
DailyGamePackage& DailyGamePackage::pachinkoLoading() { return DailyGamePackages::getInstance().pachinkoLoading; }

std::vector<Package> DailyGamePackage::getResource() const {
    std::vector<Package> packages;
    for (const std::string& key : _keys) packages.push_back({DOWNLOAD_TYPE::SYSTEM, key});
    return packages;
}

DailyGamePackage::DialogClass DailyGamePackage::getActivityClassByName(std::string_view name) const {
    for (const Entry& entry : _dialogs)
        if (entry.name.empty() || entry.name == name) return entry.make;
    return nullptr;
}

Popup DailyGamePackage::popupOf(std::string_view name) const {
    return {getActivityClassByName(name), {DOWNLOAD_TYPE::SYSTEM, _keys.front()}};
}

void addDailyGamePopups() {
    popups().mergePopupConfig(
        {{"wheel", DailyGamePackage::wheel().popupOf("WheelDialog")},
         {"wheel_loading", DailyGamePackage::wheelLoading().popupOf("WheelLoadingDialog")},
         {"soc_booster_sale", DailyGamePackage::wheelLoading().popupOf("SocBoosterSaleDialog")},
         {"vedivere_loading", DailyGamePackage::pachinkoLoading().popupOf("VeDiveReLoadingDialog")}});
}

}
