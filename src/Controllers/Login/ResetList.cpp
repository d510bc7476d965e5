// What an account leaves behind in the client, and how it is dropped before the next one's data come: one call a row,
// in this order.

#include "src/Controllers/LanguageController.h"
#include "src/Controllers/Lobby/LobbyFooterControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Login/Downloader.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Model/Neighbours.h"
#include "src/Model/User.h"
#include "src/Systems/FeatureController.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

// One step of the reset. The name identifies the step even where a call is given: it goes to
// guard, and resetOrder lists it.
struct Row {
    std::string_view name;
    void (*call)() = nullptr;  ///< none yet: whoever offers the name is asked
};

// Turns a singleton's reset into a plain function, which is what a row can point to. Lambdas
// without captures do the same where the object is reached in another way or the method has
// another name.
template <class Controller>
void reset() {
    Controller::getInstance().reset();
}

// The position in the table is the order of the calls, so a row that gains a call should stay
// where it is. User.cancelLevelChangeEvent, for one, comes ahead of User.reset.
constexpr Row kRows[] = {
    {"ADSControl.reset"},
    {"DeepLinkControl.reset"},
    {"DialogControl.reset"},
    {"DownloadController.reset", [] { downloader().reset(); }},
    {"NewRateUsControl.reset"},
    {"PromotionControl.reset"},
    {"PurchaseControl.reset"},
    {"RecordControl.reset"},
    {"StoreControl.reset"},
    {"VipDetailControl.reset"},
    {"ActivityCenterControl.reset"},
    {"DailyBonusController.reset"},
    {"DashboardNewController.reset"},
    {"GiftControl.reset"},
    {"LobbyFooterControl.reset", reset<LobbyFooterControl>},
    {"LobbyThemeControl.reset", reset<LobbyThemeControl>},
    {"PopupController.reset", reset<PopupController>},
    {"AmazingStampController.reset"},
    {"UserGuideControl.reset"},
    {"WelcomeBackWeekController.reset"},
    {"LuckySmashController.reset"},
    {"BuildYourDreamController.reset"},
    {"SuperSaverController.reset"},
    {"ActivityBController.reset"},
    {"CashClubController.reset"},
    {"User.cancelLevelChangeEvent", [] { User::getInstance().cancelLevelChangeEvent(); }},
    {"WeekendTournamentController.reset"},
    {"WTShortGameController.reset"},
    {"BadgeController.reset"},
    {"User.reset", reset<User>},
    {"MansionQuestController.reset"},
    {"MansionTournamentController.reset"},
    {"AroundTheWorldController.reset"},
    {"TournCashController.reset"},
    {"VideRudiController.reset"},
    {"EmeraldsBankController.reset"},
    {"AdMarqueeController.reset"},
    {"ZorlexVaultControl.reset"},
    {"SettingControl.reset"},
    {"NotificationController.reset"},
    {"AdvertiseSetController.reset"},
    {"LanguageController.reset"},
    {"LoungeControl.reset"},
    {"DedaVeController.reset"},
    {"Lucky7Controller.reset"},
    {"MiniGameCenterController.reset"},
    {"MissionPassNewController.reset"},
    {"SolitaireController.reset"},
    {"HauntTheHouseController.reset"},
    {"FortunePiggyController.reset"},
};

}

// Walks the table once from top to bottom: a row with a call runs through guard, a row without one
// is put to the neighbours by name. The features' common reset follows after the last row, so it
// finds the controllers above already dropped.
void LoginControl::resetControl() {
    for (const Row& row : kRows) {
        if (row.call)
            guard(row.name, row.call);
        else
            neighbours().ask(row.name);
    }
    FeatureController::resetAll();
}

// Lists every row, with or without a call. The views point at string literals, so they stay valid
// after the vector is gone.
std::vector<std::string_view> LoginControl::resetOrder() {
    std::vector<std::string_view> names;
    for (const Row& row : kRows) names.push_back(row.name);
    return names;
}

// Separate from resetControl: it asks for the gift control's instance to be removed and clears the
// footer's data, but does not go through the table.
void LoginControl::cleanAllDataInstance() {
    neighbours().ask("GiftControl.removeInstance");
    LobbyFooterControl::getInstance().removeData();
}

}
