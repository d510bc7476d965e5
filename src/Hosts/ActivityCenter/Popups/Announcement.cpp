/*
 * Fills the page of an activity that brings no content of its own with a stock headline, a text
 * chosen by kind, and a button that leads on.
 */
#include "src/Hosts/ActivityCenter/Popups/Announcement.h"

#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/ActivityCenter/ActivityWays.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

namespace ravo {

namespace {

std::string aboutActivity(const ActivityLook& look, bool isOffer, bool hasSlot) {
    // Motifs are matched as whole words, thanks to the spaces around each: "egg" is found, "eg" is
    // not. Keep the space at both ends of a list.
    static constexpr struct {
        std::string_view motifs, key;
    } kAbout[] = {
        {" archer bingo blast pusher cooking dice journey makeover mow rocket tower ", "PLAIN_POPUP.about_game"},
        {" globe building stamp badge mansion ", "PLAIN_POPUP.about_collection"},
        {" pumpkin turkey tree heart egg fireworks cake sun ", "PLAIN_POPUP.about_holiday"}};
    if (hasSlot) return "PLAIN_POPUP.about_slot";
    if (isOffer) return "PLAIN_POPUP.about_offer";
    for (const auto& [motifs, key] : kAbout)
        if (motifs.find(" " + look.motif + " ") != motifs.npos) return std::string(key);
    return "PLAIN_POPUP.about_event";
}

}

void fillAnnouncement(PlainPage& page, const ActivityLook& look, const ActivityConfigEntry* entry, bool hasSlot) {
    page.headline = {"COMMON_BUTTON.dont_miss"};
    page.text = {aboutActivity(look, entry && entry->isOffer, hasSlot)};
    // Headline and text are replaced in any case, but buttons that the page already has are kept.
    if (!page.buttons.empty()) return;
    if (entry) activityWays().leadTo(entry->leadsTo, page);
    // The bank is only a fallback for when the entry led nowhere.
    if (page.buttons.empty() && look.motif == "piggy") page.buttons = {plain::bank()};
}

}
