/*
 * Fills the consent dialog with its texts and its three buttons. The two links leave it open, so
 * the player can read both documents and come back to decide. Only the button to agree closes it,
 * after the consent has been recorded.
 */
#include "src/Hosts/Login/View/PrivacyPolicyDialog.h"

#include "src/Hosts/Login/LoginControl.h"
#include "src/UI/UIComponent.h"

namespace ravo {

void PrivacyPolicyDialog::loadControls() {
    LoginControl& login = LoginControl::getInstance();
    // Both helpers look items up only if the layout has a root, and pass on null otherwise.
    const auto text = [this](const char* path, const char* key) {
        ctorUIComponent<LanguageLabel>(root() ? root()->item(path) : nullptr).setStringConfig({key});
    };
    text("label_title", "LOGIN.policy_title");
    text("content", "LOGIN.policy");
    const auto button = [this](const char* name, const char* key, std::function<void()> tap) {
        Node* node = root() ? root()->item(name) : nullptr;
        ctorUIComponent<CommonButton>(node).languageLabel({.languageConfig = {key}});
        addTouchEvent(node, std::move(tap));
    };
    button("btn_terms", "LOGIN.terms", [&login] { login.consent().openTermsOfServiceUrl(); });
    button("btn_privacy", "LOGIN.privacy", [&login] { login.consent().openPrivacyPolicyUrl(); });
    button("btn_agree", "LOGIN.agree", [this, &login] {
        login.consent().agreePolicyOldUser();
        hide();
    });
}

}
