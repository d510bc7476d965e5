/*
 * Keeps one set of ticket data and drives the popups of several draws from it. Login, keep-alive,
 * store and gift data end in setTicketInfo, which stores the fields and then announces the gained
 * tickets for the first playable draw. An award is looked up by the stored type, offered on
 * entering or in the draw's own popup, and collected by a request whose answer updates the
 * collected flag. The refresh event sent afterwards makes the open draw and award popups fill
 * themselves again from the changed state.
 */
#include "src/Systems/ActComps/LuckyWinner/ActivityComponent_LuckyWinner.h"

#include "src/Common/PlayerAttention.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Gift/GiftControl.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

ActivityComponent& components::LuckyWinner() { return activity<ActivityComponent_LuckyWinner>(); }

namespace {

// The order matters: showTickets takes the first playable name, so an earlier draw wins when
// several run together.
constexpr std::string_view kTicketDraws[] = {"lucky_winnerII", "lucky_winnerIII", "lucky_winnerIV", "bonus_winner",
                                             "fortune_raffle"};
constexpr std::string_view kDrawShownAtOnce = "lucky_winnerIV";
constexpr int kLuckyWinnerIVId = 23013, kBonusWinnerId = 20007;

// Ties the type sent by the server to the popup that offers the award and the one that confirms
// it.
struct TicketAward {
    int type;
    int id;  ///< of its rewards activity
    std::string_view popup, gotPopup;
};
constexpr TicketAward kTicketAwards[] = {
    {2, -10002, "lucky_winnerII_reward_popup", "lucky_winnerII_got"},
    {8, -10004, "lucky_winnerIII_reward_popup", "lucky_winnerIII_got"},
    {10, -10003, "lucky_winnerIV_reward_popup", "lucky_winnerIV_got"},
    {9, -10005, "bonus_winner_reward_popup", "bonus_winner_got_rewards"},
};

// Gives null without an award list or for a type that has no row. Type 9 with a list gives the row
// of bonus_winner_reward_popup. The collected flag is not looked at here, so callers that care
// also ask isAwardDue.
const TicketAward* awardOf(const TicketInfo& tickets) {
    const auto* award = std::ranges::find(kTicketAwards, tickets.type, &TicketAward::type);
    return tickets.awardList && award != std::end(kTicketAwards) ? award : nullptr;
}

void fillAwardTaken(PlainPage& page) {
    page.headline = {"PLAIN_POPUP.congratulations"};
    page.text = {"TICKETS.taken"};
}

}

void ActivityComponent_LuckyWinner::load() {
    route("lucky_winner_collect", &ActivityComponent_LuckyWinner::onLuckyWinnerCollect);
    route("lucky_winner_prize_collect", &ActivityComponent_LuckyWinner::onLuckyWinnerPrizeCollect);
    loadPopups();
    activities::addEnterHandler("lucky_winner", [this](const Value&, Once<> next) {
        const TicketAward* award = awardOf(_tickets);
        // Entering goes on at once when no award waits. Otherwise the continuation travels with
        // the popup.
        if (!award || !isAwardDue()) return next();
        activities::openPopup(award->popup, true, {}, std::move(next));
    });
}

// ---- Tickets ----

void ActivityComponent_LuckyWinner::setData(const Value& data, std::string_view from) {
    if (const Value& block = data["lucky_winner"]) {
        // A keep-alive block starts from empty state instead of being merged, so an award list
        // from an earlier draw cannot linger when the new block has none.
        if (from == FROM::KEEP_ALIVE) _tickets = {};
        setTicketInfo(block);
        activities::addEnterHandleData("lucky_winner");
        activityCenter().setActivityDataById(kLuckyWinnerIVId, "data", block);
    }
    if (const Value& block = data["lucky_winner20007"])
        activityCenter().setActivityDataById(kBonusWinnerId, "data", block);
}

void ActivityComponent_LuckyWinner::onCollectStore(const Value& data) {
    // While "lucky_winnerIV" is playable, a store answer neither changes the tickets nor opens a
    // popup from here.
    if (!activities::canPlay(kDrawShownAtOnce)) setTicketInfo(data["lucky_winner"]);
}

void ActivityComponent_LuckyWinner::onCollectGiftCoin(const Value& data) {
    if (GiftControl::getInstance().isGiftTypeById("lucky_winner", data["gift_type"])) setTicketInfo(data);
}

void ActivityComponent_LuckyWinner::setTicketInfo(const Value& data, Once<> callback) {
    if (!data) return callback.drop();
    keepBlocks(data, {{"count", _tickets.ticket},
                      {"lucky_end_ts", _tickets.lucky_end_ts},
                      {"award_list", _tickets.awardList},
                      {"prize_type", _tickets.prize_type}});
    // Type and collected are replaced on each call, unlike the merged fields above. A block
    // without a type counts as type 1, which has no row in kTicketAwards, so awardOf finds nothing
    // for it.
    _tickets.type = data["type"].asInt(1);
    _tickets.collected = data["collected"];
    // Comes last because it announces only the gain, delta_count, and not the total that was just
    // stored.
    showTickets(data["delta_count"], std::move(callback));
}

void ActivityComponent_LuckyWinner::showTickets(const Value& count, Once<> callback) const {
    const auto* draw = std::ranges::find_if(kTicketDraws, activities::canPlay);
    // Data without a positive gain shows nothing, so a plain refresh of the totals stays silent.
    if (count.asNumber() <= 0 || draw == std::end(kTicketDraws)) return callback.drop();
    const std::string popup = std::string(*draw) + "_ticket";
    const Value data = Value::map({{"ticket", count}});
    // Has to stay alive until the end of the method, so that both ways of opening below fall
    // within its scope.
    const FromPurchase mark;  // also when a keep-alive brings them
    if (*draw == kDrawShownAtOnce) return popups().popupDialogInTurn(popup, data, std::move(callback));
    callback.drop();
    activities::openPopup(popup, false, data);
}

void ActivityComponent_LuckyWinner::collectLuckyWinner() { activities::send("lucky_winner_collect"); }

void ActivityComponent_LuckyWinner::onLuckyWinnerCollect(const Value& data) {
    if (data) GiftControl::getInstance().getGiftList();
}

// ---- The award ----

void ActivityComponent_LuckyWinner::addAdvertiseNotConfigButShowLuckyWinner(std::vector<int>& ids) const {
    // A collected award still counts, as awardOf does not test the flag.
    if (const TicketAward* award = awardOf(_tickets)) ids.push_back(award->id);
}

void ActivityComponent_LuckyWinner::collectPrizeLuckyWinner() { activities::send("lucky_winner_prize_collect"); }

void ActivityComponent_LuckyWinner::onLuckyWinnerPrizeCollect(const Value& data) {
    const Value& block = data["lucky_winner"];
    if (!block) return;
    // Only a changed flag opens the confirming popup, so a repeated answer with the same value
    // does not open it twice.
    if (_tickets.collected != block["collected"]) {
        if (const TicketAward* award = awardOf(_tickets)) activities::openPopup(award->gotPopup, true);
        _tickets.collected = block["collected"];
    }
    // Sent after the flag is stored, because the popups that refill on it ask isAwardDue again.
    activities::pushEvent(EVENTNAMES::LUCKY_WINNER::REFRESH_DATA);
}

// ---- The popups ----

void ActivityComponent_LuckyWinner::loadPopups() {
    const std::vector<std::string> events{std::string(EVENTNAMES::LUCKY_WINNER::REFRESH_DATA)};
    // Shows the gain that showTickets passed in the popup's data, not the total held in _tickets.
    const auto fillTickets = [this](PlainPage& page) {
        page.headline = {"TICKETS.gained", {page.data["ticket"].asInt()}};
        page.text = {"TICKETS.about"};
        page.buttons = {plain::collect([this] { collectLuckyWinner(); }).closing()};
    };
    // The keys built here must match those opened elsewhere: "bonus_winner" gives
    // "bonus_winner_popup" and "bonus_winner_ticket", and showTickets builds the latter by the
    // same rule. Only the first of the two refreshes on the event.
    for (const std::string_view draw : kTicketDraws) {
        addPlainPopup({.key = std::string(draw) + "_popup",
                       .fill = [this](PlainPage& page) { fillDraw(page); },
                       .refreshOn = events});
        addPlainPopup({.key = std::string(draw) + "_ticket", .fill = fillTickets});
    }
    for (const TicketAward& award : kTicketAwards) {
        addPlainPopup({.key = std::string(award.popup),
                       .fill = [this](PlainPage& page) { fillAward(page); },
                       .refreshOn = events,
                       .pays = {{"lucky_winner_prize_collect", "prize"}}});
        addPlainPopup({.key = std::string(award.gotPopup), .fill = fillAwardTaken});
    }
}

void ActivityComponent_LuckyWinner::fillDraw(PlainPage& page) {
    // The draw's popup becomes the award's page while an award is due, so the player can collect
    // from either one.
    if (isAwardDue()) return fillAward(page);
    page.headline = {"TICKETS.held", {_tickets.ticket.asInt()}};
    page.text = {"TICKETS.about"};
    page.buttons = {plain::store()};
}

void ActivityComponent_LuckyWinner::fillAward(PlainPage& page) {
    // Reached when the popup refills after a collect: the prize and its button give way to the
    // text that it was taken.
    if (!isAwardDue()) return fillAwardTaken(page);
    page.headline = {"PLAIN_POPUP.you_won"};
    page.text = {"TICKETS.drawn"};
    // Only the first entry of the list is shown as the prize.
    page.prize = _tickets.awardList[0];
    page.buttons = {plain::collect([this] { collectPrizeLuckyWinner(); }).closing()};
}

}
