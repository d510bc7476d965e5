// Who hears each reply, and in which order. The order counts: later components read what earlier ones have stored.

#include "src/Absent/MansionQuestController.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/SettingControl.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/SystemController.h"
#include "src/Entrance/FeatureLists.h"
#include "src/Entrance/HookRow.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/ActivitySchedule.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActComps/BYD/ActivityComponent_BYD.h"
#include "src/Systems/ActComps/Birthday/ActivityComponent_Birthday.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ActComps/RepeatWin/ActivityComponent_RepeatWin.h"
#include "src/Systems/ActComps/ThanksGiving/ActivityComponent_ThanksGiving.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"
#include "src/Systems/ActComps/Video/ActivityComponent_Video.h"
#include "src/Systems/LuckyStar/WelcomeBackWeekController.h"

namespace ravo {

namespace components {
namespace {

// ---- Steps that are no common hook ----

void themeAC(const Value& data, std::string_view from) {
    // The tag says which reply brought the data: login, batch_spin and collect_coins pass their
    // own command, while keepalive passes FROM::KEEP_ALIVE.
    activity<ActivityComponent_Theme>().setThemeACData(data, from);
}
void bydCarnivalII(const Value& data) { activity<ActivityComponent_BYD>().setBydCarnivalIIData(data); }
void slideAdvertise(const Value&) { activityLobby().slideAdvertise(); }
void checkRateUs(const Value&) { SettingControl::getInstance().checkShowRateUsDialog(); }

void takeRateUsTag(const Value& data) {
    // Absent and off differ here. A spin reply without the field keeps the tag that an earlier one
    // set, while a field that is present overwrites it, whether on or off.
    if (data.has("pop_rate_us")) SettingControl::getInstance().setPopRateUsTag(isOn(data["pop_rate_us"]));
}

// Its row stands behind MB and GameMaster but ahead of Badge, so both names are queued before
// Badge has taken the login.
void queueLoginHandlers(const Value&) {
    activities::addEnterHandleData("mb_challenge");
    activities::addEnterHandleData("badge_activity");
}

// Has to run before tellLoginSchedule, which announces the schedule stored here. A login without
// daily_config stores nothing, yet the components are still told afterwards.
void takeLoginSchedule(const Value& data) {
    if (data.has("daily_config")) ActivitySchedule::setActivityData(data["daily_config"], true);
}

// Goes over kAll, not over the rows of kOnLogin, and guards the components one by one. With the
// guard of runHooks alone, the first component that fails would end the loop for those behind it.
void tellLoginSchedule(const Value& data) {
    for (Getter* component : kAll) guard("activity hook", [&] { component().afterLoginSchedule(data); });
}

void finishLogin(const Value& data) {
    keepBlock(data["test_reward_77779"], activityCenter().commonRewardIconTestData);
    // The declared value is also the condition, so Birthday is not called when the reply has
    // nothing there.
    if (const Value& pinata = data["birthday_pianata"])
        activity<ActivityComponent_Birthday>().dealBirthdayWeekCollectionData(pinata);
    // The counts are cleared on a login count of exactly 1; a reply with count 2 keeps what has
    // been counted since.
    if (data["daily_login_count"].asInt() == 1) activityCenter().clearEnterThemeCounts();
}

// Reached in two ways: from takeNewSchedule when the game has already been entered, and from the
// ENTER_GAME_DOWNLOAD_FINISH listener in loadActivityHooks. After entry it runs again with each
// keepalive that brings a schedule.
void fetchForLater() {
    activity<ActivityComponent_Video>().runDownloadAllVideoRes();
    activityDownloads().preloadNextDayActivityRes();
}

// The schedule is handled at once, but the downloads wait for entry. A keepalive with daily_config
// that comes before entry therefore stores the schedule and leaves fetchForLater to the listener.
void takeNewSchedule(const Value& data) {
    if (!data.has("daily_config")) return;
    ActivitySchedule::handleDailyConfigData(data);
    if (downloads().hasEnteredGame()) fetchForLater();  // else it comes with that event
}

// Separate from takeNewSchedule because of its place in the order: the event goes out after
// RepeatWin, Festival, Halloween and the others between the two rows have taken the reply.
void announceNewSchedule(const Value& data) {
    if (data.has("daily_config")) activityCenter().updateEvent("acc_on_keeplive_event");
}

void takeLobbyFooter(const Value& data) {
    if (data.has("daily_config")) ActivitySchedule::updateFooterForLL(data["daily_config"]);
}

// ---- The orders ----

using Hook = ActivityComponent;

// clang-format off
constexpr HookRow kOnLogin[] = {
    ACommon, Stamp, BYD, ATW, LaborDay, EndlessTrain, CActivityInB, WelcomeBack,
    themeAC,
    LuckyWinner, Club, Coupon,
    RC, BlastDeluxe, RepeatWin, MissionPass, CBO, BlindBox, MB, GameMaster,
    queueLoginHandlers,
    Operation, Festival, EndlessDeal, HourPromotion, Spooky, Birthday, Theme, FiveThree, Resident, Independence, Badge,
    Theme, VersionFestival, LupSpeed, Lounge, UserGuide, BC,  // Theme hears the login twice
    takeLoginSchedule, tellLoginSchedule,
    MiniGame, ThanksGiving, Christmas, Halloween,
    finishLogin,
};
// The row takeNewSchedule divides this list. Components above it take the reply while the previous
// schedule still holds, those below it with the new one. Moving a name across that row changes
// which schedule it sees.
constexpr HookRow kOnKeepalive[] = {
    ACommon, Stamp, BYD, ATW, RC, ThanksGiving, Christmas, EndlessTrain, CActivityInB, Lounge, Club, WelcomeBack,
    LuckyWinner, Coupon, BlastDeluxe,
    themeAC,
    MissionPass, CBO, VersionFestival, LupSpeed, GameMaster, BlindBox, MB, Theme, Operation, BC,
    takeNewSchedule,
    RepeatWin, Win, Spooky, Birthday, UserGuide, FiveThree, Festival, EndlessDeal, HourPromotion, Independence, Badge,
    MiniGame, Halloween,
    announceNewSchedule, slideAdvertise,
};
// A bare name gets setData and a pair gets the named hook instead, not in addition. Theme, for
// instance, has no setData call for this command, while Festival has nothing else.
constexpr HookRow kOnStatusSync[] = {
    Festival, FiveThree, VersionFestival, WelcomeBack, CActivityInB, Birthday, Halloween,
    {Theme, &Hook::onStatusSync}, {MiniGame, &Hook::onStatusSync},
    LaborDay, ThanksGiving, BC,
    {GameMaster, &Hook::onStatusSync}, {Christmas, &Hook::onStatusSync},
};
// The footer is updated after WelcomeBack and before Operation reacts to the lobby.
constexpr HookRow kOnEnterLobby[] = {
    {WelcomeBack, &Hook::onEnterLobby}, takeLobbyFooter, {Operation, &Hook::onEnterLobby},
};
constexpr HookRow kOnEnterTheme[] = {RepeatWin, Win, {ATW, &Hook::onEnterTheme}};
// The rate-us tag is stored first here, while the check that may show the dialog is a row of
// kOnFinishSpin, which runs at the end of the spin and not with this reply.
constexpr HookRow kOnBatchSpin[] = {
    takeRateUsTag,
    RepeatWin, Win, BlindBox, ThanksGiving,
    themeAC,
    {Operation, &Hook::onBatchSpin}, {Theme, &Hook::onBatchSpin},
    bydCarnivalII,
    {UserGuide, &Hook::onBatchSpin}, {Independence, &Hook::onBatchSpin},
    Birthday,
    {CActivityInB, &Hook::onBatchSpin}, {BYD, &Hook::onBatchSpin}, {ATW, &Hook::onBatchSpin},
    {VersionFestival, &Hook::onBatchSpin},
};
// Not in kReplyHooks, because no command leads here: ActivitySlotHooks::actionOnFinishSpin runs it
// with the spin's result. Badge, the one bare component, gets that result through setData with the
// tag FROM::FINISH_SPIN.
constexpr HookRow kOnFinishSpin[] = {
    {Win, &Hook::actionOnFinishSpin}, {Festival, &Hook::actionOnFinishSpin}, {Theme, &Hook::actionOnFinishSpin},
    Badge,
    {RepeatWin, &Hook::actionOnFinishSpin}, {LupSpeed, &Hook::actionOnFinishSpin},
    checkRateUs,
    {UserGuide, &Hook::actionOnFinishSpin},
    {WelcomeBack, &Hook::actionOnFinishSpin}, {Christmas, &Hook::actionOnFinishSpin},
};
// Win appears twice on purpose of the order: its setData runs early, its onCollectCoins after
// those of Theme and Operation.
constexpr HookRow kOnCollectCoins[] = {
    {RepeatWin, &Hook::onCollectCoins},
    Win, BlindBox, themeAC, Badge,
    {Theme, &Hook::onCollectCoins}, {Operation, &Hook::onCollectCoins}, {Win, &Hook::onCollectCoins},
    {Christmas, &Hook::onCollectCoins},
};
constexpr HookRow kOnCollectGiftCoin[] = {
    {LuckyWinner, &Hook::onCollectGiftCoin}, {BlastDeluxe, &Hook::onCollectGiftCoin},
    {Festival, &Hook::onCollectGiftCoin},
};
constexpr HookRow kOnCollectRewardCoin[] = {{Operation, &Hook::onCollectRewardCoins}};
constexpr HookRow kOnCollectRankManager[] = {{VersionFestival, &Hook::onCollectRankManager}};
constexpr HookRow kOnCollectDashboard[] = {Spooky, Birthday, {Festival, &Hook::onCollectDashboard}};
constexpr HookRow kOnConsumeChips[] = {{Independence, &Hook::onConsumeChips}, FiveThree, Halloween, VersionFestival};
constexpr HookRow kOnPickOrSendInbox[] = {{Festival, &Hook::onPickOrSendInbox}, {MiniGame, &Hook::onPickOrSendInbox}};
// Serves theme_map and theme_store. Badge can tell them apart by the tag, which is the command.
constexpr HookRow kOnlyBadge[] = {Badge};
constexpr HookRow kOnlyBlindBox[] = {BlindBox};
// Four commands share this list, and again the tag is what distinguishes them for Spooky.
constexpr HookRow kOnlySpooky[] = {Spooky};
// Run by updateStoreInfo without a tag. That suffices because the rows name setStoreInfo, which
// takes the data alone; a bare component added here would receive an empty `from`.
constexpr HookRow kOnStoreInfo[] = {
    {BlindBox, &Hook::setStoreInfo},
    {CBO, &Hook::setStoreInfo}, {Festival, &Hook::setStoreInfo}, {Spooky, &Hook::setStoreInfo},
    {Birthday, &Hook::setStoreInfo}, {ACommon, &Hook::setStoreInfo}, {WelcomeBack, &Hook::setStoreInfo},
    {Independence, &Hook::setStoreInfo},
};
// clang-format on

struct ReplyHooks {
    std::string_view command;
    // A view, not a copy: the rows must live as long as the routes do, which the constexpr arrays
    // at namespace scope provide.
    std::span<const HookRow> rows;
    // Takes the command unless the row names a third value. {"login", kOnLogin} thus runs with the
    // tag "login", and keepalive is the row that replaces it.
    std::string_view from = command;
};

// A new command needs a row here to reach the components; a list that stands above but is not
// named here or in ActivitySlotHooks is never run.
constexpr ReplyHooks kReplyHooks[] = {
    {"login", kOnLogin},
    {"keepalive", kOnKeepalive, FROM::KEEP_ALIVE},
    {"status_sync", kOnStatusSync},
    {"enter_lobby", kOnEnterLobby},
    {"enter_theme", kOnEnterTheme},
    {"batch_spin", kOnBatchSpin},
    {"collect_coins", kOnCollectCoins},
    {"theme_map", kOnlyBadge},
    {"theme_store", kOnlyBadge},
    {"out_of_theme", kOnlyBlindBox},
    {"consume_chips", kOnConsumeChips},
    {"pick_or_send_inbox", kOnPickOrSendInbox},
    {"collect_gift_coin", kOnCollectGiftCoin},
    {"collect_reward_coin", kOnCollectRewardCoin},
    {"collect_rank_manager", kOnCollectRankManager},
    {"collect_dashboard", kOnCollectDashboard},
    {"collect_daily_bonus", kOnlySpooky},
    {"collect_level_up_party", kOnlySpooky},
    {"cash_club_collect_challenge_prize", kOnlySpooky},
    {"collect_lucky_charms", kOnlySpooky},
};

// ---- In a slot ----

/// Guides and running features go before the game master's popup.
bool mayShowGameMaster() {
    const UserGuideControl& guide = UserGuideControl::getInstance();
    // The scene can be null, so it is tested before its origin is read. Coming from
    // welcome_back_v2 blocks the popup just while isWBTaskFir holds.
    if (guide.isWBTaskFir() && scene() && scene()->from == "welcome_back_v2") return false;
    if (luckyStar().isFirstShowSpinGuide() || MansionQuestController::getInstance().isInMansionTheme()) return false;
    // Level 4 is still too low; level 5 is the first that passes.
    if (User::getInstance().getLevel() <= 4 || guide.isUGQAvailable()) return false;
    if (themeCtl() && themeCtl()->isSpinOrFeatureState()) return false;
    // Both conditions together block it: flag 2 with index 1 gives false, flag 2 with index 2
    // gives true.
    return !(guide.getNewUserFqGmFlag() == 2 && guide.getNewUserGmGuideIndex() == 1);
}

// Brings what happens in a slot to the components, where kReplyHooks brings them the server's
// replies. loadActivityHooks registers it through listenToSlots.
class ActivitySlotHooks : public SlotHooks, public Single<ActivitySlotHooks> {
public:
    void actionOnEnterTheme(int themeId) override {
        // Guarded so that a failure in WelcomeBack does not keep the game master from its turn.
        guard("activity hook", [&] { WelcomeBack().actionOnEnterTheme(themeId); });
        // Asked after WelcomeBack has acted, so the answer reflects whatever that call has
        // changed.
        if (mayShowGameMaster()) GameMaster().actionOnEnterTheme(themeId);
    }
    void actionOnFinishSpin(int, const Value& result) override { runHooks(kOnFinishSpin, result, FROM::FINISH_SPIN); }
    void updateStoreInfo(const Value& store_info) override { runHooks(kOnStoreInfo, store_info); }

    // Spreads a new bet in a fixed order. Throughout the calls curBet already holds the new bet
    // and lastBet still the previous one: going from 100 to 200, the components see 200 and 100.
    // Keep the two assignments at their places, or that comparison is lost.
    void updateBet(double bet, double base_bet) override {
        const Value bets = Value::map({{"bet", bet}, {"base_bet", base_bet}});
        // For components that want both numbers as arguments; a failing one does not stop the rest
        // of the order.
        const auto tell = [&](Getter* component) {
            guard("activity hook", [&] { component().updateBet(bet, base_bet); });
        };
        // For views that listen by event. Nothing is pushed while the named activity can't be
        // played.
        const auto announce = [](std::string_view name, std::string_view event, const Value& payload) {
            if (activities::canPlay(name)) activities::pushEvent(event, payload);
        };

        activity<ActivityComponent_RepeatWin>().updateRepeatWinLimit(bet);
        activityCenter().curBet = bet;
        tell(Festival);
        tell(MiniGame);
        announce("balloon_challenge", EVENTNAMES::BALLOON_CHALLENGE::THEME_BET_CHANGE, bets);
        announce("archer_spin", EVENTNAMES::ARCHER_SPIN::THEME_BET_CHANGE, Value::map({{"bet", bet}}));
        tell(FiveThree);
        announce("byd_spin_restaurant", EVENTNAMES::BYDSPINRESTAURANT::BYDSPINRESTAURANT_CHANGE_BET, {});
        // One playable name of the three is enough, since firstPlayable gives an empty name when
        // there is none. The component takes the bet before the event goes out, so listeners find
        // it up to date.
        if (!activities::firstPlayable({"thanksgiving_theme_1", "thanksgiving_theme_2", "thanksgiving_theme_3"})
                 .empty()) {
            activity<ActivityComponent_ThanksGiving>().updateThanksGivingChallengeMul(bet);
            activities::pushEvent(EVENTNAMES::THANKSGIVING_THEME_CHALLENGE::THEME_BET_CHANGE, bets);
        }
        tell(RC);
        tell(ATW);  // its bet tip compares with lastBet
        // Has to stay the last step; set earlier, it would equal the new bet and ATW would see no
        // difference.
        activityCenter().lastBet = bet;
    }
};

}
}

void loadActivityHooks() {
    // The route keeps a reference to the table's row, not to the loop variable. This holds because
    // kReplyHooks has static storage; a table local to this function would be gone when the first
    // reply arrives.
    for (const components::ReplyHooks& hooks : components::kReplyHooks)
        systems().addRoutes(
            {{std::string(hooks.command), [&hooks](const Value& data) { runHooks(hooks.rows, data, hooks.from); }}});
    // Replies of features that this client does not have.
    systems().markAbsentRoutes({"theme_map", "theme_store", "collect_level_up_party",
                                "cash_club_collect_challenge_prize", "collect_lucky_charms"});
    systems().listenToSlots<components::ActivitySlotHooks>();

    // All of these listeners are registered under one owner name, which the event center is given
    // along with the event and the call.
    const auto listen = [](std::string_view event, EventCall call) {
        EventCenter::getInstance().registerEvent(event, "ActivityCenterControl", std::move(call));
    };
    listen(EVENTNAMES::THEME::STOP_BIG_WIN, [] { components::RepeatWin().onStopBigWin(); });
    listen(EVENTNAMES::THEME::IS_OUT_FREE, [] { components::Win().onOutFree(); });
    listen(EVENTNAMES::ACTIVITY_B::RECEIVE_B_SYSTEM_TYPE,
           [](const Value& message) { ActivitySchedule::refreshBConnectActivity(message); });
    // The other half of takeNewSchedule: downloads that were put off until the game is entered
    // start here.
    listen(EVENTNAMES::SYSTEM::ENTER_GAME_DOWNLOAD_FINISH, [] { components::fetchForLater(); });
}

}
