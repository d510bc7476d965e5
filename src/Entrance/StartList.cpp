// Everything that the start loads, in order: a feature stands behind what it builds on. A feature's load function says
// what it registers: replies, popups, lobby entries.

#include "src/Common/Config.h"
#include "src/Common/PackageFetch.h"
#include "src/Controllers/AdMarquee/AdMarquee.h"
#include "src/Controllers/AdReward/AdReward.h"
#include "src/Controllers/Ads/Ads.h"
#include "src/Controllers/AdvertiseSet/AdvertiseSet.h"
#include "src/Controllers/DeepLinkControl.h"
#include "src/Controllers/Download/Download.h"
#include "src/Controllers/Jackpot/Jackpot.h"
#include "src/Controllers/LanguageController.h"
#include "src/Controllers/Lobby/Lobby.h"
#include "src/Controllers/Login/Login.h"
#include "src/Controllers/OutOfCoins/OutOfCoins.h"
#include "src/Controllers/Purchase/Purchase.h"
#include "src/Controllers/RateUs/RateUs.h"
#include "src/Controllers/Record/Record.h"
#include "src/Controllers/Theme/View/Slots.h"
#include "src/Controllers/Vip/Vip.h"
#include "src/Entrance/StartSteps.h"
#include "src/Model/Levels.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Systems/ActivityB/ActivityB.h"
#include "src/Systems/ActivityCenter/ActivityCenter.h"
#include "src/Systems/ActivityTheme/ActivityTheme.h"
#include "src/Systems/AroundTheWorld/AroundTheWorld.h"
#include "src/Systems/Badge/Badge.h"
#include "src/Systems/BaseRank/BaseRank.h"
#include "src/Systems/Birthday/Birthday.h"
#include "src/Systems/ChallengeZone/ChallengeZone.h"
#include "src/Systems/ChristmasRaffle/ChristmasRaffle.h"
#include "src/Systems/Coupon/Coupon.h"
#include "src/Systems/DailyBonus/DailyBonus.h"
#include "src/Systems/DailyShare/DailyShareController.h"
#include "src/Systems/Dashboard/Dashboard.h"
#include "src/Systems/EmeraldsBank/EmeraldsBankFeature.h"
#include "src/Systems/EventAndOffer/EventAndOffer.h"
#include "src/Systems/Gift/Gift.h"
#include "src/Systems/LuckyStar/LuckyStar.h"
#include "src/Systems/Notification/Notification.h"
#include "src/Systems/PowerBar/PowerBar.h"
#include "src/Systems/PromoVideo/PromoVideo.h"
#include "src/Systems/Promotion/Promotion.h"
#include "src/Systems/Razodod/Razodod.h"
#include "src/Systems/Reward/CommonReward.h"
#include "src/Systems/Store/Store.h"
#include "src/Systems/ZorlexVault/ZorlexVault.h"
#include "src/UI/Dialog/CommonDialogs.h"

namespace ravo {

namespace {

template <class T>
void make() {
    T::getInstance();
}

void loadConnection() {
    for (const std::string_view command : User::potpCommands)
        potp().registerCmd(command,
                           [](std::string_view cmd, const Value& data) { User::getInstance().oncmd(cmd, data); });
}

constexpr bool kEssential = true;

constexpr StartStep kSteps[] = {
    {"config", make<Config>, kEssential},
    {"Common/PackageFetch", loadPackages, kEssential},
    {"Model/Levels", make<Levels>, kEssential},
    {"Model/User", make<User>, kEssential},
    {"Network/Socket", loadConnection, kEssential},
    {"Systems/Reward", loadCommonRewards, kEssential},
    {"Controllers/LanguageController", make<LanguageController>},
    {"Controllers/Download", loadDownloads, kEssential},
    {"Controllers/Login", loadLogin, kEssential},
    {"Controllers/Lobby", loadLobby, kEssential},
    {"Controllers/Theme", loadSlots, kEssential},
    {"Controllers/Jackpot", loadJackpots},
    {"UI/Dialog/CommonDialogs", loadCommonDialogs},
    {"Controllers/DeepLinkControl", loadGiftsFromOutside},
    // Buying
    {"Controllers/Record", loadRecord},
    {"Controllers/Vip", loadVip},
    {"Controllers/Purchase", loadPurchase},
    {"Systems/Store", loadStore},
    {"Systems/Promotion", loadPromotion},
    {"Systems/Coupon", loadCoupon},
    {"Systems/EmeraldsBank", loadEmeraldsBank},
    {"Systems/Gift", loadGift},
    {"Controllers/OutOfCoins", loadOutOfCoins},
    {"Controllers/RateUs", loadRateUs},
    // The player
    {"Systems/BaseRank", loadBaseRank},
    {"Systems/ZorlexVault", loadZorlexVault},
    {"Systems/Birthday", loadBirthday},
    // Ads
    {"Controllers/Ads", loadAds},
    {"Controllers/AdMarquee", loadAdMarquee},
    {"Controllers/AdReward", loadAdReward},
    {"Controllers/AdvertiseSet", loadAdvertiseSet},
    // Activities: the centre hears a reply before its components, and before the features that read its calendar
    {"Systems/ActivityCenter", loadActivityCenter},
    {"Systems/EventAndOffer", loadEventAndOffer},
    {"Systems/ChristmasRaffle", loadChristmasRaffle},
    {"Systems/PromoVideo", loadPromoVideo},
    // Features with screens of their own
    {"Systems/ActivityB", loadActivityB},
    {"Systems/ChallengeZone", loadChallengeZone},
    {"Systems/PowerBar", loadPowerBar},
    {"Systems/AroundTheWorld", loadAroundTheWorld},
    {"Systems/Dashboard", loadDashboard},
    {"Systems/Razodod", loadRazodod},
    {"Systems/DailyBonus", loadDailyBonus},
    {"Systems/DailyShare", loadDailyShare},
    {"Systems/LuckyStar", loadLuckyStar},
    {"Systems/Notification", loadNotification},
    {"Systems/Badge", loadBadge},
    // Last: it shows what the features above have made of a reply
    {"Systems/ActivityTheme", loadActivityTheme},
};

}

std::span<const StartStep> startList() { return kSteps; }

}
