/*
 * Fills the settings window and keeps it in step with the controllers behind it. Loading wires the
 * switches, language buttons, page links and account button, and each handler writes to its
 * controller first and then redraws from what that controller reports. The dialog therefore holds
 * no copy of a setting. Only the account button works from a state read once, at loading.
 */
#include "src/Controllers/Lobby/View/SettingDialog.h"

#include "engine/base/Log.h"
#include "engine/render/Texture.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "src/Common/Config.h"
#include "src/Controllers/Ads/AdService.h"
#include "src/Controllers/LanguageController.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/HControllers/SettingControl.h"
#include "src/UI/Dialog/FacebookGuide.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

// Each key serves three times: as the name of the row in the layout, as the key of the setting,
// and after "LOBBY." as the key of its text. A new switch needs all three.
constexpr const char* kSwitches[] = {"music", "sound", "jackpot_notice"};
constexpr const char* kChosenImage = "commonButtons/btn_images_v2/common_btn_green.png";
constexpr const char* kOtherImage = "commonButtons/btn_images_v2/common_btn_purple.png";

// The page name makes both the button's name and its text key: "terms" gives btn_terms and
// LOBBY.terms.
constexpr std::pair<const char*, void (LoginControl::*)()> kPages[] = {
    {"terms", &LoginControl::openTermsOfServiceUrl}, {"privacy", &LoginControl::openPrivacyPolicyUrl}};

}

void SettingDialog::loadControls() {
    Node& window = *root();
    libUI::setSystemPopTitle(window.item("label_title"), {"LOBBY.setting"});
    for (const char* key : kSwitches) wireSwitch(key);
    // The handlers keep a view of the language, not a copy, so the texts in LANGUAGE::ALL must
    // outlive the dialog.
    for (const std::string_view language : LANGUAGE::ALL)
        addTouchEvent(window.item(fmt::format("language.btn_{}", language)),
                      [this, language] { chooseLanguage(language); });
    ctorUIComponent<LanguageLabel>(window.item("language.label")).setStringConfig({"LOBBY.language"});
    for (const auto& [page, open] : kPages) {
        Node* button = window.item(fmt::format("btn_{}", page));
        libUI::setSystemPopButton(button ? button->item("label") : nullptr, {fmt::format("LOBBY.{}", page)});
        // The member pointer is copied into the handler, and the control it is called on is looked
        // up at the tap.
        addTouchEvent(button, [open = open] { (LoginControl::getInstance().*open)(); });
    }
    if (Node* button = window.item("btn_ad_privacy")) {
        button->setVisible(adService().isPrivacyOptionsRequired());
        libUI::setSystemPopButton(button->item("label"), {"SETTING.privacy_settings"});
        addTouchEvent(button, [] { adService().showPrivacyOptionsForm(); });
    }
    wireAccount();
    ctorUIComponent<LanguageLabel>(window.item("label_id"))
        .setStringConfig({"LOBBY.player_id", {SettingControl::getInstance().parseUserID()}});
    ctorUIComponent<LanguageLabel>(window.item("label_version"))
        .setStringConfig({"LOBBY.version", {Config::getInstance().version()}});
    showLanguage();
}

/// Leads to the account elsewhere, and for who is signed in there, out of it.
void SettingDialog::wireAccount() {
    Node* button = root()->item("btn_account");
    if (!button) return;
    // Label and handler share this one reading, so the popup that opens always matches the text on
    // the button.
    const bool isSignedIn = LoginControl::getInstance().platform(ACCOUNT_PLATFORM::FACEBOOK).isLoggedIn();
    button->setVisible(hasFacebookSignIn());
    if (isSignedIn) libUI::setSystemPopButton(button->item("label"), {"COMMON_BUTTON.log_out"});
    addTouchEvent(button, [isSignedIn] {
        popups().popupDialogDirectly(isSignedIn ? "tips_facebooklogout" : "facebooktips_sign");
    });
}

/// As wide as a window held upright: small switches are hard to hit.
void SettingDialog::place() {
    constexpr float kWidth = 880;
    CreatorNode::place();
    // The scale is set after the base has placed the window, so that it has the last word. A view
    // 1100 wide gives 1100 / 880 = 1.25; in landscape the base's scale stays.
    if (app().view().portrait()) node().setScale(app().view().size().width / kWidth);
}

// ---- Switches ----

void SettingDialog::wireSwitch(const std::string& key) {
    Node* row = root()->item(key);
    if (!row) return;
    ctorUIComponent<LanguageLabel>(row->item("label")).setStringConfig({"LOBBY." + key});
    addTouchEvent(row->item("btn"), [this, key] {
        SettingControl& settings = SettingControl::getInstance();
        // The negation turns 0 into 1 and any other status into 0.
        settings.setSettingStatus(key, !settings.getSettingStatus(key));
        showSwitch(key, 0.15f);
    });
    // No duration at loading, so the switch opens in its state instead of sliding there.
    showSwitch(key, 0);
}

// Draws the stored status, whatever was tapped. Both calls come from wireSwitch after it has found
// the row, which is why the row is dereferenced unchecked here.
void SettingDialog::showSwitch(const std::string& key, float seconds) {
    constexpr float kWay = 60;
    const Node& row = *root()->item(key);
    Node *on = row.item("on"), *off = row.item("off"), *knob = row.item("knob");
    if (!on || !off || !knob) return;
    const bool isOn = SettingControl::getInstance().getSettingStatus(key) != 0;
    on->run(action::fadeTo(seconds, isOn ? 255 : 0));
    // Measured from the off picture, not from where the knob is, so a tap in mid-slide adds no
    // drift. With that picture at x 100 the knob goes to 130 for on and 70 for off.
    knob->run(action::moveTo(seconds, off->position() + Vec2{isOn ? kWay / 2 : -kWay / 2, 0}));
}

// ---- Language ----

void SettingDialog::chooseLanguage(std::string_view language) {
    LanguageController::getInstance().setLanguageKey(language);
    showLanguage();
}

// Recolours all the buttons, so the one chosen before loses its green without being remembered.
void SettingDialog::showLanguage() {
    const std::string& current = LanguageController::getInstance().getLanguageKey();
    for (const std::string_view language : LANGUAGE::ALL)
        if (auto* button = root()->item<Button>(fmt::format("language.btn_{}", language)))
            button->setImages(app().frames().image(language == current ? kChosenImage : kOtherImage), {}, {});
}

}
