/*
 * Follows one mission from the server's data to the side game that it pays out. Login data, status
 * syncs and pick replies all pass through setMiniGameManiaMission: a mission that is complete at
 * login is queued for the enter handler, a later one opens its popup at once. The popup's button
 * sends pick_or_send_inbox, and the reply either starts the game or leaves the reward in the
 * inbox, then may bring the next mission. A store purchase reaches enterSmokingHot without any
 * mission.
 */
#include "src/Systems/ActComps/MiniGame/ActivityComponent_MiniGame.h"

#include "src/Absent/LevelUpPartyController.h"
#include "src/Absent/Lucky7Controller.h"
#include "src/Absent/MiniGameCenterController.h"
#include "src/Absent/Pachinko.h"
#include "src/Common/GameScene.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"

namespace ravo {

namespace {

constexpr const char* kMania = "mini_game_mania";
constexpr int kSmokingHotTheme = 2001;
constexpr int kMissionPopupGroup = 2;

// The order is fixed: the prize number is cast straight to this type, so 0 is SlotsOfCash and 4 is
// SmokingHot. A new game goes at the end.
enum class SideGame { SlotsOfCash, Zarezovezu, Pinball, Lucky7, SmokingHot };

bool isKeptInInbox(const Value& reward) {
    for (const char* flag : {"slot_of_cash", "Zarezovezu_Bonus", "Pin_Ball", "Lucky7_bonus", "Smoking_hot"})
        if (reward[flag] == 1) return true;
    return false;
}

}

ActivityComponent& components::MiniGame() { return activity<ActivityComponent_MiniGame>(); }

void ActivityComponent_MiniGame::load() {
    EventCenter::getInstance().registerEvent(EVENTNAMES::ACTIVITY_B::SMOKING_HOT, "ActivityComponent_MiniGame",
                                             [] { enterSmokingHot("pick_zorlex"); });
    addPlainPopups(
        {"mini_game_mania_popup", "mini_game_mania_collect"},
        {.fill = [this](PlainPage& page) { fillMission(page); }, .pays = {{"pick_or_send_inbox", "prize_30502"}}});
    // The step owns next and has to run it on each path: at once when nothing is shown, otherwise
    // when the popup closes.
    activities::addEnterHandler(kMania, [this](const Value&, Once<> next) { showCollectStep(std::move(next)); });
}

void ActivityComponent_MiniGame::setData(const Value& data, std::string_view) {
    setMiniGameManiaData(data["mini_game_30502_info"], true);
}

void ActivityComponent_MiniGame::onStatusSync(const Value& data) {
    const Value& mission = data["mini_game_30502_mission_info"];
    // A sync without the block leaves the stored mission alone and tells no listener.
    if (!mission) return;
    setMiniGameManiaMission(mission, false);
    activities::pushEvent(EVENTNAMES::MINI_GAME_MANIA::SPIN_REFRESH);
}

void ActivityComponent_MiniGame::onPickOrSendInbox(const Value& data) {
    // Must run before the new data is stored: the game is chosen by the prize in _state.info,
    // which still belongs to the mission just finished.
    if (!isKeptInInbox(data["reward_30502"])) playMiniGameManiaByPrize(data["reward_30502"]);
    if (!data.has("mini_game_30502_info")) return;
    setMiniGameManiaData(data["mini_game_30502_info"], false);
    activities::pushEvent(EVENTNAMES::MINI_GAME_MANIA::STATUS_CHANGE);
}

void ActivityComponent_MiniGame::onCollectStore(const Value& data) {
    if (data["has_premium_smoking_hot"] != 1) return;
    // Inside a theme the running scene is told by an event; the theme is entered from here only
    // when the player is outside one.
    if (inTheme()) return activities::pushEvent(EVENTNAMES::THEME::PURCHASE_SMOKING_THEME);
    enterSmokingHot("pick_zorlex");
}

void ActivityComponent_MiniGame::enterSmokingHot(std::string_view source) {
    auto& centre = MiniGameCenterController::getInstance();
    // The source is copied into a string because the download may end after the characters behind
    // the string_view are gone.
    const auto enter = [from = std::string(source)](bool isThere) {
        if (isThere) LobbyThemeControl::getInstance().enterTheme(kSmokingHotTheme, from);
    };
    if (centre.hasDownloadedGame()) return enter(true);
    centre.downloadResource(enter);
}

void ActivityComponent_MiniGame::updateBet(double bet, double base_bet) {
    if (!activities::canPlay(kMania)) return;
    activities::pushEvent(EVENTNAMES::MINI_GAME_MANIA::THEME_BET_CHANGE,
                          Value::map({{"bet", bet}, {"base_bet", base_bet}}));
}

int ActivityComponent_MiniGame::getMiniGameManiaTaskType() const {
    // The position in this list, counted from 1, picks the text: server type 13 stands fourth and
    // gives 4. A type that is not listed gives 1.
    constexpr int kServerTypes[] = {1, 5, 3, 13, 7};
    for (int i = 0; i < std::ssize(kServerTypes); ++i)
        if (_state.mission["type"] == kServerTypes[i]) return i + 1;
    return 1;
}

void ActivityComponent_MiniGame::setMiniGameManiaData(const Value& info, bool login) {
    // Stored before the mission, because setMiniGameManiaMission may open the popup at once and
    // showCollectStep picks it by ab_test.
    takeFields(info, _state.info, {"ab_test", "prize"});
    if (info.has("mission")) setMiniGameManiaMission(info["mission"], login);
}

void ActivityComponent_MiniGame::setMiniGameManiaMission(const Value& mission, bool login) {
    takeFields(mission, _state.mission, {"min_bet", "type", "progress", "target"});
    // After login a finished mission opens its popup now; at login it only joins the enter queue,
    // and the handler from load() opens it in its turn.
    if (!login) return showCollectStep();
    if (isMissionComplete()) activities::addEnterHandleData(kMania);
}

bool ActivityComponent_MiniGame::isMissionComplete() const {
    // Without the check for a target, a mission that has not arrived could pass as complete by
    // comparing two missing values. With one, 9 of 10 is open and 10 of 10 is complete.
    return _state.mission.has("target") && _state.mission["progress"] == _state.mission["target"];
}

void ActivityComponent_MiniGame::showCollectStep(Once<> callback) {
    // The flag is set only for a complete mission, since the first test ends the condition
    // otherwise. If the popup is already up, the caller goes on at once and no second popup opens.
    if (!isMissionComplete() || std::exchange(_state.collectShows, true)) return callback();
    auto closed = [this, next = SharedCallback(std::move(callback))]() mutable {
        // Cleared before next(), so that whatever follows can open the popup again.
        _state.collectShows = false;
        if (isMissionComplete()) activities::addEnterHandleData(kMania);  // he has left the slot before it could open
        next();
    };
    // Group 2 collects in the mission popup itself, told so by collect_show; other groups get the
    // separate collect popup. Both are filled by fillMission.
    if (getMiniGameManiaABtest() == kMissionPopupGroup)
        activities::openPopup("mini_game_mania_popup", false, Value::map({{"collect_show", true}}), std::move(closed));
    else
        activities::openPopup("mini_game_mania_collect", false, {}, std::move(closed));
}

void ActivityComponent_MiniGame::fillMission(PlainPage& page) {
    page.headline = {"LINKED_ACTIVITY.mania_games", {getMiniGameManiaPrizeType()}};
    page.text = {"LINKED_ACTIVITY.mania_tasks", {getMiniGameManiaTaskType()}};
    // A minimum bet of 1 or less gets no line of its own.
    if (getMiniGameManiaMinBet() > 1)
        page.lines = {{.text = {"LINKED_ACTIVITY.mania_bet", {getMiniGameManiaMinBet()}}}};
    page.progress = {getMiniGameManiaProgress(), getMiniGameManiaTarget(), "PLAIN_POPUP.bar_spins"};
    const auto pick = [] { activities::send("pick_or_send_inbox", Value::map({{"activity", kMania}})); };
    // Until the target is reached the page has no collect button and shows only the progress.
    if (isMissionComplete()) page.buttons = {plain::collect(pick).closing()};
    page.asks = true;  // the game begins at once
}

void ActivityComponent_MiniGame::playMiniGameManiaByPrize(const Value& reward) {
    if (reward.empty() || !_state.info.has("prize")) return;
    // A prize number outside the enum matches no case and starts nothing.
    switch (static_cast<SideGame>(_state.info["prize"].asInt())) {
        case SideGame::SlotsOfCash:
            if (!reward.has("slots_of_cash_normal_status")) return;
            // In these cases the data goes in before the dialog or game is opened, and a reward
            // without its status block stops short of both.
            dailySlot().setNewSocData(reward["slots_of_cash_normal_status"]);
            return dailySlot().showLoadingWheelDialog(Value::map({{"from_click", true}}));
        case SideGame::Zarezovezu:
            if (!reward.has("bqg_normal_status")) return;
            Pachinko::getInstance().setVeDiveReData(reward);
            return dailyBonus().showVeDiveReDialogs(Value::map({{"show_state", 1}, {"collect_type", 0}}));
        case SideGame::Pinball:
            LevelUpPartyController::getInstance().setPinballData(reward);
            return LevelUpPartyController::getInstance().enterPinball(reward);
        case SideGame::Lucky7:
            if (!reward.has("lucky7_bonus_normal_status")) return;
            Lucky7Controller::getInstance().setData(reward["lucky7_bonus_normal_status"], true);
            return Lucky7Controller::getInstance().showLoadingDialog(Value::map({{"overlap", true}}));
        case SideGame::SmokingHot:
            if (reward["has_smoking_hot"] == 1) enterSmokingHot("C_30502");
            return;
    }
}

}
