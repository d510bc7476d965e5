// The rules of the cards of the game's systems: new and returning players, banks, slots, club and the like.

#include "engine/scene/Label.h"
#include "src/Absent/CashClubController.h"
#include "src/Absent/DedaVeController.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/RavoState.h"
#include "src/Common/libMM.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityCenter/ActivitySchedule.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/BC/ActivityComponent_BC.h"
#include "src/Systems/ActComps/Coupon/ActivityComponent_Coupon.h"
#include "src/Systems/ActComps/UserGuide/ActivityComponent_UserGuide.h"
#include "src/Systems/ActComps/WelcomeBack/ActivityComponent_WelcomeBack.h"
#include "src/Systems/LuckyStar/WelcomeBackWeekController.h"
#include "tests/client/LiveGame.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using testing::ElementsAre;

// Logs in a player of level 30 for each test and offers two ways to look at a card: by calling the
// functions of its registry entry, as clipsOf and labelsOf do, or by putting a real LobbyCard into
// the scene and searching it with reads. The tests steer both by feeding schedules and component
// data or by replacing a controller.
struct SystemCardsTest : LiveGame {
    using Texts = std::vector<std::string>;

    // Answers from plain fields, so a test can change the player's situation between two
    // expectations without another login. `end` is a server time in seconds, and the time left
    // goes below zero once the server clock has passed it.
    struct Guide : UserGuideControl {
        bool isNewUser() const override { return isNew; }
        bool isUGQAvailable() const override { return hasQuest; }
        bool isUGQABTest() const override { return isInTest; }
        double getUserGuideLeftTime() const override { return end - static_cast<double>(serverSeconds()); }
        bool isNew = false, hasQuest = false, isInTest = false;
        double end = 0;
    };

    SystemCardsTest() { logIn({"level 30"}); }

    // The result of find is dereferenced unchecked, so the name has to be a registered one.
    static const ActivityConfigEntry& entry(std::string_view name) {
        return *ActivityRegistry::getInstance().find(name);
    }
    /// It alone runs, with these further fields.
    static void schedule(std::string_view name, std::string_view fields = "{}") {
        Value record = json::parse(fields);
        // Written after the parse, so `fields` can't override the type or the end. 500'000 seconds
        // are more than five days, far beyond the few seconds that a test plays. `fields` has to
        // be a JSON object for these two to be added.
        record.set("type", entry(name).id()).set("end_time", serverSeconds() + 500'000);
        ActivitySchedule::setActivityData(Value::map({{"activity", Value::list({record})}}));
    }
    static void setStore(std::string_view store_info) {
        StoreControl::getInstance().updatePurchaseItems(json::parse(store_info));
    }
    // The scene takes ownership, so the reference holds for as long as the card stays its child.
    // Nothing here removes earlier cards, and several can stand in the scene at once; that is why
    // reads is given one card and not the scene.
    static LobbyCard& showCard(std::string_view name, LobbyCard::Form form = LobbyCard::Form::Display) {
        return *scene()->addChild(std::make_unique<LobbyCard>(entry(name).id(), form));
    }
    /// Each as "path:animation", the path filled in.
    static Texts clipsOf(std::string_view name) {
        // Keeps the order that the entry returns, and the tests compare it by position.
        Texts clips;
        for (const LobbyCardSpine& clip : entry(name).spineConfigFunc())
            clips.push_back(fillActivityPath(entry(name), clip.path) + ":" + clip.animationName);
        return clips;
    }
    static Texts labelsOf(std::string_view name) {
        Texts texts;
        for (const LobbyCardLabel& label : entry(name).showLabel()) texts.push_back(label.text);
        return texts;
    }
    // Searches the tree depth first and stops at an invisible node, so a text below a hidden
    // parent counts as unread. A part of the label's text is enough, which lets a test look for
    // just the start of a clock.
    static bool reads(const Node& node, std::string_view part) {
        if (!node.visible()) return false;
        const auto* label = dynamic_cast<const Label*>(&node);
        if (label && label->text().find(part) != std::string::npos) return true;
        return std::ranges::any_of(node.children(), [part](const auto& child) { return reads(*child, part); });
    }
};

TEST_F(SystemCardsTest, DedaVesCollectionNeedsTheLevelAndAPlainName) {
    // Always available, so that only the record and the player's level are left to decide.
    struct Running : DedaVeController {
        bool isAvailable() const override { return true; }
        Value getCurrentCollectAciivityCData() const override { return record; }
        Value record;
    };
    Running& game = app().replace<Running>();
    const ActivityConfigEntry& card = entry("deda_ve_collect_c");
    // Level 1999 is one short of the limit: the card isn't offered yet, but its background is
    // already known, because that depends on the name alone. A name with a path in it and a null
    // record both give an empty background, even at level 2000.
    const struct {
        const char* record;
        int level;
        bool isOffered;
        std::string background;
    } kCases[] = {
        {R"({"activity_name": "fall_7"})", 1999, false, "activities/fall_7/lobby_display.png"},
        {R"({"activity_name": "fall_7"})", 2000, true, "activities/fall_7/lobby_display.png"},
        {R"({"activity_name": "../config"})", 2000, false, ""},
        {"null", 2000, false, ""},
    };
    for (const auto& each : kCases) {
        SCOPED_TRACE(each.record);
        game.record = json::parse(each.record);
        User::getInstance().level = each.level;
        EXPECT_EQ(card.enable_func(), each.isOffered);
        EXPECT_EQ(card.bgFunc(), each.background);
        // A usable name brings one package and two clips. A refused one must bring none, or the
        // card would ask for files under a path built from that name.
        EXPECT_EQ(card.relatedPackages().size(), each.background.empty() ? 0u : 1u);
        EXPECT_EQ(card.spineConfigFunc().size(), each.background.empty() ? 0u : 2u);
    }
}

TEST_F(SystemCardsTest, TheClubsChestBeforeAnyDataAndWhenComplete) {
    const std::string folder = "activities/club_chest_upgrade/";
    EXPECT_EQ(clipsOf("club_chest_upgrade").back(), folder + "spines/ad_xz1/spine:animation6");
    EXPECT_EQ(entry("club_chest_upgrade").showSpriteFunc().size(), 1u);

    // A count of 7 is the complete state. It changes three things together: the clips move from
    // ad_xz1 to ad_xz5 with a title in front, the background becomes lobby_bg2.png, and the single
    // sprite goes away.
    struct Complete : CashClubController {
        int getChestCount() const override { return 7; }
    };
    app().replace<Complete>();
    EXPECT_THAT(clipsOf("club_chest_upgrade"), ElementsAre(folder + "spines_l/spine_title_upgrade/spine:animation",
                                                           folder + "spines/ad_xz5/spine:animation3"));
    EXPECT_EQ(entry("club_chest_upgrade").bgFunc(), folder + "lobby_bg2.png");
    EXPECT_TRUE(entry("club_chest_upgrade").showSpriteFunc().empty());
}

TEST_F(SystemCardsTest, TestActivitiesAreForDebugBuilds) {
    // The same id is asked in both modes, which shows that the flag is read at each call and not
    // kept from the first one.
    for (const bool isDebug : {true, false}) {
        state().appDebugMode = isDebug;
        EXPECT_EQ(activityCenter().getActivityEnableByID("test_activity_2"), isDebug);
    }
}

TEST_F(SystemCardsTest, FinalDayFlagsFollowTheActivitysOwnRecord) {
    using enum LobbyCard::Form;
    // Each card is paired with the form in which its flag is looked for.
    const std::pair<const char*, LobbyCard::Form> kCards[] = {{"blast_deal3", AdSlot},
                                                              {"cooking_deal2", AdSlot},
                                                              {"tourn_cash_challenge", AdSlot},
                                                              {"badge_challenge_new_game", Display},
                                                              {"badge_challenge_new_game_extend", Display}};
    // Every card is shown under every running activity, 25 pairs in all, and only the five where
    // both names agree may read the flag. This catches a card that takes final_day from another
    // activity's record.
    for (const auto& [running, unused] : kCards) {
        schedule(running, R"({"final_day": 1, "tid": 102})");
        for (const auto& [name, form] : kCards)
            EXPECT_EQ(reads(showCard(name, form), "FINAL DAY"), name == running) << name << " while " << running;
    }

    // This time the card is built while its record has no flag, and the record changes under it.
    schedule("tourn_cash_challenge");
    const LobbyCard& card = showCard("tourn_cash_challenge", AdSlot);
    schedule("tourn_cash_challenge", R"({"final_day": 1})");
    EXPECT_FALSE(reads(card, "FINAL DAY"));
    // Right after the change the card still reads as before. It catches up while time passes, and
    // 5.1 seconds have to be enough for that.
    play(5.1);
    EXPECT_TRUE(reads(card, "FINAL DAY"));
}

TEST_F(SystemCardsTest, ASlotChoosesItsClips) {
    // A tid may come as a number or as a string. For mission_store it also decides the order: 296
    // puts the spines_l clip first, 102 puts it last. A tid with a path in it leaves the filled-in
    // path empty, so only ":animation" remains, and mega77_extend has no clips at all for 999.
    const struct {
        const char *name, *fields;
        Texts clips;
    } kCases[] = {
        {"mega77", R"({"tid": 325})", {"mega77/mega77_325/spines_v/bg1/spine:animation"}},
        {"theme_video", R"({"tid": "327"})", {"new_theme/new_theme327/spines_v/video1/spine:animation"}},
        {"mission_store",
         R"({"tid": 296})",
         {"mission_store/mission_store296/spines_l/bg1/spine:animation",
          "mission_store/mission_store296/spines/bg/spine:animation3"}},
        {"mission_store",
         R"({"tid": 102})",
         {"mission_store/mission_store102/spines/bg/spine:animation3",
          "mission_store/mission_store102/spines_l/bg1/spine:animation"}},
        {"mega77", R"({"tid": "../../x"})", {":animation", ":animation"}},
        {"mega77_extend", R"({"tid": 102})", {"mega77_extend/mega77_102/spines_v/bg/spine:animation"}},
        {"mega77_extend", R"({"tid": 999})", {}},
    };
    for (const auto& each : kCases) {
        schedule(each.name, each.fields);
        EXPECT_EQ(clipsOf(each.name), each.clips) << each.fields;
    }
}

TEST_F(SystemCardsTest, ASlotsFurtherPackagesAndThePreSalesDialog) {
    // Two packages are listed even before anything is scheduled, while the card itself stays off.
    EXPECT_EQ(entry("theme_pre_sale").relatedPackages().size(), 2u);
    EXPECT_FALSE(entry("theme_pre_sale").enable_func());
    schedule("theme_pre_sale", R"({"tid": 102})");
    EXPECT_EQ(entry("theme_pre_sale").relatedPackages().back(), Package(DOWNLOAD_TYPE::THEME_ICON_SPINE, 102));
    EXPECT_EQ(entry("theme_pre_sale").popupDialog(), "ThemePreSaleDialog");
    // The prize type alone changes the dialog; the tid is the same as before.
    schedule("theme_pre_sale", R"({"tid": 102, "prize_type": "piggy"})");
    EXPECT_TRUE(entry("theme_pre_sale").enable_func());
    EXPECT_EQ(entry("theme_pre_sale").popupDialog(), "ThemePreSaleMBDialog");

    schedule("theme_limit_rank", R"({"tid": 101})");
    EXPECT_THAT(entry("theme_limit_rank").relatedPackages(), ElementsAre(Package(DOWNLOAD_TYPE::THEME_RANK, 101)));
    // This tid gives an empty list, where 101 gave exactly one package.
    schedule("theme_limit_rank", R"({"tid": 10101})");
    EXPECT_TRUE(entry("theme_limit_rank").relatedPackages().empty());
}

TEST_F(SystemCardsTest, TheBeginnerCouponsNumber) {
    // coupon_index counts from one, so index 2 picks the ratio 450, and 1 + 450 / 100 = 5.5 is
    // shown as "5X" with the fraction dropped. A coupon without a ratio gives "3X". An empty
    // record and an index past the end of the list (4 of 1) both fall back to "2X".
    const std::pair<const char*, const char*> kCases[] = {
        {"{}", "2X"},
        {R"({"coupon_index": 2, "reward": {"coupon_list": [{"ratio": 100}, {"ratio": 450}]}})", "5X"},
        {R"({"coupon_index": 1, "reward": {"coupon_list": [{"cid": 1}]}})", "3X"},
        {R"({"coupon_index": 4, "reward": {"coupon_list": [{"ratio": 800}]}})", "2X"},
    };
    for (const auto& [record, number] : kCases) {
        activity<ActivityComponent_Coupon>().setData(
            Value::map({{"new_user_coupon_activity_43022", json::parse(record)}}), FROM::LOGIN);
        // The number is part of a sprite and not a label, so it is read from the last sprite's
        // standInText.
        EXPECT_EQ(entry("beginner_coupon").showSpriteFunc().back().standInText, number) << record;
    }
}

TEST_F(SystemCardsTest, TheBeginnerCouponWaitsForTheFirstVisitToTheStore) {
    logIn({"on store", "activity on beginner_coupon"});
    const ActivityConfigEntry& card = entry("beginner_coupon");
    EXPECT_FALSE(card.enable_func());
    EXPECT_TRUE(card.no_show_lobby());

    // Set by hand in place of a real visit. The key by itself turns the card on and lifts its ban
    // from the lobby.
    libMM::setIntegerForKey("beginner_coupon_first_enter_store", 1);
    EXPECT_TRUE(card.enable_func());
    EXPECT_FALSE(card.no_show_lobby());
    EXPECT_EQ(card.getStrFunc(), "COMMON_BUTTON.redeem");
    // Calls the entry's action directly, without a card on screen, and then leaves two seconds for
    // the screen that it opens.
    card.touchFunc();
    play(2);
    EXPECT_TRUE(showsText("COUPON +100%"));

    // With the coupons gone the card has no end to count down to, hence -1, and its button offers
    // coins in place of the coupon.
    CouponController::getInstance().reset();
    EXPECT_EQ(card.end_time(), -1);
    EXPECT_EQ(card.getStrFunc(), "COMMON_BUTTON.get_coins");
}

TEST_F(SystemCardsTest, TheGuidesQuestPartsBonanzaAndWelcomeByPurchase) {
    Guide& guide = app().replace<Guide>();
    // Only a player who has the quest and is outside the test sees one card of the two: the
    // welcome before the first purchase, the bonanza after it. In the other rows both are shown,
    // whether or not something was bought.
    const struct {
        bool hasQuest, isInTest, hasBought;
        bool hasBonanza, hasWelcome;
    } kCases[] = {
        {true, false, false, false, true}, {true, false, true, true, false}, {true, true, false, true, true},
        {false, false, false, true, true}, {false, false, true, true, true},
    };
    for (const auto& each : kCases) {
        guide.hasQuest = each.hasQuest;
        guide.isInTest = each.isInTest;
        User::getInstance().total_purchase = each.hasBought ? 1 : 0;
        // The rows have no name, so a failure prints the row's index, found by pointer
        // subtraction.
        EXPECT_EQ(!entry("coin_bonanza").no_show_lobby(), each.hasBonanza) << &each - kCases;
        EXPECT_EQ(!entry("welcome_to_qd").no_show_lobby(), each.hasWelcome) << &each - kCases;
    }
}

TEST_F(SystemCardsTest, TheWelcomesClockEndsOnce) {
    // Three seconds are left when the card is shown.
    app().replace<Guide>().end = static_cast<double>(serverSeconds() + 3);
    int ends = 0;
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::ACTIVITY_C_SPECIAL::WELCOME_TO_QD_AD, [&ends](const Value&) { ++ends; }, scene());
    const LobbyCard& card = showCard("welcome_to_qd");
    EXPECT_TRUE(reads(card, "00:00:03"));
    // Runs about five seconds past the end. The guide's time left is negative by then, yet the
    // clock has to stop at zero, and the event must not be sent again while the time stays used
    // up.
    play(8);
    EXPECT_TRUE(reads(card, "00:00:00"));
    EXPECT_EQ(ends, 1);
}

TEST_F(SystemCardsTest, NewPlayersLevelsAndTimes) {
    // Levels 11 to 19 are offered, both ends included; 10 and 20 are the nearest levels outside.
    for (const auto& [level, isOffered] : {std::pair{10, false}, {11, true}, {19, true}, {20, false}}) {
        User::getInstance().level = level;
        EXPECT_EQ(entry("newuser_mb_coupon").enable_func(), isOffered) << level;
    }

    Guide& guide = app().replace<Guide>();
    guide.isNew = true;
    // Being new isn't enough: before the store has sent any data there is no bonus to fetch.
    EXPECT_FALSE(entry("newuser_store_bonus").enable_func());
    // One second before next_time the bonus is still closed; at the very second it is open, so the
    // limit itself counts as due.
    for (const int ahead : {1, 0}) {
        StoreControl::getInstance().updatePurchaseItems(Value::map({{"next_time", serverSeconds() + ahead}}));
        EXPECT_EQ(entry("newuser_store_bonus").enable_func(), ahead == 0);
    }
}

TEST_F(SystemCardsTest, TheEmailCardIsForNewPlayersAndTheSocialTasksForOthers) {
    logIn({"activity on daily_coins_ins"});
    Guide& guide = app().replace<Guide>();
    for (const bool isNew : {true, false}) {
        guide.isNew = isNew;
        EXPECT_EQ(entry("collect_user_email").no_show_lobby(), !isNew);
        EXPECT_EQ(entry("daily_coins_ins2").enable_func(), !isNew);
        // Only daily_coins_ins was switched on, so this card stays off for both kinds of player.
        EXPECT_FALSE(entry("daily_coins_fb").enable_func());
    }
}

TEST_F(SystemCardsTest, TheFirstOffersCardNeedsADealAndGoesWithTheFirstPurchase) {
    EXPECT_FALSE(shown("card_promotion_display"));
    // The first login ran without the store and therefore had no deal to show. Logging in again
    // with the store on brings the card.
    logIn({"on store"});
    play(2);
    EXPECT_THAT(labelsOf("promotion_display"), ElementsAre(testing::StartsWith("$")));
    tap("card_promotion_display.btn");
    play(2);
    step("expect popup deal");
    step("back");
    play(1);

    // The purchase goes the whole way through the screens, from buying to paying to collecting,
    // because the card has to leave as a result of it. The pauses give each screen time to appear.
    step("buy 17");
    play(1);
    tap("btn_pay");
    play(3);
    tap("btn_collect");
    play(4);
    EXPECT_FALSE(shown("card_promotion_display"));
}

TEST_F(SystemCardsTest, AFundsClockShowsOnItsLastDayAndRebuildsTheLobby) {
    // Feeds the fund through the handler for purchases, with one row in each reward list and an
    // end the given number of seconds from now.
    const auto endIn = [](int64_t seconds) {
        Value record = json::parse(R"({"veteran_reward": [[90, 1, 2, 0]], "veteran_reward_pay": [[90, 1, 2, 0]]})");
        record.set("veteran_end_time", serverSeconds() + seconds);
        activity<ActivityComponent_UserGuide>().veteranFund.onPurchase(Value::map({{"veteran_fund_status", record}}));
    };
    // A day has 86'400 seconds, so this is two seconds more than a day. The clock is still hidden
    // at first, and about four seconds later some 86'398 seconds are left, which is 23:59:58.
    endIn(86'402);
    schedule("veteran_fund");
    play(0.1);
    EXPECT_THAT(clipsOf("veteran_fund"), ElementsAre(testing::EndsWith(":animation1")));
    // A handle to the card that the lobby made for itself. It turns false when that node is gone,
    // which is how the test notices the rebuild.
    const NodeHandle inLobby = shown("card_veteran_fund");
    ASSERT_TRUE(inLobby);
    const LobbyCard& card = showCard("veteran_fund");
    // Any clock would contain a colon, so this rules out every time at once.
    EXPECT_FALSE(reads(card, ":"));

    play(4);
    // The last digit is left open, so a few seconds of delay don't matter.
    EXPECT_TRUE(reads(card, "23:59:5"));
    EXPECT_THAT(clipsOf("veteran_fund"), ElementsAre(testing::EndsWith(":animation2")));
    EXPECT_FALSE(inLobby);
}

TEST_F(SystemCardsTest, TheWelcomeHomeCardsChangeWhenThePrizeIsTaken) {
    // The second card's name differs from the field that feeds it: welcome_home_v2 reads
    // welcome_home_new.
    for (const auto& [name, field] :
         {std::pair{"welcome_home", "welcome_home"}, {"welcome_home_v2", "welcome_home_new"}}) {
        const auto setBox = [field = field](int state) {
            // The state is the third value of a box.
            const Value boxes = Value::list({Value::list({10, Value::map(), state})});
            const Value record = Value::map({{"end_ts", serverSeconds() + 1000}, {"prize_list", boxes}});
            activity<ActivityComponent_WelcomeBack>().setData(Value::map({{field, record}}), FROM::COLLECT_STORE);
        };
        setBox(WelcomeHomeRecord::kDue);
        const LobbyCard& card = showCard(name);
        EXPECT_TRUE(reads(card, "COLLECT")) << name;
        EXPECT_FALSE(entry(name).no_show_lobby());
        // No time is played between the new data and the check, so the card that is already on
        // screen has to follow the data at once. The final-day flag, by contrast, may take a few
        // seconds.
        setBox(WelcomeHomeRecord::kCollected);
        EXPECT_TRUE(reads(card, "GREAT")) << name;
        EXPECT_TRUE(entry(name).no_show_lobby());
    }
}

TEST_F(SystemCardsTest, TheReturningWeeksDays) {
    // Holds today at 2 and leaves the signs to each case.
    struct Week : WelcomeBackWeekController {
        Value getWeekSign() const override { return signs; }
        int getTodayIndex() const override { return 2; }
        Value signs;
    };
    Week& week = app().replace<Week>();
    // Today's index counts from one, so 2 means the second sign. In [1, 0, ...] it is still open
    // and the card says collect; in [1, 1, 0, ...] it is done, but the card stays because later
    // days are open. With all seven signed, or no data, the card isn't offered.
    const struct {
        const char* signs;
        bool isOffered;
        const char *image, *animation;
    } kCases[] = {
        {"null", false, "great.png", ":animation2"},
        {"[1, 0, 0, 0, 0, 0, 0]", true, "collect.png", ":animation1"},
        {"[1, 1, 0, 0, 0, 0, 0]", true, "great.png", ":animation2"},
        {"[1, 1, 1, 1, 1, 1, 1]", false, "great.png", ":animation2"},
    };
    for (const auto& each : kCases) {
        SCOPED_TRACE(each.signs);
        week.signs = json::parse(each.signs);
        EXPECT_EQ(entry("week_back").enable_func(), each.isOffered);
        EXPECT_EQ(entry("week_back").no_show_lobby(), !each.isOffered);
        EXPECT_TRUE(entry("week_back").showSpriteFunc().front().path.ends_with(each.image));
        EXPECT_TRUE(clipsOf("week_back").front().ends_with(each.animation));
    }
}

TEST_F(SystemCardsTest, TheStoresNumbers) {
    // Only the "piggy" kind has a percentage, so a card that asks for another kind gets 0.
    struct Coupons : CouponController {
        double getCouponPercent(std::string_view kind) const override { return kind == "piggy" ? percent : 0; }
        double percent = 0;
    };
    Coupons& coupons = app().replace<Coupons>();
    // Before the store's data arrives one card shows a zero and the other an empty text; neither
    // may fail.
    EXPECT_THAT(labelsOf("super_saver"), ElementsAre("0X"));
    EXPECT_THAT(labelsOf("zorlex_vault_display"), ElementsAre(""));

    // The saver's ratio is in percent, and its fraction is kept: 250 / 100 = 2.5.
    setStore(R"({"super_saver_ratio": 250, "piggy_bank": {"percent": 300}})");
    EXPECT_THAT(labelsOf("super_saver"), ElementsAre("2.5X"));
    EXPECT_THAT(labelsOf("piggy"), ElementsAre("6X"));
    EXPECT_THAT(labelsOf("zorlex_vault_display"), ElementsAre("4X"));
    // The store's data stays the same; the coupon alone brings the vault's label from 4X down to
    // 3X, so the label has to be worked out anew at each call.
    coupons.percent = 100;
    EXPECT_THAT(labelsOf("zorlex_vault_display"), ElementsAre("3X"));
}

TEST_F(SystemCardsTest, TheFlameChallengeLeadsToTheSlotsOnceAllIsCollected) {
    logIn({"level 60", "activity on razodod_uzederezu_pve"});
    const LobbyCard& card = showCard("razodod_uzederezu_pve");
    const ActivityConfigEntry& rules = entry("razodod_uzederezu_pve");
    EXPECT_TRUE(rules.enable_func());
    EXPECT_EQ(rules.getStrFunc(), "COMMON_BUTTON.free_prizes");

    // Both prizes are marked as collected. The card already on screen changes its button, and the
    // entry is no longer enabled.
    activity<ActivityComponent_BC>().setData(json::parse(R"({"bc_challenge_31005_status": {"collected": [1, 1]}})"),
                                             {});
    EXPECT_TRUE(reads(card, "GO PLAY"));
    EXPECT_FALSE(rules.enable_func());
    int requests = 0;
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::LOBBY::SHOW_GAME_MASTER_SIDER, [&requests](const Value&) { ++requests; }, scene());
    // The action still works on an entry that is off, but it now asks for the list of slots
    // through the event, exactly once, and opens no dialog, as the absent close button shows.
    rules.touchFunc();
    play(1);
    EXPECT_EQ(requests, 1);
    EXPECT_FALSE(shown("btn_close"));
}

}
}
