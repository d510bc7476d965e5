// The rules of the cards of collections, seasonal games and holiday sales.

#include "src/Absent/AmazingStampController.h"
#include "src/Absent/BuildYourDreamController.h"
#include "src/Absent/CashClubController.h"
#include "src/Absent/LevelUpPartyController.h"
#include "src/Common/GameScene.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/CActivityInB/ActivityComponent_CActivityInB.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"
#include "src/UI/Dialog.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

#include <set>

namespace ravo {
namespace {

// Checks the cards of collections, seasonal games and sales in a logged-in game that each test
// gets from its fixture. A test schedules an activity or feeds a record, then reads the entry
// through labelOf and buttonOf, taps a real card with tapCard, or looks for a text on the scene.
// Subclasses of the store and coupon controllers take the place of the real ones and note the last
// thing asked of them, which tapCard turns into one short string. Scheduled activities and records
// stay in force within a test, so later lines build on earlier ones.
struct SeasonCardsTest : LiveGame {
    struct Store : StoreControl {
        void showStoreDialog(const Value& options, Once<> closed) override { note("store", options, closed); }
        void showPiggyOffer(const Value& options, Once<> closed) override { note("bank", options, closed); }
        // Overwrites the last note, so only the final opening counts. It reports the store as
        // closed at once, so that whatever waits for the closing goes on without a dialog.
        void note(const std::string& what, const Value& options, Once<>& closed) {
            opened = what + " " + options["from"].asText();
            if (options.has("from_supply")) opened += " " + options["from_supply"].asText();
            closed();
        }
        std::string opened;
    };
    struct Coupons : CouponController {
        // Answers from held alone, by kind and type, whatever the store data says. A test sets
        // held directly instead of sending a coupon list.
        bool isCouponExist(std::string_view kind, const Value& options) const override {
            return held.contains(std::string(kind) + " " + options["ctype"].asText());
        }
        void activateCoupon(std::string_view kind, const Value& options) override {
            used = std::string(kind) + " " + options["ctype"].asText();
        }
        std::set<std::string> held;
        std::string used;
    };

    // The doubles are installed after the login, and the two pointers refer to objects the app
    // owns. The tests that log in a second time do not use _store or _coupons afterwards.
    SeasonCardsTest() {
        logIn({"level 30"});
        _store = &app().replace<Store>();
        _coupons = &app().replace<Coupons>();
        challengeHub().setCurrentSeason(270);
    }

    // The result is dereferenced unchecked, so the name must be a registered activity.
    static const ActivityConfigEntry& entry(const std::string& name) { return *ActivityCenterControl::getEntry(name); }
    // Places the order and then lets the game run for half a second, so that the schedule has time
    // to arrive before the caller reads the entry. The fields are written as key=value, such as
    // "tid=3".
    void schedule(const std::string& name, const std::string& fields = {}) {
        order("activity on " + name + " " + fields);
        step("server clock 0");
        play(0.5);
    }
    // Fills the one record that all starter packs read, so a call changes every pack at once and
    // lasts until the next one. The index counts from 1: with {20, 40, 60, 125}, 4 means the 125.
    static void setLadder(Value index, std::initializer_list<int> ratios) {
        Value steps = Value::list();
        for (const int ratio : ratios) steps.push(Value::map({{"ratio", ratio}}));
        const Value pack = Value::map({{"coupon_index", index}, {"reward", Value::map({{"coupon_list", steps}})}});
        activity<ActivityComponent_CActivityInB>().setData(Value::map({{"b_system_starter_pack", pack}}), FROM::LOGIN);
    }
    static std::string labelOf(const std::string& name) {
        // An entry without showLabel is treated like one with no labels, and both give "". Only
        // the first label is read.
        const std::vector<LobbyCardLabel> labels =
            entry(name).showLabel ? entry(name).showLabel() : std::vector<LobbyCardLabel>();
        return labels.empty() ? "" : labels.front().text;
    }
    /// Its key, without the group.
    static std::string buttonOf(const std::string& name) {
        // Some entries compute their caption and others have a fixed one, and the fixed one is
        // read only when there is no function.
        const std::string key = entry(name).getStrFunc ? entry(name).getStrFunc() : entry(name).buttonSpriteConfig->str;
        return key.substr(key.find('.') + 1);
    }
    /// "use <kind> <type>", "store <from> <supply>", "bank <from> <supply>" or "popup".
    std::string tapCard(const std::string& name) {
        // Both notes are cleared first, so an answer can come only from this tap. An empty result
        // means that the tap led nowhere.
        _store->opened = _coupons->used = "";
        LobbyCard& card = *scene()->addChild(std::make_unique<LobbyCard>(entry(name).id()));
        card.touch();
        // The card is taken off right after the touch so that cards do not pile up on the scene
        // between cases. It must not be used below this point.
        card.removeFromParent();
        play(1);
        // A popup is reported ahead of any store or coupon note. It is hidden and given a second
        // to close, or the next tap could find it still open.
        if (Dialog* dialog = popups().getDialog(name + "_popup")) {
            dialog->hide();
            play(1);
            return "popup";
        }
        // A used coupon is reported ahead of an opened store.
        return _coupons->used.empty() ? _store->opened : "use " + _coupons->used;
    }

    Store* _store;
    Coupons* _coupons;
};

TEST_F(SeasonCardsTest, StarterPacksChangeAfterTheFourthCoupon) {
    struct Side {
        std::string label, button, tap;
    };
    // Each pack has one Side for the fourth coupon and one for when all four are used. The fourth
    // ratio is 125, a factor of 2.25 that the labels cut to "2.2X".
    const std::tuple<std::string, Side, Side> packs[] = {
        {"archer_gift", {"2.2X", "redeem", "use store 22"}, {"", "nice", "popup"}},
        {"bingo_gift", {"2.2X", "redeem", "use store 20"}, {"", "great", "popup"}},
        {"blast_pack", {"2.2X", "redeem", "popup"}, {"", "get_coins", "store lobby_adv_h_1"}},
        {"coin_mania_gift", {"2.2X", "redeem", "use store 75"}, {"", "nice", "popup"}},
        {"cooking_pack", {"2.2X", "get_coins", "use store 15"}, {"", "get_coins", "store lobby_l"}},
        {"journey_gift", {"2.2X", "redeem", "popup"}, {"", "redeem", "popup"}},
        {"makeover_pack", {"", "redeem_now", "popup"}, {"", "get_coins", "store lobby_l"}},
        {"mow_coupon", {"2.2X", "redeem", "popup"}, {"", "get_coins", "popup"}},
        {"rocket_pack", {"2.2X", "redeem", "use store 13"}, {"", "redeem", "popup"}},
        {"tower_coupon", {"", "redeem", "popup"}, {"", "get_coins", "store lobby_l"}},
    };
    // Only this coupon is held for the whole table. Packs such as bingo_gift still use theirs, so
    // their tap does not depend on isCouponExist.
    _coupons->held = {"store 22"};
    for (const auto& [name, waiting, usedUp] : packs)
        for (const int index : {4, 5}) {
            SCOPED_TRACE(name + " " + std::to_string(index));
            schedule(name);
            // Index 5 is past the end of the four ratios and stands for a ladder that is used up.
            setLadder(index, {20, 40, 60, 125});
            const Side& side = index == 4 ? waiting : usedUp;
            EXPECT_EQ(labelOf(name), side.label);
            EXPECT_EQ(buttonOf(name), side.button);
            EXPECT_EQ(tapCard(name), side.tap);
        }
    // The loop ended with index 5, which still applies here: the caption says "redeem", but the
    // button is off.
    EXPECT_FALSE(entry("journey_gift").buttonEnableFunc());
}

TEST_F(SeasonCardsTest, SomeStarterPacksFallBackOnTheLastRatio) {
    // No ladder has been set yet, and the packs do not agree on what to show then: one writes
    // "1X", another "0".
    EXPECT_EQ(labelOf("rocket_pack"), "1X");
    EXPECT_EQ(labelOf("blast_pack"), "0");
    EXPECT_EQ(entry("journey_gift").spineConfigFunc().at(0).animationName, "animation1");
    // Index 3 is past a ladder of two, yet these packs show the last ratio, 80, as "1.8X". That
    // differs from index 5 in the test above, where the label is empty. bingo_gift has no such
    // fallback.
    setLadder(3, {50, 80});
    for (const char* name : {"blast_pack", "journey_gift", "rocket_pack"}) EXPECT_EQ(labelOf(name), "1.8X") << name;
    EXPECT_EQ(labelOf("bingo_gift"), "");
}

TEST_F(SeasonCardsTest, TheStallChoosesTheCoupon) {
    struct Case {
        std::string name, stall, held, button, tap;
    };
    // The same held coupon can give different results: multi_store 86 is used without a stall, but
    // with "all" the card leads to the store. The number after "store" or "bank" is the supply
    // that is passed on.
    const Case cases[] = {
        {"atw_coupon", "all", "store 30", "redeem", "use store 30"},
        {"atw_coupon", "all", "multi_store 86", "get_coins", "store lobby_l 23001"},
        {"atw_coupon", "", "multi_store 86", "redeem", "use multi_store 86"},
        {"byd_store_coupon", "multi", "store 8", "get_coins", "store lobby_l 22203"},
        {"store_coupon_stamp", "all", "store 11", "redeem", "use store 11"},
        {"store_coupon_2", "", "multi_store 80", "redeem", "use multi_store 80"},
        {"store_coupon", "", "multi_store 83", "redeem", "use multi_store 83"},
        {"store_coupon", "", "", "get_coins", "store lobby_l 21001"},
        {"st_patrick_coupon", "", "multi_store 82", "redeem", "use multi_store 82"},
        {"byd_money_bank_coupon", "", "piggy 66", "open_now", "use piggy 66"},  // held, but no longer available
        {"byd_money_bank_coupon", "", "", "open_now", "bank 22225"},
        {"atw_money_bank_coupon", "", "", "get_coins", "popup"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name + " " + each.stall + " " + each.held);
        schedule(each.name, each.stall.empty() ? "" : "prize_type=" + each.stall);
        // A case with nothing held puts one empty string in the set. It matches no lookup, since
        // the key always has a space between kind and type.
        _coupons->held = {each.held};
        EXPECT_EQ(buttonOf(each.name), each.button);
        EXPECT_EQ(tapCard(each.name), each.tap);
    }
}

TEST_F(SeasonCardsTest, OnlySomeSalesRecordThemselvesBeforeTheStore) {
    // The sale that records nothing comes first, since a name recorded by the other one would
    // still be there and hide the difference.
    EXPECT_EQ(tapCard("boxing_day_sale"), "store lobby_l");
    EXPECT_EQ(activityLobby().getEnterStoreActivityName(), "");
    EXPECT_EQ(tapCard("new_year_sale"), "store new_year_sale_lobby");
    EXPECT_EQ(activityLobby().getEnterStoreActivityName(), "new_year_sale");
}

TEST_F(SeasonCardsTest, TheCarnivalsCardFollowsTheStoresSale) {
    logIn({"on store", "level 30"});
    schedule("stamp_carnival", "store_bonus=100");
    scene()->addChild(std::make_unique<LobbyCard>(entry("stamp_carnival").id()));
    EXPECT_TRUE(showsText("2X"));
    // No second card is added, so the new text must come from the one already on the scene: a
    // bonus of 300 is a factor of 1 + 3 = 4.
    schedule("stamp_carnival", "store_bonus=300");
    EXPECT_TRUE(showsText("4X"));
}

TEST_F(SeasonCardsTest, NumbersHaveTheirShortestForm) {
    using cards::Bonus;
    // FactorCut drops everything after the first decimal, so 29 gives 1.29 and then "1.2X". Factor
    // keeps two decimals, as in "2.14X", but no trailing zeros, so 200 is "3X".
    const std::tuple<double, Bonus, const char*> cases[] = {
        {29, Bonus::FactorCut, "1.2X"},    {0, Bonus::FactorCut, "1X"}, {130, Bonus::FactorCut, "2.3X"},
        {114, Bonus::Factor, "2.14X"},     {200, Bonus::Factor, "3X"},  {0, Bonus::Percent, "0%"},
        {19.99, Bonus::Dollars, "$19.99"},
    };
    for (const auto& [value, format, text] : cases) EXPECT_EQ(cards::bonusText(value, format), text);
}

TEST_F(SeasonCardsTest, TheSeasonsClocksRunOnTheCard) {
    struct Album : AmazingStampController {
        double getComingTime() const override { return left; }
        int getComingDays() const override { return days; }
        double left = 90000;
        int days = 1;
    };
    struct City : BuildYourDreamController {
        double getComingTime() const override { return left; }
        double left = 0;
    };
    City& city = app().replace<City>();
    // Time that has run out is shown as zero and never as negative, and the form changes at
    // exactly one day, 86400 seconds.
    for (const auto& [left, text] :
         std::map<double, std::string>{{-5, "00:00:00"}, {86399, "23:59:59"}, {86400, "1d 00h"}}) {
        city.left = left;
        EXPECT_EQ(labelOf("mb_challenge"), text);
    }

    Album& album = app().replace<Album>();
    // 90000 seconds are one day and 3600 seconds more. With two coming days the same time gives
    // "0d 0h", so the label depends on both values.
    EXPECT_EQ(labelOf("stamp_final_display"), "1d 1h");
    album.days = 2;
    EXPECT_EQ(labelOf("stamp_final_display"), "0d 0h");
    // At exactly one day this card's clock writes hours, minutes and seconds without padding,
    // unlike the clock above.
    album.left = 86400;
    scene()->addChild(std::make_unique<LobbyCard>(entry("stamp_final_display").id()));
    EXPECT_TRUE(showsText("24:0:0"));
    // 18189 seconds are 5 hours, 3 minutes and 9 seconds. In the second round the time is 0 and
    // the clock leaves that text as it was. The 1.1 seconds give it time for a tick of one second.
    for (const double left : {18189, 0}) {
        album.left = left;
        play(1.1);
        EXPECT_TRUE(showsText("5:3:9")) << "the last text stays at zero";
    }
}

TEST_F(SeasonCardsTest, BarsShowACountOrThatAllIsDone) {
    // Without a record there is no total to divide by; the bar still exists, at 0 percent and
    // without its extra image.
    const std::optional<LobbyCardProgress> withoutTotal = entry("mb_challenge_atw").showProgress();
    EXPECT_EQ(withoutTotal->percent, 0);
    EXPECT_TRUE(withoutTotal->progress_add_img.empty());

    struct Club : CashClubController {
        bool isSelfInClub() const override { return isMember; }
        ClubChallenge someParamForAd() const override { return {3, 10, 0.3, isCollected}; }
        bool isMember = false, isCollected = false;
    };
    Club& club = app().replace<Club>();
    scene()->addChild(std::make_unique<LobbyCard>(entry("cash_club_challenge_common").id()));
    EXPECT_FALSE(showsText("3/10"));
    club.isMember = true;
    // Changing the double alone does nothing to the card. The event makes it look again, and the
    // text is there without any time being played.
    EventCenter::getInstance().pushEvent(EVENTNAMES::CLUB::JOIN_CLUB);
    EXPECT_TRUE(showsText("3/10"));
    club.isCollected = true;
    EventCenter::getInstance().pushEvent(EVENTNAMES::CLUB::COLLECT_CHALLENGE);
    EXPECT_FALSE(showsText("3/10"));
}

TEST_F(SeasonCardsTest, APrizeSkinCannotLeaveItsFolder) {
    struct Party : LevelUpPartyController {
        std::string getChallengePrizeType() const override { return skin; }
        std::string skin = "stamp";
    };
    Party& party = app().replace<Party>();
    // The skin's name becomes a file name in the lobby folder. A name that would lead elsewhere
    // gives no sprite at all, not a default one.
    EXPECT_TRUE(entry("atw_level_up_challenge").showSpriteFunc().at(0).path.ends_with("/lobby/stamp.png"));
    party.skin = "../stamp";
    EXPECT_TRUE(entry("atw_level_up_challenge").showSpriteFunc().empty());
}

TEST_F(SeasonCardsTest, AnAdsFinalDayFlagComesWithinFiveSeconds) {
    const std::string name = "archer_booster_upgrade";
    schedule(name);
    scene()->addChild(std::make_unique<LobbyCard>(entry(name).id(), LobbyCard::Form::AdSlot));
    EXPECT_FALSE(showsText("FINAL DAY"));
    // The card is already on the scene when the flag is set, so it has to notice the change by
    // itself.
    schedule(name, "final_day=1");
    play(5.1);
    EXPECT_TRUE(showsText("FINAL DAY"));
}

TEST_F(SeasonCardsTest, TheArtOfASeasonASkinOrASlotReplacesThePoster) {
    logIn({"on challenge", "level 30", "challenge game bingo"});
    for (const auto& [name, fields] :
         {std::pair{"bingo_last_day", ""}, {"c_21026", "tid=3"}, {"game_master_deal", "tid=103"}}) {
        schedule(name, fields);
        play(3);
        EXPECT_FALSE(scene()->addChild(std::make_unique<LobbyCard>(entry(name).id()))->isPoster()) << name;
    }
    // A skin without art of its own falls back to the poster: the same activity has art for tid 3
    // but not for tid 4.
    schedule("c_21026", "tid=4");
    EXPECT_TRUE(scene()->addChild(std::make_unique<LobbyCard>(21026))->isPoster());
}

TEST_F(SeasonCardsTest, TheFortuneChallengesAdShowsThePrizesOfTheOpenGame) {
    logIn({"on challenge", "level 30", "challenge game bingo"});
    // Built in the ad slot's form, as only that form is under test here.
    scene()->addChild(std::make_unique<LobbyCard>(entry("gof_challenge1").id(), LobbyCard::Form::AdSlot));
    EXPECT_TRUE(showsText("10,000"));
}

TEST_F(SeasonCardsTest, TheHalloweenMakeoverFollowsItsRecord) {
    const ActivityConfigEntry& halloween = entry("makeover_halloween");
    EXPECT_TRUE(halloween.enable_func());
    // With the status at 1, any progress, either steps or honeycomb points, selects the main
    // dialog, even after the end time has passed. With the status at 0 the ad dialog is chosen
    // despite the steps. Being enabled needs both the status and an end that lies ahead: 5 is long
    // past and 4e9 far off.
    const std::tuple<const char*, bool, const char*> cases[] = {
        {R"({"challenge_status": 1, "end_ts": 4e9})", true, "MakeoverADDialog"},
        {R"({"challenge_status": 1, "end_ts": 4e9, "steps": 1})", true, "MakeoverMainDialog"},
        {R"({"challenge_status": 1, "end_ts": 5, "total_honeycomb_points": 3})", false, "MakeoverMainDialog"},
        {R"({"challenge_status": 0, "end_ts": 4e9, "steps": 1})", false, "MakeoverADDialog"},
    };
    for (const auto& [record, isEnabled, dialog] : cases) {
        activityCenter().setActivityDataById(10414, "data", json::parse(record));
        EXPECT_EQ(halloween.enable_func(), isEnabled) << record;
        EXPECT_EQ(halloween.popupDialog(), dialog) << record;
    }
}

TEST_F(SeasonCardsTest, TheTowersTreasureRunsWhateverGameIsOpen) {
    EXPECT_FALSE(activityCenter().canPlay("tower_treasure"));
    // The end is set a minute after the server's time, so the treasure is running during the
    // checks. It can then be played, although its lobby entry stays disabled.
    activity<ActivityComponent_CActivityInB>().setTowerTreasure(
        Value::map({{"in_game", 1}, {"activity_end_ts", serverSeconds() + 60}}));
    EXPECT_TRUE(activityCenter().canPlay("tower_treasure"));
    EXPECT_FALSE(entry("tower_treasure").enable_func());
}

}
}
