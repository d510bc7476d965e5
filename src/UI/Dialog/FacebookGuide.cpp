/*
 * Builds a dialog whose connect button hides it and then starts the Facebook login.
 */
#include "src/UI/Dialog/FacebookGuide.h"

#include "engine/App.h"
#include "engine/render/View.h"
#include "src/Controllers/LanguageController.h"
#include "src/Controllers/Login/LoginControl.h"

namespace ravo {

FacebookGuide::FacebookGuide() : CreatorNode("commontips/userguide_facebook/ui/userguide_facebook") {}

void FacebookGuide::loadControls() {
    addTouchEvent(node().item("root.btn_connect"), [this] {
        // Once the dialog is hiding, another tap must not start a second login.
        if (isHiding()) return;
        hide();
        LoginControl::getInstance().loginPlatform(ACCOUNT_PLATFORM::FACEBOOK);
    });
}
}
