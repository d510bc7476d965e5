/*
 * Finds the web addresses that popups lead to and builds the buttons that open them. An address
 * comes from the settings, or from linkInText when it is buried in a text. The popups of
 * loadPagePopups share one fill, which picks the address by activity.
 */
#include "src/Systems/ActComps/Operation/Links.h"

#include "engine/platform/Device.h"
#include "src/Common/Config.h"

namespace ravo {

std::string eventPageLink() { return Config::getInstance().text("event_page_link"); }

std::string linkInText(std::string_view text) {
    const size_t mark = text.find("://");
    if (mark == text.npos) return eventPageLink();
    size_t start = mark;
    while (start > 0 && text[start - 1] >= 'a' && text[start - 1] <= 'z') --start;
    const std::string_view link = text.substr(start);
    // Without a stop character find_first_of gives npos, and substr then takes the rest of the
    // text.
    return std::string(link.substr(0, link.find_first_of(" >,;")));
}

PlainButton linkButton(LanguageText text, std::string url) {
    return plain::button("btn_link", std::move(text), [url = std::move(url)] { app().device().openLink(url); });
}

void loadPagePopups() {
    const auto fill = [](PlainPage& page) {
        const std::string link = Config::getInstance().text(page.activity + "_link", eventPageLink());
        page.headline = {"COMMON_BUTTON.dont_miss"};
        page.text = {page.activity == "live_c" ? "OPERATION.live_show" : "OPERATION.visit_page"};
        page.buttons = {linkButton({"COMMON_BUTTON.go_now"}, link).closing()};
    };
    addPlainPopups({"facebook_popup", "facebook_levelup", "facebook_group_popup", "facebook_group_levelup",
                    "twitter_publicity_popup", "youtube_publicity_popup", "live_c_popup"},
                   {.fill = fill});
}

}
