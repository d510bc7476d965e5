/*
 * Asks the player to get a newer app and opens the store. The text comes from the slot that needs
 * the update, from the server's table or from the built-in words, in that order. Once loaded, the
 * dialog makes itself known to the update check, which others can ask for it.
 */
#include "src/Hosts/Login/View/UpdateDialog.h"

#include "engine/platform/Device.h"
#include "src/Common/Config.h"
#include "src/Hosts/Login/LoginControl.h"

namespace ravo {

namespace {

void openStore() { app().device().openLink(Config::getInstance().text("store_link")); }

/// The server's own words, if it sent any.
LanguageText reason(const Value& data) {
    if (!data["themeName"].text().empty()) return {"COMMON_POP.content_update_theme", {data["themeName"]}};
    const Value& table = LoginControl::getInstance().updateCheck().updateTable();
    const std::string title = table["title"].asText(), content = table["content"].asText();
    if (title.empty() && content.empty()) return {"COMMON_POP.content_update"};
    // The blank line stands only between two texts that are both there; a title or a content alone
    // is shown without it.
    return {.string_base = title + (title.empty() || content.empty() ? "" : "\n\n") + content};
}

}

// The base class is built before `_forced`, so its options have to read `isForce` from the data
// themselves.
UpdateDialog::UpdateDialog(const Value& data)
    : CommonPopDialog(Frame::Small, {.title = {"COMMON_POP.title_update"},
                                     .content = reason(data),
                                     .btnLabel = {"COMMON_BUTTON.update"},
                                     .btnFunc = openStore,
                                     .noClose = static_cast<bool>(data["isForce"])}),
      _forced(static_cast<bool>(data["isForce"])) {}

void UpdateDialog::loadControls() {
    CommonPopDialog::loadControls();
    LoginControl::getInstance().updateCheck().setUpdateGameDialog(this);
    // A forced dialog's button gets a handler that only opens the store and doesn't close
    // anything.
    if (_forced && root()) addTouchEvent(root()->item("btn"), openStore);
}

}
