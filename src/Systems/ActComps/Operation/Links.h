#pragma once
// The web pages that the operations' popups lead to.

#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

namespace ravo {

std::string eventPageLink();  ///< the setting "event_page_link"
/// The first link in a text, up to a blank, ">", "," or ";". Without one: the event page.
std::string linkInText(std::string_view text);
PlainButton linkButton(LanguageText text, std::string url);  ///< "btn_link"

/// The popups that only invite to a page. Its address is the setting "<activity>_link", else the event page.
void loadPagePopups();

}
