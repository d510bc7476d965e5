/*
 * Checks what the activity lobby shows for a given schedule, and how the steps after a purchase
 * follow one another, in a client that plays against a server the test can command. A test hands
 * the client a schedule as JSON, or gives the server orders and sets its clock, lets time pass
 * with play(), and then reads the lobby's lists or looks for nodes and texts in the scene. Test
 * entries go into the shared registry, where the lobby finds them. The second fixture feeds
 * replies to the purchase chain and counts how often it reports its end.
 */
#include "src/Hosts/ActivityCenter/ActivityLobby.h"

#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "src/Absent/LoungeControl.h"
#include "src/Common/GameScene.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/Activity/ADAnim.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/ActivityCenter/ActivitySchedule.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityCenter/PurchaseChain.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

struct ActivityLobbyTest : LiveGame {
    ActivityLobbyTest() { logIn({"level 30"}); }

    static void schedule(std::string_view daily_config) {
        ActivitySchedule::setActivityData(json::parse(daily_config));
    }
    /// An entry of the test's own, "test_<id>".
    static ActivityConfigEntry& addEntry(int id) {
        // The local entry is moved away, so the caller gets the registry's own object, looked up
        // again by id. Whatever a test sets through that reference is therefore what the lobby
        // sees. Id 900'001 gives the name "test_900001" and the single activity type 900'001.
        ActivityConfigEntry entry;
        entry.name = "test_" + std::to_string(id);
        entry.activity_type = {id};
        entry.look.title = "Test";
        ActivityRegistry::getInstance().add(std::move(entry));
        return *ActivityRegistry::getInstance().findById(id);
    }
    // The scene takes ownership of the card; the reference holds until the card is removed.
    static LobbyCard& showCard(int id, LobbyCard::Form form = LobbyCard::Form::Display) {
        return *scene()->addChild(std::make_unique<LobbyCard>(id, form));
    }
};

TEST_F(ActivityLobbyTest, AdsStandInListOrderAndTheClientsFillTheGaps) {
    using Columns = std::vector<std::vector<int>>;
    // Reduces the ads to the test's own, as small numbers: 900'003 becomes 3, and the types of
    // real activities are dropped. A column is kept even if nothing of it remains, so an extra
    // column of foreign ads would still fail the comparison.
    const auto columns = [] {
        Columns ids;
        for (const AdColumn& column : activityLobby().getAdvertiseInfo()) {
            std::vector<int> ofTest;
            for (const AdCard& card : column)
                if (card.type > 900'000) ofTest.push_back(card.type - 900'000);
            ids.push_back(ofTest);
        }
        return ids;
    };
    // A pos is what places a client card, as the second half of the test shows. Clearing those of
    // the registered entries keeps them from shifting the columns expected below.
    for (const ActivityConfigEntry& entry : ActivityRegistry::getInstance().entries())
        ActivityRegistry::getInstance().find(entry.name)->pos.reset();
    addEntry(900'004).enable_func = [] { return false; };
    // Columns follow the group number, 3 before 7, but inside group 3 the list order counts: 1
    // stands before 2 although their "order" values are 5 and 2. Group 5 holds just the disabled 4
    // and so makes no column.
    schedule(R"({"lobby_show": [{"type": 900003, "group": 7, "order": 9}, {"type": 900001, "group": 3, "order": 5},
                                {"type": 900004, "group": 5, "order": 1}, {"type": 900002, "group": 3, "order": 2}]})");
    EXPECT_EQ(columns(), (Columns{{1, 2}, {3}}));

    const auto addClientCard = [](int id, int pos, bool isFront) {
        ActivityConfigEntry& entry = addEntry(id);
        entry.enable_func = [] { return true; };
        entry.pos = pos;
        entry.isFront = isFront;
    };
    // Cards 5 and 6 ask for the same pos and differ in isFront alone. The front one is expected
    // ahead of 3 in the second column, while the other opens a third column; 7, with pos 1, goes
    // behind the cards of the first.
    addClientCard(900'005, 3, true);
    addClientCard(900'006, 3, false);
    addClientCard(900'007, 1, false);
    EXPECT_EQ(columns(), (Columns{{1, 2, 7}, {5, 3}, {6}}));
}

// The second call comes 1.5 seconds after a turn and is refused. The third comes 2.5 seconds after
// that turn but just 1 second after the refused call, so it also shows that a refusal does not
// start the wait again.
TEST_F(ActivityLobbyTest, AdsTurnAtMostOnceInTwoSeconds) {
    int turns = 0;
    activityLobby().addAdvertiseNode(*scene(), [&turns] { ++turns; });
    play(3);
    activityLobby().slideAdvertise();
    play(1.5);
    activityLobby().slideAdvertise();
    EXPECT_EQ(turns, 1);
    play(1);
    activityLobby().slideAdvertise();
    EXPECT_EQ(turns, 2);
}

TEST_F(ActivityLobbyTest, TheRecordDecidesOnACardBeforeTheEntry) {
    // Both entries ask to be hidden, which sets them against what the records below say.
    for (const int id : {900'001, 900'002}) addEntry(id).no_show_lobby = [] { return true; };
    // 900001 has no word of its own in the record, so its entry hides it; 900002 says 0 and is
    // shown in spite of its entry. 900003 is hidden by its record, 900004 has long ended, and
    // 900005, with neither flag nor test entry, is shown.
    schedule(R"({"activity": [{"type": 900001, "end_time": 4e9}, {"type": 900002, "end_time": 4e9, "no_show_lobby": 0},
                              {"type": 900003, "end_time": 4e9, "no_show_lobby": 1}, {"type": 900004, "end_time": 1},
                              {"type": 900005, "end_time": 4e9}]})");
    std::vector<int> ids;
    for (const ScheduledActivity& each : activityLobby().getLobbyDisplayList()) ids.push_back(each.id);
    EXPECT_EQ(ids, (std::vector{900'002, 900'005}));
}

TEST_F(ActivityLobbyTest, LoungePlayersGetTheirOwnFooterUnlessItIsEmpty) {
    // Stands in for the real lounge so that the player counts as a lounge member without having to
    // qualify.
    struct Lounge : LoungeControl {
        bool isOpen() const override { return true; }
    };
    app().replace<Lounge>();
    schedule(R"({"lobby_footer": [2, 1], "lobby_footer_high": [5]})");
    EXPECT_EQ(activityLobby().getFooterIconList(), std::vector{5});
    play(0.1);
    EXPECT_FALSE(shown("footer.inbox"));
    // An empty list for the lounge must not leave the player without a footer: the common list [2,
    // 1] takes over, and the inbox, missing under [5], appears. The short play() gives the footer
    // time to follow the new schedule.
    schedule(R"({"lobby_footer": [2, 1], "lobby_footer_high": []})");
    play(0.1);
    EXPECT_TRUE(shown("footer.inbox"));
}

TEST_F(ActivityLobbyTest, DecorationsAreThoseOfTheDaysSlot) {
    EXPECT_TRUE(getADAnimConfig(41001).isNone());
    EXPECT_TRUE(getADAnimConfigExtend(9).isNone());
    schedule(R"({"activity": [{"type": 41001, "tid": 102}, {"type": 42007, "tid": 101}]})");
    // The path carries the slot from the schedule, 102, and not the 01 at the end of the number
    // asked for.
    EXPECT_EQ(getADAnimConfig(4100101)["spine"][0][0].text(), "game_master_deal/game_master_deal102/spines_h/bg/spine");
    // The extra key and value are meant for this one request. The next line asks again without
    // them, and would still find the scale if it had been written into the shared configuration.
    EXPECT_EQ(getADAnimConfigExtend(42007, {}, Value::map({{"key", "scale"}, {"value", 2}}))["list"][0]["scale"], 2);
    EXPECT_FALSE(getADAnimConfigExtend(42007)["list"][0].has("scale"));
}

TEST_F(ActivityLobbyTest, ACardRefreshesOnlyWhatItsEventNames) {
    int bonus = 50, ticks = 0;
    ActivityConfigEntry& entry = addEntry(900'001);
    // The label and the button text are computed from bonus when asked for. After bonus changes, a
    // part of the card that was not refreshed gives itself away by its old text.
    entry.showLabel = [&] { return std::vector<LobbyCardLabel>{{.text = std::to_string(bonus) + "%"}}; };
    entry.getStrFunc = [&] { return bonus == 50 ? "COMMON_BUTTON.go" : "COMMON_BUTTON.check_now"; };
    // Starts a one-second timer on the card's art. It runs when the card is first drawn and again
    // when the spine is refreshed, which makes a timer left over from the first drawing countable.
    entry.spineSpecialFunc = [&](LobbyCard& card) {
        card.art().run(action::sequence(action::wait(1), action::call([&] { ++ticks; })));
    };
    entry.eventList = {{.name = "test_label", .refreshLabel = true},
                       {.name = "test_rest", .refreshSpine = true, .refreshButtonSprite = true}};
    LobbyCard& card = showCard(900'001);
    bonus = 75;
    // This event names the label alone. The button text would by now be "CHECK NOW" too, so its
    // absence proves that the button was left as it was.
    EventCenter::getInstance().pushEvent("test_label");
    EXPECT_TRUE(showsText("75%"));
    EXPECT_FALSE(showsText("50%") || showsText("CHECK NOW"));
    EventCenter::getInstance().pushEvent("test_rest");
    EXPECT_TRUE(showsText("CHECK NOW"));
    // Two seconds are enough for both timers, and no time has passed between the two drawings. A
    // count of 2 would mean that the old art's timer had survived the refresh.
    play(2);
    EXPECT_EQ(ticks, 1) << "the first run's timer has ended with it";
    // The card's callbacks refer to bonus and ticks, which end with this function, so the card
    // goes first.
    card.removeFromParent();
}

TEST_F(ActivityLobbyTest, ACardLeavesTheLobbyWithItsOffer) {
    bool isOffered = true;
    ActivityConfigEntry& entry = addEntry(900'001);
    entry.enable_func = [&] { return isOffered; };
    entry.eventList = {{.name = "test_bought", .refreshLobbyDisplay = true}};
    order("activity on 900001");
    step("server clock 0");
    play(1);
    // Finding the card here proves that it was in the lobby; otherwise its absence after the event
    // would mean nothing.
    step("card 900001");
    isOffered = false;
    EventCenter::getInstance().pushEvent("test_bought");
    play(0.2);
    EXPECT_FALSE(shown("card_test_900001"));
    // The registry outlives this function while the condition refers to the local isOffered, so it
    // must be taken out before returning. The same holds for the next test.
    entry.enable_func = {};
}

TEST_F(ActivityLobbyTest, ACardThatIsScrolledAwayLeavesToo) {
    // Twelve cards are more than the lobby shows at once, which leaves the last one out of sight.
    // The ASSERT further down makes sure of this, since the test is about a card that has no
    // visible node when its offer ends.
    constexpr int kFirst = 900'001, kLast = 900'012;
    bool isOffered = true;
    for (int id = kFirst; id <= kLast; ++id) {
        addEntry(id);
        order("activity on " + std::to_string(id));
    }
    ActivityConfigEntry& last = *ActivityRegistry::getInstance().findById(kLast);
    last.enable_func = [&] { return isOffered; };
    last.eventList = {{.name = "test_bought", .refreshLobbyDisplay = true}};
    step("server clock 0");
    play(1);
    ASSERT_FALSE(shown("card_test_900012"));
    isOffered = false;
    EventCenter::getInstance().pushEvent("test_bought");
    play(0.2);
    // The last card was not shown even while it was offered, so looking for it right after the
    // event would prove nothing. The check is made at its neighbour 900011 instead.
    step("card 900011");
    EXPECT_FALSE(shown("card_test_900012"));
    last.enable_func = {};
}

TEST_F(ActivityLobbyTest, FetchedArtReplacesThePoster) {
    const std::string name = "stamp2";
    // Drops the entry's own condition, so that the server's order alone decides whether the
    // activity is on.
    ActivityRegistry::getInstance().find(name)->enable_func = {};
    const Handle<LobbyCard> card(&showCard(activityCenter().getActivityID(name)));
    EXPECT_TRUE(card->isPoster());
    order("activity on " + name);
    step("server clock 0");
    play(3);
    EXPECT_FALSE(card->isPoster());
}

TEST_F(ActivityLobbyTest, PathsNameTheSlotOrNoFile) {
    const ActivityConfigEntry& entry = *ActivityRegistry::getInstance().find("game_master_deal");
    // Without a scheduled slot {tid} has no value, and no path is better than one with a hole in
    // it.
    EXPECT_EQ(fillActivityPath(entry, "a{tid}/b.png"), "");
    schedule(R"({"activity": [{"type": 41001, "tid": 102}]})");
    // Each {tid} is filled in, here twice with 102, while both language placeholders vanish from
    // the path.
    EXPECT_EQ(fillActivityPath(entry, "a{tid}{language}/b{tid}{current_language}.png"), "a102/b102.png");
}

TEST_F(ActivityLobbyTest, ArtIsFoundInThePackageOfTheActivityOrOfItsSlot) {
    using namespace ActivityUtils;
    // Has to come before the table: the paths are built while the array is initialised, and the
    // one for game_master_deal takes its slot, 102, from the schedule.
    schedule(R"({"activity": [{"type": 41001, "tid": 102}]})");
    // The first flag of getImage, getFont and getSpinePath chooses between the folders "advertise"
    // and "activities". An unknown package leaves its part of the path out, and a kind that is not
    // known, such as "movie", gives no path.
    const std::pair<std::string, std::string> paths[] = {
        {getImage(false, "sale", "bg"), "advertise/sale/bg.png"},
        {getFont(true, "sale/fonts", "big"), "activities/sale/fonts/big.fnt"},
        {getSpinePath(true, "sale", "spines/ad/spine"), "activities/sale/spines/ad/spine"},
        {getSpinePathV("game_master_deal", "bg", true), "game_master_deal/game_master_deal102/spines_v/bg/spine"},
        {getSpinePathLanguage("sale", "bg"), "activities/sale/spines_l/bg/spine"},
        {getBSpinePathV("bingo", "no_such_package", "bg"), "/spines_v/bg/spine"},
        {getActiveResPath_Anim({"mega", "bg", "spine", "7", true, true}), "mega/mega7/spines_h/bg/spine"},
        {getActiveResPath_Anim({"mega", "lobby", "csb", "7"}), "mega/mega7lobby.csb"},
        {getActiveResPath_Anim({"mega", "bg", "movie"}), ""}};
    for (const auto& [built, expected] : paths) EXPECT_EQ(built, expected);
}

TEST_F(ActivityLobbyTest, APackageKeyCarriesOnlyTheCurrentSeason) {
    ActivityConfigEntry& entry = addEntry(990001);
    entry.resource_key = "bingo";
    // One entry goes through all three seasons, so each round starts with the key the last one
    // left. "bingo_s269" must become "bingo_s270" and not gain a second suffix, and season 271
    // still uses the key of 270.
    for (const auto& [season, key] : {std::pair(269, "bingo_s269"), {270, "bingo_s270"}, {271, "bingo_s270"}}) {
        order("on challenge");
        order("challenge season " + std::to_string(season));
        step("server clock 0");
        play(2);
        activityDownloads().changeAcDownloadKey(entry.name);
        EXPECT_EQ(entry.resource_key, key) << season;
    }
    EXPECT_EQ(activityDownloads().getPlainKey(entry.name), "bingo");
}

TEST_F(ActivityLobbyTest, AStatusBoostMarksTheVipIconAndScreenWhileItLasts) {
    EXPECT_FALSE(shown("vip.activity_mark"));
    logIn({"on vip", "activity on status_boost for 600"});
    EXPECT_TRUE(shown("vip.activity_mark"));
    step("popup vip_detail");
    play(1);
    EXPECT_TRUE(shown("points.boosted"));
    EXPECT_TRUE(shown("boost_time.activity_mark"));
    // The boost was ordered for 600 seconds, so a clock at 700 lies past its end. The open screen
    // and the icon both have to lose their marks without being opened again.
    step("server clock 700");
    play(2);
    EXPECT_FALSE(shown("boost_time.activity_mark"));
    EXPECT_FALSE(shown("vip.activity_mark"));
}

TEST_F(ActivityLobbyTest, ASpecialOfferMarksTheMoneyBankAndSaysWhatItAddsButACouponDoesNot) {
    // The same bonus of 50 is worded by the activity: as a percentage for one, as a factor of 1.5
    // for the other. The coupon is the counterexample and must leave the bank with its plain text
    // and without a mark.
    for (const auto& [activity, words] : {std::pair("slot_blast bank_bonus=50", "50% more coins"),
                                          {"birthday_sale bank_bonus=50", "1.5X the coins"},
                                          {"money_bank_coupon", ""}}) {
        SCOPED_TRACE(activity);
        // The third bank holds more than the plain rate by itself.
        logIn({"on store", "set store.banks_bought 2", std::string("activity on ") + activity});
        step("popup piggy");
        const bool isOffer = *words != 0;
        EXPECT_EQ(shown("activity_mark") != nullptr, isOffer);
        EXPECT_TRUE(showsText(isOffer ? words : "Every spin adds coins"));
        // Ends the activity before the next case, so that its mark cannot be taken for that of
        // another. The server wants the bare name, hence the cut at the first space; a name
        // without one stays whole, because substr then runs to the end.
        order(std::string("activity off ") + std::string(activity).substr(0, std::string(activity).find(' ')));
    }
}

// ---- After a purchase ----

struct PurchaseChainTest : ActivityLobbyTest {
    // A key that the configuration already has keeps its own popup; the missing ones borrow the
    // entry of "setting", so that the chain has something to open.
    PurchaseChainTest() {
        // The steps' popups belong to the components; here any will do.
        for (const char* key : {"cloud_deal_collect", "zorlex_ferris_popup", "store_blast_deluxe_atw_game_dialog"})
            if (!popups().popupConfig().contains(key))
                popups().mergePopupConfig({{key, popups().popupConfig().at("setting")}});
    }
    // Enters the chain directly with a purchase reply, without a purchase. The second afterwards
    // lets the first popup open, or lets a chain with nothing to show reach its end.
    void walk(std::string_view reply) {
        purchaseChain().handleCollectStorePrize(json::parse(reply), [this] { ++done; });
        play(1);
    }
    void close(std::string_view key) {
        // In a helper, ASSERT leaves the helper and not the test. It keeps the next line from
        // using a dialog that is not there, while the test itself goes on and reports the failure.
        ASSERT_TRUE(popups().getDialog(key)) << key;
        popups().getDialog(key)->hide();
        play(1);
    }
    // Counts finished chains, not steps.
    int done = 0;
};

TEST_F(PurchaseChainTest, StepsWithNothingToShowGoOnAtOnce) {
    // The first reply has no step at all; the second has steps whose contents are empty or zero.
    // Both must reach the callback, since a step that neither shows anything nor goes on would
    // stop the chain for good.
    walk("{}");
    walk(R"({"one_plus_one_deal": {}, "newuser_booster": 1, "zorlex_ferris": {"purchase_spin_times": 0}})");
    EXPECT_EQ(done, 2);
    EXPECT_TRUE(popups().isFree());
}

TEST_F(PurchaseChainTest, TheWalkGoesOnWhenAGameCloses) {
    order("activity on store_blast_deluxe_atw");
    step("server clock 0");
    play(1);
    walk(R"({"new_store_blast_deluxe": {}})");
    EXPECT_EQ(done, 0);
    close("store_blast_deluxe_atw_game_dialog");
    EXPECT_EQ(done, 1);
}

TEST_F(PurchaseChainTest, EveryStepOpensAPopupThatExistsOrGoesOn) {
    for (const char* name : {"c_21084", "welcome_back_bundle", "zorlex_ferris_stamps", "2020_bonus", "store_blast",
                             "store_blast_deluxe", "store_blast_deluxe_atw", "purchase_blast_deluxe", "purchase_blast",
                             "independence_sale", "birthday_challenge"})
        order(std::string("activity on ") + name);
    step("server clock 0");
    play(1);
    // Results that the chain is expected to use up; the last line of the test checks that none is
    // left to act on a later purchase.
    activityCenter().rets = Value::map({{"birthday_challenge", true}, {"spinup_advice", true}});
    walk(R"({"one_plus_one_deal": {}, "welcome_bundle": {}, "collect_welcome_upgrade": {}, "zorlex_ferris": {},
             "bonus_2020": {}, "store_blast_new": {}, "store_blast_deluxe": {}, "new_store_blast_deluxe": {},
             "purchase_blast_deluxe": {}, "purchase_blast_deluxe_multi": {}, "activity20108": {},
             "purchase_blast": {}, "discount_coupon_result": {}})");
    // Closes whatever is in front until the chain ends. The limit of 20 turns a chain that is
    // stuck into a failed expectation instead of an endless loop.
    for (int popup = 0; popup < 20 && done == 0; ++popup) {
        step("back");
        play(1.5);
    }
    EXPECT_EQ(done, 1);
    EXPECT_TRUE(activityCenter().rets.empty());
}

TEST_F(PurchaseChainTest, TheFollowUpsWaitForTheCollectAndKeepTheirOrder) {
    const std::vector<std::string_view> expected{
        EVENTNAMES::LEVEL_UP_PARTY::REFRESH_CHALLENGE_PLUS_SHOW, EVENTNAMES::PURCHASE::COLLECT_STORE,
        EVENTNAMES::ENDLESS_DEAL::NEXT, EVENTNAMES::ARCHER::LIMIT_DEAL_ANIM, EVENTNAMES::FREE_BONUS::HIDE_BOOSTER_SALE};
    std::vector<std::string_view> heard;
    // The event is captured by value, as the loop variable changes with each turn. The whole list
    // is compared later, so an event heard twice fails the test just as a wrong order does.
    for (const std::string_view event : expected)
        EventCenter::getInstance().registerEvent(event, "test", [&heard, event] { heard.push_back(event); });
    StoreControl::getInstance().setBuyArcherLimitDealAnim(true);
    dailySlot().setSocBoosterPurchaseFlag(true);

    systems().oncmd("collect_store", json::parse(R"({"win": 5, "endless_deal_status": {}})"));
    play(1);
    // The prize of 5 is still on screen. Nothing may follow until it is put away with "back", and
    // both flags set above must be down again afterwards.
    EXPECT_TRUE(heard.empty());
    step("back");
    play(4);
    EXPECT_EQ(heard, expected);
    EXPECT_FALSE(StoreControl::getInstance().getBuyArcherLimitDealAnim());
    EXPECT_FALSE(dailySlot().getSocBoosterPurchaseFlag());
}

TEST_F(PurchaseChainTest, AGameWaitsUntilHeHasSeenHisNewVipTier) {
    constexpr const char* kChips = "buy 203";  // they go into the header, and no prize shows
    // 9990 points leave the player just below a tier that the purchase then carries him over,
    // while the store activity has a game waiting for the same purchase.
    logIn({"on vip store", "vip points 9990", "activity on store_blast"});
    step("close popups");
    step(kChips);
    for (const char* button : {"btn_pay", "btn_collect"}) {
        play(2);
        tap(button);
    }
    play(4);
    EXPECT_TRUE(showsText("Your benefits have grown!"));
    EXPECT_FALSE(popups().getDialog("store_blast_wheel"));
    tap("btn_ok");
    play(1);
    EXPECT_TRUE(popups().getDialog("store_blast_wheel"));
}

TEST_F(PurchaseChainTest, ARestartWhileAPrizeShowsIsNoFault) {
    collectCommonReward(Value::map({{"win", 5}}), {}, [this] { ++done; });
    play(1);
    ASSERT_TRUE(showsText("YOU WON!"));
    // Logging in again takes the place of a restart, while the collect is unfinished and its
    // callback still pending.
    logIn();
    EXPECT_FALSE(showsText("YOU WON!"));
    step("expect ledger");
}

TEST_F(PurchaseChainTest, PopupsComeInOrderAndASecondPurchaseWaits) {
    // Announces a purchase through the event instead of calling the chain, so that a second one
    // can arrive while the first is still being shown.
    const auto collect = [this](std::string_view prize) {
        EventCenter::getInstance().pushEvent(
            EVENTNAMES::PURCHASE::COLLECT_STORE,
            Value::map({{"collect_data", json::parse(prize).set("is_collect_store", true)}}));
        play(1);
    };
    // The reply names the ferris first, yet the prize popup comes first: the chain sets the order,
    // not the reply. The second purchase also has a prize, and its popup may open only after the
    // ferris of the first is closed.
    collect(R"({"zorlex_ferris": {}, "fbw_new_user_payment_prize": {"win": 5}})");
    collect(R"({"fbw_new_user_payment_prize": {"win": 6}})");
    EXPECT_FALSE(popups().getDialog("zorlex_ferris_popup"));
    close("cloud_deal_collect");
    EXPECT_FALSE(popups().getDialog("cloud_deal_collect"));
    close("zorlex_ferris_popup");
    close("cloud_deal_collect");
    EXPECT_TRUE(popups().isFree());
}

}
}
