/*
 * Answers what the activity centre asks about particular activities: whether one runs, whether its
 * popup has the packages it needs, and which ads the lobby adds or drops. The answering object
 * keeps no player state of its own and reads the components and controllers at each call, so an
 * answer can change between two calls. Two tables map names to checks, and a name found in neither
 * gets a default instead of a refusal. A second small object answers theme lookups for scheduled
 * slots through the activity centre.
 */
#include "src/Hosts/ActivityCenter/ActivityFacts.h"

#include "src/Absent/AmazingStampController.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Absent/MissionPassNewController.h"
#include "src/Absent/ThemePubDownloadControl.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Hosts/Activity/ScheduledSlots.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/ZorlexVault/ZorlexVaultControl.h"
#include "src/Systems/ActComps/ACommon/ActivityComponent_ACommon.h"
#include "src/Systems/ActComps/BlindBox/ActivityComponent_BlindBox.h"
#include "src/Systems/ActComps/Coupon/ActivityComponent_Coupon.h"
#include "src/Systems/ActComps/GameMaster/ActivityComponent_GameMaster.h"
#include "src/Systems/ActComps/HourPromotion/ActivityComponent_HourPromotion.h"
#include "src/Systems/ActComps/Independence/ActivityComponent_Independence.h"
#include "src/Systems/ActComps/LuckyWinner/ActivityComponent_LuckyWinner.h"
#include "src/Systems/ActComps/MissionPass/ActivityComponent_MissionPass.h"
#include "src/Systems/ActComps/Operation/ActivityComponent_Operation.h"
#include "src/Systems/ActComps/Stamp/ActivityComponent_Stamp.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"
#include "src/Systems/ActComps/UserGuide/ActivityComponent_UserGuide.h"
#include "src/Systems/ActComps/WelcomeBack/ActivityComponent_WelcomeBack.h"
#include "src/Systems/ActivityConfigs/CenterAnswers.h"
#include "src/Systems/AdMarquee/AdMarqueeController.h"
#include "src/Systems/AdReward/AdRewardController.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"

#include <algorithm>

namespace ravo {

namespace {

// ---- Whether it runs ----

struct AvailabilityRule {
    // Compared exactly, with no prefixes or patterns.
    std::string_view name;
    // A plain function pointer, so a lambda in the table can't capture anything and must fetch its
    // components itself.
    bool (*isAvailable)();
};

// Fetches the component at each call, which lets the constexpr table below refer to it without
// touching it while the table is built.
ActivityComponent_LuckyWinner& luckyWinner() { return activity<ActivityComponent_LuckyWinner>(); }
// A row with this differs from having no row: it gives a definite true, where a missing name gives
// no answer at all.
bool always() { return true; }

// The first row with a matching name decides. The reward rows ask only whether rewards are
// available, while "bonus_winner" holds during its scheduled time and also after it for as long as
// rewards are available.
constexpr AvailabilityRule kAvailabilityRules[] = {
    {"mansion_quest_display", always},
    {"c_32002", always},
    {"super_saver", always},
    {"gift_push", always},
    {"mission_pass_discount",
     [] {
         // Both conditions are needed: with 0 seconds left the answer is false even if the
         // discount can still be bought, and the pass controller isn't asked.
         return activityCenter().getActivityLeftTime("mission_pass_discount") > 0 &&
                MissionPassNewController::getInstance().isBuyPassDiscountEnable();
     }},
    {"mp_display_newuser", [] { return activity<ActivityComponent_MissionPass>().isMPDisplayNewuserAvailable(); }},
    {"stamp_beginner_display", [] { return AmazingStampController::getInstance().getNoviceEndStatus(); }},
    {"lucky_winnerII_reward", [] { return luckyWinner().isLuckyWinnerIIRewardsAvailable(); }},
    {"lucky_winnerIII_reward", [] { return luckyWinner().isLuckyWinnerIIIRewardsAvailable(); }},
    {"lucky_winnerIV_reward", [] { return luckyWinner().isLuckyWinnerIVRewardsAvailable(); }},
    {"bonus_winner_reward", [] { return luckyWinner().isBonusWinnerRewardsAvailable(); }},
    {"bonus_winner",
     [] { return activityCenter().hasTimeLeft("bonus_winner") || luckyWinner().isBonusWinnerRewardsAvailable(); }},
};

// ---- Packages that a popup needs ----

bool hasStamps() { return AmazingStampController::getInstance().hadDownloaded(); }
// Opens the "byd" popups below, and the madness popups while their reward type is "byd".
bool hasDream() { return BuildYourDreamController::getInstance().hadDownloaded(); }
// Opens the "atw" popups in the same two ways: directly, and through the madness reward type.
bool hasWorld() { return AroundTheWorldController::getInstance().hasDownloaded(); }

// The package needed depends on the current reward type. "atw" and "byd" look at their own package
// whatever the argument is. For other types, an empty one included, the argument decides: with
// true the stamps package is enough, with false the answer is false even if the stamps are there.
bool hasMadnessPrizes(bool orStamps) {
    const std::string type = activity<ActivityComponent_Independence>().getPinballMadnessRewardType();
    if (type == "atw") return hasWorld();
    if (type == "byd") return hasDream();
    return orStamps && hasStamps();
}

// Ties one package check to all the popup names that depend on it, so that a name is added without
// repeating the check.
struct ResourceGate {
    // Called at each question, so a package that arrives during play opens its popups without
    // rebuilding the table.
    bool (*isOpen)();
    // Views of string literals, which outlive the static table; a temporary string here would
    // leave a dangling view.
    std::vector<std::string_view> names;
};

// ---- The lobby's ads ----

constexpr int kFirstPurchaseAd = 43003, kNewPassAd = -10006, kStampNoviceAd = -10007, kNoviceFundAd = 43021,
              kVeteranFundAd = 43029, kBeginnerCouponAd = 43022;

// Has no fields, which is why its methods can be const even where they pass a change on to a
// component.
struct Facts : ActivityFacts {
    // Three outcomes: true or false from a row of the table, or no value when the name has no rule
    // of its own. The caller must keep false apart from the missing value.
    std::optional<bool> isAvailableByOwnRule(std::string_view name) const override {
        for (const AvailabilityRule& rule : kAvailabilityRules)
            if (rule.name == name) return rule.isAvailable();
        return std::nullopt;
    }

    std::optional<int64_t> missionStoreProgressEnd() const override {
        return activity<ActivityComponent_Theme>().getMissionStoreProgressEndTs();
    }

    // Looks at packages only, not at the schedule or the player's progress.
    bool canPlayConfig(std::string_view name) const override {
        // Built once, at the first call, and kept. It stores the checks and not their results.
        static const ResourceGate kGates[] = {
            {hasStamps,
             {"album_final_spinup", "album_final_moneybank", "stamp_carnival", "stamp_carnival2", "spinup_season1",
              "archer_deal3", "chutes_booster2", "bingo_booster3", "cooking_deal3", "gof_deal3",
              "spinup_stamp_challenge", "spinup_words_pack", "prize_hunt", "stamp_ultimate_sale", "c_21085"}},
            {[] { return activities::isInstalled("endless_deal_common"); },
             {"endless_deal", "c_21106", "endless_deal_deluxe", "endless_deluxe_common", "c_21096"}},
            {hasDream, {"byd_final_spinup", "byd_spinup", "byd_final_moneybank", "byd_carnival", "byd_carnival2"}},
            {hasWorld,
             {"atw_carnival", "atw_spinup_special", "atw_final_moneybank", "moneybank_carnival", "atw_final_spinup"}},
            {[] { return RazododUzederezuController::getInstance().hadDownloaded(); }, {"razodod_uzederezu_deal"}},
            {[] { return ZorlexVaultControl::getInstance().hadDownloadedHeaderFooterActivity(); },
             {"lobby_style", "c_21101"}},
            {[] { return ThemePubDownloadControl::getInstance().hadDownloadedThemePreRelativeRes(); },
             {"theme_pre_sale"}},
            {[] { return hasMadnessPrizes(true); }, {"pinball_madness"}},
            {[] { return hasMadnessPrizes(false); }, {"multi_madness"}},
        };
        // The first gate that lists the name gives the final answer, so a name placed in two gates
        // would be tested by the earlier one alone.
        for (const ResourceGate& gate : kGates)
            if (std::ranges::count(gate.names, name)) return gate.isOpen();
        // A name in no gate needs no package. A new popup that does need one must be listed above,
        // or it passes at once.
        return true;
    }

    // Three names have a condition and every other name passes. The email popup needs a flag of
    // exactly 0, and "spinup_close" shows until it has been collected.
    bool hotPopupCanShowByActName(std::string_view name) const override {
        const auto& operation = activity<ActivityComponent_Operation>();
        if (name == "collect_user_email") return operation.getUserBindedEmailFlag() == 0;
        if (name == "spinup_close") return !operation.isSpinupCloseCollected();
        if (name != "cooking_token_deal") return true;
        // Without a "current" entry there is no deal to show. With current 2 and maximum 3 the
        // popup may show; at 3 of 3 it may not.
        const Value& deal = StoreControl::getInstance().getBTokenDealData();
        return deal.has("current") && deal["current"].asInt() < deal["maximum"].asInt();
    }

    bool canShowBoostedCoins() const override {
        return activity<ActivityComponent_Independence>().canShowBoostedCoins();
    }
    bool isShowThemePreSaleMbType() const override {
        return activity<ActivityComponent_Theme>().isShowThemePreSaleMbType();
    }
    // The activity must be playable and the bag not yet full: 4 collected of 5 gives true, 5 of 5
    // gives false.
    bool hasMoneyBankBag() const override {
        const Value& status = activity<ActivityComponent_ACommon>().getBankDiscountStatus();
        return activities::canPlay("atw_bag_blast") && status["collect_count"].asInt() < status["max_count"].asInt();
    }

    int getComebackUserType() const override { return activity<ActivityComponent_WelcomeBack>().getComebackUserType(); }
    std::vector<std::string> getComebackAcList() const override {
        return activity<ActivityComponent_WelcomeBack>().getComebackAcList();
    }

    // Works on its own copy of the list in two passes, first removing and then appending. The
    // order matters: an ad taken out by the first pass comes back, at the end, if its own
    // condition below holds. Ads that stay keep their relative order.
    std::vector<int> addAdvertiseNotConfigButShow(std::vector<int> ids) const override {
        const auto& guide = activity<ActivityComponent_UserGuide>();
        // Only for players in this test are the new-user ads taken out. The first-purchase ad is
        // the exception: it is erased only when the lobby's show info already has it.
        if (UserGuideControl::getInstance().isNewUserActivityABTest())
            for (const int id : guide.getNewUserAcList())
                if (id != kFirstPurchaseAd || activityLobby().isAdInLobbyShowInfo(id)) std::erase(ids, id);

        // Holds the list by reference, so it also sees ads appended a moment earlier. A captured
        // copy would let duplicates through.
        const auto isPresent = [&ids](int id) { return std::ranges::count(ids, id) > 0; };
        const auto addIf = [&](bool shows, int id) {
            if (shows && !isPresent(id)) ids.push_back(id);
        };
        // These two components work on the same list before the single ads below, so what they
        // append stands ahead of those.
        activity<ActivityComponent_HourPromotion>().addAdvertiseNotConfigButShowHourPromotion(isPresent, ids);
        activity<ActivityComponent_LuckyWinner>().addAdvertiseNotConfigButShowLuckyWinner(ids);
        // The same condition as the "mp_display_newuser" rule above; change both together, or the
        // ad and its activity disagree.
        addIf(activity<ActivityComponent_MissionPass>().isMPDisplayNewuserAvailable(), kNewPassAd);
        // Shares its condition with the "stamp_beginner_display" rule in the same way.
        addIf(AmazingStampController::getInstance().getNoviceEndStatus(), kStampNoviceAd);
        addIf(guide.canShowNoviceFund(), kNoviceFundAd);
        addIf(guide.canShowVeteranFund(), kVeteranFundAd);
        addIf(activity<ActivityComponent_Coupon>().needToShowBeginnerCoupon(), kBeginnerCouponAd);
        return ids;
    }

    bool isMasterTheme(int themeId) const override {
        return activity<ActivityComponent_GameMaster>().isMasterTheme(themeId);
    }
    void configGMDayThemeLoading(Node& loading, int themeId) const override {
        activity<ActivityComponent_GameMaster>().configGMDayThemeLoading(loading, themeId);
    }
    bool getMissionStoreABTest() const override { return activity<ActivityComponent_Theme>().getMissionStoreABTest(); }
    // The data is keyed by text, so theme 12 is looked up as "12".
    bool isPreUnlockTheme(int normalThemeId) const override {
        return activity<ActivityComponent_Theme>().getPreUnlockThemeData().contains(std::to_string(normalThemeId));
    }
    void setSpecialLvCoefRatio(const Value& spinResult) const override {
        activity<ActivityComponent_Independence>().setSpecialLvCoefRatio(spinResult);
    }

    bool isBlindBoxPromotionAvailable() const override {
        return activity<ActivityComponent_BlindBox>().isBlindBoxPromotionAvailable();
    }
    // Gives the first game of the list as an int, or no value when that first entry tests false.
    std::optional<int> getAdvertiseZorlexTid() const override {
        const Value games = activity<ActivityComponent_Stamp>().getZorlexFeatureGames();
        return games[0] ? std::optional(static_cast<int>(games[0].asInt())) : std::nullopt;
    }
    bool isAdRewardAvailable() const override { return adRewards().isAvailable(); }
    int64_t adWheelSpins() const override { return adWheel().getLotteryMachineDataLeftNums(); }
    int64_t adRewardVideos() const override { return adRewards().getPushMapDataAdCount(); }

    // The number is the player's exp from the level data, not a text.
    double getLeftLabel() const override { return RazododUzederezuController::getInstance().getPlayerLevel().exp; }
    // Missions count from 1 and the current one isn't finished yet, hence the minus 1: index 2
    // means one is done. Without an index the fallback is 4, which gives 3, all of the day's
    // missions.
    int getDailyMissionFinish() const override {
        constexpr int kDailyMissions = 3;
        const Value mission = DashboardNewController::getInstance().getCurrentMission();
        return static_cast<int>(mission["index"].asInt(kDailyMissions + 1)) - 1;
    }
};

// Lets code that knows only the scheduled slots find a theme, without depending on the activity
// centre.
struct CenterSlots : ScheduledSlots {
    std::optional<int> getActivityThemeID(std::string_view name) const override {
        return activityCenter().getActivityThemeID(name);
    }
};

}

// Until this has run, neither interface has these objects to answer for it. Both are single
// instances held by the app.
void loadActivityFacts() {
    app().single<Facts>().signIn();
    app().single<CenterSlots>().signIn();
}

}
