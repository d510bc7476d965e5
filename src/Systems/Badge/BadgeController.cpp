/*
 * Holds what the server has told about badges and passes it on to the slots and the badge popups.
 * Replies reach the handlers named in load(), which write into _state and then, for most commands,
 * push an event for the screens. Each task status goes through setTaskStatus, so the briefs are
 * recounted along with the tasks. A spin's reply only stores its new badges; they are announced
 * when the spin has finished. Popups open through openPopup, which runs the caller's callback even
 * when nothing can open, so a chain of popups goes on.
 */
#include "src/Systems/Badge/BadgeController.h"

#include "src/Common/GameScene.h"
#include "src/Common/Rooms.h"
#include "src/Common/SettingControl.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/Reward/TapCollect.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ZorlexVault/ZorlexVaultControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Systems/ActComps/Badge/ActivityComponent_Badge.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"

#include <fmt/format.h>

namespace ravo {

namespace {
void pushBadgeEvent(std::string_view name) { EventCenter::getInstance().pushEvent(name); }

/// What the player's language has in place of the catalogue's English: texts for the slots of this game.
std::vector<std::string> translatedLines(std::string_view part, int theme, int task, const std::string& target) {
    LanguageController& languages = LanguageController::getInstance();
    // The key joins part, slot and task: "task", 12 and 3 give "BADGE_TASK.task_12_3".
    const std::string key = fmt::format("BADGE_TASK.{}_{}_{}", part, theme, task);
    std::vector<std::string> lines;
    if (!languages.hasTranslation(key)) return lines;
    // The line's number goes in as the first parameter and the target as the second. An empty text
    // is skipped, so a translation with a single line gives a list of one.
    for (const int line : {1, 2})
        if (std::string text = languages.getLanguageString(key, std::vector<Value>{line, target}); !text.empty())
            lines.push_back(std::move(text));
    return lines;
}

}

BadgeController::BadgeController() : FeatureController({DOWNLOAD_TYPE::LOBBY, "badge"}) {}

void BadgeController::load() {
    route("get_badge_base_status", &BadgeController::onGetBadgeBaseStatus);
    route("get_theme_badge_info", &BadgeController::onGetBadgeInfo);
    route("pick_badge_bonus_game", &BadgeController::onPickBadgeBonusGame);
    route("collect_badge_bonus_game", &BadgeController::onCollectBadgeBonusGame);
    route("enter_lobby", &BadgeController::dealAfterLogin);  // not "login": the order needs the lobby's list
    route("enter_theme", &BadgeController::onEnterTheme);
    route("batch_spin", &BadgeController::onBatchSpin);
    // These replies have no end of a spin to wait for, so their handler announces new badges
    // itself, while batch_spin leaves that to actionOnFinishSpin.
    for (const char* command : {"collect_coins", "theme_store", "theme_map"})
        route(command, &BadgeController::onFeatureReply);
    systems().markAbsentRoutes({"theme_store", "theme_map"});  // none of our slots has a store or a map
    systems().listenToSlots<BadgeController>();
}

void BadgeController::reset() {
    // Replacing the whole state also clears isGetData, which lets the next lobby entry ask the
    // server again. The catalogue stays in memory and only its paths are reset.
    _state = {};
    if (_catalogue) _catalogue->resetPaths();
}

int BadgeController::getUnlockLevel() const { return LobbyControl::getInstance().getBadgeLevel(); }

void BadgeController::dealAfterLogin() {
    // Each login drops the centre's listeners.
    activityCenter().listenEvent(
        "keepalive_theme_pre_sale", "keepalive_BadgeController", [this] { dealAllBriefStatusOrder(); }, this);
    // One successful reply is enough until reset(); later lobby entries only renew the listener
    // above.
    if (_state.isGetData) return;
    sendGetBadgeBaseStatus();
    // A player who is still below the requirement gets no request now, so the level listener sends
    // it once the feature opens.
    if (!isAvailable())
        User::getInstance().listenLevelChange(
            "badge_download", [this] { onLevelChange(); }, this);
}

void BadgeController::onLevelChange() {
    constexpr int kLevelsAhead = 5;
    // With an unlock level of 30 the package is fetched from level 25 on, so it can be there when
    // the badges open.
    if (User::getInstance().level >= getUnlockLevel() - kLevelsAhead) downloadAhead();
    // This may run at each level change: the request is dropped while the feature is unavailable,
    // and is no longer made once the data has come.
    if (!_state.isGetData) sendGetBadgeBaseStatus();
}

// ---- What is known ----

BadgeCatalogue& BadgeController::catalogue() { return _catalogue ? *_catalogue : _catalogue.emplace(); }

std::vector<std::string> BadgeController::getTaskName(int theme, int task) {
    const BadgeTask* entry = catalogue().find(theme, task);
    if (!entry) return {};
    if (auto lines = translatedLines("name", theme, task, {}); !lines.empty()) return lines;
    return entry->name2 ? std::vector{entry->name1, *entry->name2} : std::vector{entry->name1};
}

std::vector<std::string> BadgeController::getTaskDes(int theme, int task) {
    const BadgeTask* entry = catalogue().find(theme, task);
    // The target comes from the task status and the wording from the catalogue, so a description
    // needs both. A task the server has not reported yet has none.
    const std::optional<double> target = tasks().getTaskTotalVal(theme, task);
    if (!entry || !target) return {};
    if (auto lines = translatedLines("task", theme, task, entry->writeTarget(*target)); !lines.empty()) return lines;
    return entry->describe(*target);
}

bool BadgeController::isBadgeThemeAvailable(int theme) const { return isAvailable() && briefs().isBagdeTheme(theme); }

void BadgeController::dealAllBriefStatusOrder() {
    const LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    // The lobby's list and the briefs may arrive in either order, so this runs after both and
    // simply leaves when the list is not there yet.
    if (!lobby.hasLobbyThemeData()) return;
    // Slots above the player's level stay: the list shows them locked.
    std::vector<int> ids = lobby.getThemeIds();
    std::erase_if(ids, [&](int id) { return lobby.isNeedAppUpdate(id); });
    _state.briefs.order(ids);
}

void BadgeController::setTaskStatus(const Value& task_status, bool from_spin) {
    _state.tasks.setTaskStatus(task_status, from_spin);
    // The briefs are derived from the tasks, so they have to be refreshed after the new status is
    // stored; otherwise the lists would show old counts.
    _state.briefs.refreshAllBriefStatus(_state.tasks);
}

// ---- The current slot ----

int BadgeController::getCurrentThemeId() const {
    // The remembered id counts only while the flag is set. setBadgeFromNil() clears the flag and
    // leaves the id, after which the played slot is the current one again.
    if (_state.isFromBadgeList && _state.themeidFromBadge != 0) return getNormalThemeId(_state.themeidFromBadge);
    return inTheme() ? getNormalThemeId(sidebar().getThemeId()) : 0;
}

std::optional<int> BadgeController::getCurThemeTaskId() const { return tasks().getCurrentTask(getCurrentThemeId()); }

std::optional<bool> BadgeController::isThemeLockBet() const {
    // Without a current task, 0 is asked for in its place. The answer is optional, so callers must
    // tell "unknown" from "not locked".
    return tasks().isThemeLockBet(getCurrentThemeId(), getCurThemeTaskId().value_or(0));
}

int BadgeController::getCurThemeTotalCount() const {
    const BadgeBrief* brief = briefs().getItemFromStatus(getCurrentThemeId());
    return brief ? brief->count() : 0;
}

std::string BadgeController::getEnterThemeTipKey() const {
    // The key holds the slot and the user, so the tip is remembered separately for each pair.
    return "badge_enter_theme_tip" + std::to_string(getCurrentThemeId()) + SettingControl::getInstance().parseUserID();
}

bool BadgeController::isEnterThemeTipFlag() const { return libMM::getIntegerForKey(getEnterThemeTipKey()) == 0; }

void BadgeController::setEnterThemeTipFlag() { libMM::setIntegerForKey(getEnterThemeTipKey(), 1); }

// ---- Commands ----

void BadgeController::sendGetBadgeBaseStatus() {
    if (isAvailable()) potp().send("get_badge_base_status", Value::map(), true);
}

void BadgeController::onGetBadgeBaseStatus(const Value& data) {
    const Value& block = data["badge_system"];
    // Without the block isGetData stays false, so the next lobby entry or level change asks again.
    if (!block) return;
    _state.isGetData = true;
    if (block.has("game_status")) {
        _state.picks.setGameStatus(block["game_status"]);
        LobbyThemeControl::getInstance().addEnterHandleData("badge_pick");
    }
    if (block.has("all_brief_status")) {
        _state.briefs.setReceived(block["all_brief_status"]);
        dealAllBriefStatusOrder();
    }
    // This comes after the briefs were received, because it refreshes them from the tasks. The
    // event follows last, so that listeners read the complete state.
    setTaskStatus(block["task_status"], false);
    pushBadgeEvent(EVENTNAMES::BADGE::GET_BADGE_BASE_STATUS);
    sidebar().updateActivityB();
}

void BadgeController::sendGetBadgeInfo(int theme) {
    if (!isAvailable()) return;
    // Set before sending, so that a page can see the wait at once. The callback below ignores the
    // outcome, which means that a refusal ends the wait as well.
    _state.waitsForThemeInfo = true;
    sendRequest("get_theme_badge_info", Value::map({{"theme_id", theme}}), {.resend = true},
                {this, [this](const Answer&) { _state.waitsForThemeInfo = false; }});
}

void BadgeController::onGetBadgeInfo(const Value& data) {
    const Value& task_status = data["badge_system"]["task_status"];
    if (!task_status) return;
    setTaskStatus(task_status, false);
    // Cleared before the event, so a listener that calls getStateGetBadgeThemeInfo() already finds
    // the wait over.
    _state.waitsForThemeInfo = false;
    pushBadgeEvent(EVENTNAMES::BADGE::GET_BADGE_THEME_INFO);
}

void BadgeController::sendPickBadgeBonusGame(AnswerCall then) {
    sendRequest("pick_badge_bonus_game", Value::map(), {.resend = true}, std::move(then));
}

void BadgeController::onPickBadgeBonusGame(const Value& data) {
    if (!data) return;
    _state.picks.setPick(data);
    pushBadgeEvent(EVENTNAMES::BADGE::PICK_BADGE_BONUS_GAME);
}

void BadgeController::sendCollectBadgeBonusGame(const Node* button, AnswerCall then) {
    // The coins are read from the prize stored by earlier replies, since they are needed at the
    // tap, before this command is answered.
    collectAtTap({.command = "collect_badge_bonus_game",
                  .coins = amount(picks().getPickPrize()["coins"]),
                  .button = button,
                  .prizeField = "badge_bonus_prize"},
                 std::move(then));
}

void BadgeController::onCollectBadgeBonusGame(const Value& data) {
    _state.picks.setGameStatus(data["game_status"]);
    // The game status above is taken over in either case, but without a prize there is nothing to
    // hand out and no event follows.
    if (!data.has("badge_bonus_prize")) return;
    collectCommonReward(data["badge_bonus_prize"], {.update_chips = true, .tapped = true},
                        [] { pushBadgeEvent(EVENTNAMES::BADGE::COLLECT_BADGE_BONUS_GAME); });
}

// ---- The slot ----

void BadgeController::onEnterTheme(const Value& data) {
    // The slot now being entered must count as the current one, even if a page from the badge list
    // was open before.
    setBadgeFromNil();
    setTaskStatus(data["task_status"], false);
}

void BadgeController::actionOnEnterTheme(int themeId) {
    updateEvent(BADGE_ICON::ENTERED);
    const auto isPlayedHere = [themeId](std::string_view challenge) {
        const std::optional<int> slot = activityCenter().getActivityThemeID(challenge);
        // Both ids go through getNormalThemeId, so two ids that it maps to one number match. A
        // challenge without a slot never matches.
        return slot && getNormalThemeId(*slot) == getNormalThemeId(themeId);
    };
    auto& challenges = activity<ActivityComponent_Badge>();
    if (isPlayedHere("badge_challenge_new_game")) challenges.checkPopBadgeChallengeNewGameReward();
    if (isPlayedHere("badge_challenge_new_game_extend")) challenges.checkPopBadgeChallengeNewGameExtendReward();
}

void BadgeController::onBatchSpin(const Value& data) {
    // The true marks progress made by a spin, unlike the status that comes with entering a slot or
    // with a request.
    setTaskStatus(data["task_status"], true);
    _state.picks.setGameStatus(data["game_status"]);
}

void BadgeController::onFeatureReply(const Value& data) {
    // Many of these replies may have nothing to do with badges; without a task status they must
    // neither touch the picks nor announce anything.
    if (!data.has("task_status")) return;
    onBatchSpin(data);
    announceNewBadges();
}

void BadgeController::actionOnFinishSpin(int /*themeId*/, const Value& /*result*/) { announceNewBadges(); }

void BadgeController::announceNewBadges() {
    // What the badges win comes after the badges.
    const auto showPrizes = [] { activity<ActivityComponent_Badge>().refreshBadgeCActivityData(); };
    const auto earned = _state.tasks.takeNewBadges();
    // Both ways end in showPrizes: after the popup has closed, or at once when no badge is new or
    // the popup cannot open.
    earned ? showBadgeGetDialog(earned->tid, earned->taskIdList, showPrizes) : showPrizes();
}

void BadgeController::updateBet(double bet, double /*baseBet*/) {
    // The lock state has to be read before curBet changes, since the comparison below needs the
    // old answer. BET is reported for each call, LOCKED or UNLOCKED only when the answer differs.
    // From locked to no answer at all counts as UNLOCKED.
    const std::optional<bool> before = isThemeLockBet();
    _state.tasks.curBet = bet;
    updateEvent(BADGE_ICON::BET);
    const std::optional<bool> after = isThemeLockBet();
    if (after != before) updateEvent(after.value_or(false) ? BADGE_ICON::LOCKED : BADGE_ICON::UNLOCKED);
}

// ---- Screens ----

void BadgeController::openPopup(std::string_view key, bool overlap, Value data, Once<> callback) {
    // The callback still runs when nothing opens, since callers hang their next step on it.
    if (!canPlay()) return callback();
    if (overlap)
        popups().popupDialogDirectly(key, std::move(data), std::move(callback));
    else
        popups().addDialogToPopupFront(key, std::move(data), std::move(callback));
}

void BadgeController::showBadgeDialog() {
    if (!canPlay()) return;
    ZorlexVaultControl::getInstance().showZorlexDialog(Value::map({{"show_index", 5}, {"show_tab", "badge"}}));
}

void BadgeController::showBadgeDialogInfeasible() {
    if (isAvailable()) return showBadgeDialog();
    // Too low a level still leads to the vault with its lock, but without the package there is
    // nothing to show and the call ends quietly.
    if (!hasDownloaded()) return;
    ZorlexVaultControl::getInstance().showZorlexDialog(
        Value::map({{"show_index", 1}, {"show_badge_lock", true}, {"from", "badge_lock"}}));
}

void BadgeController::showBadgeInfoDialog() { openPopup("badge_info", true); }

void BadgeController::showBadgePickDialog(bool overlap) { openPopup("badge_pick", overlap); }

void BadgeController::showBadgePickInfoDialog() { openPopup("badge_pick_info", true); }

void BadgeController::showBadgeGetDialog(int tid, const std::vector<int>& taskIdList, Once<> closed) {
    if (!canPlay()) return closed();
    pushBadgeEvent(EVENTNAMES::BADGE::GET_BADGE);
    Value list = Value::list();
    for (const int task : taskIdList) list.push(task);
    openPopup("badge_get", false, Value::map({{"tid", tid}, {"taskIdList", list}}), std::move(closed));
}

void BadgeController::showBadgePickWinDialog(Once<> callback, bool is_front) {
    if (!picks().hasPickPrize()) return callback();
    // The flag is turned round: by default the popup opens directly over the others, and is_front
    // sends it to the front of the queue instead.
    openPopup("badge_pick_win", !is_front, {}, std::move(callback));
}

void BadgeController::showBadgeThemeMainDialog(std::string_view from, bool overlap) {
    // Set before the popup opens, so that the page finds its slot through getCurrentThemeId(). The
    // id itself must have been given to setThemeIdFromBadge() earlier. The callback clears the
    // flag on closing, and also when the popup could not open.
    _state.isFromBadgeList = from == "badge";
    openPopup("badge_theme_main", overlap, Value::map({{"from", from}}), [this] { setBadgeFromNil(); });
}

void BadgeController::downloadThemeLoadingRes() {
    for (const int tid : briefs().getBadgeThemeList()) {
        const Package slot{DOWNLOAD_TYPE::THEMELOADING, std::to_string(tid)};
        // Only packages that are still needed are requested. The event pushed on success carries
        // no slot id, so a listener has to look up for itself what has arrived.
        if (!downloads().needDownload(slot)) continue;
        downloads().downloadRes({.package = slot,
                                 .onSuccess = [] { pushBadgeEvent(EVENTNAMES::BADGE::DOWNLOAD_THEME_LOADING); },
                                 .cbKey = "BadgeController"});
    }
}

}
