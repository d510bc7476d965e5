/*
 * Fills the pages of the blast games and of the cards that invite to them. A fill function builds
 * its page from the component's records, and runs again when one of the popup's refresh events
 * comes. Its buttons send a collect through the component, whose reply changes the record and so
 * the next fill. What must last between fills is kept outside the page's content: `is_spun` in the
 * popup's data, the asked-for flags and `isCollecting` in the component. Each game checks what it
 * owes in a fixed order.
 */
#include "src/Systems/ActComps/BlastDeluxe/BlastPages.h"

#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/ActComps/BlastDeluxe/ActivityComponent_BlastDeluxe.h"
#include "src/Systems/ActComps/BlastDeluxe/BlastBoard.h"
#include "src/Systems/ActComps/BlastDeluxe/BlastRules.h"
#include "src/Systems/ActComps/BlastDeluxe/BlastSkins.h"

namespace ravo::blast {

namespace {

ActivityComponent_BlastDeluxe& blasts() { return activity<ActivityComponent_BlastDeluxe>(); }

// ---- Pieces ----

/// The popup stays while the prize is collected.
PlainButton collectHere(const std::function<void()>& send) {
    // The flag is read while the page is filled, so it takes a refill after the prize to offer the
    // button again.
    return plain::collect([send] { send(); }).onlyIf(!blasts().isCollecting());
}

/// The popup closes, and the component goes on when the prize has been shown.
PlainButton collectAndLeave(const std::function<void()>& send) {
    const auto leave = [send](ActivityBaseDialog& popup) {
        // Parked before the request goes out, because the handlers of its answer take the callback
        // from there.
        blasts().handOver(popup.takeCallback());
        send();
    };
    return plain::collect(leave).onlyIf(!blasts().isCollecting()).closing();
}

// `won` counts from 1, and 0 marks nothing: 3 marks `prizes[2]`. A segment gets a star label only
// when its entry is above zero.
void addSegments(PlainPage& page, const Value& prizes, const Value& stars = {}, int64_t won = 0) {
    for (int64_t i = 0; i < std::ssize(prizes); ++i) {
        PlainChoice segment{.prize = prizes[i], .won = i + 1 == won};
        if (stars[i].asInt() > 0) segment.text = {"STORE_DEALS.plus_stars", {stars[i]}};
        page.choices.push_back(std::move(segment));
    }
}

/// Shows the segments, and the winning one once the player has spun.
void fillWheel(PlainPage& page, const Value& record, PlainButton collect) {
    const bool isSpun = page.data.has("is_spun");
    // Before the spin 0 is passed, so the board doesn't learn the winner early.
    addSegments(page, record["reward_table"], record["star_list"], isSpun ? nextResult(record) : 0);
    if (!isSpun) {
        const auto spin = [](ActivityBaseDialog& popup) { popup.data.set("is_spun", true); };
        page.headline = {"SLOT.good_luck"};
        page.buttons = {plain::button("btn_spin", {"STORE_DEALS.blast"}, spin).onlyIf(!blasts().isCollecting())};
        return;
    }
    page.headline = {"PLAIN_POPUP.you_won"};
    // The mark is erased before the button's own tap. In a popup that stays open the next result
    // would otherwise appear as already spun.
    page.buttons = {collect.after([tap = collect.tap](ActivityBaseDialog& popup) {
        popup.data.erase("is_spun");
        tap(popup);
    })};
}

void fillStarPrize(PlainPage& page, const Value& prize, PlainButton collect) {
    page.headline = {"STORE_DEALS.star_prize"};
    page.prize = prize;
    page.buttons = {std::move(collect)};
}

/// With nothing left to play the popup closes, once the last prize has been shown.
void fillPlayedOut(PlainPage& page, const Value& record) {
    // During the last collect the popup stays with unmarked segments; the refill after the prize
    // closes it.
    page.closed = !blasts().isCollecting();
    addSegments(page, record["reward_table"], record["star_list"]);
}

PlainProgress barOf(const Value& record) {
    // The default of 1 means that a record without `collected` shows no bar.
    if (record["collected"].asInt(1) != 0) return {};
    return {record["star"].asNumber(), kBarStars, "PLAIN_POPUP.bar_star_prize"};
}

// ---- The games ----

void fillStoreWheel(PlainPage& page) {
    const Value& record = blasts().getStoreBlastData();
    // Each result gets its own popup: the collect closes this one, and the component opens another
    // if a result is left.
    page.closed = nextResult(record) == 0;
    fillWheel(page, record, collectAndLeave([] { blasts().sendCollectStoreBlast(Value::map()); }));
}

void fillStoreDeluxeWheel(PlainPage& page) {
    const Value& record = blasts().getStoreBlastDeluxeData();
    // Set by the component when a plain store blast fills this bar. The prize is then shown
    // without asking whether the record already counts it as due.
    const bool isAskedForPrize = page.data["popup"] == "star_reward";
    page.progress = barOf(record);
    if (isAskedForPrize || (isBarPrizeDue(record) && !blasts().getStarRewardIsCollectedData())) {
        // Drawn full whatever number of stars the record holds.
        page.progress = {kBarStars, kBarStars, "PLAIN_POPUP.bar_star_prize"};
        fillStarPrize(page, record["star_prize"], collectAndLeave([] {
                          // Set before sending, so a refill doesn't offer the same prize twice.
                          // The next deluxe record clears it.
                          blasts().setStarRewardIsCollectedData(true);
                          blasts().sendCollectStoreBlastStar();
                      }));
    } else if (nextResult(record) > 0) {
        fillWheel(page, record, collectHere([] { blasts().sendCollectStoreBlastDeluxe(Value::map()); }));
    } else {
        fillPlayedOut(page, record);
    }
}

void fillMultiResults(PlainPage& page) {
    const Value& record = blasts().getPurchaseBlastDeluxeMultiData();
    // Goes with both multi requests, which use the same commands as the single form.
    const Value form = Value::map({{"is_multi", 1}});
    const std::optional<int> target = nextStarTarget(record);
    // The bar runs to the next star target, and is left out when none remains.
    if (target && !record.empty())
        page.progress = {record["star"].asNumber(), static_cast<double>(*target), "PLAIN_POPUP.bar_star_prize"};
    if (isStarPrizeDue(record)) {
        // After the last star prize the component opens the results that are left.
        const bool isReopened = target == kBarStars && nextResult(record) > 0;
        const auto send = [form] { blasts().sendCollectPurchaseBlastStar(form); };
        fillStarPrize(page, record["star_prize"], isReopened ? collectAndLeave(send) : collectHere(send));
    } else if (nextResult(record) > 0) {
        fillWheel(page, record, collectHere([form] { blasts().sendCollectPurchaseBlast(form); }));
    } else {
        fillPlayedOut(page, record);
    }
}

void fillPurchaseResults(PlainPage& page) {
    const Value& record = blasts().getPurchaseBlastDeluxeData();
    const bool isPrizeDue = isBarPrizeDue(record) && !blasts().getPSBStarRewardIsCollectedData();
    page.progress = barOf(record);
    // An empty or played-out single record leads on to the multi one, so this popup serves both.
    // The single record goes first: its bar prize, then its results.
    if (!isPrizeDue && nextResult(record) == 0) return fillMultiResults(page);
    if (!isPrizeDue)
        return fillWheel(page, record, collectHere([] { blasts().sendCollectPurchaseBlast(Value::map()); }));
    fillStarPrize(page, record["star_prize"], collectAndLeave([] {
                      blasts().setPSBStarRewardIsCollectedData(true);
                      blasts().sendCollectPurchaseBlastStar();
                  }));
}

void fillPickGame(PlainPage& page) {
    const Value record = blasts().getCommonStoreBlastDeluxeData();
    // The collect commands are shared with the deluxe wheel, and `act_id` goes along with the pick
    // game's requests.
    const Value game = Value::map({{"act_id", ActivityComponent_BlastDeluxe::kPickGameId}});
    if (record["collected"].asInt() == 0)
        page.progress = {record["star"].asNumber(), record["star_target"].asNumber(), "PLAIN_POPUP.bar_grand_prize"};
    // Token prizes come before the grand prize, and picking goes on only when neither is owed.
    if (record["prize_count"].asInt() > 0) {
        page.headline = {"PLAIN_POPUP.you_won"};
        page.prize = record["token_prize"];
        page.buttons = {collectHere([game] { blasts().sendCollectStoreBlastStar(game); })};
    } else if (isBigPrizeDue(record)) {
        page.headline = {"PLAIN_POPUP.grand_prize"};
        page.prize = record["big_prize"];
        page.buttons = {collectHere([game] { blasts().sendCollectStoreBlastDeluxe(game); })};
    } else {
        const int64_t picks = record["pick_count"].asInt();
        page.text = picks > 0 ? LanguageText{"STORE_DEALS.x_picks", {picks}} : LanguageText{"STORE_DEALS.picks_tip"};
        for (int64_t i = 0; i < std::ssize(record["brick_list"]); ++i) {
            PlainChoice brick{.done = record["brick_list"][i].asInt() != 0};
            // Bricks can be tapped only while picks are left. The index counts from 1, so the
            // first brick sends 1, on a Value made for that tap.
            if (picks > 0)
                brick.tap = [game, i] { blasts().sendStoreBlastDeluxePick(Value(game).set("index", i + 1)); };
            page.choices.push_back(std::move(brick));
        }
    }
}

void fillBigWinner(PlainPage& page) {
    const Value& record = blasts().getBigWinnerData();
    // Without a waiting win there is nothing to show, so the popup closes.
    page.closed = !record;
    page.headline = {"PLAIN_POPUP.you_won"};
    page.prize = record["prize"];
    page.addDraw(record["reward_table"], page.prize);
    page.buttons = {collectAndLeave([] { blasts().sendCollectBigWinner(); })};
}

// ---- The cards' popups ----

using Fill = void (*)(PlainPage&);

/// The game while it owes something; else the prizes, and the way to the store.
void fillInvitation(PlainPage& page, const Family& family, Fill fillGame, const Value& record) {
    // The game is filled on a scratch page to learn two things, its bar and whether it would
    // close. Its buttons and prizes are dropped.
    PlainPage game{.activity = page.activity};
    fillGame(game);
    const bool winsThree = record.has("star_collected");  // the multi form
    page.text = {winsThree ? "STORE_DEALS.blast_tip_three" : "STORE_DEALS.blast_tip"};
    page.progress = game.progress;
    addSegments(page, record["reward_table"], record["star_list"]);
    page.buttons = {plain::store()};
    // A closed game owes nothing, so the store button stays; otherwise it is replaced by one that
    // opens the game.
    if (game.closed) return;
    const auto play = [key = family.popupKey(page.activity)] { activities::openPopup(key, true); };
    page.buttons = {plain::button("btn_play", {"COMMON_BUTTON.play"}, play).closing()};
}

/// The prizes of a `bursting` family are on a board.
void addFamily(const Family& family, Fill fillGame, Fill fillCard, const std::vector<std::string>& refreshOn,
               bool isBursting = false) {
    std::function<Own<PrizeBoard>()> board;
    if (isBursting) board = [] { return std::make_unique<BlastBoard>(); };
    // A skin gets two popups, the game under the family's key and the card under the skin's name
    // with `_popup`. Both refill on the same events.
    for (const std::string_view skin : family.skins) {
        addPlainPopup(
            {.key = family.popupKey(skin), .fill = fillGame, .refreshOn = refreshOn, .outlasts = true, .board = board});
        addPlainPopup({.key = std::string(skin) + "_popup", .fill = fillCard, .refreshOn = refreshOn, .board = board});
    }
}

void fillStoreCard(PlainPage& page) { fillInvitation(page, kStore, fillStoreWheel, blasts().getStoreBlastData()); }

void fillStoreDeluxeCard(PlainPage& page) {
    fillInvitation(page, kStoreDeluxe, fillStoreDeluxeWheel, blasts().getStoreBlastDeluxeData());
}

void fillPurchaseCard(PlainPage& page) {
    const Value& single = blasts().getPurchaseBlastDeluxeData();
    // The prize table must come from the record that is in use, so the multi one stands in when
    // there is no single one.
    fillInvitation(page, kPurchaseDeluxe, fillPurchaseResults,
                   single.empty() ? blasts().getPurchaseBlastDeluxeMultiData() : single);
}

void fillPickGameCard(PlainPage& page) {
    fillPickGame(page);
    // The card is the game itself. While it is at the picks, which have no button, the way to the
    // store is added.
    if (page.buttons.empty()) page.buttons = {plain::store()};
}

void fillBigWinnerCard(PlainPage& page) {
    page.text = {"STORE_DEALS.blast_tip"};
    page.addDraw(blasts().getPurchaseBlastRewardData());
    page.buttons = {plain::store()};
}

}

}

namespace ravo {

void addBlastPopups() {
    using namespace blast;
    using namespace EVENTNAMES;
    const auto names = [](auto... events) { return std::vector<std::string>{std::string(events)...}; };
    constexpr bool kBursts = true;
    // No refresh events here or for the big winner: their popups close with the collect, and what
    // follows is opened anew.
    addFamily(kStore, fillStoreWheel, fillStoreCard, {}, kBursts);
    addFamily(kStoreDeluxe, fillStoreDeluxeWheel, fillStoreDeluxeCard,
              names(STORE_BLAST_DELUXE::AFTER_COLLECT, STORE_BLAST_DELUXE::SHOW_FLY_STAR), kBursts);
    // No bursting board for this family: its choices are bricks that the player taps.
    addFamily(
        kPickGame, fillPickGame, fillPickGameCard,
        names(SBD_COMMON::CLICK_BRICK_FINISH, SBD_COMMON::COLLECT_TOKEN_FINISH, SBD_COMMON::COLLECT_PRIZE_FINISH));
    addFamily(kPurchaseDeluxe, fillPurchaseResults, fillPurchaseCard,
              names(PURCHASE_BLAST_DELUXE::SHOW_FLY_STAR, PURCHASE_BLAST_DELUXE::COLLECT_STAR_REWARD), kBursts);
    addFamily(kBigWinner, fillBigWinner, fillBigWinnerCard, {}, kBursts);
}

}
