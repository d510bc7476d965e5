/*
 * Runs one variant of a challenge on a grid of mission cells, with chests and a final prize. Data
 * from the server goes into `_grid`, and a change there is announced by the variant's status
 * event. Collecting is one request at a time: the type and callback are stored when the command is
 * sent and taken out again by the reply, which then shows or credits the prize. The remaining code
 * words the missions, decides whether they are open and leads the player to the place where each
 * is done.
 */
#include "src/Systems/ActComps/FiveThree/FiveThreeChallenge.h"

#include "src/Absent/AmazingStampController.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Absent/MissionPassNewController.h"
#include "src/Common/DataFile.h"
#include "src/Common/Fonts.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/FiveThree/FiveThreeThemeIconNode.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"
#include "src/Systems/DailyShare/DailyShareController.h"
#include "src/UI/UIComponent/LanguageLabel.h"

namespace ravo {

namespace {

/// The lines of one of the missions' texts.
std::string missionLines(const std::string& key, const std::vector<Value>& values) {
    std::string text;
    for (int line = 1;; ++line) {
        std::vector<Value> arguments = {line};
        arguments.insert(arguments.end(), values.begin(), values.end());
        const std::string next = LanguageText{key, std::move(arguments)}.text();
        if (next.empty()) return text;
        text += (text.empty() ? "" : "\n") + next;
    }
}

}

// Cells count from 1 and bits from 0: cell 3 is bit 2, worth 4. The shift binds tighter than the
// `&`, so the lowest bit is tested after the shift.
bool FiveThreeChallenge::CellMarks::has(int cell) const { return libMM::getIntegerForKey(key) >> (cell - 1) & 1; }

void FiveThreeChallenge::CellMarks::add(int cell) const {
    // Adds one bit and keeps the others: with cell 1 marked, the stored 1 becomes 5 when cell 3 is
    // added. Adding a cell twice changes nothing.
    libMM::setIntegerForKey(key, libMM::getIntegerForKey(key) | 1 << (cell - 1));
}

void FiveThreeChallenge::CellMarks::clear() const { libMM::setIntegerForKey(key, 0); }

void FiveThreeChallenge::load() {
    DataPlace config("config/FiveThreeChallengeConfig");
    // The config is keyed by the variant's name, so each variant has its own missions.
    _missions = readData(config)[name()];
    const auto waitingPrizes = [this] {
        // The badge counts the waiting chests of both kinds, and the final prize when it is due.
        return static_cast<int>(_grid.getPrizeList(true).size() + _grid.getPrizeList(false).size()) +
               _grid.isFinalPrizeDue();
    };
    sideIcons().add({.activity = name(),
                     .shows =
                         [this] {
                             return activities::canPlay(name()) &&
                                    (!_grid.isFiveThreeTotalPrize() || _grid.isFiveThreeCollectReward());
                         },
                     .needsBuild = true,
                     .count = waitingPrizes,
                     .events = {_variant.statusEvent, _variant.prizeEvent},
                     .make = [this](const PlainIconSettings& plain) -> Own<Node> {
                         // The icon keeps a reference to this challenge, so the challenge must
                         // stay in place for as long as the icon lives.
                         return std::make_unique<FiveThreeThemeIconNode>(plain, *this);
                     }});
}

void FiveThreeChallenge::reset() {
    _grid = {};
    collectData.reset();
    collectCallback = {};
    _isIntroduced = false;
}

void FiveThreeChallenge::setFiveThreeChallengeData(const Value& block, bool from_login) {
    if (_grid.update(block)) activities::pushEvent(_variant.statusEvent);
    // Shifts the counts along: if the last count was 4 and the grid now has 6 unlocked, old
    // becomes 4 and new 6. Blocks without `unlock` leave both as they are, so the difference
    // survives updates that have nothing to do with it.
    if (block.has("unlock"))
        summer_five_three_unlock_old = std::exchange(summer_five_three_unlock_new, _grid.countUnlocked());
    if (from_login) initFiveThreeChestShownData();
}

void FiveThreeChallenge::initFiveThreeChestShownData() {
    // Runs once. Chests that were collected before this login are marked as shown, while those
    // collected later get their mark through setFiveThreeChallengeMarkByGoldIndex(). A mark set
    // earlier also creates the set and makes this return.
    if (five_three_chest_shown_data) return;
    five_three_chest_shown_data.emplace();
    for (const bool isGold : {true, false})
        for (int chest = 1; chest <= FiveThreeGrid::kColumns; ++chest)
            if (_grid.isChestCollected(isGold, chest)) setFiveThreeChallengeMarkByGoldIndex(isGold, chest);
}

void FiveThreeChallenge::setFiveThreeChallengeMarkByGoldIndex(bool isGold, int chest) {
    if (!five_three_chest_shown_data) five_three_chest_shown_data.emplace();
    five_three_chest_shown_data->emplace(isGold, chest);
}

// ---- Collecting ----

void FiveThreeChallenge::sendFiveThreeCollectPrize(std::string type, int index, Once<> callback) {
    activities::send("collect_five_times_three", Value::map({{"type", type}, {"index", index}}));
    // `type` is moved only here, because the message above still needs it.
    collectData = std::move(type);
    collectCallback.park(std::move(callback));
}

void FiveThreeChallenge::onFiveThreeCollectPrize(const Value& data) {
    // Type and callback are taken out before the first return, so an empty reply also ends the
    // request and leaves nothing behind for the next one.
    const std::optional<std::string> type = std::exchange(collectData, {});
    const SharedCallback callback = collectCallback.take();
    if (!data) return;
    if (const Value& block = data["five_times_three_challenge_status"]) setFiveThreeChallengeData(block, false);
    if (type == "final") {
        // The final event and the icon refresh wait until the reward has been collected.
        collectCommonReward(data["prize_info"], {.update_chips = true}, [this] {
            activities::pushEvent(_variant.finalPrizeEvent);
            sideIcons().refresh(name());
        });
    } else if (data.has("reward_info")) {
        // The prize is booked now but credited only when the chest dialog is done, so the chips
        // rise after the player has seen them. The caller's callback comes last.
        const BookedPrize prize(data["prize_info"], {.update_chips = true});
        showFiveThreeChestPrizeDialog(Value::map({{"isGold", type == "gold"}, {"rewardInfo", data["reward_info"]}}),
                                      [prize, callback] {
                                          prize.credit();
                                          callback();
                                      });
    }
    activities::pushEvent(_variant.prizeEvent);
    // For the final prize the refresh is left to the callback above.
    if (type != "final") sideIcons().refresh(name());
}

void FiveThreeChallenge::showFiveThreeChestPrizeDialog(const Value& data, Once<> callback) const {
    // Each variant has a chest popup of its own, for example "summer_five_three_chest_completed".
    // The other dialogs share one name.
    activities::openPopup(name() + "_chest_completed", true, data, std::move(callback));
}

void FiveThreeChallenge::showPuzzleIntroductionDialog() {
    // The flag is set only when the grid has not begun, and exchange() returns its old value, so
    // the introduction opens once until reset() clears the flag.
    if (!_grid.isBegun() && !std::exchange(_isIntroduced, true))
        activities::openPopup("five_three_challenge_introduction", true);
}

void FiveThreeChallenge::showChestInfoDialog(const Value& data) {
    activities::openPopup("five_three_challenge_chest_info", true, data);
}

void FiveThreeChallenge::showFiveThreeFinalPrizeDialog(const Value& data) {
    activities::openPopup("five_three_challenge_completed", true, data);
}

// ---- The missions ----

std::string FiveThreeChallenge::getMissionTitle(int cell) const {
    // The line number comes first in these texts. In a title the target is therefore argument 2
    // and the bet 3, while in a description the bet is 2.
    return missionLines("FIVE_THREE_CHALLENGE.mission_title_" + getFiveThreeChallengeConfig(cell)["kind"].asText(),
                        {FONTS::formatByCount4(_grid.getTarget(cell), 6), COIN_PARSER(_grid.getSFTMission10MinBet())});
}

std::string FiveThreeChallenge::getMissionDescription(int cell) const {
    return missionLines("FIVE_THREE_CHALLENGE.mission_desc_" + getFiveThreeChallengeConfig(cell)["kind"].asText(),
                        {COIN_PARSER(_grid.getSFTMission10MinBet())});
}

int FiveThreeChallenge::getUnlockLevel(int cell) const {
    const LobbyControl& lobby = LobbyControl::getInstance();
    const std::map<int, int> plainLevels = {{3, 20}, {8, 9}, {9, 12}, {11, 10}, {12, 7}, {13, 9}, {15, 9}};
    const std::map<int, int> summerLevels = {{3, lobby.getAtwLevel()},       {6, lobby.getMissionPassLevel()},
                                             {7, lobby.getStampLevel()},     {8, lobby.getLoungeLevel()},
                                             {9, lobby.getBCNeedLevel()},    {10, lobby.getStampLevel()},
                                             {12, lobby.getDashboardLevel()}};
    const std::map<int, int>& levels = _variant.isSummer ? summerLevels : plainLevels;
    const int gameLevel = static_cast<int>(getFiveThreeChallengeConfig(cell)["level"].asInt());
    // The stricter level wins. Plain cell 3 needs 20 when its config says 12, but 25 when it says
    // 25. A cell without an entry in the table goes by its config alone.
    return std::max(levels.contains(cell) ? levels.at(cell) : 0, gameLevel);
}

bool FiveThreeChallenge::isMissionOpen(int cell) const {
    // A mission is open when it is not collected yet, its cell is unlocked and the player has the
    // level for it.
    return !_grid.getIsFiveThreeFiveTimesThreeCollectedByIndex(cell) && _grid.isUnlocked(cell) &&
           User::getInstance().getLevel() >= getUnlockLevel(cell);
}

/// Where the game of a cell is missing, its mission is one for the slots.
void FiveThreeChallenge::goToMission(int cell) const {
    Value from = Value::map({{"from", _variant.from}});
    Value fromChallenge = Value::map({{"from", "five_three_challenge"}});
    DashboardNewController& dashboard = DashboardNewController::getInstance();
    AmazingStampController& album = AmazingStampController::getInstance();
    BuildYourDreamController& dream = BuildYourDreamController::getInstance();
    // Cell 8 of the plain variant has kind 9 and leads to the dream dialog, or to a slot when that
    // cannot be played. Kind 10 has no case of its own and is handled by the default.
    switch (_variant.goKinds.at(cell - 1)) {
        case 1:
            return DailyShareController::getInstance().showDailyShareDialog(
                fromChallenge.set("delay", 0).set("deal_pop", true));
        case 2:
            return dailyBonus().showBonusDialog();
        case 3:
            return goToFirstSlot();
        case 4:
            return dashboard.showRazododUzederezu(_variant.isSummer ? from : from.set("msg", "task_4"));
        case 5:
            if (!MissionPassNewController::getInstance().isLevelAvailable()) return goToFirstSlot();
            return dashboard.showMissionPass(from);
        case 6:
            return dashboard.showDashboardDialog(from.set("show_daily_mission", true));
        case 7:
            return album.canPlay() ? album.showStampsDialog(fromChallenge) : goToFirstSlot();
        case 8:
            return atwOpeners().showAtwDialog(from);
        case 9:
            return dream.canPlay() ? dream.showBydDialog(from.set("guru", dream.getGuruUnlock())) : goToFirstSlot();
        default:
            return challengeHub().enterWithCheck(challengeHub().getOpenBTag());
    }
}

void FiveThreeChallenge::goToFirstSlot() const {
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    // Theme ids below 1 are raised to 1, so the jump has a target even when the lobby gives 0 for
    // its first place.
    const int first = std::max(lobby.getThemeId(1), 1);
    lobby.jumpToTargetTheme(first);
    // The plain variant stops at the jump, while the summer one also clicks the theme.
    if (_variant.isSummer) lobby.clickLobbyTheme(first);
}

}
