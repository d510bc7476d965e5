/*
 * Passes what the components ask for on to the shared services: routes, requests, popups and lobby
 * entries each go to their own controller. It keeps no state of its own, so a repeated call
 * reaches the service again. Payloads, handlers and callbacks are moved along, not copied.
 */
#include "src/Hosts/ActivityCenter/ActivityComponent.h"

#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/SystemController.h"
#include "src/Network/Requests.h"
#include "src/Network/Socket.h"
#include "src/UI/PopupController.h"

namespace ravo {

void ActivityComponent::addRoute(std::string_view command, std::function<void(const Value&)> handler) {
    systems().addRoutes({{std::string(command), std::move(handler)}});
}

namespace activities {

bool canPlay(std::string_view name) { return activityCenter().canPlay(name); }

// The order of the names decides when several can play. The result views the caller's characters,
// so a name built in a temporary string must not outlive that string.
std::string_view firstPlayable(std::initializer_list<std::string_view> names) {
    for (const std::string_view name : names)
        if (canPlay(name)) return name;
    return {};
}

// With the end at 1000, a clock of 940 gives 60 and one of 1001 gives -1, the same as without an
// end.
int64_t leftUntil(const Value& end_ts) { return end_ts ? end_ts.asInt() - serverSeconds() : -1; }

bool isInstalled(std::string_view systemPackage) {
    return !downloads().needDownload({DOWNLOAD_TYPE::SYSTEM, systemPackage});
}

void send(std::string_view command, Value payload) {
    sendRequest(command, std::move(payload), {.resend = true, .modalForTap = true});
}
// Differs from send only in leaving out resend.
void sendOnce(std::string_view command, Value payload) {
    sendRequest(command, std::move(payload), {.modalForTap = true});
}
void ask(std::string_view command, Value payload) { potp().send(command, std::move(payload)); }

void pushEvent(std::string_view event, Value data) { EventCenter::getInstance().pushEvent(event, std::move(data)); }

// The overlap branch comes first, so queue has no effect there.
void openPopup(std::string_view key, bool overlap, PopupData data, Once<> callback, Queue queue) {
    if (overlap)
        popups().popupDialogDirectly(key, std::move(data), std::move(callback));
    else if (queue == Queue::Front)
        popups().addDialogToPopupFront(key, std::move(data), std::move(callback));
    else
        popups().addDialogToPopupTail(key, std::move(data), std::move(callback));
}

void addEnterHandler(std::string_view key, std::function<void(const Value&, Once<>)> handler) {
    LobbyThemeControl::getInstance().addEnterHandler(key, std::move(handler));
}

void addEnterHandleData(std::string_view key, Value data) {
    LobbyThemeControl::getInstance().addEnterHandleData(key, std::move(data));
}

void removeEnterHandleData(std::string_view key) { LobbyThemeControl::getInstance().removeEnterHandleData(key); }

}

}
