/*
 * Drives a logged-in client against the test's game server and checks the offers, games,
 * invitations and tickets reached through ActivityComponent_Independence and
 * ActivityComponent_LuckyWinner. A test sets server state with order, logs in through start, then
 * works by step and tap like a player, by a pushed reply, or by a direct call on a component.
 * Nothing advances between these calls unless play runs the clock, so the seconds played are part
 * of what a test asserts. Results are read from the server's account, the client's user, the open
 * popups or the heard events.
 */
#include "server/GameServer.h"
#include "src/Absent/GoldCardBonusController.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/OutOfCoins/DialogControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Independence/ActivityComponent_Independence.h"
#include "src/Systems/ActComps/LuckyWinner/ActivityComponent_LuckyWinner.h"
#include "src/UI/PopupController.h"
#include "tests/client/CommandWalk.h"

#include <fmt/format.h>

namespace ravo {
namespace {

using namespace std::string_literals;

// Activities have to be ordered before the login in start, because a test expects them to be
// running from its first step. A test that needs a waiting prize at login sets that record before
// it calls start.
struct CatalogueTest : CommandWalk {
    static ActivityComponent_Independence& offers() { return activity<ActivityComponent_Independence>(); }
    static bool isOpen(std::string_view key) { return popups().getDialog(key) != nullptr; }

    /// Logs in with these activities on and their packages fetched.
    void start(std::initializer_list<const char*> names) {
        for (const char* name : names) order(fmt::format("activity on {}", name));
        logIn({"on store", "level 20"});
        play(3);
    }
    // Hands the client a reply that it did not ask for, then plays long enough for its handlers to
    // run and a popup to open. This lets a test choose the exact fields of a purchase reply
    // without buying anything.
    void receive(std::string_view command, std::string_view reply) {
        gameServer().push(command, json::parse(reply));
        play(1.5);
    }
    /// The payloads of an event, from now on.
    std::shared_ptr<std::vector<Value>> hear(std::string_view event) {
        // The handler holds its own share of the list, so an event that fires after the caller has
        // dropped its pointer still writes to a living vector.
        const auto heard = std::make_shared<std::vector<Value>>();
        EventCenter::getInstance().registerEvent(event, "test", [heard](const Value& data) { heard->push_back(data); });
        return heard;
    }
    void back() {
        step("back");
        play(2);
    }
    // Sends the update and asks for the dialog with no time played in between, so the dialog is
    // requested while the reply is still outstanding. A play between the two lines would let the
    // reply in and take away the case under test.
    void showInvitationsDuringUpdate(bool fromMain) {
        offers().invitations.sendUpdateInvitePrize(fromMain);
        offers().invitations.showMultiShareDialog();
    }
    // Probes whether something invisible still swallows input: a tap on btn_buy has to open the
    // store. The store is closed again afterwards, so a test can probe more than once from the
    // same starting point.
    bool takesTaps() {
        step("tap btn_buy");
        play(2);
        const bool hasOpened = isOpen("store");
        if (hasOpened) back();
        return hasOpened;
    }
};

// Builds the order that leaves one uncollected prize of 500 coins in a record, with shown as what
// the client gets to display. For zorlex_ferris and {"win_index":1} it gives: set
// zorlex_ferris.waiting [{"prize":{"coins":500},"shown":{"win_index":1}}]. The doubled braces are
// fmt's escapes for single ones, and without a second argument the prize itself is shown.
std::string waitingPrize(std::string_view record, std::string_view shown = "{\"coins\":500}") {
    return fmt::format(R"(set {}.waiting [{{"prize":{{"coins":500}},"shown":{}}}])", record, shown);
}

TEST_F(CatalogueTest, TheGamesCommandsSurviveABadLine) {
    // The pinball row at the end depends on multi_madness: the activity goes by that name, its
    // record and command by pinball_madness.
    start({"zorlex_ferris", "zorlex_matrix", "texas_party", "multi_madness"});
    // Each row pairs a command with the client call that sends it and the orders that first give
    // the server something to answer with, such as a spin to use or a prize to collect.
    walkCommands({
        {.command = "zorlex_ferris_spin",
         .orders = {R"(set zorlex_ferris {"spins":1})"},
         .send = [] { offers().ferris.sendZorlexFerrisSpin(); }},
        {.command = "collect_zorlex_ferris_prize",
         .orders = {waitingPrize("zorlex_ferris", R"({"win_index":1})")},
         .send = [] { offers().ferris.sendCollectZorlexFerrisPrize("free"); }},
        {.command = "get_zorlex_ferris_free_spin",
         .orders = {"set zorlex_ferris {}"},
         .send = [] { offers().ferris.sendGetZorlexFerrisFreeSpin(); }},
        {.command = "zorlex_matrix_spin_up",
         .orders = {R"(set zorlex_matrix {"spins":1})"},
         .send = [] { offers().matrix.sendZorlexMatrixSpin(); }},
        {.command = "collect_zorlex_matrix",
         .orders = {waitingPrize("zorlex_matrix", R"({"win_idx":1})")},
         .send = [] { offers().matrix.sendCollectZorlexMatrix(); }},
        {.command = "texas_free_spin",
         .orders = {"set texas_party {}"},
         .send = [] { offers().texasParty.sendFreeTexasParty(); }},
        {.command = "collect_texas_party_prize",
         .orders = {waitingPrize("texas_party", R"({"win_idx":1,"special_card":2})")},
         .send = [] { offers().texasParty.sendCollectPurchaseTexasParty(); }},
        {.command = "collect_special_card_prize",
         .orders = {R"(set texas_party {"suits":{"1":true,"2":true,"3":true,"4":true}})"},
         .send = [] { offers().texasParty.sendTexasPartyCoins(); }},
        {.command = "collect_pinball_madness",
         .orders = {waitingPrize("pinball_madness", R"({"picked_list":[1]})")},
         .send = [] { offers().pinball.sendCollectPinballMadness(); }},
    });
}

TEST_F(CatalogueTest, TheOffersCommandsSurviveABadLine) {
    // Several activities here answer to commands with another name: select_pack to build_offer,
    // slot_pk to theme_pk and buy_one_get_two_free to labor_day. Whoever renames one has to look
    // for both.
    start({"rising_offer", "select_pack", "new_two_choose_one_deal", "slot_pk", "buy_one_get_two_free",
           "three_and_one_for_free"});
    // Where a row has fields, they are the keys that its request carries, such as index and
    // pick_list from the JSON handed to sendSelectPack.
    walkCommands({
        {.command = "set_rising_offer_pick_list",
         .send = [] { offers().risingOffer.sendSetRisingOffer(json::parse(R"({"pick_list":[1]})")); },
         .fields = {"pick_list"}},
        {.command = "collect_rising_offer",
         .orders = {waitingPrize("rising_offer")},
         .send = [] { offers().risingOffer.sendCollectRisingOffer(); }},
        {.command = "set_build_offer_pick_list",
         .send = [] { offers().selectPack.sendSelectPack(json::parse(R"({"index":1,"pick_list":[0,2]})")); },
         .fields = {"index", "pick_list"}},
        {.command = "collect_build_offer",
         .orders = {waitingPrize("select_pack", R"({"index":1,"prize":{"coins":500}})")},
         .send = [] { offers().selectPack.sendSelectPackCollect(json::parse(R"({"index":1})")); },
         .fields = {"index"}},
        {.command = "collect_choose_one_deal_prize",
         .orders = {waitingPrize("new_two_choose_one_deal", R"({"type":"choose_one_deal_a"})")},
         .send = [] { offers().chooseOne.sendCollectNewTwoChooseOneDealPrize(); }},
        {.command = "theme_pk_select_tid",
         .orders = {"set slot_pk {}"},
         .send = [] { offers().themeDuel.sendSlotPKSelect(0, 101); },
         .fields = {"day_idx", "tid"}},
        {.command = "collect_labor_day_prize",
         .orders = {waitingPrize("buy_one_get_two_free")},
         .send = [] { activities::send("collect_labor_day_prize"); }},
        {.command = "collect_independence_promotion_free_prize",
         .orders = {R"(set three_and_one_for_free {"points":3})"},
         .send = [] { offers().promotions.sendCollectIndependencePromotionFreePrize(); }},
        {.command = "collect_gold_card_bonus",
         .orders = {waitingPrize("gold_card")},
         .send = [] { offers().goldCard.sendCollectGoldCardBonus(); }},
    });
}

TEST_F(CatalogueTest, TheInvitationAndTicketCommandsSurviveABadLine) {
    start({"multi_share_invite"});
    // Both collecting rows start from the same two guests, so each has a prize of its own to claim
    // from an identical record.
    const std::string friends = R"(set invitations {"guests":[12,15]})";
    walkCommands({
        {.command = "collect_invite_num_prize",
         .orders = {friends},
         .send = [] { offers().invitations.sendCollectInviteNumPrize(0); },
         .fields = {"index"}},
        {.command = "collect_invite_mission_prize",
         .orders = {friends},
         .send = [] { offers().invitations.sendCollectInviteMissionPrize(0, 2); },
         .fields = {"index", "num"}},
        {.command = "set_invited_from",
         .send = [] { offers().invitations.sendSetInvitedFrom("7"); },
         .fields = {"from"}},
        {.command = "update_invite_prize", .send = [] { offers().invitations.sendUpdateInvitePrize(); }},
        {.command = "lucky_winner_collect",
         .send = [] { activity<ActivityComponent_LuckyWinner>().collectLuckyWinner(); }},
        {.command = "lucky_winner_prize_collect",
         .orders = {waitingPrize("tickets", R"({"type":2,"prize":{"coins":500}})")},
         .send = [] { activity<ActivityComponent_LuckyWinner>().collectPrizeLuckyWinner(); }},
    });
}

// ---- Purchases ----

TEST_F(CatalogueTest, APackBringsTheExtrasThatWerePickedForIt) {
    using Steps = std::vector<std::string>;
    // Two extras are picked on the second line, the third choice first. That choice is the one
    // with coins, which is what the check at the end looks for.
    const Steps selectPack{"popup select_pack_popup", "tap line2.btn", "wait 1", "tap choice3", "tap choice1"};
    // The connection goes before the choice is made, so the server cannot have heard of the pick
    // by the time it is tapped. The case plays a second more and then buys.
    const Steps risingOffer{"popup rising_offer_popup", "offline", "tap choice3"};
    // Goes back to the pack while its first order is still open and picks two other extras. No pay
    // button may appear, since a second order would compete with the first for the extras of the
    // same line.
    const Steps lookAtOthers{
        "tap btn", "popup select_pack_popup", "tap line2.btn", "wait 1", "tap choice1", "tap choice2", "tap btn_buy",
        "wait 1",  "expect no node btn_pay"};
    // Each case differs in what goes wrong just before the buy button is tapped and in what
    // happens after paying. The pick member only refers to one of the lists above, so those have
    // to outlive the table, while later holds a copy.
    const struct {
        const char* what;
        const char* offer;
        const Steps& pick;
        std::string atTheTap;
        Steps later;
    } cases[] = {
        {"the line breaks", "select_pack", selectPack, "server cut before set_build_offer_pick_list", {}},
        {"the game closes", "select_pack", selectPack, "offline", {"restart", "online", "login"}},
        {"the offer ends", "select_pack", selectPack, "offline", {"server clock 3600", "online"}},
        {"the order stays open", "select_pack", selectPack, "server store status 100", lookAtOthers},
        {"a rising offer ends", "rising_offer", risingOffer, "wait 1", {"server clock 3600", "online"}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        // The cases share one account and four of them the same offer. A prize left over from the
        // case before would satisfy the final check by itself, so both places where it may lie are
        // emptied first.
        for (const char* record : {each.offer, "owed"}) order(fmt::format("set {} {{}}", record));
        // The offer runs for 3600 seconds, so the later step "server clock 3600" is what ends it.
        // The formatted string is a temporary that lives until this full expression ends, which is
        // long enough for start to read the pointer.
        start({fmt::format("{} for 3600", each.offer).c_str()});
        for (const std::string& line : each.pick) step(line);
        // The disturbance is set up before btn_buy is tapped, so it strikes the message that
        // carries the picks and not the payment alone.
        for (const std::string& line : {each.atTheTap, "tap btn_buy"s, "wait 1"s, "tap btn_pay"s, "wait 2"s})
            step(line);
        for (const std::string& line : each.later) step(line);
        step("wait text \"THANK YOU!\" within 30");
        play(1);
        tap("btn_collect");
        play(4);
        // The prize may wait in the offer's own record or, under the offer's name, in the owed
        // record. Either place will do, as long as the picked coins are in it.
        const Value waiting = account()[each.offer]["waiting"][0], owed = account()["owed"][each.offer][0];
        EXPECT_TRUE((waiting ? waiting : owed)["prize"].has("coins")) << "they are the third extra";
    }
}

TEST_F(CatalogueTest, EachPackKeepsItsOwnExtrasUntilTheyAreCollected) {
    // The two prizes differ in size and are set before the login, so the client learns of both at
    // once. Index 0 belongs to the first line and index 1 to the second.
    order(R"(set select_pack.waiting [{"prize": {"coins": 700}, "shown": {"index": 0, "prize": {"coins": 700}}},
                                      {"prize": {"coins": 900}, "shown": {"index": 1, "prize": {"coins": 900}}}])");
    start({"select_pack"});
    step("popup select_pack_popup");
    // Collects in reverse order, 900 from the second line and then 700 from the first. Paying by
    // queue position instead of by line would give 700 first and fail. The balance is read anew
    // each round, so each tap answers for its own sum.
    for (const auto& [line, coins] : {std::pair("line2.btn", 900), std::pair("line1.btn", 700)}) {
        const int64_t before = account().balance();
        tap(line);
        play(4);
        EXPECT_EQ(account().balance() - before, coins) << line;
    }
    step("expect no text \"YOUR EXTRA PRIZE\"");
    step("expect ledger");
}

TEST_F(CatalogueTest, ABoostersPopupComesOnceAndShowsTheLaterStatusInTheFirstSkin) {
    start({"generic_cbo", "atw_cbo"});
    // One reply carries two statuses while both booster activities are on. Only one popup may come
    // of it: atw_cbo_popup, filled from the second status with star 2.
    receive("collect_store", R"({"cbo_deluxe_status": {"star": 1},
                                 "cbo_deluxe_status_three": {"star": 2}})");
    const auto* bar = dynamic_cast<ActivityBaseDialog*>(popups().getDialog("atw_cbo_popup"));
    ASSERT_TRUE(bar);
    EXPECT_EQ(bar->data["star"], 2);
    EXPECT_FALSE(isOpen("generic_cbo_popup"));
    back();
    // An empty purchase reply must not bring the popup back, so the status has to be used up once
    // it has been shown.
    receive("collect_store", "{}");
    EXPECT_TRUE(popups().isFree());
}

TEST_F(CatalogueTest, TheGoldCardGameTakesBoostersBeforeBalloonsAndEachOnce) {
    // Stands in for the real controller and writes down the calls instead of acting on them. The
    // method names have to match the base class letter by letter, or override fails to compile.
    struct Game : GoldCardBonusController {
        bool canPlay() const override { return true; }
        void storeAtwCboData(const Value&) override { calls += "store "; }
        void cleartLocalData() override { calls += "clear "; }
        void showGameDialogCheckCanPlay() override { calls += "show "; }
        std::string calls;
    };
    start({"generic_cbo", "lucky_deal"});
    Game& game = app().replace<Game>();
    const auto callsAfter = [&](std::string_view reply) {
        receive("collect_store", reply);
        // Returns the calls and empties the log in one go, so each expectation sees the calls of
        // its own reply only.
        return std::exchange(game.calls, {});
    };
    // With both statuses in one reply the booster's data is stored and the dialog shown once. The
    // empty reply that follows must be silent, so the balloon status is not kept for later. A
    // reply with balloons alone clears and shows without storing.
    EXPECT_EQ(callsAfter(R"({"cbo_deluxe_status": {}, "balloon_bonus_game_status": {}})"), "clear store show ");
    EXPECT_EQ(callsAfter("{}"), "");
    EXPECT_EQ(callsAfter(R"({"balloon_bonus_game_status": {}})"), "clear show ");
    EXPECT_EQ(callsAfter("{}"), "");
}

TEST_F(CatalogueTest, ALuckyDealIsCollectedAlsoWhenItsActivityIsOver) {
    start({"lucky_deal"});
    step("popup lucky_deal_popup");
    play(1);
    tap("btn_buy");
    play(1);
    // The line breaks once collect_store has gone through, so the player has paid but not
    // collected. The activity is then turned off, and the login has to bring the purchase result
    // back without it.
    order("cut after collect_store");
    tap("btn_pay");
    play(2);
    order("activity off lucky_deal");
    const double before = User::getInstance().getCoins();
    logIn();
    step("wait node btn_collect");
    EXPECT_TRUE(isOpen("purchase_result"));
    play(1);
    tap("btn_collect");
    play(10);
    EXPECT_GT(account().balance(), before);
    // Collecting must also close the purchase on the server, or the next login would bring it once
    // more.
    EXPECT_TRUE(account()["purchases"]["open"].empty());
}

TEST_F(CatalogueTest, APinballGameThatCannotPlayIsNotShownAfterALaterPurchase) {
    start({});
    // The reply holds a game with three picks while multi_madness is off. The reward count is the
    // length of picked_list, here 3, and can be read although the game cannot be played.
    receive("collect_store", R"({"pinball_madness": {"picked_list": [1, 0, 2]}})");
    EXPECT_EQ(offers().pinball.getMultiMadnessRewardNum(), 3);
    order("activity on multi_madness");
    step("server clock 0");
    play(3);
    // The activity is on by now, so only the stale game could open a popup after this empty reply.
    // It has to be gone.
    receive("collect_store", "{}");
    EXPECT_TRUE(popups().isFree());
}

TEST_F(CatalogueTest, ATexasViewThatShowsTheDrawItselfKeepsThePopupAway) {
    start({"texas_party"});
    // The component gets a bare pointer, so the test keeps the node alive for as long as the
    // component may look at it.
    Own<Node> view = Node::create();
    offers().texasParty.setTexasPartyNode(view.get());
    receive("collect_store", R"({"texas_party_status": {}})");
    EXPECT_FALSE(isOpen("texas_party_popup"));

    TexasParty& party = offers().texasParty;
    party.setTexasPartyReData(json::parse(R"({"disconnection": {"special_card": 2, "win_idx": 3}})"));
    // A second interrupted draw must not push out the first, which is still to be collected. Card
    // 2 at index 3 stays, and card 4 at index 1 is ignored.
    party.setTexasPartyReData(json::parse(R"({"disconnection": {"special_card": 4, "win_idx": 1}})"));
    EXPECT_EQ(party.getTexasPartyData()["disconnection"]["special_card"], 2) << "the first draw still waits";
    EXPECT_EQ(party.getTexasPartyCard(), 2);
    EXPECT_EQ(party.getTexasPartyCardIndex(), 3);
}

TEST_F(CatalogueTest, OpenersWithNothingToShowHandOn) {
    start({"texas_party", "rising_offer", "select_pack"});
    // No time is played before the count is checked, so each of the four openers has to call on at
    // once when its data is empty. One that kept the callback would hold up whatever is queued
    // behind it.
    int calls = 0;
    offers().texasParty.showTexasPartyRes(Value::map(), [&] { ++calls; });
    offers().risingOffer.showRisingOfferPrize({}, [&] { ++calls; });
    offers().selectPack.showSelectPack({}, [&] { ++calls; });
    offers().promotions.showSpinupActivityGiftDialog({}, [&] { ++calls; });
    EXPECT_EQ(calls, 4);
}

// ---- Records ----

TEST_F(CatalogueTest, TheMatrixTurnsPairsIntoPrizesOnce) {
    start({});
    PrizeMatrix& matrix = offers().matrix;
    // Only a list of a name and an amount is turned into a map: ["coins", 5000] becomes {"coins":
    // 5000}, while the bare 7 and the single-element ["chips"] stay as they are.
    matrix.setZorlexMatrixData(json::parse(R"({"prize_normal": [[["coins", 5000], 7], [["chips"]]]})"));
    // Feeds the converted data back in. The conversion has to leave its own result alone, because
    // the same record can be set again.
    matrix.setZorlexMatrixData(Value(matrix.getZorlexMatrixData()));
    EXPECT_EQ(matrix.getZorlexMatrixData()["prize_normal"], json::parse(R"([[{"coins": 5000}, 7], [["chips"]]])"));

    matrix.setZorlexMatrixStoreData(json::parse(R"({"item_id": 3})"));
    EXPECT_EQ(matrix.getZorlexMatrixStoreData(true)["item_id"], 3) << "the large pack stands in";

    const auto added = hear(EVENTNAMES::ZORLEX_MATRIX::SPIN_ADD);
    matrix.setZorlexMatrixAdd(4);
    matrix.checkZorlexMatrixAdd();
    // The first check announces the 4 added spins and clears them, so this second one has nothing
    // to tell.
    matrix.checkZorlexMatrixAdd();
    EXPECT_EQ(*added, std::vector<Value>{4});
}

TEST_F(CatalogueTest, TheFestivalsRecordAndReplyAreLeftToTheFestival) {
    start({"buy_one_get_two_free"});
    const Value own = offers().buyOneGetTwo.getBuyOneGetTwoFreeData();
    ASSERT_EQ(own["activity_id"], 24009);
    // Uses the labor_day key but another activity_id than the 24009 that the offer holds. Neither
    // a keep-alive nor a purchase reply with it may alter the offer's own data.
    const Value foreign = json::parse(R"({"labor_day": {"activity_id": 21085, "purchase_flag": 1}})");
    offers().setData(foreign, FROM::KEEP_ALIVE);
    offers().onCollectStore(foreign);
    EXPECT_EQ(offers().buyOneGetTwo.getBuyOneGetTwoFreeData(), own);

    const double before = User::getInstance().getCoins();
    receive("collect_labor_day_prize", R"({"win": 700})");
    // Closes at most two popups and stops as soon as none is left. The sum must rise by 700 and
    // not by 1400, as it would if two handlers took the same reply.
    for (int i = 0; i < 2 && !popups().isFree(); ++i) back();
    play(3);
    EXPECT_EQ(User::getInstance().getCoins(), before + 700) << "one handler pays it";
}

TEST_F(CatalogueTest, TheCurrentBundleIsTheHighestThatIsOpen) {
    start({"special_grade_bundle"});
    GradeBundle& bundles = offers().gradeBundle;
    const auto bundle = [](int level, int64_t left) {
        return Value::map({{"level", level}, {"end_time", serverSeconds() + left}, {"item_id", 15}});
    };
    // Level 60 ended a second ago and level 40 ends in this very second. The highest open one is
    // therefore 50, then 40 once 50 is bought, and 30 after one more second.
    const Value list = Value::list({bundle(30, 100), bundle(50, 100), bundle(60, -1), bundle(40, 0)});
    bundles.setSpecialGradeBundleData(Value::map({{"bundle_list", list}}), FROM::BATCH_SPIN);
    EXPECT_EQ(bundles.getSpecialGradeBundleData()["level"], 50);
    EXPECT_EQ(bundles.getSpecialGradeBundleData()["price"], 4.99);
    bundles.setSpecialGradeBundlePurchaseFlag(50);
    EXPECT_EQ(bundles.getSpecialGradeBundleData()["level"], 40) << "it lasts through its last second";
    play(1);
    EXPECT_EQ(bundles.getSpecialGradeBundleData()["level"], 30);

    // Sets the list with a today_ts that lies age seconds back and asks whether the dialog may
    // pop. A time in the future, one two days old and a batch spin are all refused. These come
    // before the successful call because that one uses up the day's single popup.
    const auto popsWithAge = [&](int64_t age, std::string_view from = FROM::LOGIN) {
        bundles.setSpecialGradeBundleData(Value::map({{"bundle_list", list}, {"today_ts", serverSeconds() - age}}),
                                          from);
        return bundles.canPopSpecialGradeBundleDialog(Value::map({{"from", from}}));
    };
    EXPECT_FALSE(popsWithAge(-1000));
    EXPECT_FALSE(popsWithAge(48 * 3600));
    EXPECT_FALSE(popsWithAge(1000, FROM::BATCH_SPIN));
    EXPECT_TRUE(popsWithAge(1000));
    EXPECT_FALSE(popsWithAge(1000)) << "once a day";
}

TEST_F(CatalogueTest, ABundleGreetsHimOnTheNextDayAndWhenHeIsOutOfCoins) {
    start({"special_grade_bundle", "multi_share_invite2"});
    logIn({"level 24"});
    tap("theme_101");
    step("wait node btn_spin");
    play(3);
    // The player logs in at level 24, so this level-up makes him reach 25, and the bundle of that
    // level has to be there after the spin.
    order("slot levelup");
    tap("btn_spin");
    play(15);
    ASSERT_EQ(offers().gradeBundle.getSpecialGradeBundleData()["level"], 25);

    // Moves the clock on by one day, 86400 seconds, so the next login is the one that greets him
    // with yesterday's bundle.
    step("server clock 86400");
    logIn();
    step("wait text \"3X VALUE\" within 10");
    play(1);
    back();

    DialogControl::getInstance().outofcoins(false, {});
    std::string seen;
    // Popups come one after another, so each round notes what is open and closes it to make way
    // for the next. The names collect in seen, where only their presence counts, not their number.
    for (int i = 0; i < 8; ++i) {
        play(2);
        if (isOpen("special_grade_bundle_popup")) seen += "bundle ";
        if (isOpen("multi_share_invite2_popup")) seen += "invitation ";
        if (!popups().isFree()) step("back");
    }
    EXPECT_NE(seen.find("bundle "), seen.npos);
    // The bundle has to come in either case, the invitation exactly when the user is outside the
    // out-of-coins popup test.
    EXPECT_EQ(seen.find("invitation ") != seen.npos, !User::getInstance().isOOCPopTest());
}

TEST_F(CatalogueTest, TheHighLimitEndsWithItsSecond) {
    start({});
    // The flag holds the second at which the high limit ends, not a yes or no. Reaching that
    // second closes it, whereas a bundle is still open in its last second.
    offers().setData(Value::map({{"high_limit_flag", serverSeconds() + 1}}), FROM::KEEP_ALIVE);
    EXPECT_TRUE(offers().isHighLimitOpen());
    play(1);
    EXPECT_FALSE(offers().isHighLimitOpen());
}

// ---- Invitations ----

TEST_F(CatalogueTest, TheInvitationDialogWaitsForItsUpdateAndOpensInTheFreshVariant) {
    start({"multi_share_invite2"});
    // Starts from the other variant, so the dialog that opens after the update shows whether it
    // used the fresh data or this.
    offers().invitations.setMultiShareInviteData(json::parse(R"({"test_player": 0})"));
    showInvitationsDuringUpdate(false);
    EXPECT_TRUE(popups().isFree());
    play(2);
    EXPECT_TRUE(isOpen("multi_share_invite2_popup"));
    offers().invitations.setMultiShareInviteData(Value::map());
    EXPECT_TRUE(offers().invitations.getMultiShareInviteIsNew());
}

TEST_F(CatalogueTest, TheWaitForAnInvitationUpdateAlwaysEnds) {
    start({"multi_share_invite"});
    showInvitationsDuringUpdate(true);
    play(2);
    EXPECT_TRUE(takesTaps()) << "the dialog itself had asked";

    order("delay 100");
    // Replies are now held back far longer than the 16 seconds played here, so the wait has to
    // give up by itself and let taps through again.
    showInvitationsDuringUpdate(false);
    play(16);
    EXPECT_TRUE(takesTaps()) << "the reply never came";
}

TEST_F(CatalogueTest, InvitationPrizesNameTheirPlaceFromOne) {
    order(R"(set invitations {"guests":[35]})");
    start({"multi_share_invite"});
    const auto counts = hear(EVENTNAMES::MULTI_SHARE_INVITE::COLLECT_NUM_REWARD);
    const auto missions = hear(EVENTNAMES::MULTI_SHARE_INVITE::COLLECT_MISSION_REWARD);
    // Places are sent counted from zero and announced counted from one: 0 here arrives as index 1,
    // and the mission's 1 as index 2. The event waits until the prize popup is closed, so the list
    // is still empty before back.
    offers().invitations.sendCollectInviteNumPrize(0);
    play(2);
    EXPECT_TRUE(counts->empty()) << "the prize still shows";
    back();
    offers().invitations.sendCollectInviteMissionPrize(1, 1);
    play(2);
    back();
    play(2);
    EXPECT_EQ(*counts, std::vector{Value::map({{"index", 1}})});
    EXPECT_EQ(*missions, std::vector{Value::map({{"index", 2}})});
}

// ---- Tickets ----

TEST_F(CatalogueTest, AKeepAliveRebuildsTheTicketsAndOtherRepliesMerge) {
    start({"lucky_winnerIII", "bonus_winner"});
    auto& winner = activity<ActivityComponent_LuckyWinner>();
    winner.setTicketInfo(json::parse(R"({"type": 9, "award_list": [], "count": 1})"));
    // A purchase reply is merged into the ticket info that is already there, and its delta_count
    // of 2 makes the ticket popup open. Only one popup may follow, although bonus_winner is on
    // too.
    winner.onCollectStore(json::parse(R"({"lucky_winner": {"type": 9, "count": 5, "delta_count": 2}})"));
    std::vector<int> ads;
    winner.addAdvertiseNotConfigButShowLuckyWinner(ads);
    EXPECT_EQ(ads, std::vector{-10005});
    play(2);
    EXPECT_TRUE(isOpen("lucky_winnerIII_ticket"));
    back();
    EXPECT_TRUE(popups().isFree());

    // A keep-alive builds the info from its own record alone: the count becomes 3, the type falls
    // back from 9 to 1 and the award list is dropped.
    winner.setData(json::parse(R"({"lucky_winner": {"count": 3}})"), FROM::KEEP_ALIVE);
    EXPECT_EQ(winner.getTicketInfo().ticket, 3);
    EXPECT_EQ(winner.getTicketInfo().type, 1);
    EXPECT_FALSE(winner.getTicketInfo().awardList);
}

TEST_F(CatalogueTest, TheFourthDrawIgnoresAPurchasesTickets) {
    start({"lucky_winnerIV"});
    auto& winner = activity<ActivityComponent_LuckyWinner>();
    // The same kind of reply that adds tickets in lucky_winnerIII must leave the count at 0 here.
    winner.onCollectStore(json::parse(R"({"lucky_winner": {"count": 5, "delta_count": 5}})"));
    EXPECT_EQ(winner.getTicketInfo().ticket, 0);
}

}
}
