/*
 * Fills the settings window from its layout and wires its buttons to the settings, language,
 * login, consent and ad services. loadControls does the whole setup, with the tables below
 * supplying node names and text keys for the switches, legal pages and accounts. A press on a
 * switch or a language first changes the owning service, then the picture is redrawn from what
 * that service reports, so the dialog keeps no copy of either.
 */
#include "src/Systems/Setting/SettingDialog.h"

#include "engine/base/Log.h"
#include "engine/platform/Device.h"
#include "engine/render/Texture.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "src/Common/Config.h"
#include "src/Common/Native.h"
#include "src/Common/SettingControl.h"
#include "src/Hosts/Ads/AdService.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Login/View/FacebookGuide.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

// Each key serves three times: as the row's name in the layout, as the status key in
// SettingControl and, after "LOBBY.", as the text key, so "music" shows LOBBY.music.
constexpr const char* kSwitches[] = {"music", "sound", "jackpot_notice"};
constexpr const char* kChosenImage = "commonButtons/btn_images_v2/common_btn_green.png";
constexpr const char* kOtherImage = "commonButtons/btn_images_v2/common_btn_purple.png";

struct LegalPage {
    const char *button, *text;
    void (Consent::*open)();
};
constexpr LegalPage kPages[] = {
    {"btn_terms", "LOBBY.terms", &Consent::openTermsOfServiceUrl},
    {"btn_privacy", "LOBBY.privacy", &Consent::openPrivacyPolicyUrl},
    {"btn_responsible_gaming", "SETTING.responsible_gaming", &Consent::openResponsibleGamingUrl}};

struct AccountRow {
    const char* name;
    ACCOUNT_PLATFORM platform;
    bool (*isOffered)();  ///< by this build
};
// Order matters: showAccounts places buttons from right to left, so the first one offered stands
// rightmost. The name yields both node and text, as in btn_google and SETTING.google.
constexpr AccountRow kAccounts[] = {{"facebook", ACCOUNT_PLATFORM::FACEBOOK, hasFacebookSignIn},
                                    {"google", ACCOUNT_PLATFORM::GOOGLE, isGoogle},
                                    {"iphone", ACCOUNT_PLATFORM::APPLE, isIOS},
                                    {"huawei", ACCOUNT_PLATFORM::HUAWEI, isHuawei}};

SpriteFramePtr choiceImage(bool isChosen) { return app().frames().image(isChosen ? kChosenImage : kOtherImage); }

// Facebook goes through a popup either way, to sign out or to sign in. The others start their
// login at once, and a press does nothing when already connected.
void changeAccount(ACCOUNT_PLATFORM platform) {
    LoginControl& login = LoginControl::getInstance();
    const bool isConnected = login.accounts().platform(platform).isLoggedIn();
    if (platform == ACCOUNT_PLATFORM::FACEBOOK)
        popups().popupDialogDirectly(isConnected ? "tips_facebooklogout" : "facebooktips_sign");
    else if (!isConnected)
        login.accounts().loginPlatform(platform);
}

}

void SettingDialog::loadControls() {
    Node& window = *root();
    libUI::setSystemPopTitle(window.item("label_title"), {"LOBBY.setting"});
    for (const char* key : kSwitches) wireSwitch(key);
    for (const std::string_view language : LANGUAGE::ALL)
        addTouchEvent(window.item(fmt::format("language.btn_{}", language)),
                      [this, language] { chooseLanguage(language); });
    ctorUIComponent<LanguageLabel>(window.item("language.label")).setStringConfig({"LOBBY.language"});
    showAccounts();
    for (const LegalPage& page : kPages) {
        Node* button = window.item(page.button);
        libUI::setSystemPopButton(button ? button->item("label") : nullptr, {page.text});
        // The reference outlives the loop because kPages has static storage.
        addTouchEvent(button, [&page] { (LoginControl::getInstance().consent().*page.open)(); });
    }
    if (Node* button = window.item("btn_ad_privacy")) {
        button->setVisible(adService().isPrivacyOptionsRequired());
        libUI::setSystemPopButton(button->item("label"), {"SETTING.privacy_settings"});
        addTouchEvent(button, [] { adService().showPrivacyOptionsForm(); });
    }
    ctorUIComponent<LanguageLabel>(window.item("label_id"))
        .setStringConfig({"LOBBY.player_id", {SettingControl::getInstance().parseUserID()}});
    ctorUIComponent<LanguageLabel>(window.item("label_version"))
        .setStringConfig({"LOBBY.version", {Config::getInstance().version()}});
    showLanguage();
}

/// As wide as a window held upright: small switches are hard to hit.
void SettingDialog::place() {
    // A view 1320 wide gives a scale of 1320 / 880 = 1.5.
    constexpr float kWidth = 880;
    CreatorNode::place();
    if (app().view().portrait()) node().setScale(app().view().size().width / kWidth);
}

// ---- Switches ----

void SettingDialog::wireSwitch(const std::string& key) {
    Node* row = root()->item(key);
    // A layout may lack this row; showSwitch dereferences it unchecked and relies on this return.
    if (!row) return;
    ctorUIComponent<LanguageLabel>(row->item("label")).setStringConfig({"LOBBY." + key});
    // The key is copied because the caller's string is a temporary, gone before any press.
    addTouchEvent(row->item("btn"), [this, key] {
        SettingControl& settings = SettingControl::getInstance();
        settings.setSettingStatus(key, !settings.getSettingStatus(key));
        showSwitch(key, 0.15f);
    });
    showSwitch(key, 0);
}

// Only "on" fades, while "off" is left as it is. The knob's goal is measured from "off", 30 to
// either side, and not from the knob itself, so repeated presses can't add up. Zero seconds sets
// the first state without a slide.
void SettingDialog::showSwitch(const std::string& key, float seconds) {
    constexpr float kWay = 60;
    const Node& row = *root()->item(key);
    Node *on = row.item("on"), *off = row.item("off"), *knob = row.item("knob");
    if (!on || !off || !knob) return;
    const bool isOn = SettingControl::getInstance().getSettingStatus(key) != 0;
    on->run(action::fadeTo(seconds, isOn ? 255 : 0));
    knob->run(action::moveTo(seconds, off->position() + Vec2{isOn ? kWay / 2 : -kWay / 2, 0}));
}

// ---- Accounts elsewhere ----

void SettingDialog::showAccounts() {
    constexpr float kRight = 342, kGap = 14;
    Node& row = *root()->item("account");
    ctorUIComponent<LanguageLabel>(row.item("label")).setStringConfig({"SETTING.account"});
    float right = kRight;
    const bool canSignIn = app().device().services().signIn->isAvailable();
    for (const AccountRow& account : kAccounts) {
        auto* button = row.item<Button>(fmt::format("btn_{}", account.name));
        if (!button) continue;
        button->setVisible(canSignIn && account.isOffered());
        // Leaving before right is moved means that a hidden button takes no room.
        if (!button->visible()) continue;
        const float width = button->size().width * button->scale().x;
        // With right at 342, a button 100 wide gets x = 342 - 50 = 292, and the next one's right
        // edge is 342 - 114 = 228.
        button->setPosition({right - width / 2, 0});
        right -= width + kGap;
        if (LoginControl::getInstance().accounts().platform(account.platform).isLoggedIn())
            button->setImages(choiceImage(true), {}, {});
        libUI::setSystemPopButton(button->item("label"), {fmt::format("SETTING.{}", account.name)});
        addTouchEvent(button, [&account] { changeAccount(account.platform); });
    }
    if (canSignIn) return;
    // The loop has hidden every button by now, so the row's label goes too. The shift below is
    // relative: a second call would move the language row again.
    row.setVisible(false);
    Node* language = root()->item("language");
    language->setPosition(language->position() + Vec2{0, 30});  // into the middle of what is left
}

// ---- Language ----

void SettingDialog::chooseLanguage(std::string_view language) {
    LanguageController::getInstance().setLanguageKey(language);
    showLanguage();
}

// Repaints every language button, not just the pressed one, so that the former choice loses its
// green.
void SettingDialog::showLanguage() {
    const std::string& current = LanguageController::getInstance().getLanguageKey();
    for (const std::string_view language : LANGUAGE::ALL)
        if (auto* button = root()->item<Button>(fmt::format("language.btn_{}", language)))
            button->setImages(choiceImage(language == current), {}, {});
}

}
