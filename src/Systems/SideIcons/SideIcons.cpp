/*
 * Registers the sidebar's side icons: for each a rule that says whether it shows, a maker for its
 * view, and its scale, order and timing. The rules combine activity schedules, installed packages,
 * the player's state and the current slot, and they are stored as functions, so they answer for
 * the moment they are asked. Makers either build a class of this program or look for a view in the
 * activity's package and fall back to a plain icon. loadSideIcons hands all this to the sidebar
 * and its configuration. It also sets up the tip, a popup, the cash back payment in the lobby and
 * the events that refresh single icons.
 */
#include "src/Systems/SideIcons/SideIcons.h"

#include "src/Absent/LoungeControl.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/Rooms.h"
#include "src/Common/Views.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/ActivityThemeConfig.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"
#include "src/Hosts/ActivityTheme/SideIconList.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/CActivityInB/ActivityComponent_CActivityInB.h"
#include "src/Systems/ActComps/EndlessDeal/ActivityComponent_EndlessDeal.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ActComps/GameMaster/ActivityComponent_GameMaster.h"
#include "src/Systems/ActComps/GameMaster/GameMasterIcon.h"
#include "src/Systems/ActComps/MiniGame/ActivityComponent_MiniGame.h"
#include "src/Systems/ActComps/Operation/ActivityComponent_Operation.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"
#include "src/Systems/ActComps/UserGuide/ActivityComponent_UserGuide.h"
#include "src/Systems/ActComps/VersionFestival/ActivityComponent_VersionFestival.h"
#include "src/Systems/ActComps/Win/ActivityComponent_Win.h"
#include "src/Systems/SideIcons/ASetIcon.h"
#include "src/Systems/SideIcons/CashBackIcon.h"
#include "src/Systems/SideIcons/ProgressIcons.h"
#include "src/Systems/SideIcons/SimpleIcons.h"

namespace ravo {

namespace {

namespace side_icons {

using Seconds = std::optional<double>;
using IconClass = std::function<Own<Node>()>;
// This applies when the schedule gives a thanksgiving entry no theme of its own.
constexpr int kThanksgivingTheme = 380;

// ---- Rules ----

int currentTheme() { return getNormalThemeId(sidebar().getThemeId()); }

// Both tests are needed: an activity can be running while its package is not installed yet, and an
// installed package says nothing about the schedule.
bool isReady(std::string_view name) { return activities::canPlay(name) && activities::isInstalled(name); }

/// The activity runs for this slot, and its package for this slot is here.
bool runsInThisSlot(std::string_view name, int packageType) {
    const auto themeId = activityCenter().getActivityThemeID(name);
    // The empty id has to be ruled out first, because the later tests read its value. The download
    // test comes last and asks for the package of exactly this theme.
    return themeId && *themeId == currentTheme() && activities::canPlay(name) &&
           !downloads().needDownload({packageType, *themeId});
}

bool gameMasterShows() {
    // The icon keeps out of the way while a new player's guided task is running, even if there is
    // time left.
    return activity<ActivityComponent_GameMaster>().getGameMasterTime(sidebar().getThemeId()) > 0 &&
           !UserGuideControl::getInstance().isNewUserTask();
}

bool missionStoreShows() {
    // A player for whom the test flag is set does not get the icon, even when the activity runs in
    // this slot.
    return runsInThisSlot("mission_store", DOWNLOAD_TYPE::MISSIONSTORE) &&
           !activity<ActivityComponent_Theme>().getMissionStoreABTest();
}

bool newUserFundShows() { return activity<ActivityComponent_UserGuide>().canShowNewUserFundThemeIcon(); }
bool noviceFundShows() { return activity<ActivityComponent_UserGuide>().canShowNoviceFundThemeIcon(); }
// Either fund takes precedence over the video and the email icon, whose rules both ask this.
bool aFundShows() { return newUserFundShows() || noviceFundShows(); }

bool slotHidesVideo() {
    const SidebarSlot* slot = sidebar().getThemeController();
    // With no slot controller there is nobody to object, so the answer is false.
    return slot && slot->needHideAdvertiseIcon();
}

bool videoCanShow() { return adControl().canShowAds(ADType::REWARDVIDEO); }

bool emailShows() {
    // The email icon fills in where no video can be shown, so the two never appear together. If a
    // video is available but the slot hides its icon, neither appears.
    return !videoCanShow() && User::getInstance().getLevel() >= 3 && !aFundShows() && isReady("collect_user_email") &&
           activity<ActivityComponent_Operation>().getUserBindedEmailFlag() != 1;
}

bool endlessDealShows() {
    // The offer needs its list of goods as well as its package; without the list the icon would
    // have nothing to sell.
    return activity<ActivityComponent_EndlessDeal>().getEndlessPromotionData().has("store_list") &&
           isReady("endless_deal");
}

bool endlessSalesShows() {
    return activity<ActivityComponent_EndlessDeal>().getEndlessSalesData().has("store_list") &&
           isReady("endless_sales");
}

bool miniGameManiaShows() {
    // Group 0 of the test does not get the icon, even when the activity is ready.
    return isReady("mini_game_mania") && activity<ActivityComponent_MiniGame>().getMiniGameManiaABtest() != 0;
}

double cashBackLeft() { return StoreControl::getInstance().getCashbackLeftTime(); }

// The optional time says when the rule's answer is due to change. While the icon shows, that is
// the end of the cash back; while it does not, there is no moment to wait for.
Seconds untilCashBackEnds(bool enabled) { return enabled ? Seconds(cashBackLeft()) : std::nullopt; }

Seconds untilLoungeEnds(bool enabled) {
    return enabled ? Seconds(LoungeControl::getInstance().getLoungeLeftTime()) : std::nullopt;
}

Seconds untilNextVideo(bool enabled) {
    // This works the other way round from the two above: a visible icon waits for nothing, and a
    // hidden one waits for the next video, provided the player may get videos at all.
    if (enabled || !adControl().isLegalUser(ADType::REWARDVIDEO)) return {};
    return adControl().getAvailableLeftTime(ADType::REWARDVIDEO);
}

int64_t archerPrizes() { return activity<ActivityComponent_CActivityInB>().countArcherPrizes(); }
// There is no real count here, so 1 merely switches the badge on. The full balloons below work the
// same way.
int64_t maniaPrizes() { return activity<ActivityComponent_MiniGame>().isMissionComplete() ? 1 : 0; }
int64_t fullBalloons() { return activity<ActivityComponent_Win>().getBalloonChallengeData().has("is_full") ? 1 : 0; }

// ---- Views ----

template <class Icon>
Own<Node> ownView() {
    return std::make_unique<Icon>();
}

/// A number on the plain icon, and the events that change it.
struct CountBadge {
    std::function<int64_t()> count;
    std::vector<std::string_view> events;
};

/// A view of the activity's package; without one, the plain icon that opens the activity's popup.
IconClass packageView(std::string_view name, std::string activity, std::string picture, const CountBadge& badge = {}) {
    // The maker outlives this call, so it copies what it captures. The view's name stays a
    // string_view, however, and has to refer to text that lives on, as the literals in the table
    // do. A badge left at its default has an empty count function and no events.
    return [=]() -> Own<Node> {
        const std::string package = activityDownloads().getPlainKey(activity);
        // The package is looked up each time an icon is made and not at registration, so a view
        // that arrives later is used the next time.
        if (Views::getInstance().has(package, name)) return Views::getInstance().make(package, name);
        return std::make_unique<PlainSidebarIcon>(PlainIconSettings{
            .id = activity,
            .picture = picture,
            .count = badge.count,
            .timeLeft = [activity] { return activityCenter().getShownLeftTime(activity).value_or(0); },
            .onTimeUp =
                [activity] {
                    // The same two steps, in the same order, as when the time of the cash back
                    // icon runs out.
                    refreshThemeIcons(activity);
                    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::C_SIDE_UPDATE);
                },
            .onTap = [activity] { activityPopups().showActivityDialog(activity, 0, {}, true); },
            .events = badge.events});
    };
}

// Both fund entries use this maker; they differ in their rules and their scale.
Own<Node> makeFundIcon() { return activity<ActivityComponent_UserGuide>().noviceFund.makeThemeIcon(); }

/// It shows in the slot that the schedule names.
SideIconEntry thanksgivingBar(const std::string& name) {
    // The three thanksgiving entries share this rule and differ only in name, which is captured by
    // value because the rule outlives the call.
    return {.name = name,
            .enable =
                [name] {
                    // An entry without a scheduled theme can show only in theme 380. The name
                    // decides the schedule, but the package that must be installed is the same for
                    // all three.
                    return currentTheme() == activityCenter().getActivityThemeID(name).value_or(kThanksgivingTheme) &&
                           activities::canPlay(name) && activities::isInstalled("thanksgiving_theme");
                },
            .iconClass = packageView("InGameBar", name, "gift"),
            .initScale = {1.3f, 1.3f},
            .initZorder = 2,
            .keep_side = true};
}

/// In the order of priority.
std::vector<SideIconEntry> c_config() {
    // Names are more than labels here: cash_back and game_master are also used to refresh these
    // icons from events, and tipClass has to match the key under which the tip is registered
    // below. Only entries whose rule changes at a known time have updateTime. The others depend on
    // events or on being asked again.
    return {
        {.name = "game_master",
         .enable = gameMasterShows,
         .iconClass = ownView<ActivityThemeIconGameMaster>,
         .initScale = {0.8f, 0.8f}},
        thanksgivingBar("thanksgiving_theme_1"),
        thanksgivingBar("thanksgiving_theme_2"),
        thanksgivingBar("thanksgiving_theme_3"),
        {.name = "mission_store",
         .enable = missionStoreShows,
         .iconClass = ownView<ActivityThemeIconMissionStore>,
         .initScale = {0.9f, 0.9f},
         .initScale_v = Vec2{1.125f, 1.125f}},
        {.name = "mega77",
         .enable = [] { return runsInThisSlot("mega77", DOWNLOAD_TYPE::MEGA77); },
         .iconClass = ownView<ActivityThemeIconMegaSS>,
         .initScale = {0.9f, 0.9f}},
        {.name = "cash_back",
         .enable = [] { return cashBackLeft() > 0; },
         .iconClass = ownView<ActivityThemeIconCashBack>,
         .tipClass = "ActivityThemeTipCashBack",
         .tipNodeBgScale = 0,
         .updateTime = untilCashBackEnds},
        {.name = "repeat_win_plus",
         .enable = [] { return activities::canPlay("repeat_win_plus"); },
         .iconClass = ownView<ActivityThemeIconRepeatWinPlus>},
        {.name = "balloon_challenge",
         .enable = [] { return activity<ActivityComponent_Win>().canShowBalloonChallenge(); },
         .iconClass = packageView("BalloonChallengeThemeIcon", "balloon_challenge", "poster/nopack/motif_balloons.png",
                                  {fullBalloons, {EVENTNAMES::ACTIVITY_THEME::C_UPDATE_BALLOON_CHALLENGE}})},
        {.name = "love_task",
         .enable = [] { return activity<ActivityComponent_VersionFestival>().canShowLoveTask(); },
         .iconClass = packageView("LoveTaskThemeIcon", "love_task", "heart")},
        {.name = "boosted_wins",
         .enable = [] { return activities::canPlay("boosted_wins"); },
         .iconClass = ownView<ActivityThemeIconBoostedWins>},
        {.name = "advertise",
         .enable = [] { return videoCanShow() && !aFundShows() && !slotHidesVideo(); },
         .iconClass = ownView<ActivityThemeIconAdvertise>,
         .keep_side = true,
         .updateTime = untilNextVideo},
        {.name = "spin_reward",
         .enable = [] { return LobbyControl::getInstance().isLoungeAvailable(); },
         .iconClass = ownView<ActivityThemeIconSpinRewards>,
         .initScale = {0.9f, 0.9f},
         .updateTime = untilLoungeEnds},
        {.name = "collect_user_email",
         .enable = emailShows,
         .iconClass = packageView("CollectUserEmailIngameNode", "collect_user_email", "mail"),
         .initZorder = 1,
         .keep_side = true},
        {.name = "new_user_fund",
         .enable = newUserFundShows,
         .iconClass = makeFundIcon,
         .initScale = {0.8f, 0.8f},
         .initZorder = 1,
         .keep_side = true},
        {.name = "novice_fund",
         .enable = noviceFundShows,
         .iconClass = makeFundIcon,
         .initZorder = 1,
         .keep_side = true},
        {.name = "cloud_deal",
         .enable = [] { return static_cast<bool>(StoreControl::getInstance().getPCDealData()); },
         .iconClass = packageView("CloudDealEntranceIcon", "cloud_deal", "coins"),
         .initScale = {1.2f, 1.2f},
         .initZorder = 1,
         .keep_side = true},
        {.name = "endless_deal",
         .enable = endlessDealShows,
         .iconClass = packageView("EndlessDealThemeIcon", "endless_deal", "chest")},
        {.name = "halloween_store",
         .enable = [] { return activity<ActivityComponent_Festival>().showHalloweenStore(); },
         .iconClass = packageView("HalloweenStoreThemeIcon", "halloween_store", "bag"),
         .initScale = {0.8f, 0.8f},
         .initZorder = 1},
        {.name = "mini_game_mania",
         .enable = miniGameManiaShows,
         .iconClass = packageView(
             "MiniGameManiaThemeIcon", "mini_game_mania", "dice",
             {maniaPrizes, {EVENTNAMES::MINI_GAME_MANIA::SPIN_REFRESH, EVENTNAMES::MINI_GAME_MANIA::STATUS_CHANGE}}),
         .initScale = {0.8f, 0.8f},
         .initZorder = 1},
        {.name = "archer_spin",
         .enable = [] { return activity<ActivityComponent_CActivityInB>().canShowArcherSpin(); },
         .iconClass = packageView("ArcherSpinThemeIcon", "archer_spin", "arrow",
                                  {archerPrizes, {EVENTNAMES::ARCHER_SPIN::SYNC}}),
         .initZorder = 1},
        {.name = "endless_sales",
         .enable = endlessSalesShows,
         .iconClass = packageView("EndlessSalesThemeIcon", "endless_sales", "ticket"),
         .initZorder = 1},
        {.name = "labor_day_collection",
         .enable = [] { return isReady("labor_day_collection"); },
         .iconClass = packageView("LaborDayThemeIcon", "labor_day_collection", "cards"),
         .initZorder = 1},
    };
}

}

/// One entry stands for the three collections, as soon as one of them can be played.
void addNodeToThemeFooterList() {
    // The provider can run again, so it first looks for an icon that is already in the list. It
    // only ever adds: this function does not take the icon away when the last collection closes.
    if (!sidebar().getThemeBNodeByName("a_set_node") && ActivityThemeIconASetNode::isDue())
        sidebar().addToBList("a_set_node", std::make_unique<ActivityThemeIconASetNode>());
}

// Keeps the prize between the server's reply and the moment the lobby is ready to show it.
struct CashBack : Single<CashBack> {
    BookedPrize prize;
};

/// The cash back of a time that is over is shown once the lobby stands.
void addCashBackPayment() {
    LobbyThemeControl::getInstance().addEnterHandler("cash_back", [](const Value&, Once<> next) {
        // The exchange takes the prize out and leaves an empty one behind, so it cannot be shown a
        // second time. The next step goes along to show, which has to carry on the chain of lobby
        // steps.
        std::exchange(CashBack::getInstance().prize, {}).show(std::move(next));
    });
    const auto queuePrize = [](const Value& reply) {
        // Most replies need no payment at all; without a prize nothing is queued and the lobby
        // opens without this step.
        if (!reply["cashback_prize"]) return;
        // The prize is stored before the step is queued, because the handler reads it from here
        // and gets no data of its own.
        CashBack::getInstance().prize = BookedPrize(reply["cashback_prize"], {.title = {"SIDE_ICON.cash_back"}});
        LobbyThemeControl::getInstance().addEnterHandleData("cash_back");
    };
    // The prize travels in the reply to entering the lobby, which is why both halves of this
    // function are tied to the lobby.
    systems().addRoutes({{"enter_lobby", queuePrize}});
}

}

// Makes everything above known to the rest of the game. Nothing is drawn here: the icons
// themselves come into being later, when their makers or the provider are called.
void loadSideIcons() {
    // The collections' icon is no row of the table, because it goes into the sidebar's B list and
    // the function itself decides whether it is due.
    sidebar().addProvider(addNodeToThemeFooterList);
    // The loop keeps the returned vector alive until it ends, so its entries can be moved out
    // instead of copied.
    for (SideIconEntry& entry : side_icons::c_config())
        ActivityThemeConfig::getInstance().addSideIcon(std::move(entry));
    // The key is the text that the cash back entry gives as its tipClass. If one is renamed
    // without the other, the entry's tip is no longer found under its name.
    ActivityThemeConfig::getInstance().addCTipClass(
        "ActivityThemeTipCashBack", [](std::string_view) { return std::make_unique<ActivityThemeTipCashBack>(); });
    // This activity has no look of its own in this code, so its popup is put together from a
    // standard page and a single text.
    addPlainPopup({.key = "lounge_deal",
                   .look = ActivityLook{"PLAIN_POPUP.title_spin_rewards", "gold", "rays", "wheel"},
                   .fill = [](PlainPage& page) { page.text = {"SIDE_ICON.lounge_deal"}; }});
    addCashBackPayment();
    // Time that is granted inside a slot brings its icon at once.
    EventCenter::getInstance().registerEvent(EVENTNAMES::ACTIVITY_THEME::C_UPDATE_CASH_BACK, "SideIconList",
                                             [] { refreshThemeIcons("cash_back"); });
    // The icon cannot listen for its own start while it does not exist yet, so the refresh is
    // registered here, outside any icon.
    EventCenter::getInstance().registerEvent(EVENTNAMES::ACTIVITY_THEME::C_GAME_MASTER_START, "SideIconList",
                                             [] { refreshThemeIcons("game_master"); });
}

}
