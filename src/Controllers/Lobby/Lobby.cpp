#include "src/Controllers/Lobby/Lobby.h"

#include "src/Common/Music.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Lobby/View/BoosterTip.h"
#include "src/Controllers/Lobby/View/LobbyView.h"
#include "src/Controllers/Lobby/View/NewSlotTip.h"
#include "src/Controllers/Lobby/View/SettingDialog.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Login/View/UpdateDialog.h"
#include "src/Journey/FeatureSteps.h"
#include "src/Network/Socket.h"
#include "src/Systems/Favourites/FavouriteThemes.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

LobbyThemeControl& themes() { return LobbyThemeControl::getInstance(); }

/// card NAME|ID
std::string scrollToCardStep(const StepWords& words) {
    const int id = activityCenter().getActivityID(words.back());
    LobbyView* view = lobbyView();
    const bool isThere = view && view->scrollToActivity(id != -1 ? id : std::atoi(words.back().c_str()));
    return isThere ? "" : "the lobby has no such card";
}

}

void loadLobby() {
    setLobbyMusic([] { LobbyControl::getInstance().playLobbyMusic(); });
    potp().registerCmd("enter_lobby", [](const Value& reply) { LobbyControl::getInstance().onEnterLobby(reply); });

    popups().mergePopupConfig({{"setting", {popup<SettingDialog>, {}}}, {"update", {popup<UpdateDialog>, {}}}});
    themes().addEnterHandler("package_update", [](const Value&, Once<> next) {
        const bool forced = LoginControl::getInstance().isForceUpdate();
        popups().popupDialogDirectly("update", Value::map({{"isForce", forced}}), std::move(next));
    });
    loadFavourites();
    addJourneyStep("card", scrollToCardStep);

    HeaderFooterControl::getInstance().addHeaderTip("new_theme", newSlotTip);
    HeaderFooterControl::getInstance().addHeaderTip("booster", boosterTip);
}

}
