/*
 * Makes a challenge game's controller on demand, hands it the replies that were kept until it
 * could run, and starts it. The three ways to start all end in start(), which resets the outdated
 * controller, adopts the new one, replays the backups and only then calls onActivityStart(). The
 * set of loaded tags keeps repeated calls from the lobby from starting a game twice.
 */
#include "src/Systems/ActivityB/ChallengeGames.h"

#include "src/Common/Reports.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/ActivityB/ActivityBConfig.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/BActivityCtl.h"
#include "src/Systems/ActivityB/ChallengeDownloads.h"

namespace ravo {

namespace {
// Backups are replayed in this order, whatever order they came in; one saved under a command that
// is not listed here is not replayed.
constexpr std::string_view kReplayOrder[] = {"login", "collect_store", "batch_spin", "collect_gift_coin", "keepalive"};
}

ChallengeGames::~ChallengeGames() = default;

void ChallengeGames::reset() {
    if (_adopted) _adopted->reset();
    _adopted = nullptr;
    _loaded.clear();
    _backups = {};
}

void ChallengeGames::add(std::string ctl, Maker make) { _makers[std::move(ctl)] = std::move(make); }

BActivityCtl* ChallengeGames::find(std::string_view bTag) const {
    const BTagConfig* game = challengeConfig().find(bTag);
    const auto found = game ? _controllers.find(game->ctl) : _controllers.end();
    return found == _controllers.end() ? nullptr : found->second.get();
}

BActivityCtl* ChallengeGames::make(std::string_view bTag) {
    const BTagConfig* game = challengeConfig().find(bTag);
    // The check with contains() matters: operator[] alone would insert an empty maker for an
    // unknown ctl, and calling that throws.
    if (game && !find(bTag) && _makers.contains(game->ctl)) _controllers[game->ctl] = _makers[game->ctl]();
    return find(bTag);
}

void ChallengeGames::onResourceDownloaded(std::string_view bTag) {
    // The order of the two checks counts: a game that isn't open returns before emplace(), so it
    // gets no mark and can still start once it opens.
    if (!challengeHub().isOpen(bTag) || !_loaded.emplace(bTag).second) return;
    start(Start::Downloaded);
    sidebar().updateActivityB();
}

void ChallengeGames::restartForNewSeason() {
    challengeHub().packages().setDownloadingFlag(challengeHub().getOpenBTag(), true);
    start(Start::NewSeason);
}

bool ChallengeGames::startChosen() { return start(Start::Chosen); }

bool ChallengeGames::start(Start why) {
    const std::string tag = challengeHub().getOpenBTag();
    BActivityCtl* controller = make(tag);
    if (!controller) return false;
    _loaded.insert(tag);
    // A new season resets the game's own controller, adopted or not; the other starts reset
    // whichever was adopted before, and after drop() there is none.
    if (BActivityCtl* outdated = why == Start::NewSeason ? controller : _adopted) outdated->reset();
    _adopted = controller;
    // Needs _adopted to be set already, since the replay goes through it.
    replayBackups(tag, why);
    controller->onActivityStart();
    return true;
}

void ChallengeGames::drop(std::string_view bTag) {
    _adopted = nullptr;
    markUnloaded(bTag);
}

void ChallengeGames::saveBackupMessage(std::string_view bTag, std::string_view cmd, const Value& message) {
    _backups.edit(bTag).set(cmd, message);
}

void ChallengeGames::patchBackupMessages(std::string_view bTag, std::string_view field, const Value& value) {
    for (const auto& [cmd, message] : _backups[bTag].fields()) _backups.edit(bTag).edit(cmd).set(field, value);
}

void ChallengeGames::replayBackups(const std::string& bTag, Start why) {
    const Value backups = take(_backups, bTag);
    const std::string note = "B_ctl_loadBackupMessage_" + std::to_string(static_cast<int>(why));
    for (const std::string_view cmd : kReplayOrder) {
        if (!backups.has(cmd)) continue;
        send_codeInfo(Splunk_Type::RECORD, Value::map({{"cmd_type", cmd}, {"msg", note}, {"pid", bTag}}));
        _adopted->recvMessage(cmd, backups[cmd]);
    }
}

}
