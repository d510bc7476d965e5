/*
 * Builds the notice for newly opened slots: one theme id is taken from the data, its picture and
 * name fill the layout, and the button jumps to it. The caller owns the node and gets null when
 * there is nothing to show.
 */
#include "src/Controllers/Lobby/View/NewSlotTip.h"

#include "engine/base/Log.h"
#include "src/Common/Music.h"
#include "src/Common/Tables.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Model/Themes.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

namespace ravo {

Own<Node> newSlotTip(const Value& show) {
    const int themeId = static_cast<int>(table::last(show["theme_list_tip"]).asInt());
    const ThemeRow& theme = themeRow(themeId);
    // A theme without a name stops here before the layout is even created.
    Own<Node> tip = theme.name.empty() ? nullptr : libUI::createCreatorNode("lobby/ui/new_slot");
    if (!tip) return nullptr;
    tip->setName("new_slot");
    constexpr float kWidth = 300;
    if (auto* picture = tip->item<Sprite>("root.picture")) picture->setImage(theme.picture());
    ctorUIComponent<LanguageLabel>(tip->item("root.label_title"))
        .setOriginMaxWidth(kWidth)
        .setStringConfig({"LOBBY.slot_new"});
    ctorUIComponent<LanguageLabel>(tip->item("root.label_name"))
        .setOriginMaxWidth(kWidth)
        .setStringConfig({.string_base = theme.name});
    // The id is captured by value, since the tap comes after show may be gone.
    addTouchEvent(tip->item("root.btn"), [themeId] { LobbyThemeControl::getInstance().jumpToTargetTheme(themeId); });
    return tip;
}

}
