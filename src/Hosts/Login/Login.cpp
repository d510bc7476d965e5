/*
 * Hooks the login into the rest of the client: its server route, its update popup and two steps on
 * entering the lobby.
 */
#include "src/Hosts/Login/Login.h"

#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Login/View/UpdateDialog.h"
#include "src/UI/PopupController.h"

namespace ravo {

void loadLogin() {
    // The first use builds the object, and its constructor registers the socket handlers.
    LoginControl::getInstance();
    systems().addRoutes({{"update_policy_info", [](const Value& reply) {
                              LoginControl::getInstance().consent().onUpdatePolicyInfo(reply);
                          }}});
    popups().mergePopupConfig({{"update", {popup<UpdateDialog>, {}}}});
    // Nothing here waits for the player, so the next step follows at once.
    LobbyThemeControl::getInstance().addEnterHandler("push_message", [](const Value&, Once<> next) {
        LoginControl::getInstance().background().dealNotificationDataForeground();
        next();
    });
    // Here next goes to the popup instead of being called. Whether the update is forced is asked
    // at this moment, not at loading.
    LobbyThemeControl::getInstance().addEnterHandler("package_update", [](const Value&, Once<> next) {
        const bool forced = LoginControl::getInstance().updateCheck().isForceUpdate();
        popups().popupDialogDirectly("update", Value::map({{"isForce", forced}}), std::move(next));
    });
}

}
