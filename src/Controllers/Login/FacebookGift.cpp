/*
 * Carries the coins for a first Facebook connection from the login reply to the player. The reply
 * sets the amount aside, the handler for entering the lobby offers it in a popup, and that
 * dialog's payment clears it and sends the collect command. loadFacebookGift ties these together
 * and adds the popup that invites to connect.
 */
#include "src/Controllers/Login/FacebookGift.h"

#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Event/EventCenter.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/FeatureController.h"
#include "src/Systems/Reward/TapCollect.h"
#include "src/UI/Dialog/CoinsDialog.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

class FacebookGift : public FeatureController, public Single<FacebookGift> {
public:
    void load() { route("login", &FacebookGift::onLogin); }
    void reset() override { _coins = 0; }

    // With nothing set aside the lobby's next step runs at once; otherwise it is handed to the
    // popup. Dropping next on either path would stall the entry to the lobby.
    void offer(Once<> next) const {
        if (_coins <= 0) return next();
        popups().popupDialogDirectly("facebooktips_successful", Value::map({{"coins", _coins}}), std::move(next));
    }

    // The amount is cleared before the command goes out, so entering the lobby again does not
    // offer the same coins twice. The result of collectAtTap goes back through pay to the dialog.
    float collect(double coins, const Node* button) {
        _coins = 0;
        EventCenter::getInstance().pushEvent(EVENTNAMES::EVT_FACEBOOK_FIRST_LOGIN_COIN);
        return collectAtTap({.command = "collect_fb_login_coins", .coins = coins, .button = button});
    }

private:
    // Each login reply replaces the amount; nothing is added up.
    void onLogin(const Value& reply) { _coins = amount(reply["fb_login_coins"]); }
    double _coins = 0;
};

constexpr Tip kFacebookConnected{
    .layout = "commontips/facebooktips/ui/facebooktips_successful",
    .texts = {{{"label1", "COMMON_POP.content_fb_success_1", 660}, {"label2", "COMMON_POP.content_fb_success_2", 660}}},
    .buttons = {{{"btn_collect", "COMMON_BUTTON.collect"}}}};

class FacebookGiftDialog : public CoinsDialog {
public:
    explicit FacebookGiftDialog(const Value& data)
        : CoinsDialog(kFacebookConnected, {"icon", "label_coins", "btn_collect"}, data["coins"].asNumber()),
          _gift(data["coins"].asNumber()) {}

private:
    // Without a positive amount no command is sent and the stored gift is left alone.
    float pay() override {
        return _gift > 0 ? FacebookGift::getInstance().collect(_gift, root()->item("btn_collect")) : 0;
    }
    double _gift;
};

}

void loadFacebookGift() {
    FacebookGift::getInstance().load();
    popups().mergePopupConfig(
        {{"facebooktips_successful", {popup<FacebookGiftDialog>, {DOWNLOAD_TYPE::SYSTEM, "facebooktips"}}}});
    LobbyThemeControl::getInstance().addEnterHandler(
        "fb_login_free_coins", [](const Value&, Once<> next) { FacebookGift::getInstance().offer(std::move(next)); });
    addPlainPopup({.key = "connect_facebook_popup", .fill = [](PlainPage& page) {
                       const auto connect = [] {
                           LoginControl::getInstance().loginPlatform(ACCOUNT_PLATFORM::FACEBOOK);
                       };
                       page.text = {"LOGIN.choose"};
                       page.buttons = {plain::button("btn_connect", {"COMMON_BUTTON.connect"}, connect).closing()};
                   }});
}

}
