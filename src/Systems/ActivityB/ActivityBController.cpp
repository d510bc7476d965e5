/*
 * Keeps the state of the one challenge game that is open and hands the rest to the service objects
 * it owns. Server messages arrive through the reply handlers; traversingBtag looks for a game
 * record whose end time still lies ahead, makes that game the open one, and takeGameRecord copies
 * its tokens, rank and boosters into _open. Calls that name a tag compare it with _open.tag first,
 * so a late call for another game leaves this state alone. The season has to be known before
 * packages are looked up, because key suffixes are worked out from it on each call.
 */
#include "src/Systems/ActivityB/ActivityBController.h"

#include "src/Absent/CashClubController.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/Reports.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/ScreenRefresh.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Systems/ActivityB/BActivityCtl.h"
#include "src/Systems/ActivityB/ChallengeAds.h"
#include "src/Systems/ActivityB/ChallengeDash.h"
#include "src/Systems/ActivityB/ChallengeDownloads.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/Systems/ActivityB/ChallengeGames.h"
#include "src/Systems/ActivityB/ChallengeLeague.h"
#include "src/Systems/ActivityB/ChallengeMiniGame.h"
#include "src/Systems/ActivityB/ChallengePopups.h"
#include "src/Systems/ActivityB/ChallengeSeasons.h"
#include "src/Systems/ActivityB/ChallengeZoneState.h"
#include "src/Systems/ActivityB/CookingRebates.h"
#include "src/Systems/ActivityB/LuckyLootStore.h"
#include "src/Systems/ActivityB/PowerBarState.h"
#include "src/UI/PopupController.h"

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {

// Theme id that onLogin enters when the message has has_lucky_88 set to 1.
constexpr int kLucky88Theme = 2003;

// Whole seconds, rounded down, to compare with the end times in the records: a server time of
// 1999999 gives 1999.
double hubClock() { return std::floor(getServerTime() / 1000); }
bool isBeginner() { return UserGuideControl::getInstance().isNewUser(); }
void announce(std::string_view event, Value data = {}) { EventCenter::getInstance().pushEvent(event, std::move(data)); }
// Built anew for each question, so the answer follows the season passed in and nothing has to be
// refreshed when the season changes.
ChallengeSeasons seasonsAt(int zoneSeason) { return {challengeConfig(), zoneSeason}; }

}

// Members are initialised in the order the header declares them, which this list follows; keep the
// two in step when adding a service.
ActivityBController::ActivityBController()
    : _packages(std::make_unique<ChallengeDownloads>()),
      _games(std::make_unique<ChallengeGames>()),
      _zone(std::make_unique<ChallengeZoneState>()),
      _popupProcess(std::make_unique<ChallengePopups>()),
      _dash(std::make_unique<ChallengeDash>()),
      _store(std::make_unique<LuckyLootStore>()),
      _league(std::make_unique<ChallengeLeague>()),
      _powerBar(std::make_unique<PowerBarState>()),
      _rebates(std::make_unique<CookingRebates>()),
      _ads(std::make_unique<ChallengeAds>()),
      _miniGame(std::make_unique<ChallengeMiniGame>()) {}

// Defined here and not in the header, because the unique_ptr members need the complete service
// types to delete them and the header only forward-declares those.
ActivityBController::~ActivityBController() = default;

// Clears the services in place, so references handed out by the accessors stay valid. With _season
// empty again, the next season to arrive counts as the first one known and not as a change.
void ActivityBController::reset() {
    _games->reset();
    _open = {};
    _choice = {};
    _totalPrizes = {};
    _season.reset();
    _miniGame->reset();
    _dash->setRecord({});
    _popupProcess->reset();
    _zone->setEnterFromLobbyFlag(false);  // its page went with the scene
    _store->reset();
    _league->reset();
    _powerBar->reset();
}

// ---- The open game ----

double ActivityBController::getOpenBLeftTime() const { return _open.endTime ? *_open.endTime - hubClock() : -1; }

// Dereferencing endTime is sound here: without an end time the time left is -1, and the season's
// end is returned instead.
double ActivityBController::getBCommonTs() const { return getOpenBLeftTime() > 0 ? *_open.endTime : _seasonEnd; }

// The time check is needed beside isOpen, since a game's tag stays open after its end time has
// passed.
bool ActivityBController::isAvailable(std::string_view bTag) const {
    return isOpen(bTag) && !isBeginner() && getOpenBLeftTime() > 0;
}

bool ActivityBController::canPlay(std::string_view bTag) const { return isAvailable(bTag) && hasDownloaded(bTag); }

bool ActivityBController::hasDownloaded(std::string_view bTag) const { return _packages->hasDownloaded(bTag); }

bool ActivityBController::canPlayBZone() const {
    return !isBeginner() && !downloads().needDownload({DOWNLOAD_TYPE::SYSTEM, "b_zone"});
}

// An empty result means that the game is not open, which a caller can tell apart from an open game
// with 0 tokens.
std::optional<int> ActivityBController::getToken(std::string_view bTag) const {
    if (!isOpen(bTag)) return {};
    return _open.token;
}

void ActivityBController::setToken(std::string_view bTag, int count) {
    if (isOpen(bTag)) _open.token = count;
}

void ActivityBController::updateRound(std::string_view bTag, int round) {
    if (isOpen(bTag)) _open.round = round;
}

void ActivityBController::setRank(std::string_view bTag, int rank) {
    if (isOpen(bTag)) _open.rank = rank;
}

// The running controller's own value comes first; the rank from the last record serves when there
// is no controller or it has no value yet.
std::optional<int> ActivityBController::getSelfRankValue(std::string_view bTag) const {
    if (!isOpen(bTag)) return {};
    const BActivityCtl* game = _games->adopted();
    return game ? game->getSelfRankValue().value_or(_open.rank) : _open.rank;
}

std::optional<int> ActivityBController::getSelfRankLevel() const {
    const BActivityCtl* game = _games->adopted();
    return game ? game->getSelfRankLevel() : std::nullopt;
}

// Pairs the list with the configured keys by position and stops at the shorter of the two. With
// three keys and a list of two, the third booster keeps its old value. The config pointer can be
// used unchecked because an open tag was taken from the config table.
void ActivityBController::setBooster(std::string_view bTag, const Value& list) {
    if (!isOpen(bTag)) return;
    const std::vector<BoosterKey>& keys = getBTagConfig(bTag)->boosterKeys;
    for (size_t i = 0; i < std::min(keys.size(), list.size()); ++i) _open.boosters[keys[i].dataTag] = amount(list[i]);
}

// The value is stored raw: for a timed booster pass the end time in server seconds, not the
// seconds left, because getBoosterDataByTag subtracts the clock.
void ActivityBController::setBoosterDataByTag(std::string_view bTag, std::string_view dataTag, double value) {
    if (isOpen(bTag)) _open.boosters[std::string(dataTag)] = value;
}

// The kind in the config decides how the stored number is read. A timed booster stored as 1000
// gives 60 when the clock is at 940, and goes below zero once it has run out. A count that was
// never stored, or a data tag that the game does not list, gives an empty result.
std::optional<double> ActivityBController::getBoosterDataByTag(std::string_view bTag, std::string_view dataTag) const {
    if (!isOpen(bTag)) return -1;
    const auto stored = _open.boosters.find(dataTag);
    const bool isStored = stored != _open.boosters.end();
    for (const BoosterKey& key : getBTagConfig(bTag)->boosterKeys) {
        if (key.dataTag != dataTag) continue;
        if (key.kind == "num") return isStored ? std::optional(stored->second) : std::nullopt;
        if (key.kind == "time") return isStored ? stored->second - hubClock() : -1;
    }
    return {};
}

void ActivityBController::refreshDashData(std::string_view bTag, const Value& record) {
    if (isOpen(bTag)) _dash->setRecord(record);
}

// Needs no open game: totals are kept by server key, also for records whose time is over.
const Value& ActivityBController::getTotalPrizeByTag(std::string_view bTag) const {
    return _totalPrizes[getBZoneStdKey(bTag)];
}

// ---- The choice ----

std::vector<std::string> ActivityBController::getBAvailableList() const {
    // Each known key is erased and its tag appended, so the result does not keep the server's
    // order. If tags a and b have the keys k1 and k2, the list k2, k1, x becomes x, a, b: unknown
    // keys stay in front and the tags follow in config order. A key listed twice yields one tag.
    std::vector<std::string> list = _choice.list;
    for (const auto& [tag, game] : challengeConfig().bTags)
        if (std::erase(list, game.messageKey) > 0) list.push_back(tag);
    return list;
}

// Fields that are absent leave the stored values as they are. For the status a made choice
// outranks a list of choices, and the list outranks the closed flag; with none of the three the
// status stays.
void ActivityBController::updateBTypeChoose(const Value& record) {
    if (record.has("new")) _newTag = challengeConfig().tagOfMessageKey(record["new"].text());
    if (record.has("guide")) _zone->setBZoneGuideIndex(smallNumber(record["guide"]), true);
    // Taken without a check for an open game, because the token stock can exist before the first
    // choice.
    _open.token = smallNumber(record["token"], _open.token);
    if (record.has("all_choices")) {
        _choice.list.clear();
        for (const Value& key : record["all_choices"].items()) _choice.list.push_back(key.asText());
    }
    if (record.has("choice")) {
        _choice.type = record["choice"].asText();
        _choice.status = B_CHOOSE_STATUS::DONE;
        announce(EVENTNAMES::ACTIVITY_B::RECEIVE_B_SYSTEM_TYPE);
        announce(EVENTNAMES::ACTIVITY_B::HIDE_B_SYSTEM_TYPE);
    } else if (record.has("all_choices")) {
        _choice.status = B_CHOOSE_STATUS::NOT_DONE;
    } else if (record["closed"].asInt() == 1) {
        _choice.status = B_CHOOSE_STATUS::BANNED;
    }
}

// An unknown tag has no server key, so nothing is sent for it.
void ActivityBController::sendSelectBActivity(std::string_view bTag) {
    const std::string key = getBZoneStdKey(bTag);
    if (!key.empty()) potp().send("select_b_activity", Value::map({{"b_name", key}}), true);
}

void ActivityBController::onSelectBActivity(const Value& message) {
    if (const Value& info = message["store_info"]) {
        StoreControl::getInstance().updatePurchaseItems(info);
        systems().updateStoreInfo(info);
    }
    if (const Value& deal = message["endless_deal_status"]) StoreControl::getInstance().updateEndlessDeal(deal);

    // Must be read before traversingBtag, which may replace _open.tag; chooseFromBZone needs the
    // previous game to take it out of the sidebar and to tell a first choice from a switch.
    const std::string lastTag = _open.tag;
    traversingBtag("keepalive", message);
    announce(EVENTNAMES::ACTIVITY_B::RECEIVE_B_SYSTEM_TYPE, message);
    announce(EVENTNAMES::ACTIVITY_B::CHOOSE_B, Value::map({{"hide", true}}));
    chooseFromBZone(lastTag);

    CashClubController& club = CashClubController::getInstance();
    if (club.isSelfInClub()) club.sendCashClubGetCashClubItemInfo();
    _rebates->takeFrom(message);
}

// An empty lastTag covers both the first choice and the way back into the open game, and leads
// straight to the page. With a previous game the new one must be present and started before its
// page opens; if its packages are missing, the download begins and the method ends there.
void ActivityBController::chooseFromBZone(std::string_view lastTag) {
    if (lastTag.empty()) {
        if (hasDownloaded(_open.tag)) _games->onResourceDownloaded(_open.tag);  // the first choice: nothing runs yet
        return showCurrentActivityDialog();
    }
    sidebar().removeFromB(lastTag);
    if (!hasDownloaded(_open.tag)) return _packages->downloadResource(_open.tag);
    if (!_games->startChosen()) return;
    showCurrentActivityDialog();
    announce(EVENTNAMES::ACTIVITY_THEME::B_UPDATE);
    sidebar().updateActivityB(true);
}

void ActivityBController::showCurrentActivityDialog() {
    if (_open.tag.empty()) return;
    showActivityDialog(_open.tag);
    _zone->recordEnterGame(_open.tag);
}

// The callback is handed over after chooseFromBZone, so that it goes to the controller adopted by
// then. If there is none, it is dropped as well.
void ActivityBController::enterWithCheck(std::string_view bTag, Once<> callback) {
    const SharedCallback closed(std::move(callback));
    if (!isOpen(bTag) || !hasDownloaded(bTag)) return _zone->showBZoneDialog();
    chooseFromBZone();
    if (BActivityCtl* game = _games->adopted(); game && closed) game->backUpCallBack(closed);
}

// ---- The open game's controller ----

BActivityCtl* ActivityBController::getBCtl() const { return _games->find(_open.tag); }

// The tag has to be checked here because adopted() takes none: otherwise a caller asking for
// another game would get the open game's controller.
BActivityCtl* ActivityBController::game(std::string_view bTag) const {
    return isOpen(bTag) ? _games->adopted() : nullptr;
}

void ActivityBController::showActivityDialog(std::string_view bTag, const Value& data, Once<> callback) {
    const SharedCallback closed(std::move(callback));
    if (BActivityCtl* open = game(bTag)) open->showActivityDialog(data, closed);
}

// Several dialogs may open in one call, so the one-time callback is wrapped in a shared one that
// can be passed to each of them. Activities that cannot be played are skipped.
void ActivityBController::showBoosterDialog(std::string_view bTag, const Value& data, Once<> callback) {
    const SharedCallback closed(std::move(callback));
    if (!isOpen(bTag)) return;
    for (const std::string& activity : getBTagConfig(bTag)->boosterDialogs)
        if (ActivityCenterControl::getInstance().canPlay(activity))
            popups().popupDialogDirectly(activity + "_popup", data, closed);
}

bool ActivityBController::isInBActivity() const {
    for (const std::string_view tag : {ACTIVITY_B::TOWER, ACTIVITY_B::MOW, ACTIVITY_B::JOURNEY})
        if (const BActivityCtl* game = _games->find(tag); game && game->getUI()) return true;
    return false;
}

void ActivityBController::adjustScreen(int themeId) {
    if (BActivityCtl* game = _games->adopted()) game->adjustScreen(themeId);
}

void ActivityBController::actionOnEnterTheme(int themeId) {
    if (BActivityCtl* game = _games->adopted()) game->actionOnEnterTheme(themeId);
}

void ActivityBController::updateBet(double bet, double /*baseBet*/) {
    // The exchange stores the new bet and yields the old one, so a repeated bet ends here and the
    // controller hears of changes only.
    if (std::exchange(_lastBet, bet) == bet) return;
    if (BActivityCtl* game = _games->adopted()) game->updateBet(bet);
}

// ---- Seasons ----

bool ActivityBController::setCurrentSeason(int season) {
    // The first season learned is not a change: from empty to 270 returns false, from 270 to 271
    // true, and 271 again false. The new value is stored before the event goes out, so that
    // listeners already read the new season.
    const bool hasChanged = _season && *_season != season;
    _season = season;
    if (hasChanged) {
        _changedOnline = true;
        announce(EVENTNAMES::ACTIVITY_B::CHANGE_SEASON);
    }
    return hasChanged;
}

int ActivityBController::getBSeasonByBTag(std::string_view bTag) const {
    return seasonsAt(getCurrentSeason()).seasonOf(bTag);
}

// A tag given by the caller wins. Without one, a special key takes the season's new game, then the
// open game is used, and the key's owner is looked up only when no game is open. A key without an
// owner is reported, and the suffix is still asked for with the empty tag.
std::string ActivityBController::getSeasonSuffixByBTag(std::string_view bTag, std::string_view resource_key) const {
    const ChallengeSeasons seasons = seasonsAt(getCurrentSeason());
    if (bTag.empty() && std::ranges::count(challengeConfig().bSpecialKey, resource_key) > 0) bTag = _newTag;
    if (bTag.empty()) bTag = _open.tag;
    if (bTag.empty() && !resource_key.empty()) {
        bTag = seasons.ownerOf(resource_key);
        if (bTag.empty())
            send_codeInfo(Splunk_Type::RECORD, Value::map({{"msg", "error" + std::string(resource_key)}}));
    }
    return seasons.suffixOf(bTag);
}

std::string ActivityBController::ConvertKeyWithBSeason(std::string_view key) const {
    return seasonsAt(getCurrentSeason()).convertKey(key);
}

bool ActivityBController::isBConnectKey(std::string_view key) const {
    return !seasonsAt(getCurrentSeason()).ownerOf(key).empty();
}

// The empty tag is ruled out first, because ownerOf gives an empty result for a key that no game
// owns and the two would compare equal.
bool ActivityBController::isBConnectKeyByTag(std::string_view bTag, std::string_view key) const {
    return !bTag.empty() && seasonsAt(getCurrentSeason()).ownerOf(key) == bTag;
}

const BTagConfig* ActivityBController::getBTagConfig(std::string_view bTag) const {
    return challengeConfig().find(bTag);
}

std::string ActivityBController::getBZoneStdKey(std::string_view bTag) const {
    const BTagConfig* game = getBTagConfig(bTag);
    return game ? game->messageKey : std::string();
}

// ---- Test groups ----

bool ActivityBController::getBoosterABTest() const { return User::getInstance().isUserABTest(); }

// Splits players into groups 0 to 2 by id, so a player stays in the same group: id 1000 leaves 169
// after the first remainder and 1 after the second.
int ActivityBController::getPackABTest() const { return static_cast<int>(User::getInstance().getUserId() % 277 % 3); }

// ---- Replies ----

void ActivityBController::setPreData(const Value& data, std::string_view cmd) {
    if (const Value& season = data["daily_config"]["challenge_zone"]["season"]; season.isNumber()) {
        // Held until the next onKeepAlive, which clears the flag as it reads it.
        _seasonJustChanged = setCurrentSeason(smallNumber(season));
        if (_seasonJustChanged && !isBeginner()) _popupProcess->queueSeasonEnd();
    }
    if (const Value& choice = data["b_activity_choice"]) updateBTypeChoose(choice);
    // A message without an end time keeps the one already known.
    _seasonEnd = amount(data["daily_config"]["challenge_zone"]["end_time"], _seasonEnd);
    traversingBtag(cmd, data);
}

void ActivityBController::addCheckRankPrizeData(const Value& lastRanking) {
    _popupProcess->addCheckRankPrizeData(lastRanking);
}

// Visits the games in tag order. A record counts as running only when its end time is strictly
// later than now; if two run at once, the later tag ends up open. A finished record does not close
// the open game, but its total prizes are still stored.
void ActivityBController::traversingBtag(std::string_view cmd, const Value& message) {
    for (const auto& [tag, game] : challengeConfig().bTags) {
        const Value& record = message[game.messageKey];
        if (!record.isMap()) continue;
        const double endTime = amount(record["end_time"]);
        if (const Value& prizes = record["total_prize"]) _totalPrizes.set(game.messageKey, prizes);
        if (endTime > hubClock()) {
            _games->saveBackupMessage(tag, cmd, message);
            // The switch has to come before the next two lines, which write to whichever game is
            // open.
            if (!isOpen(tag)) switchOpenGame(tag);
            _open.endTime = endTime;
            takeGameRecord(message);
        }
        _open.round = smallNumber(record["round"]) + 1;
    }
}

// The old game leaves the sidebar and its controller is dropped while _open.tag still names it.
// The caller sets the new end time afterwards.
void ActivityBController::switchOpenGame(const std::string& bTag) {
    if (!_open.tag.empty()) {
        sidebar().removeFromB(_open.tag);
        _games->drop(_open.tag);
    }
    _open.tag = bTag;
    screenRefresh().markAll();  // each game has its own cards, also when the server says nothing new
}

// Requires an open tag, since the config pointer is dereferenced unchecked; both callers see to
// that. Token count, rank and dash record stay as they were when the message lacks them.
void ActivityBController::takeGameRecord(const Value& message) {
    const BTagConfig& game = *getBTagConfig(_open.tag);
    const Value& record = message[game.messageKey];
    if (record.has(game.tokenKey)) _open.token = smallNumber(record[game.tokenKey]);
    if (record.has("rank")) _open.rank = smallNumber(record["rank"], 0, -1);
    // The positional list goes first, so a booster that the record also names in a field of its
    // own ends up with that field's value.
    setBooster(_open.tag, record["boosters"]);
    for (const BoosterKey& key : game.boosterKeys)
        if (record.has(key.dataTag)) _open.boosters[key.dataTag] = amount(record[key.dataTag]);
    if (const Value& dash = message[game.messageKey + "_dash"]) _dash->setRecord(dash);
}

// For replies to a single action: it refreshes the open game only and never switches to another,
// and it leaves the end time alone.
void ActivityBController::takeGameReply(std::string_view cmd, const Value& message) {
    if (_open.tag.empty() || !message[getBZoneStdKey(_open.tag)].isMap()) return;
    _games->saveBackupMessage(_open.tag, cmd, message);
    takeGameRecord(message);
}

void ActivityBController::onCollectStore(const Value& message) {
    takeGameReply("collect_store", message);
    _powerBar->onCollectStore(message);
}

void ActivityBController::onLogin(const Value& message) {
    _league->setCommonRankingInfo(message);
    traversingBtag("login", message);
    _store->setBStoreData(message, true);
    _powerBar->onLogin(message);
    if (message["has_lucky_88"].asInt() == 1) LobbyThemeControl::getInstance().enterTheme(kLucky88Theme, "pick_zorlex");
    // Either flag raises the event, and both together still raise it once.
    if (message["has_smoking_hot"].asInt() == 1 || message["has_premium_smoking_hot"].asInt() == 1)
        EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_B::SMOKING_HOT);
    _rebates->takeFrom(message);
    _packages->deleteUnuseResource();
}

void ActivityBController::onKeepAlive(const Value& message) {
    const std::string lastTag = _open.tag;
    _league->setCommonRankingInfo(message);
    traversingBtag("keepalive", message);
    _store->setBStoreData(message, true);
    // Reading the flag clears it, so one season change is followed up by one keep-alive.
    const bool isNewSeason = std::exchange(_seasonJustChanged, false);
    if (isNewSeason) followSeasonChange();
    // While the choice is still to be made this branch runs on every keep-alive, not only on a
    // season change.
    if (isNewSeason || _choice.status == B_CHOOSE_STATUS::NOT_DONE) {
        LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
        if (!_popupProcess->isRunning()) lobby.setHandleBDialog();
        if (isNewSeason && isInLobby()) lobby.handleEnterLobby();
        // The centre has taken this message's schedule already: only another season or game makes it read differently.
        if (isNewSeason || _open.tag != lastTag || !message.has("daily_config"))
            announce(EVENTNAMES::ACTIVITY_B::RECEIVE_B_SYSTEM_TYPE, message);
    }
    _rebates->takeFrom(message);
}

// A game whose packages belong to another season is reported, but the work goes on. If its
// packages are not present, the download starts and the restart, the theme event and the sidebar
// update are left out here.
void ActivityBController::followSeasonChange() {
    if (getBSeasonByBTag(_open.tag) != getCurrentSeason()) {
        send_codeInfo(Splunk_Type::RECORD, Value::map({{"msg", "B_change_tag_error"},
                                                       {"season", std::to_string(getCurrentSeason())},
                                                       {"open_btag", _open.tag}}));
    }
    if (_open.tag.empty()) return;
    if (!hasDownloaded(_open.tag)) return _packages->downloadResource(_open.tag);
    _games->restartForNewSeason();
    announce(EVENTNAMES::ACTIVITY_THEME::B_UPDATE);
    sidebar().updateActivityB();
}

}
