#include "src/Systems/ActivityB/ActivityB.h"

#include "src/Controllers/LanguageController.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Event/EventCenter.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeDownloads.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/Systems/ActivityB/ChallengeGames.h"
#include "src/Systems/ActivityB/ChallengeLeague.h"
#include "src/Systems/ActivityB/ChallengePopups.h"
#include "src/Systems/ActivityB/CookingRebates.h"
#include "src/Systems/ActivityB/LuckyLootStore.h"
#include "src/Systems/ActivityB/PowerBarState.h"
#include "src/Systems/ActivityTheme/ActivityThemeController.h"

namespace ravo {

namespace {

void addHubRoutes() {
    systems().addRoutes({
        {"login", reply(&ActivityBController::onLogin)},
        {"keepalive", reply(&ActivityBController::onKeepAlive)},
        {"collect_store", reply(&ActivityBController::onCollectStore)},
        {"batch_spin", reply(&ActivityBController::onBatchSpin)},
    });
    systems().listenToSlots<ActivityBController>();
}

void onChallengeDownloadFinish(const Value& download) {
    EventCenter& events = EventCenter::getInstance();
    events.pushEvent(EVENTNAMES::ACTIVITY_B::UPDATE_RED);
    if (download["received"].asInt() != 1 || download["total"].asInt() != 1) return;
    if (download.has("name")) {
        challengeHub().games().onResourceDownloaded(download["name"].text());
        events.pushEvent(EVENTNAMES::ACTIVITY_B::LOAD_CTL_FINISH);
    }
    sidebar().updateActivityB();
}

void addHubListeners() {
    constexpr std::string_view kTag = "ActivityBController";
    EventCenter& events = EventCenter::getInstance();
    events.registerEvent(EVENTNAMES::ACTIVITY_B::DOWNLOAD_FINISH, kTag, onChallengeDownloadFinish);
    events.registerEvent(EVENTNAMES::ACTIVITY_B::UPDATE_ROUND, kTag, [](const Value& data) {
        challengeHub().updateRound(data["bTag"].text(), smallNumber(data["round"], 1));
    });
    events.registerEvent(EVENTNAMES::USER::LANGUAGE_CHANGED, kTag, [] {
        const std::string& language = LanguageController::getInstance().getLanguageKey();
        challengeHub().packages().downloadAllLanguageRes(language);
    });
}

void addHubLobbyHandlers() {
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    lobby.addEnterHandler(
        "b_dialog", [](const Value&, Once<> next) { challengeHub().popupProcess().handleBDialog(std::move(next)); });
    lobby.addEnterHandler("power_bar", [](const Value& data, Once<> next) {
        challengeHub().powerBar().showCrazyClickDialog(data, std::move(next));
    });
}

}

void loadActivityB() {
    addHubRoutes();
    addHubListeners();
    addHubLobbyHandlers();
}

}
