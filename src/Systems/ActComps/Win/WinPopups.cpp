// The rows of the plain popup for the activities of ActivityComponent_Win.

#include "src/Common/Fonts.h"
#include "src/Common/GameScene.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityCenter/WheelBoard.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/Win/ActivityComponent_Win.h"

namespace ravo {

namespace {

// Fetches the component on each call, so the fills and the button callbacks below read its current
// state and keep no copy.
ActivityComponent_Win& wins() { return activity<ActivityComponent_Win>(); }

// ---- Coins that gather, and go to the inbox after the event ----

void showGathered(PlainPage& page, LanguageText rules, double coins, double limit) {
    // Sets the text and buttons outright, so a caller that wants its own must set them after this
    // call. Without a limit there is no bar, and without gathered coins there is no prize.
    page.text = std::move(rules);
    if (limit > 0) page.progress = {coins, limit, "PLAIN_POPUP.bar_coins"};
    page.buttons = {plain::store()};
    if (coins > 0) page.prize = Value::map({{"coins", coins}});
}

void fillJackpotAgain(PlainPage& page) {
    // The value that tells whether it was bought is also the number of coins gathered, which is
    // passed on below.
    const bool isBought = wins().isJackpotAgainEnabled();
    // The limit follows his bet, so the lobby has no bar.
    const double limit = isBought && inTheme() ? wins().getJackpotAgainLimit().first : 0;
    showGathered(page, {"SLOT_ACTIVITY.jackpot_again_rules"}, wins().getJackpotAgain().asNumber(), limit);
    // Not bought: the rules and the store button from showGathered stay. Bought: another text
    // replaces the rules and the button goes, as there is nothing left to buy here.
    if (!isBought) return;
    page.text = {"SLOT_ACTIVITY.jackpot_again_on"};
    page.buttons = {};
}

void fillRocketUp(PlainPage& page) {
    const Value& rocket = wins().getRocketUp();
    // The ratio goes into the rules text as a whole number, while the multiplier is a separate
    // field and is used for the headline.
    const LanguageText rules{"SLOT_ACTIVITY.rocket_up_rules", {rocket["ratio"].asInt()}};
    showGathered(page, rules, rocket["coins"].asNumber(), rocket["limit"].asNumber());
    // A multiplier of 0 means rocket up is off, so the headline is left out, but the rules and any
    // gathered coins still show.
    if (wins().isRocketUpEnabled()) page.headline = {"SLOT_ACTIVITY.times", {rocket["multi"]}};
}

void fillBoostedWins(PlainPage& page) {
    const Value& boost = wins().getBoostedWinsData();
    // The gathered coins come from the activity's record but the limit from the store, so the two
    // can change independently.
    const double coins = boost["win"].asNumber(), limit = StoreControl::getInstance().getBoostedWinsLimit();
    showGathered(page, {"SLOT_ACTIVITY.boosted_wins_rules"}, coins, limit);
    // Replaces the store button that showGathered has just set.
    page.buttons = {plain::ok()};
    // With a limit of 5000, a win of 5000 is already full. The early return keeps the percentage
    // headline from replacing the "full" one. A limit of 0 never counts as full.
    if (limit > 0 && coins >= limit) {
        page.headline = {"STORE_DEALS.bar_full"};
        page.text = {"SLOT_ACTIVITY.boosted_wins_full"};
        return;
    }
    // Without a ratio in the record the highest ratio on offer is shown instead. The number goes
    // into the text unscaled, so 50 reads as 50 percent.
    const double ratio = boost["ratio"].asNumber(ActivityComponent_Win::getBoostedWinsMaxRatio());
    if (ratio > 0) page.headline = {"PLAIN_POPUP.x_percent_more", {ratio}};
}

void fillBoostedBigWin(PlainPage& page) {
    // The coins come from the data the popup was opened with, not from the component's state.
    page.text = {"SLOT_ACTIVITY.boosted_so_far", {COIN_PARSER(page.data["coins"].asNumber())}};
    page.buttons = {plain::ok()};
}

// ---- The jackpot wheel ----

void addWheelWedges(PlainPage& page, const Value& wedges, const Value& winIndex) {
    // Wedges are numbered from 0 in list order, and the one whose number equals winIndex is marked
    // as won. For wedges 2, 5, 10 and a winIndex of 1, that is the 5.
    int index = 0;
    for (const Value& times : wedges.items())
        page.choices.push_back({.text = {"SLOT_ACTIVITY.times", {times}}, .icon = "wheel", .won = winIndex == index++});
}

void fillWheelGame(PlainPage& page) {
    // Uses the data given to this popup, so the wedges and the winning index belong to the same
    // result.
    addWheelWedges(page, page.data["wheel_list"], page.data["win_index"]);
    page.headline = {"PLAIN_POPUP.you_won"};
    page.buttons = {plain::collect(ActivityComponent_Win::sendCollectJackpotWheel).closing()};
}

/// A player who bets more than the wheel counts is told so.
void tellWheelLimit(ActivityBaseDialog& game) {
    // Without a limit in the data nothing is said. A bet equal to the limit still counts in full,
    // so only a higher one opens the notice.
    const Value& limit = game.data["max_bet"];
    if (limit && activityCenter().curBet > limit.asNumber())
        ActivityComponent_Win::showJackpotWheelMaxDialog(game.data);
}

void fillWheelReward(PlainPage& page) {
    // Both callbacks read the component when the button is pressed, not when the page is filled.
    const auto explain = [] { ActivityComponent_Win::showJackpotWheelInfoDialog(wins().getJackpotWheelData()); };
    const auto spin = [] { wins().showJackpotWheelGameDialog(); };
    // The index defaults to -1 because 0 is a valid result, the first wedge. Any index from 0 up
    // means that a spin is waiting to be shown.
    const bool isWaiting = wins().getJackpotWheelData()["win_index"].asInt(-1) >= 0;
    page.text = {isWaiting ? "LINKED_ACTIVITY.wheel_turn" : "SLOT_ACTIVITY.wheel_rules"};
    if (const Value& won = wins().getJackpotWheelData()["total_win"]; won.asNumber() > 0)
        page.headline = {"SLOT_ACTIVITY.won_so_far", {COIN_PARSER(won.asNumber())}};
    // This assignment replaces the whole list, so it has to come before the push_back that adds
    // the last button.
    if (wins().isJackpotAgainWheelEnabled())
        page.buttons = {plain::button("btn_info", {"SLOT_ACTIVITY.prizes"}, explain)};
    // Spin closes this page, since it opens the wheel game in its place. With no result waiting
    // the button is a plain OK.
    page.buttons.push_back(isWaiting ? plain::button("btn_spin", {"PLAIN_POPUP.spin"}, spin).closing() : plain::ok());
}

void fillWheelInfo(PlainPage& page) {
    page.text = {"SLOT_ACTIVITY.wheel_info", {page.data["limit_times"].asInt()}};
    // No winning index is given, as this page lists the possible prizes and not a result.
    addWheelWedges(page, page.data["wheel_list"], {});
}

void fillWheelMax(PlainPage& page) {
    page.text = {"SLOT_ACTIVITY.wheel_max", {COIN_PARSER(page.data["max_bet"].asNumber())}};
}

// ---- The balloon ----

void fillBalloonSale(PlainPage& page) {
    // Also the base of the two other balloon pages, which call this first and then replace the
    // text and buttons. The bar and the prize are thus the same on all of them.
    const Value& balloon = wins().getBalloonChallengeData();
    page.text = {"SLOT_ACTIVITY.balloon_rules"};
    page.progress = {balloon["current"].asNumber(), balloon["limit"].asNumber(), "PLAIN_POPUP.bar_spins"};
    page.prize = balloon["prize"];
    page.buttons = {plain::store()};
}

void fillBalloon(PlainPage& page) {
    const auto offerMore = [] { wins().showBalloonChallengeOverLap(true, {}); };
    const Value& balloon = wins().getBalloonChallengeData();
    fillBalloonSale(page);
    // Drops the store button of the sale page. An unfilled balloon with no bigger one on offer
    // ends up with no buttons.
    page.buttons.clear();
    // The presence of is_full decides, not its value.
    if (balloon.has("is_full")) {
        page.text = {"SLOT_ACTIVITY.balloon_full"};
        page.buttons = {plain::collect(ActivityComponent_Win::sendBalloonChallengeCollect)};
    }
    // Added after the collect button, so a full balloon that can still grow offers both. The
    // button closes this page as the offer opens.
    if (balloon["purchase"] == 1)
        page.buttons.push_back(plain::button("btn_more", {"SLOT_ACTIVITY.bigger_balloon"}, offerMore).closing());
}

void fillBalloonBought(PlainPage& page) {
    fillBalloonSale(page);
    page.text = {"SLOT_ACTIVITY.balloon_grown", {wins().getBalloonChallengeData()["add_balloon_limit_num"].asInt()}};
    page.buttons = {plain::ok()};
}

}

// Registers each popup under its key with the function that fills it. A key must match the one
// used to open the popup.
void loadWinPopups() {
    addPlainPopup({.key = "jackpot_again_popup", .fill = fillJackpotAgain});
    addPlainPopup({.key = "rocket_up_popup", .fill = fillRocketUp});
    addPlainPopup({.key = "boosted_wins_popup", .fill = fillBoostedWins});
    // The flag is sent as true on opening and as false on closing, so the two callbacks belong
    // together.
    addPlainPopup({.key = "boosted_wins_big_win_popup",
                   .fill = fillBoostedBigWin,
                   .onOpen = [] { wins().sendBoostedWinsBigWinFlag(true); },
                   .onClose = [] { wins().sendBoostedWinsBigWinFlag(false); }});

    // A factory and not a board, so that each call makes a new one. The game and the info page
    // share it.
    const auto wheel = [] { return std::make_unique<WheelBoard>(); };
    // The name in pays is the request that sendCollectJackpotWheel sends, so a change to one needs
    // the same change in the other. The bet notice is tied to opening, so it comes with the wheel
    // on screen.
    addPlainPopup({.key = "jackpot_again_wheel_game",
                   .fill = fillWheelGame,
                   .pays = {{"collect_jackpot_wheel", "prize"}},
                   .outlasts = true,
                   .onOpen = tellWheelLimit,
                   .board = wheel});
    // Two keys open the same page, and fillWheelReward picks the wording from the wheel's state,
    // not from the key.
    addPlainPopups({"jackpot_again_wheel_reward", "jackpot_again_wheel_popup"}, {.fill = fillWheelReward});
    addPlainPopup({.key = "jackpot_again_wheel_info", .fill = fillWheelInfo, .board = wheel});
    addPlainPopup({.key = "jackpot_again_wheel_max", .fill = fillWheelMax});

    // As with the wheel, the name in pays must equal the request sent by
    // sendBalloonChallengeCollect.
    addPlainPopup(
        {.key = "balloon_challenge_popup", .fill = fillBalloon, .pays = {{"collect_activity20108", "prize"}}});
    addPlainPopup({.key = "balloon_challenge_sale_popup", .fill = fillBalloonSale});
    addPlainPopup({.key = "balloon_challenge_buy_popup", .fill = fillBalloonBought});
}

}
