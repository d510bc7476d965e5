/*
 * Turns the server's replies into the season and ranking that RazododState reads, and sends the
 * player's requests. A season block is first put into _waiting, together with won coins, collected
 * missions and refusals; releaseWaiting applies it all once neither hold is set, credits before
 * drawing. Comparing the old season with the new one tells which parts of the main view to
 * refresh. Mini-games are opened one at a time from the season's list, with _openGame as the
 * guard.
 */
#include "src/Systems/Razodod/RazododUzederezuController.h"

#include "src/Common/TimerCallFunc.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Reward/TapCollect.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Systems/ActComps/BC/ActivityComponent_BC.h"
#include "src/Systems/ActComps/Club/ActivityComponent_Club.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ChristmasRaffle/c60036Controller.h"
#include "src/Systems/Razodod/RazododTips.h"
#include "src/Systems/Razodod/RazododViews.h"
#include "src/UI/PopupController.h"

#include <fmt/format.h>

namespace ravo {

namespace {

constexpr int kPveActivity = 31005;
constexpr const char* kPveName = "razodod_uzederezu_pve";
constexpr const char* kHoldWatch = "razodod_holds";

// The user id keeps the stored values of several players on one device apart.
std::string keyOfPlayer(std::string_view name) {
    return fmt::format("razodod_uzederezu_{}_{}", name, User::getInstance().getUserId());
}

// Whole days by integer division: 172,800 to 259,199 seconds all give day 2.
int64_t dayOfServer() { return serverSeconds() / 86'400; }

/// Takes coins and chips out of a prize that is given as amounts.
BookedPrize bookMoney(Value& amounts) {
    // The amounts are taken out, so what stays in the map afterwards is the part of the prize that
    // is not money.
    const double coins = amount(take(amounts, "coins")), chips = amount(take(amounts, "chips"));
    if (coins <= 0 && chips <= 0) return {};
    const User& user = User::getInstance();
    // "win" is the gain, but "chips" is the new total: 1000 chips, 200 held and a prize of 50 give
    // 1250.
    return BookedPrize(Value::map({{"win", coins}, {"chips", user.chips + user.chipsHeld + chips}}),
                       {.update_chips = true, .mute_dialog = true});
}

Own<Node> makeLobbyFlame() {
    Own<Node> face = Node::create();
    addPlainPicture(*face, "dashboard_v2/nopack/flame.png", 96);
    return face;
}

}

RazododUzederezuController::RazododUzederezuController()
    : FeatureController({DOWNLOAD_TYPE::MISSIONS, std::string(kPackage)}) {}

void RazododUzederezuController::load() {
    using Self = RazododUzederezuController;
    route("login", &Self::onLogin);
    // Of these replies only the season block matters here, so they share one handler.
    for (const char* command : {"keepalive", "batch_spin", "collect_store", "challenge_play", "bc_info",
                                "bc_replace_mission", "bc_collect_game"})
        route(command, &Self::onBlock);
    for (const char* command : {"bc_collect_mission", "bc_collect_premium"}) route(command, &Self::onCollectMission);
    for (const char* command : {"bc_collect_reward", "bc_collect_all"}) route(command, &Self::onCollectReward);
    route("bc_collect_season", &Self::onCollectFinish);
    route("consume_chips", &Self::onConsumeChips);
    route("bc_ranking", &Self::onRanking);
    route("collect_ad_reward", &Self::onAdsCompleted);

    const auto open = [] {
        DashboardNewController::getInstance().showRazododUzederezu(Value::map({{"from", "lobby_main"}}));
    };
    addLobbyEntry(
        {.id = 6, .key = "razodod", .open = open, .count = [this] { return getRedCount(); }, .face = makeLobbyFlame});
}

void RazododUzederezuController::reset() {
    // Assigning to the two base parts clears the season, the ranking and the marks but leaves the
    // routes and the lobby entry made by load in place.
    static_cast<RazododState&>(*this) = {};
    static_cast<RazododMarks&>(*this) = {};
    _missionHold = _rewardHold = {};
    _waiting = {};
    // Goes through keepThirdReward because parts of the reward lie with the club and the raffle,
    // and those records must be emptied too.
    keepThirdReward({});
    _collectingMissions.clear();
    _collectingFinish = false;
    _shownGames.clear();
    _collectedGames.clear();
    _openGame = 0;
    _restartChips = 0;
}

int RazododUzederezuController::getUnlockLevel() const { return LobbyControl::getInstance().getBCNeedLevel(); }

// Two complete missions, three rewards to collect, one mini-game and a finished season's prize
// make 7.
int RazododUzederezuController::getRedCount() const {
    if (!isAvailable() || !isRunning()) return 0;
    const int waiting = static_cast<int>(_season.games.size()) + (_season.finish ? 1 : 0);
    return getMissionFinishCount() + getRewardFinishCount() + waiting;
}

void RazododUzederezuController::setUI(BCMainView* view) { _mainView = view; }

void RazododUzederezuController::hideLobbyMissionTip() {
    if (Dialog* tip = _lobbyTip.get()) tip->hide();
}

// ---- Replies ----

void RazododUzederezuController::onLogin(const Value& reply) {
    // The block goes first so that isClose can judge the season just received.
    onBlock(reply);
    if (!isClose()) RazododTips::queueLobbyTip();
}

void RazododUzederezuController::onBlock(const Value& reply) {
    // A newer block replaces one that still waits, whereas coins and collected missions pile up. A
    // reply without a block still gets the chance to release what is waiting.
    if (reply["razodod"].isMap()) _waiting.block = reply["razodod"];
    releaseWaiting();
}

void RazododUzederezuController::onAdsCompleted(const Value& data) { onBlock(data); }

void RazododUzederezuController::onCollectMission(const Value& reply) {
    // The previous mission's reward is credited first, because keepThirdReward overwrites it.
    creditThirdReward();
    keepThirdReward(reply["third_reward"]);
    activity<ActivityComponent_Festival>().onCollectDashboard(reply);  // the Halloween store's tokens
    const int index = smallNumber(reply["index"]);
    // The index is freed before onBlock, whose redraw may ask whether the mission is still being
    // collected.
    _collectingMissions.erase(index);
    _waiting.collectedMissions.push_back(index);
    onBlock(reply);
}

/// The club and the raffle get their records at once, also during a hold: the credit comes before the release.
void RazododUzederezuController::keepThirdReward(Value reward) {
    activity<ActivityComponent_Club>().setClubBoosterCollectData(take(reward, "cash_club_point_booster"));
    christmasRaffle().setBCCollcetData(take(reward, "christmas_lottery_status"));
    // Follows the club and raffle parts: each step takes its share out of the reward, and what is
    // left goes into others.
    _thirdReward.money = bookMoney(reward);
    _thirdReward.others = std::move(reward);
}

RazododUzederezuController::ThirdReward RazododUzederezuController::takeThirdReward() {
    // The exchange empties the stored reward, so taking it a second time cannot pay it out twice.
    ThirdReward third = std::exchange(_thirdReward, {});
    Value& prize = third.others;
    auto& club = activity<ActivityComponent_Club>();
    // The club's record doubles as the sign that its part is not yet credited. It is moved into
    // the prize and then cleared; the raffle's record below works the same way.
    if (const Value booster = club.getClubBoosterCollectData()) {
        const Value& end = booster["cash_club_point_booster_end_ts"];
        prize.set("cash_club_point_booster", booster["booster_delta_time"]);
        prize.set("cash_club_point_booster_end_time", end);
        club.setClubBoosterBuffEndTime(end.asInt());
        club.setClubBoosterCollectData({});
    }
    if (const Value status = christmasRaffle().getBCCollcetData()) {
        prize.set("christmas_lottery_status", status);
        christmasRaffle().setBCCollcetData({});
    }
    return third;
}

void RazododUzederezuController::creditThirdReward() {
    const ThirdReward third = takeThirdReward();
    third.money.credit();
    if (!third.others.empty()) collectCommonReward(third.others);
}

void RazododUzederezuController::onCollectReward(const Value& reply) {
    // The coins wait beside the block and are released in creditWaiting, so the balance does not
    // run ahead of a hold.
    _waiting.coins.emplace_back(amount(reply["win"]));
    _waiting.rewardCollected = true;
    onBlock(reply);
}

// collectFinish also calls this with an empty reply after a refusal. The finish record is then
// cleared and the event sent, but there are no further prizes.
void RazododUzederezuController::onCollectFinish(const Value& reply) {
    _collectingFinish = false;
    // Must come before onBlock: a new block may bring a finish record of its own, which this would
    // wipe out.
    _season.finish.reset();
    onBlock(reply);
    if (const Value& others = reply["other_prizes"])
        collectCommonReward(others, {.update_chips = true, .mute_dialog = true});
    EventCenter::getInstance().pushEvent(EVENTNAMES::RAZODOD_UZEDEREZU::FINISH_COLLECT_RANK_PRIZE);
}

void RazododUzederezuController::onConsumeChips(const Value& reply) {
    onBlock(reply);
    // Completing a mission with chips uses the same command. Only the restart of the mini-game
    // goes past this line.
    if (reply["type"] != "bc_up_to_hill") return;
    _restartChips = amount(reply["game"]["restart_chips"]);
    updateEvent("start_again_show", reply["game"]);
}

void RazododUzederezuController::onRanking(const Value& reply) {
    // The ranking does not wait for holds. Pointers into the old rows end here.
    _ranking = readBCRanking(reply);
    if (auto* view = static_cast<BCMainView*>(_mainView.get())) view->onDataUpdateRank();
}

void RazododUzederezuController::onRefused() {
    // A refusal waits like a reply, so that its redraw does not break into whatever set the hold.
    _waiting.refused = true;
    releaseWaiting();
}

// ---- Holding data back, and applying it ----

void RazododUzederezuController::setHold(Hold& hold, bool isSet, Node* holder) {
    // hasHolder is kept apart from the handle because the handle alone cannot tell a holder that
    // has died from one that was never given.
    hold = {isSet, isSet && holder, holder};
    if (hold.hasHolder)
        timers().addLoopCallFunc(
            kHoldWatch, 0.1, [this] { releaseOrphanedHolds(); }, this);
    // After setting a hold this returns at once; after clearing the last one it applies what has
    // gathered.
    releaseWaiting();
}

void RazododUzederezuController::releaseOrphanedHolds() {
    for (Hold* hold : {&_missionHold, &_rewardHold})
        if (hold->hasHolder && !isValidNode(hold->holder)) setHold(*hold, false, nullptr);
    // A hold set without a holder is not watched, so whoever set it must clear it.
    if (!_missionHold.hasHolder && !_rewardHold.hasHolder) timers().unscheduleFunc(kHoldWatch, this);
}

void RazododUzederezuController::releaseWaiting() {
    if (_missionHold.isSet || _rewardHold.isSet) return;
    // Emptied before use, so that a reply or hold change caused by the steps below starts a fresh
    // record and these coins are not credited twice.
    const Waiting cause = std::exchange(_waiting, {});
    creditWaiting(cause);
    // Without a block or a refusal nothing on screen has changed, and crediting is enough.
    if (cause.block || cause.refused) drawWaiting(cause);
}

void RazododUzederezuController::creditWaiting(const Waiting& cause) {
    for (const HeldCoins& won : cause.coins) won.release();
    if (cause.refused) User::getInstance().addCoins();  // the header gives back what has flown there
    creditThirdReward();
}

void RazododUzederezuController::drawWaiting(const Waiting& cause) {
    const BCSeason before = _season;
    // Must be read before the season is replaced, since the level is derived from its flames.
    const int levelBefore = getPlayerLevel().level;
    if (cause.block) _season = readBCSeason(cause.block);
    if (cause.refused) {
        // The marks go before the redraw, so that cards and rewards are drawn as not being
        // collected.
        setCollectIndex(-1);
        setChipIndex(-1);
        setCollectRewardTag();
        updateEvent("bc_collect_refused");
    }

    refreshMainView(before, cause);
    refreshLobbyEntry();
    // Sent after the season and the main view are up to date, because listeners read the state
    // again.
    updateEvent("bc_data_changed");
    // Only a collected mission brings the level-up popup, and only with the main view open; flames
    // gained in another way raise the level without it.
    if (_mainView && !cause.collectedMissions.empty() && getPlayerLevel().level > levelBefore)
        popups().popupDialogDirectly("razodod_uzederezu_level_up");
    // Comes last because it picks from the new season's games and may put a popup over the view.
    if (cause.rewardCollected) openNextGame();
}

void RazododUzederezuController::refreshMainView(const BCSeason& before, const Waiting& cause) {
    auto* view = static_cast<BCMainView*>(_mainView.get());
    if (!view) {
        // No card is left to use up its mark.
        if (!cause.collectedMissions.empty()) setCollectIndex(-1);
        setChipIndex(-1);
        return;
    }
    const bool expChanged = _season.exp != before.exp;
    const bool boosterChanged = _season.boosterEndsAt != before.boosterEndsAt;
    const bool missionsChanged = _season.missions != before.missions || _season.premium != before.premium ||
                                 _season.clubBooster != before.clubBooster;
    // Only a single collected mission that is also the marked one is updated as a collection. If
    // missions 2 and 5 were both collected during a hold, the list does not match and the whole
    // mission state is refreshed.
    if (cause.collectedMissions == std::vector{getCollectIndex()})
        view->updateMissionNode(Value::map({{"from", "collect"}}));
    else if (missionsChanged || !cause.collectedMissions.empty() || boosterChanged || cause.refused)
        view->onDataMissionState();
    // The booster counts here and for the missions above, since getMissionExp adds it to the
    // flames that a card shows.
    if (expChanged || boosterChanged || cause.refused) view->onDataPlayerState();
    if (cause.rewardCollected)
        view->onDataCollectReward();
    else if (expChanged || _season.rewards != before.rewards || cause.refused)
        view->onDataRewardState();
    // Fires for a new finish record only, not when the old one is cleared.
    if (_season.finish && _season.finish != before.finish) view->onDataFinish();
    if (expChanged) checkGetRankingInfo();
}

// ---- Missions ----

void RazododUzederezuController::sendCollectMission(int index) { collectMission("bc_collect_mission", index); }
void RazododUzederezuController::send31006Collect() { collectMission("bc_collect_premium", kBCPremiumIndex); }

void RazododUzederezuController::collectMission(std::string_view command, int index) {
    // insert fails when the index is already in the set, so a second tap before the answer sends
    // nothing.
    if (!_collectingMissions.insert(index).second) return;
    const auto answered = [this, index](const Answer& answer) {
        // Frees the index whatever the answer. The data of a good one is handled by the routed
        // onCollectMission, and only a failure needs onRefused.
        _collectingMissions.erase(index);
        if (!answer) onRefused();
    };
    sendRequest(command, Value::map({{"index", index}}), {.resend = true}, {this, answered});
}

void RazododUzederezuController::sendCompleteWithChips(int index) {
    setChipIndex(index);
    // The premium mission is named by its type alone; the others share a type and need the index.
    const Value spend = index == kBCPremiumIndex ? Value::map({{"type", "bc_premium_mission"}})
                                                 : Value::map({{"type", "razodod_uzederezu"}, {"index", index}});
    const auto answered = [this](const Answer& answer) {
        if (!answer) onRefused();
    };
    sendRequest("consume_chips", spend, {.resend = true}, {this, answered});
}

void RazododUzederezuController::onSendReplaceBCMission() {
    // The popup closes whatever the answer. Nothing was marked beforehand, so a failure needs no
    // onRefused.
    const auto answered = [this](const Answer&) {
        if (Dialog* popup = _refreshPopup.get()) popup->hide();
    };
    sendRequest("bc_replace_mission", Value::map(), {.resend = true}, {this, answered});
}

int RazododUzederezuController::getCurThemeIndex() const {
    const int themeId = RazododTips::getInstance().currentTheme();
    // Outside a slot the theme is 0, and 0 is also the answer for no mission.
    return themeId ? getMissionIndexByThemeId(themeId) : 0;
}

void RazododUzederezuController::sendInfo() { potp().send("bc_info", Value::map(), true); }

void RazododUzederezuController::checkHave31006Data() {
    if (activityCenter().canPlay("bc_mission") && !get31006Mission()) sendInfo();
}

// ---- Rewards, ranking and the season's end ----

void RazododUzederezuController::sendCollectReward(int level, int item) {
    collectRewards("bc_collect_reward", Value::map({{"level", level}, {"item", item}}));
}

void RazododUzederezuController::sendCollectAllBCPrize() { collectRewards("bc_collect_all", Value::map()); }

// Shared by the single and the collect-all request. Success is dealt with in onCollectReward, so
// only a failure is handled here.
void RazododUzederezuController::collectRewards(std::string_view command, Value payload) {
    const auto answered = [this](const Answer& answer) {
        if (!answer) onRefused();
    };
    sendRequest(command, std::move(payload), {.resend = true}, {this, answered});
}

void RazododUzederezuController::checkGetRankingInfo() {
    if (!isClose()) potp().send("bc_ranking", Value::map(), true);
}

float RazododUzederezuController::collectFinish(const Node* button) {
    // The record is tested first, so the flag is not raised when there is nothing to collect. With
    // the flag already up, a second tap gets 0 and sends no request.
    if (!getFinishData() || std::exchange(_collectingFinish, true)) return 0;
    const auto answered = [this](const Answer& answer) {
        // A refusal runs the finish handler with an empty reply, which lowers the flag and drops
        // the finish record.
        if (answer.outcome == Answer::Outcome::Refused) onCollectFinish({});
    };
    return collectAtTap({.command = "bc_collect_season",
                         .coins = amount(getFinishData()->prize["coins"]),
                         .button = button,
                         .furtherPrize = true},
                        {this, answered});
}

// ---- Mini-games ----

bool RazododUzederezuController::checkBonusGameReconnect() {
    if (_openGame) return true;
    // A game that was closed without being collected becomes due again; collected ones stay out
    // through _collectedGames.
    _shownGames.clear();
    return openNextGame();
}

bool RazododUzederezuController::isGameDue(const Value& game) const {
    const int64_t id = game["id"].asInt();
    // bonusConfig has rows for types 0 to 2, so a higher type is passed over. The two sets keep
    // out games already collected or already shown, even if the season still lists them.
    return smallNumber(game["type"]) <= 2 && !_collectedGames.contains(id) && !_shownGames.contains(id);
}

bool RazododUzederezuController::openNextGame() {
    if (_openGame) return true;
    for (const Value& game : _season.games.items()) {
        if (!isGameDue(game)) continue;
        const int type = smallNumber(game["type"]);
        // Both marks are set before the popup opens, because its closing call resets _openGame and
        // must not find the same game due again.
        _openGame = game["id"].asInt();
        _shownGames.insert(_openGame);
        _restartChips = amount(game["restart_chips"]);
        const auto closed = [this] {
            _openGame = 0;
            // The game that closes turns the screen back first.
            timers().addCallFunc(
                "razodod_next_game", 0.5, [this] { openNextGame(); }, this);
        };
        popups().popupDialogDirectly(getBonusConfig(static_cast<BCGameType>(type)).popup, game, {this, closed});
        // If the closing call has already run, _openGame is 0 again and the loop tries the next
        // game.
        if (_openGame) return true;
    }
    return false;
}

void RazododUzederezuController::collectGame(BCGameType type, int picks) {
    // The id stays in the set, so each game is reported once, and a block that still lists it does
    // not reopen it.
    if (!_openGame || !_collectedGames.insert(_openGame).second) return;
    potp().send("bc_collect_game", Value::map({{"id", _openGame}, {"type", type}, {"picks", picks}}), true);
}

void RazododUzederezuController::sendRestartReachTheTop(AnswerCall then) {
    // Buying a mission's completion uses the same command, so a restart is turned down while one
    // is pending. The caller still gets an answer and is not left waiting.
    if (requests().isWaiting("consume_chips")) return then(Answer{Answer::Outcome::Refused, {}});
    sendRequest("consume_chips", Value::map({{"type", "bc_up_to_hill"}, {"id", _openGame}}),
                {.resend = true, .modal = true}, std::move(then));
}

// ---- Tutorial, popups and related activities ----

int RazododUzederezuController::getLocalGuideIndex() const {
    return static_cast<int>(libMM::getIntegerForKey(keyOfPlayer("guide")));
}

void RazododUzederezuController::setLocalGuideIndex(int step) { libMM::setIntegerForKey(keyOfPlayer("guide"), step); }

void RazododUzederezuController::showUserGuide(const Value&) { RazododTips::getInstance().showMissionOfTheme(); }

void RazododUzederezuController::showInfoDialog() { popups().popupDialogDirectly("razodod_uzederezu_info_pop"); }
void RazododUzederezuController::showCollectAllDialog() {
    popups().popupDialogDirectly("razodod_uzederezu_collect_all");
}
void RazododUzederezuController::showRankRewardDialog() {
    popups().popupDialogDirectly("razodod_uzederezu_rank_reward");
}
void RazododUzederezuController::showHallOfFameDialog() {
    popups().popupDialogDirectly("razodod_uzederezu_hall_of_fame");
}
void RazododUzederezuController::showMissionRefreshDialog() {
    popups().popupDialogDirectly("razodod_uzederezu_mission_refresh");
}
void RazododUzederezuController::showFlameBoosterDialog() {
    popups().popupDialogDirectly("razodod_uzederezu_deal_popup");
}

bool RazododUzederezuController::isFirstlyPopMainDialog() const {
    // Stays true until recordMainDialogPopTag stores today's number, so whoever shows the dialog
    // has to call that.
    return libMM::getIntegerForKey(keyOfPlayer("shown_day")) != dayOfServer();
}

void RazododUzederezuController::recordMainDialogPopTag() {
    libMM::setIntegerForKey(keyOfPlayer("shown_day"), dayOfServer());
}

// Names the related activity while it can be played and its prizes are not all collected.
// Otherwise the string is empty, which forcePopNextActivity takes as nothing to show.
std::string RazododUzederezuController::getCurrentRelativeCActivity() const {
    const Value record = activityCenter().getActivityDataById(kPveActivity, "data");
    return record["all_collected"] == false && activityCenter().canPlay(kPveName) ? kPveName : "";
}

void RazododUzederezuController::forcePopNextActivity(const Value& from, bool isFirst) {
    const bool gameFollows =
        std::ranges::any_of(_season.games.items(), [this](const Value& game) { return isGameDue(game); });
    // A mini-game that is open or due goes first, so the popup stays away.
    if (!_mayForcePop || _openGame || gameFollows || getCurrentRelativeCActivity().empty()) return;
    const bool hasPrize = activity<ActivityComponent_BC>().canCollectRazododUzederezuPVE();
    // A prize to collect is reason enough by itself. Without one, it must be the first time and
    // canForcePopShow must agree.
    if (!hasPrize && !(isFirst && canForcePopShow(from))) return;
    // Lowered only when the popup goes ahead; a call stopped by the checks above leaves the chance
    // for a later one.
    _mayForcePop = false;
    popups().popupDialogDirectly("razodod_uzederezu_pve_popup");
}

}
