/*
 * Keeps the entries that features add and works out from them the row at the foot of the lobby and
 * the bubble of the collections' button. Both are computed anew at each call from listed(), which
 * joins the server's order with the entries' own conditions, so nothing has to be kept in step.
 * Drawing is left to the view: a refresh here only marks a part of the screen.
 */
#include "src/Controllers/Lobby/LobbyFooterControl.h"

#include "src/Common/PageIds.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Controllers/Lobby/View/ASetFooterNode.h"
#include "src/Controllers/Lobby/View/LobbyView.h"
#include "src/Controllers/ScreenRefresh.h"
#include "src/Model/User.h"
#include "src/UI/CommonPopController.h"

#include <algorithm>

namespace ravo {

static const std::vector<int> kDefault{1, 2, 3, 4, 5, 6, 9};

/// The entries whose lock tip counts as a page in the records, by key.
static constexpr std::pair<std::string_view, std::string_view> kLockTipPages[] = {{"atw", PID::atw_lock_tip}};

// Records the tap only for keys in kLockTipPages, and not for an entry without a place in the row,
// as the button's id is made from that place.
static void recordLockedTap(const FooterEntry& entry, int place) {
    if (place == -1) return;
    for (const auto& [key, page] : kLockTipPages)
        if (key == entry.key)
            send_codeInfo(Splunk_Type::RECORD,
                          Value::map({{"pid", PID::lobby_main}, {"bid", BID::lobby_F(place)}, {"nid", page}}));
}

// Ids must be unique, since lookups take the first match. Adding may move the vector's storage, so
// pointers from listed(), shown() or shownInASet() must not be kept across a call.
void LobbyFooterControl::addEntry(FooterEntry entry) {
    const auto owner = std::ranges::find(_entries, entry.id, &FooterEntry::id);
    if (owner != _entries.end())
        return log::error("the lobby's footer entry {} of \"{}\" belongs to \"{}\"", entry.id, entry.key, owner->key);
    _entries.push_back(std::move(entry));
}

std::vector<const FooterEntry*> LobbyFooterControl::listed() const {
    std::vector<const FooterEntry*> shown;
    // The list sets the order. An id that no feature has added is passed over.
    for (const int id : _list ? _list() : kDefault)
        if (const auto entry = std::ranges::find(_entries, id, &FooterEntry::id); entry != _entries.end())
            shown.push_back(&*entry);
    // An entry with its own condition needs no place in the list: it is put at the end, in the
    // order of adding.
    for (const FooterEntry& entry : _entries)
        if (entry.shows && std::ranges::find(shown, &entry) == shown.end()) shown.push_back(&entry);
    // The condition also overrules the list: a listed entry whose shows() answers false goes, as
    // does one without an action.
    std::erase_if(shown, [](const FooterEntry* entry) { return !entry->open || (entry->shows && !entry->shows()); });
    return shown;
}

std::vector<const FooterEntry*> LobbyFooterControl::shown() const {
    std::vector<const FooterEntry*> row = listed();
    // The collections' button takes the place of its first entry.
    const auto first = std::ranges::find(row, true, &FooterEntry::inASet);
    // The button must be put in before the members are erased, while the first one still marks the
    // place. With 4 and 5 in the set, the row 1, 4, 5, 9 becomes 1, 120, 9.
    if (first != row.end()) *first = &ASetFooterNode::entry();
    std::erase_if(row, [](const FooterEntry* entry) { return entry->inASet; });
    return row;
}

std::vector<const FooterEntry*> LobbyFooterControl::shownInASet() const {
    std::vector<const FooterEntry*> members = listed();
    std::erase_if(members, [](const FooterEntry* entry) { return !entry->inASet; });
    return members;
}

int LobbyFooterControl::getLobbyIndex(int id) const {
    // An entry in the bubble answers with the place of the button. In the row 1, 120, 9, a member
    // 4 gives 2, and 9 gives 3.
    if (std::ranges::count(shownInASet(), id, &FooterEntry::id) > 0) id = kASetId;
    const auto row = shown();
    const auto entry = std::ranges::find(row, id, &FooterEntry::id);
    return entry == row.end() ? -1 : static_cast<int>(entry - row.begin()) + 1;
}

void LobbyFooterControl::open(int id) const {
    const auto entry = std::ranges::find(_entries, id, &FooterEntry::id);
    if (entry == _entries.end() || !entry->open) return;
    // An entry of level 6 is locked at level 5 and opens at 6.
    if (User::getInstance().level < entry->level) {
        recordLockedTap(*entry, getLobbyIndex(id));
        return CommonPopController::getInstance().showNote({"LOBBY.feature_locked", {entry->level}});
    }
    entry->open();
}

void LobbyFooterControl::refreshFooter() { screenRefresh().mark(ScreenPart::Footer); }
void LobbyFooterControl::refreshFooterIconState() { screenRefresh().mark(ScreenPart::FooterBadges); }

bool LobbyFooterControl::isFooterIconExist(std::string_view key) const { return getEntryNode(key) != nullptr; }

Node* LobbyFooterControl::getEntryNode(std::string_view key) const {
    LobbyView* view = lobbyView();
    return view ? view->footerEntry(key) : nullptr;
}

ASetFooterNode* LobbyFooterControl::getASetNode() const {
    LobbyView* view = lobbyView();
    return view ? view->aSetNode() : nullptr;
}

// The flag is cleared by LobbyControl::initScene, so this stays false until the lobby has been
// built.
bool LobbyFooterControl::isEnteredLobby() const { return !state().isLaunching; }

}
