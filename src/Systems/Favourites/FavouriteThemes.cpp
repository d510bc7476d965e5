/*
 * Keeps the favourite slots and hangs their views into the game: a heart in the slot's header, a
 * mark on lobby cards and the dialog behind the heart. The login fills the list. A change goes
 * into the list and a queue at once, and a separate call sends the queue, so both calls are needed
 * for the server to learn of it.
 */
#include "src/Systems/Favourites/FavouriteThemes.h"

#include "engine/scene/Action.h"
#include "src/Common/Rooms.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"
#include "src/Hosts/Theme/View/SlotHeader.h"
#include "src/Network/Requests.h"
#include "src/Systems/Favourites/ActivityThemeFavoriteDialog.h"
#include "src/UI/PopupController.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

// Brings the id to its normal form, so any variant of a favourite slot counts as one.
bool FavouriteThemes::contains(int themeId) const { return std::ranges::count(_themes, getNormalThemeId(themeId)) > 0; }

void FavouriteThemes::onLogin(const Value& reply) {
    _themes.clear();
    // The server's list replaces everything, so changes noted before this login must not be sent
    // on top of it.
    _pending = Value::list();
    for (const Value& id : reply["favourite_themes"].items())
        _themes.push_back(getNormalThemeId(static_cast<int>(id.asInt())));
}

// Expects a normal id, as it compares without converting. Erasing first keeps the list free of
// duplicates and moves a slot that is added again to the front.
void FavouriteThemes::refreshSelectedThemeData(int tid, bool add) {
    std::erase(_themes, tid);
    if (add) _themes.insert(_themes.begin(), tid);
    _pending.push(Value::map({{"tid", tid}, {"act", add ? "add" : "remove"}}));
}

void FavouriteThemes::sendSelectFavouriteTheme() {
    // Empties the queue as it is read, so the next call sends only newer changes.
    const Value changes = std::exchange(_pending, Value::list());
    sendRequest("select_favourite_theme", Value::map({{"cmd_list", changes}}), {.resend = true});
}

void addFavouriteButton(Node& header, Vec2 position) {
    Node* heart = libUI::createCreatorNode(header, "slot/ui/favorite_button", 0, position);
    if (!heart) return;
    heart->setNoStep(true);
    // The slot's notices hang in its place.
    const auto makeRoom = [heart] { heart->setVisible(HeaderFooterControl::getInstance().isTipTurnFree()); };
    // Looks every 0.1 seconds whether the place is free. The action runs on the heart itself, the
    // node its callback uses.
    heart->run(action::forever(action::sequence(action::call(makeRoom), action::wait(0.1f))));
    addTouchEvent(heart->item("btn_heart"), [] {
        // The slot is read at the tap, not when the button is made.
        popups().popupDialogDirectly("theme_favorite", Value::map({{"themeid", sidebar().getThemeId()}}));
    });
}

/// A heart on a favourite's lobby card.
static void showFavouriteMark(Node& card, int themeId, bool /*isOpen*/) {
    // The old mark goes first, so drawing a card again adds no second one, and a slot that was
    // taken out loses its mark.
    libUI::removeNode(card.childByName("favorite"));
    if (!FavouriteThemes::getInstance().contains(themeId)) return;
    Node* mark = libUI::createNode(card, {.position = {92, 136}, .z = 1});
    mark->setName("favorite");
    addPlainPicture(*mark, "heart", 56);
}

void loadFavourites() {
    systems().addRoutes({{"login", reply(&FavouriteThemes::onLogin)}});
    LobbyThemeControl::getInstance().addCardPart(showFavouriteMark);
    addSlotHeaderButton(addFavouriteButton);
    popups().mergePopupConfig({{"theme_favorite", {popup<ActivityThemeFavoriteDialog>, {}}}});
}

}
