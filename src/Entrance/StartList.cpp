// Everything that the start loads, in order: a feature stands behind what it builds on. A feature's load function says
// what it registers: replies, popups, lobby entries.

#include "src/Common/Config.h"
#include "src/Common/PackageFetch.h"
#include "src/Controllers/Download/Download.h"
#include "src/Controllers/Jackpot/Jackpot.h"
#include "src/Controllers/Lobby/Lobby.h"
#include "src/Controllers/Purchase/Purchase.h"
#include "src/Controllers/RateUs/RateUs.h"
#include "src/Controllers/Record/Record.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/ScreenRefresh.h"
#include "src/Entrance/FeatureLists.h"
#include "src/Entrance/StartSteps.h"
#include "src/Hosts/ActivityCenter/ActivityCenter.h"
#include "src/Hosts/ActivityTheme/ActivityTheme.h"
#include "src/Hosts/Ads/Ads.h"
#include "src/Hosts/Coupon/Coupon.h"
#include "src/Hosts/Dashboard/Dashboard.h"
#include "src/Hosts/EmeraldsBank/EmeraldsBankFeature.h"
#include "src/Hosts/Gift/Gift.h"
#include "src/Hosts/Gift/GiftsFromOutside.h"
#include "src/Hosts/Login/Login.h"
#include "src/Hosts/Login/View/CommonDialogs.h"
#include "src/Hosts/OutOfCoins/OutOfCoins.h"
#include "src/Hosts/Promotion/Promotion.h"
#include "src/Hosts/Store/Store.h"
#include "src/Hosts/Theme/View/Slots.h"
#include "src/Hosts/Vip/Vip.h"
#include "src/Hosts/ZorlexVault/ZorlexVault.h"
#include "src/Model/Levels.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Systems/ActComps/ActComps.h"
#include "src/Systems/ActivityB/ActivityB.h"
#include "src/Systems/ActivityC/ActivityC.h"
#include "src/Systems/ActivityConfigs/ActivityConfigs.h"
#include "src/Systems/AdMarquee/AdMarquee.h"
#include "src/Systems/AdReward/AdReward.h"
#include "src/Systems/AdvertiseSet/AdvertiseSet.h"
#include "src/Systems/AroundTheWorld/AroundTheWorld.h"
#include "src/Systems/Badge/Badge.h"
#include "src/Systems/BaseRank/BaseRank.h"
#include "src/Systems/Birthday/Birthday.h"
#include "src/Systems/ChallengePage/ChallengePage.h"
#include "src/Systems/ChallengeZone/ChallengeZone.h"
#include "src/Systems/ChristmasRaffle/ChristmasRaffle.h"
#include "src/Systems/DailyBonus/DailyBonus.h"
#include "src/Systems/DailyShare/DailyShareController.h"
#include "src/Systems/EventAndOffer/EventAndOffer.h"
#include "src/Systems/Favourites/FavouriteThemes.h"
#include "src/Systems/LuckyStar/LuckyStar.h"
#include "src/Systems/Notification/Notification.h"
#include "src/Systems/PowerBar/PowerBar.h"
#include "src/Systems/PromoVideo/PromoVideo.h"
#include "src/Systems/Razodod/Razodod.h"
#include "src/Systems/Setting/Setting.h"
#include "src/Systems/SideIcons/SideIcons.h"
#include "src/UI/Language/LanguageController.h"

namespace ravo {

namespace {

// Calls getInstance() only for its effect and drops the result. This gives a singleton a place in
// the start order, so that its instance exists from that step on and not just from whenever some
// feature first asks for it.
template <class T>
void make() {
    T::getInstance();
}

// Ties the user to the commands that arrive over the connection, then loads the screen refresh.
// The step stands behind "Model/User" in the table, so the user exists before a command can be
// routed to it.
void loadConnection() {
    // All these commands share one handler, which passes the command's name along so that oncmd
    // can tell them apart. The lambda captures nothing and looks the user up on each call, so it
    // holds no reference that could go stale.
    for (const std::string_view command : User::potpCommands)
        potp().registerCmd(command,
                           [](std::string_view cmd, const Value& data) { User::getInstance().oncmd(cmd, data); });
    screenRefresh().load();
}

// Gives the flag a readable name in the rows. A row that leaves it out takes the field's default
// from StartStep.
constexpr bool kEssential = true;

// Each row has a name, the function to run and, for some, the essential mark. The marked rows all
// lie between "config" and "Hosts/Theme"; among them only the language, the favourites and the
// settings go without it, and nothing after "Hosts/Theme" has it. Several positions carry a
// dependency: the configuration comes first, "Hosts/Login" before the reset list that is handed to
// LoginControl, and the purchase popups before the activity centre. Moving a row up can make its
// function run before what it relies on has been loaded, which the compiler won't notice.
constexpr StartStep kSteps[] = {
    {"config", make<Config>, kEssential},
    {"Common/PackageFetch", loadPackages, kEssential},
    {"Model/Levels", make<Levels>, kEssential},
    {"Model/User", make<User>, kEssential},
    {"Entrance/PlayerReplies", loadPlayerReplies, kEssential},
    {"Network/Socket", loadConnection, kEssential},
    {"Controllers/Reward", loadCommonRewards, kEssential},
    {"UI/LanguageController", make<LanguageController>},
    {"Controllers/Download", loadDownloads, kEssential},
    {"Systems/ActivityConfigs", loadActivityConfigs, kEssential},  // before anybody asks for an activity
    {"Hosts/Login", loadLogin, kEssential},
    {"Entrance/ResetList", loadResetList, kEssential},
    {"Controllers/Lobby", loadLobby, kEssential},
    {"Systems/Favourites", loadFavourites},
    {"Systems/Setting", loadSetting},
    {"Hosts/Theme", loadSlots, kEssential},
    {"Controllers/Jackpot", loadJackpots},
    {"Hosts/Login/View/CommonDialogs", loadCommonDialogs},
    {"Hosts/Gift/GiftsFromOutside", loadGiftsFromOutside},
    // Buying
    {"Controllers/Record", loadRecord},
    {"Hosts/Vip", loadVip},
    {"Controllers/Purchase", loadPurchase},
    {"Hosts/Store", loadStore},
    {"Hosts/Promotion", loadPromotion},
    {"Hosts/Coupon", loadCoupon},
    {"Hosts/EmeraldsBank", loadEmeraldsBank},
    {"Hosts/Gift", loadGift},
    {"Hosts/OutOfCoins", loadOutOfCoins},
    {"Controllers/RateUs", loadRateUs},
    // The player
    {"Systems/BaseRank", loadBaseRank},
    {"Hosts/ZorlexVault", loadZorlexVault},
    {"Systems/Birthday", loadBirthday},
    // Ads
    {"Hosts/Ads", loadAds},
    {"Systems/AdMarquee", loadAdMarquee},
    {"Systems/AdReward", loadAdReward},
    {"Systems/AdvertiseSet", loadAdvertiseSet},
    // Activities: the centre hears a reply before its components, and before the features that read its calendar
    {"Entrance/ActivityHooks", loadActivityHooks},
    {"Entrance/PurchaseHooks", loadPurchaseHooks},
    {"Entrance/PurchasePopups", loadPurchasePopups},
    {"Hosts/ActivityCenter", loadActivityCenter},
    {"Hosts/ActivityTheme/ActivitySideIcons", loadActivitySideIcons},
    {"Systems/ActivityC", loadActivityC},
    {"Systems/ActComps", loadActComps},
    {"Systems/EventAndOffer", loadEventAndOffer},
    {"Systems/ChristmasRaffle", loadChristmasRaffle},
    {"Systems/PromoVideo", loadPromoVideo},
    // Features with screens of their own
    {"Systems/ActivityB", loadActivityB},
    {"Systems/ChallengeZone", loadChallengeZone},
    {"Systems/ChallengePage", loadChallengePage},
    {"Systems/PowerBar", loadPowerBar},
    {"Systems/AroundTheWorld", loadAroundTheWorld},
    {"Hosts/Dashboard", loadDashboard},
    {"Systems/Razodod", loadRazodod},
    {"Systems/DailyBonus", loadDailyBonus},
    {"Systems/DailyShare", loadDailyShare},
    {"Systems/LuckyStar", loadLuckyStar},
    {"Systems/Notification", loadNotification},
    {"Systems/Badge", loadBadge},
    {"Systems/SideIcons", loadSideIcons},
    // Last: it shows what the features above have made of a reply
    {"Hosts/ActivityTheme", loadActivityTheme},
};

}

// Returns a view of the table and runs nothing; walking the steps is up to the caller. The view
// stays valid for the whole run because the table has static storage, and its length follows the
// rows, so adding one needs no change here.
std::span<const StartStep> startList() { return kSteps; }

}
