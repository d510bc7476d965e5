// What an account leaves behind in the client, and how it is dropped before the next one's data come: one call a row,
// in this order.

#include "src/Absent/AmazingStampController.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Absent/CashClubController.h"
#include "src/Absent/DedaVeController.h"
#include "src/Absent/LoungeControl.h"
#include "src/Absent/Lucky7Controller.h"
#include "src/Absent/LuckySmashController.h"
#include "src/Absent/MansionQuestController.h"
#include "src/Absent/MansionTournamentController.h"
#include "src/Absent/MiniGameCenterController.h"
#include "src/Absent/MissionPassNewController.h"
#include "src/Absent/SideGames.h"
#include "src/Absent/TournCashController.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Absent/VideRudiController.h"
#include "src/Absent/WTShortGameController.h"
#include "src/Absent/WeekendTournamentController.h"
#include "src/Common/SettingControl.h"
#include "src/Controllers/DeepLink/DeepLinkControl.h"
#include "src/Controllers/Download/Downloader.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/RateUs/NewRateUsControl.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Entrance/FeatureLists.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Hosts/EmeraldsBank/EmeraldsBankController.h"
#include "src/Hosts/Gift/GiftControl.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/OutOfCoins/DialogControl.h"
#include "src/Hosts/Promotion/PromotionControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/Hosts/ZorlexVault/ZorlexVaultControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/AdMarquee/AdMarqueeController.h"
#include "src/Systems/AdvertiseSet/AdvertiseSetController.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"
#include "src/Systems/LuckyStar/WelcomeBackWeekController.h"
#include "src/Systems/Notification/NotificationController.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

// Makes one plain function for each controller, so that a row can name it without writing a
// lambda. The type needs a static getInstance() and a reset() that takes no arguments; a
// controller lacking either fails to compile at its row. Something reached in another way, such as
// downloader(), needs a lambda in the table instead.
template <class Controller>
void reset() {
    // This reset is the controller's member, not the template around it, so there is no recursion.
    // The instance itself stays; only its own reset decides which of its state is dropped.
    Controller::getInstance().reset();
}

// Each row pairs a label with the call to make. The compiler doesn't check that they agree, so
// change both together when copying a row. The position of User.reset matters most: rows above it
// run while the user still has the old account's data, and rows below it find the user already
// reset. User.cancelLevelChangeEvent comes four rows before it, so the pending event is cancelled
// before the user's data go. A new controller whose reset reads the user belongs above User.reset.
// The two lambdas capture nothing, which lets them serve as plain functions like the others.
constexpr ResetRow kResetRows[] = {
    {"ADSControl.reset", reset<ADSControl>},
    {"DeepLinkControl.reset", reset<DeepLinkControl>},
    {"DialogControl.reset", reset<DialogControl>},
    {"DownloadController.reset", [] { downloader().reset(); }},
    {"NewRateUsControl.reset", reset<NewRateUsControl>},
    {"PromotionControl.reset", reset<PromotionControl>},
    {"PurchaseControl.reset", reset<PurchaseControl>},
    {"RecordControl.reset", reset<RecordControl>},
    {"StoreControl.reset", reset<StoreControl>},
    {"VipDetailControl.reset", reset<VipDetailControl>},
    {"ActivityCenterControl.reset", reset<ActivityCenterControl>},
    {"DailyBonusController.reset", reset<DailyBonusController>},
    {"DashboardNewController.reset", reset<DashboardNewController>},
    {"GiftControl.reset", reset<GiftControl>},
    {"LobbyThemeControl.reset", reset<LobbyThemeControl>},
    {"PopupController.reset", reset<PopupController>},
    {"AmazingStampController.reset", reset<AmazingStampController>},
    {"UserGuideControl.reset", reset<UserGuideControl>},
    {"WelcomeBackWeekController.reset", reset<WelcomeBackWeekController>},
    {"LuckySmashController.reset", reset<LuckySmashController>},
    {"BuildYourDreamController.reset", reset<BuildYourDreamController>},
    {"SuperSaverController.reset", reset<SuperSaverController>},
    {"ActivityBController.reset", reset<ActivityBController>},
    {"CashClubController.reset", reset<CashClubController>},
    {"User.cancelLevelChangeEvent", [] { User::getInstance().cancelLevelChangeEvent(); }},
    {"WeekendTournamentController.reset", reset<WeekendTournamentController>},
    {"WTShortGameController.reset", reset<WTShortGameController>},
    {"BadgeController.reset", reset<BadgeController>},
    {"User.reset", reset<User>},
    {"MansionQuestController.reset", reset<MansionQuestController>},
    {"MansionTournamentController.reset", reset<MansionTournamentController>},
    {"AroundTheWorldController.reset", reset<AroundTheWorldController>},
    {"TournCashController.reset", reset<TournCashController>},
    {"VideRudiController.reset", reset<VideRudiController>},
    {"EmeraldsBankController.reset", reset<EmeraldsBankController>},
    {"AdMarqueeController.reset", reset<AdMarqueeController>},
    {"ZorlexVaultControl.reset", reset<ZorlexVaultControl>},
    {"SettingControl.reset", reset<SettingControl>},
    {"NotificationController.reset", reset<NotificationController>},
    {"AdvertiseSetController.reset", reset<AdvertiseSetController>},
    {"LanguageController.reset", reset<LanguageController>},
    {"LoungeControl.reset", reset<LoungeControl>},
    {"DedaVeController.reset", reset<DedaVeController>},
    {"Lucky7Controller.reset", reset<Lucky7Controller>},
    {"MiniGameCenterController.reset", reset<MiniGameCenterController>},
    {"MissionPassNewController.reset", reset<MissionPassNewController>},
    {"SolitaireController.reset", reset<SolitaireController>},
    {"HauntTheHouseController.reset", reset<HauntTheHouseController>},
    {"FortunePiggyController.reset", reset<FortunePiggyController>},
};

}

// Resets nothing by itself: it gives the rows to LoginControl, which holds them for the change of
// account. The rows have static storage and so outlive the call. In the start list this step
// follows the one for Hosts/Login. A controller that keeps data of an account and has no row here
// would carry them over to the next one, unless something else clears it, so a new feature with
// such state needs a row above.
void loadResetList() { LoginControl::getInstance().setResetList(kResetRows); }

}
