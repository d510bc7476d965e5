/*
 * Holds the server's list of slots and decides what happens when the player picks one.
 * setThemeInfo replaces the list, and most questions about a slot go through find(), which treats
 * the rooms of a game as one. A tap passes the checks in clickLobbyTheme and ends at the door that
 * another module has set. Changes to the list do not touch the view: they mark the cards for the
 * next screen refresh.
 */
#include "src/Controllers/Lobby/LobbyThemeControl.h"

#include "engine/base/Log.h"
#include "engine/storage/Settings.h"
#include "src/Common/GameScene.h"
#include "src/Common/LoginHook.h"
#include "src/Common/Rooms.h"
#include "src/Common/Tables.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/View/LobbyView.h"
#include "src/Controllers/ScreenRefresh.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/Themes.h"
#include "src/Model/User.h"
#include "src/UI/CommonPopController.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

// One key for the whole device: unlike visitKey, it does not depend on the player.
constexpr const char* kEnterAction = "enter_theme_action";

// The normal room's id is used, so a visit to one room counts for the others. For player 77 and a
// slot whose normal room is 12 the key is "theme_visited_77_12".
std::string visitKey(int themeId) {
    return fmt::format("theme_visited_{}_{}", User::getInstance().user_id, getNormalThemeId(themeId));
}

// A row without a name means that this install has no data for the slot.
bool isKnownSlot(int themeId) { return !themeRow(themeId).name.empty(); }

void tell(std::string key, Value detail) {
    CommonPopController::getInstance().showNote({std::move(key), {std::move(detail)}});
}

}

LobbyThemeControl::LobbyThemeControl() = default;
LobbyThemeControl::~LobbyThemeControl() = default;

// ---- Entering the lobby ----

void LobbyThemeControl::handleEnterLobby() { _entry.run(); }

// ---- The list ----

void LobbyThemeControl::setThemeInfo(const Value& theme_info) {
    // A reply without a list leaves the old one standing; an empty list clears it.
    if (!theme_info.isList()) return;
    _themes.clear();
    for (const Value& row : theme_info.items()) {
        const int id = smallNumber(row["theme_id"]);
        // Slots unknown to this install get no card. Of several rooms of one game only the first
        // row is kept, which lets find() have at most one match.
        if (isKnownSlot(id) && !find(id))
            _themes.push_back({id, smallNumber(row["level"], 1, 1), smallNumber(row["attribute"]), row["features"]});
    }
    updateThemeData();
}

// Compares normal rooms, not ids, so the entry found may carry another theme_id than the one asked
// for. The pointer goes into _themes and is dead after setThemeInfo or reset.
const LobbyTheme* LobbyThemeControl::find(int themeId) const {
    const auto isRoom = [room = getNormalThemeId(themeId)](const LobbyTheme& each) {
        return getNormalThemeId(each.theme_id) == room;
    };
    const auto found = std::ranges::find_if(_themes, isRoom);
    return found == _themes.end() ? nullptr : &*found;
}

std::vector<int> LobbyThemeControl::getThemeIds() const {
    std::vector<int> ids;
    for (const LobbyTheme& each : _themes) ids.push_back(each.theme_id);
    return ids;
}

int LobbyThemeControl::getThemeId(size_t position) const {
    // Positions count from 1, so 0 must be refused before the subtraction, which would wrap round
    // in an unsigned type.
    return position >= 1 && position <= _themes.size() ? _themes[position - 1].theme_id : 0;
}

void LobbyThemeControl::updateThemeData() { screenRefresh().mark(ScreenPart::Cards); }

void LobbyThemeControl::updateThemeUnlockData(const Value& unlock) {
    for (const Value& id : unlock.items())
        for (LobbyTheme& each : _themes)
            if (each.theme_id == id.asInt()) each.level = std::min(each.level, User::getInstance().level);
    updateThemeData();
}

void LobbyThemeControl::checkDownNextThemeResByLevel(const Value& levels) {
    const int64_t reached = table::last(levels)["level"].asInt();
    const LobbyTheme* next = nullptr;
    // Finds the lowest level above the one reached; among equals the first card wins. After level
    // 12, with slots at 10, 20, 15 and 15, it is the first 15. If nothing is left to open, nothing
    // is fetched.
    for (const LobbyTheme& each : _themes)
        if (each.level > reached && (!next || each.level < next->level)) next = &each;
    if (!next) return;
    const Package package{DOWNLOAD_TYPE::THEMELOADING, themeRow(next->theme_id).resourceId};
    if (downloads().needDownload(package)) downloads().preloadRes({.package = package});
}

void LobbyThemeControl::downloadFirstPageThemeIconRes() {
    constexpr size_t kFirstPage = 8;
    // Bounded by the list too, which may hold fewer than eight slots.
    for (size_t i = 0; i < std::min(_themes.size(), kFirstPage); ++i) {
        const Package icon{DOWNLOAD_TYPE::THEME_ICON_SPINE, themeRow(_themes[i].theme_id).resourceId};
        if (downloads().isResExist(icon) && downloads().needDownload(icon)) downloads().preloadRes({.package = icon});
    }
}

// ---- One slot ----

int LobbyThemeControl::getNeedLevel(int themeId) const {
    // The server's level goes before the one in the local table, which serves for slots that are
    // not listed.
    const LobbyTheme* theme = find(themeId);
    return theme ? theme->level : themeRow(themeId).level;
}

bool LobbyThemeControl::isThemeOpen(int themeId) const { return User::getInstance().level >= getNeedLevel(themeId); }
bool LobbyThemeControl::canPlayByID(int themeId) const { return find(themeId) && isThemeOpen(themeId); }
bool LobbyThemeControl::isNeedAppUpdate(int themeId) const {
    // The order matters: an unknown slot needs the update whatever loginHook() says, and that is
    // asked only for slots marked newApp.
    return !isKnownSlot(themeId) || (themeRow(themeId).newApp && loginHook().needUpdate(true));
}
bool LobbyThemeControl::isHighLimitTheme(int themeId) const { return themeRow(themeId).highLimit; }

bool LobbyThemeControl::getFirstEnterThemeTag(int themeId) const { return app().settings().flag(visitKey(themeId)); }
void LobbyThemeControl::setFirstEnterThemeTag(int themeId) { app().settings().setFlag(visitKey(themeId), true); }

bool LobbyThemeControl::checkHasFeatureThemeID(std::string_view featureClass, int themeId) const {
    // A slot that is not on the list has no features here, whatever the local table holds.
    const LobbyTheme* theme = find(themeId);
    if (!theme) return false;
    const auto features = theme->features.items();
    return std::find(features.begin(), features.end(), Value(featureClass)) != features.end();
}

bool LobbyThemeControl::getIsGameMasterThemeId(int themeId) const {
    return checkHasFeatureThemeID(FEATURE_CLASS::GAME_MASTER, themeId);
}

bool LobbyThemeControl::isADSendFeatureTheme(int themeId) const {
    return checkHasFeatureThemeID(FEATURE_CLASS::AD_SEND, themeId);
}

// ---- Into a slot ----

void LobbyThemeControl::showUpdateForSlot(int themeId) const {
    popups().popupDialogDirectly("update", Value::map({{"themeName", themeRow(themeId).name}, {"isForce", false}}));
}

// The checks run from the player's level to the running slot, and the first that applies ends the
// tap with its own answer. Callers of enterTheme skip them all.
void LobbyThemeControl::clickLobbyTheme(int themeId, std::string_view from) {
    if (!isThemeOpen(themeId)) return tell("LOBBY.slot_locked", getNeedLevel(themeId));
    if (isNeedAppUpdate(themeId)) return showUpdateForSlot(themeId);
    // any_of stops at the first gate that answers true, so the player gets one explanation even if
    // several would keep the slot closed.
    if (std::ranges::any_of(_gates, [themeId](const Gate& isClosed) { return isClosed(themeId); })) return;
    // Rooms of one game count as the same slot: picking another room of the game being played only
    // sends the event.
    if (inTheme() && getNormalThemeId(currentThemeId) == getNormalThemeId(themeId))
        return EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::CLICK_SAME_THEME);
    enterTheme(themeId, from);
}

void LobbyThemeControl::enterTheme(int themeId, std::string_view source) {
    // A door that has not been set is treated like one that refuses: the player reads that the
    // slot opens soon.
    if (!_door || !_door(themeId, source)) tell("LOBBY.slot_soon", themeRow(themeId).name);
}

void LobbyThemeControl::recordEnterThemeAction(std::string_view action) {
    app().settings().setText(kEnterAction, action);
}

std::string LobbyThemeControl::getCurrentEnterThemeAction() const { return app().settings().text(kEnterAction); }

// ---- The view ----

void LobbyThemeControl::refreshCardParts() const {
    if (LobbyView* view = lobbyView()) view->refreshCardParts();
}

void LobbyThemeControl::drawCardParts(Node& card, int themeId, bool isOpen) const {
    for (const CardPart& draw : _cardParts) draw(card, themeId, isOpen);
}

void LobbyThemeControl::refreshLobbyThemeView() {
    // The tags are not told apart: a single one has all cards marked, and with none the call does
    // nothing. They are then cleared, so that one change does not cause a second rebuild.
    if (!_refresh.empty()) updateThemeData();
    _refresh.clear();
}

void LobbyThemeControl::refreshActivityView() { updateThemeData(); }

void LobbyThemeControl::setHotTodayData(const Value& record) {
    if (!record.has("is_login")) refreshActivityView();  // after a login the lobby is still to be built
}

bool LobbyThemeControl::isLobbyMoved() const {
    const LobbyView* view = lobbyView();
    return view && view->moving();
}

void LobbyThemeControl::jumpToTargetTheme(int themeId) {
    if (LobbyView* view = lobbyView()) view->scrollTo(themeId);
}

// Drops what belongs to the player. The door, the gates, the card parts and the activity row stay,
// because features set them on loading, not at login. The cards are marked last, when the list is
// already empty.
void LobbyThemeControl::reset() {
    _entry.reset();
    _themes.clear();
    _refresh.clear();
    currentThemeId = -1;
    HeaderFooterControl::getInstance().reset();
    updateThemeData();
}

}
