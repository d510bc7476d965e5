/*
 * Remembers the birthday time stamp from the login and, when the player enters the lobby, opens
 * the greeting if that stamp has not been greeted yet. The dialog writes the stamp to the local
 * setting when it closes, which is what stops a second greeting.
 */
#include "src/Systems/Birthday/Birthday.h"

#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/FeatureController.h"
#include "src/Systems/ActComps/Resident/ActivityComponent_Resident.h"
#include "src/Systems/Birthday/PlayersBirthdayDialog.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

/// Knows from the login whether a birthday is to be greeted.
class BirthdayGreeting : public FeatureController, public Single<BirthdayGreeting> {
public:
    void load() { route("login", &BirthdayGreeting::onLogin); }
    void reset() override { _ts = 0; }

    void greet(Once<> next) const {
        // A stamp of 0 means that the login named no birthday.
        const bool isDue = _ts != 0 && _ts != libMM::getIntegerForKey(kGreetedBirthdayKey);
        // Whoever waits for next must be called on this path too, since no dialog takes it over.
        if (!isDue || popups().getDialog("players_birthday")) return next();
        popups().popupDialogDirectly("players_birthday", Value::map({{"ts", _ts}}), std::move(next));
    }

private:
    void onLogin(const Value& reply) { _ts = reply["birthday"]["ts"].asInt(); }
    int64_t _ts = 0;
};

}

void loadBirthday() {
    BirthdayGreeting::getInstance().load();
    systems().addRoutes(
        {{"collect_facebook_birthday_gift", reply(&ActivityComponent_Resident::onCollectFacebookBirthdayGift)}});
    popups().mergePopupConfig(
        {{"players_birthday", {popup<PlayersBirthdayDialog>, {DOWNLOAD_TYPE::SYSTEMMIX, "players_birthday"}}}});
    LobbyThemeControl::getInstance().addEnterHandler(
        "players_birthday", [](const Value&, Once<> next) { BirthdayGreeting::getInstance().greet(std::move(next)); });
}

}
