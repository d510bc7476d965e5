/*
 * Shows a notice about the inbox until a device setting under kName says that the player has been
 * there. Both routes end in checkShowNewInbox: the lobby's enter handler, which login queues, and
 * the opening of the inbox itself.
 */
#include "src/Systems/ActComps/Operation/NewInboxNotice.h"

#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/Gift/Inbox.h"

namespace ravo::newInbox {

namespace {

constexpr std::string_view kName = "new_inbox_jumpup";  // of the activity, its setting and its lobby entry

void visitInbox() {
    // Set before the inbox opens: its opened handler calls checkShowNewInbox, which would
    // otherwise show the notice again.
    libMM::setIntegerForKey(kName, 1);
    inbox().show();
}

void fillNotice(PlainPage& page) {
    page.headline = {"INBOX.notice_headline"};
    page.text = {"INBOX.notice"};
    // Inside the inbox there is nowhere to go, so the button is left out.
    if (!page.data.has("isAlreadyInRWC"))
        page.buttons = {plain::button("btn_go", {"COMMON_BUTTON.go_now"}, visitInbox).closing()};
}

}

void load() {
    addPlainPopups({"new_inbox_jumpup_popup", "new_inbox_jumpup_levelup"}, {.fill = fillNotice});
    LobbyThemeControl::getInstance().addEnterHandler(kName, checkShowNewInbox, EnterOrder::Hints);
    inbox().addSource({.opened = [] { checkShowNewInbox(Value::map({{"isAlreadyInRWC", true}})); }});
}

void onLoginCheckNewInboxJumpup() {
    if (activities::canPlay(kName)) activities::addEnterHandleData(kName);
}

void checkShowNewInbox(const Value& data, Once<> callback) {
    // The callback has to run here too, or the lobby's queue would wait for a notice that isn't
    // coming.
    if (libMM::getIntegerForKey(kName) != 0 || !activities::canPlay(kName)) return callback();
    if (data.has("isAlreadyInRWC")) libMM::setIntegerForKey(kName, 1);
    activities::openPopup("new_inbox_jumpup_popup", true, data, std::move(callback));
}

}
