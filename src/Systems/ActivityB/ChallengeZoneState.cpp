/*
 * Joins what the hub knows, the current season and the open game's tag, with the configuration and
 * with marks stored through libMM, and answers the zone's screens and its lobby entrance from
 * them. The entrance hears its state by event, while the screens ask for orders, art and guide
 * steps directly. Art and orders are looked up for the season first and then under a default
 * entry. recordEnterGame reports nothing until configLobbyButton has given the entrance's place.
 */
#include "src/Systems/ActivityB/ChallengeZoneState.h"

#include "engine/storage/Files.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Common/libMM.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ZorlexVault/ZorlexVaultControl.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeDownloads.h"
#include "src/Systems/ActivityB/ChallengeSeasons.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

// The tag of the open game is part of the key, so each game has its own mark. The callers ask
// canShow3Pick1Guide first, since without an open game the key would name none.
std::string pickGuideKey() { return "3pick1_guide_" + challengeHub().getOpenBTag(); }
std::string seasonRedKey(std::string_view type) { return "b_new_season_red_" + std::string(type); }

// The result is empty when the season has no art of its own, so both callers fall back to the
// game's "default" entry.
const Value& artOfSeason(std::string_view bTag) {
    return challengeConfig().bZone[bTag][challengeHub().getSeasonSuffixByBTag(bTag)];
}

}

void ChallengeZoneState::configLobbyButton(int index) {
    _footerIndex = index;
    showLobbyButton();
}

bool ChallengeZoneState::isUnlocked() const {
    return User::getInstance().getLevel() >= kUnlockLevel && !UserGuideControl::getInstance().isNewUser();
}

void ChallengeZoneState::showLobbyButton() {
    EventCenter& events = EventCenter::getInstance();
    // A locked entrance gets the lock event alone: no download state is pushed and nothing is
    // fetched.
    if (!isUnlocked()) return events.pushEvent(EVENTNAMES::ACTIVITY_B::UPDATE_LOCK);
    const std::string tag = challengeHub().getOpenBTag();
    const bool isPresent = challengeHub().hasDownloaded(tag);
    Value state = Value::map({{"is_finish", isPresent}});
    if (!tag.empty()) state.set("name", tag);
    events.pushEvent(EVENTNAMES::ACTIVITY_B::DOWNLOAD_FINISH, state);
    // The fetch comes after the event, so the entrance has already been told is_finish = false
    // when it starts.
    if (!isPresent) challengeHub().packages().downloadResource(tag);
}

void ChallengeZoneState::recordEnterGame(std::string_view bTag) const {
    if (_footerIndex == -1) return;
    send_codeInfo(Splunk_Type::RECORD,
                  Value::map({{"pid", PID::lobby_main}, {"bid", BID::lobby_F(_footerIndex)}, {"nid", bTag}}));
}

void ChallengeZoneState::showBZoneDialog(const Value& data, Once<> callback) {
    if (!challengeHub().canPlayBZone()) return callback();
    ZorlexVaultControl::getInstance().sendZorlexVault();
    popups().popupDialogDirectly("b_zone", data, std::move(callback));
}

void ChallengeZoneState::showBInfoDialog(const Value& data, Once<> callback) {
    if (!challengeHub().canPlayBZone()) return callback();
    popups().popupDialogDirectly("b_zone_info", data, std::move(callback));
}

std::vector<std::string> ChallengeZoneState::getBZoneOrderList() const {
    auto& orders = challengeConfig().bZoneOrder;
    const int season = challengeHub().getCurrentSeason();
    // A list under the season's own number wins. Otherwise season 185 still takes "default" and
    // 186 is the first to take "default_186".
    if (const auto own = orders.find(std::to_string(season)); own != orders.end()) return own->second;
    return orders[season > 185 ? "default_186" : "default"];
}

std::vector<std::string> ChallengeZoneState::getBZoneInfoOrderList() const {
    const int season = challengeHub().getCurrentSeason();
    if (season == 0) return challengeConfig().bZoneInfoOrder["default"];
    return ChallengeSeasons(challengeConfig(), season).gamesNewestFirst();
}

const Value& ChallengeZoneState::getBZoneConfig(std::string_view bTag) const {
    const Value& art = artOfSeason(bTag);
    return art ? art : challengeConfig().bZone[bTag]["default"];
}

std::string ChallengeZoneState::getBZoneConfigByKey(std::string_view bTag, std::string_view key) const {
    // The fallback works key by key: a season path that is unset, or whose file isn't found, gives
    // way to the default one, which is returned without a look at the disk.
    const std::string path = artOfSeason(bTag)[key].asText();
    if (!path.empty() && app().files().exists(path)) return path;
    return challengeConfig().bZone[bTag]["default"][key].asText();
}

void ChallengeZoneState::setBZoneGuideIndex(int stepsDone, bool not_send) {
    // The number counts finished steps, so storing 2 makes getBZoneGuideIndex return 3. With
    // not_send the server isn't told.
    _guideStepsDone = stepsDone;
    if (!not_send) potp().send("b_activity_set_guide", Value::map({{"index", stepsDone}}));
}

bool ChallengeZoneState::canShow3Pick1Guide() const { return !challengeHub().getOpenBTag().empty(); }

bool ChallengeZoneState::haveShow3Pick1Guide() const {
    return canShow3Pick1Guide() && libMM::getIntegerForKey(pickGuideKey()) == 1;
}

void ChallengeZoneState::setShow3Pick1Guide() {
    if (canShow3Pick1Guide()) libMM::setIntegerForKey(pickGuideKey(), 1);
}

bool ChallengeZoneState::canPlayGuideTips(std::string_view bTag) const {
    const auto lastSeen = static_cast<double>(libMM::getIntegerForKey("BActivityCommonTs"));
    // Any stamp other than the stored one makes the tips due, be it later or earlier.
    return challengeHub().canPlay(bTag) && lastSeen != challengeHub().getBCommonTs();
}

bool ChallengeZoneState::getNewSeasonRed(std::string_view type) const {
    // The mark holds the season last seen: with 204 stored, the red mark shows in season 205 until
    // 205 is written.
    return libMM::getIntegerForKey(seasonRedKey(type)) < challengeHub().getCurrentSeason();
}

void ChallengeZoneState::markNewSeasonRed(std::string_view type) {
    // Season 0 isn't stored. Written over 205, it would turn that season's mark red again.
    if (const int season = challengeHub().getCurrentSeason()) libMM::setIntegerForKey(seasonRedKey(type), season);
}

}
