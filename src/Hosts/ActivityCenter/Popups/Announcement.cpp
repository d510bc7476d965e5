#include "src/Hosts/ActivityCenter/Popups/Announcement.h"

#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/EmeraldsBank/EmeraldsBankController.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/ZorlexVault/ZorlexVaultControl.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/DailyBonus/BonusDialog.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

std::string aboutActivity(const ActivityLook& look, bool hasSlot) {
    static constexpr struct {
        std::string_view motifs, key;
    } kAbout[] = {
        {" coins emeralds piggy coupon train booster ", "PLAIN_POPUP.about_offer"},
        {" archer bingo blast pusher cooking dice journey makeover mow rocket tower ", "PLAIN_POPUP.about_game"},
        {" globe building stamp badge mansion ", "PLAIN_POPUP.about_collection"},
        {" pumpkin turkey tree heart egg fireworks cake sun ", "PLAIN_POPUP.about_holiday"}};
    if (hasSlot) return "PLAIN_POPUP.about_slot";
    for (const auto& [motifs, key] : kAbout)
        if (motifs.find(" " + look.motif + " ") != motifs.npos) return std::string(key);
    return "PLAIN_POPUP.about_event";
}

void showSale(PlainPage& page, double percent, const char* about) {
    if (percent <= 0) return;
    page.headline = {"PLAIN_POPUP.x_percent_more", {percent}};
    page.text = {about};
}

PlainButton goButton(const char* text, PlainCall open) {
    return plain::button("btn_go", {text}, std::move(open)).closing();
}

void leadTo(LeadsTo place, PlainPage& page) {
    constexpr int kEmeraldPage = 2;
    const StoreControl& store = StoreControl::getInstance();
    switch (place) {
        case LeadsTo::Nowhere:
            return;
        case LeadsTo::Store:
            showSale(page, store.getActivityCPromotionRatio(), "CATALOGUE.store_bonus");
            page.buttons = {plain::store()};
            return;
        case LeadsTo::Emeralds:
            showSale(page, store.getEmeraldsRatioData(), "PLAIN_POPUP.about_offer");
            page.buttons = {plain::button("btn_store", {"COMMON_BUTTON.get_emeralds"},
                                          [](ActivityBaseDialog& popup) { popup.openStore(kEmeraldPage); })};
            return;
        case LeadsTo::EmeraldBank:
            page.buttons = {goButton("COMMON_BUTTON.get_emeralds",
                                     [] { EmeraldsBankController::getInstance().showEmeraldsBankDialog(); })};
            return;
        case LeadsTo::Dashboard:
            page.buttons = {
                goButton("COMMON_BUTTON.lets_go", [](ActivityBaseDialog& popup) { popup.openDashboard(); })};
            return;
        case LeadsTo::DailyPrize:
            page.buttons = {goButton("COMMON_BUTTON.lets_go", [] {
                popups().popupDialogDirectly("bonus", Value::map({{"tab", BonusDialog::kPrizeTab}}));
            })};
            return;
        case LeadsTo::Vault:
            page.buttons = {
                goButton("COMMON_BUTTON.see_more", [] { ZorlexVaultControl::getInstance().showZorlexDialog(); })};
            return;
        case LeadsTo::AroundTheWorld:
            page.buttons = {goButton("COMMON_BUTTON.lets_go", [] { atwOpeners().showAtwDialog(); })};
            return;
    }
}

}

void fillAnnouncement(PlainPage& page, const ActivityLook& look, const ActivityConfigEntry* entry, bool hasSlot) {
    page.headline = {"COMMON_BUTTON.dont_miss"};
    page.text = {aboutActivity(look, hasSlot)};
    if (!page.buttons.empty()) return;
    if (entry) leadTo(entry->leadsTo, page);
    if (page.buttons.empty() && look.motif == "piggy") page.buttons = {plain::bank()};
}

}
