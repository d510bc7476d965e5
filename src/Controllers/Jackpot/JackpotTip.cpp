/*
 * Builds the notice of a jackpot win from its layout: title, coins, winner with slot, head
 * picture, and a button that leads to the slot. Where it hangs and how long it stays is up to the
 * caller.
 */
#include "src/Controllers/Jackpot/JackpotTip.h"

#include "src/Common/Fonts.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/Themes.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent/CommonHead.h"
#include "src/UI/libUI.h"

namespace ravo {

Own<Node> jackpotTip(const Value& show) {
    Own<Node> tip = libUI::createCreatorNode("lobby/ui/jackpot_notice");
    // The caller has to expect nullptr: without the layout there is no notice.
    if (!tip) return nullptr;
    tip->setName("jackpot_notice");
    constexpr float kWidth = 300;
    const auto say = [&tip](const char* label, LanguageText text) {
        ctorUIComponent<LanguageLabel>(tip->item(label)).setOriginMaxWidth(kWidth).setStringConfig(std::move(text));
    };
    const int themeId = smallNumber(show["themeid"]);
    const std::string name = (show["name"].text().empty() ? show["nick_name"] : show["name"]).asText();
    const std::string& slot = themeRow(themeId).name;
    const bool own = show.has("is_self");
    say("root.label_title", {own ? "LOBBY.jackpot_own" : "LOBBY.jackpot_won"});
    say("root.label_coins", {.string_base = COIN_PARSER(show["wincoins"].asNumber())});
    // The player's own win, or one without a name, shows the slot alone; otherwise it reads like
    // "Ann, " and the slot's name.
    say("root.label_who", {.string_base = own || name.empty() ? slot : name + ", " + slot});
    ctorUIComponent<CommonHead>(tip->item("root.head"))
        .updateHead({.user_icon_id = show["user_icon_id"].asInt(), .head_size = 88, .is_frame = true});
    // The id is copied into the handler, since the tap comes long after `show` may be gone.
    addTouchEvent(tip->item("root.btn"), [themeId] { LobbyThemeControl::getInstance().jumpToTargetTheme(themeId); });
    return tip;
}

}
