// The paid check-ins. docs/protocol/store-deals.md.
// A player's record "paid_<activity>" outlasts the calendar's run: {end, signed_days, signed_on, seen_on, egg, next}.

#include "server/Owed.h"
#include "server/features/deals/Deals.h"

namespace ravo::server {

namespace checkIns {
namespace {

using namespace deals;

constexpr double kPrice = 4.99;
constexpr double kDayWorths[] = {1, 1.5, 2, 2.5, 3, 4, 6};  // dollars
constexpr int kOfferWorth = 25;                             // with the purchase's own coins
constexpr int64_t kDaySeconds = 86400;
// There are seven prizes for these ten days, so the player can miss three days and still have days
// enough for all of them.
constexpr int kPaidDays = 10;
constexpr int kEggDay = 2;
// What the popups that are open when the paid days end ask for.
constexpr const char *kDaysPrize = "day", *kEgg = "egg";

struct Kind {
    const char* activity;
    int id;
    const char *recordKey, *offerKey, *command;
    bool hasEgg;
};
constexpr Kind kKinds[] = {
    {"pay_to_sign_in", 21088, "hour_promotion_info", "hour_promotion", "collect_hour_promotion_prize", true},
    {"four_hours_to_check_in", 20093, "daily_sign_info", "daily_sign", "collect_daily_sign_prize", false}};

// Made anew for each call and not kept, since it holds references to the request and to the
// player's record. Assigning to _state therefore writes straight into that record.
class CheckIn {
public:
    CheckIn(Request& request, const Kind& kind)
        : _request(request), _kind(kind), _state(request.record(std::string("paid_") + kind.activity)) {}

    /// What the login and keep-alives tell.
    Value news() {
        // Someone who has paid goes on getting the news after the activity has left the calendar;
        // others get it during the run.
        if (!isPaid() && !isScheduled()) return {};
        // This marks the day as one on which he was in the game, which end() needs to judge the
        // last day's prize.
        if (isPaid()) _state.set("seen_on", _request.server.today());
        return record();
    }

    Value record() const {
        Value record = Value::map({{"activity_id", _kind.id}, {"is_active", 0}, {"today_ts", 0}});
        for (const Value& prize : prizes()) record.edit("prize_list").push(prize);
        if (!isPaid()) return record;
        // With a time the client reminds him of the next prize.
        const bool isLastTaken = _state["signed_days"].asInt() == std::ssize(kDayWorths);
        // "today_ts" is one second short of a full day after the last signed day. Right after a
        // purchase that day is yesterday, so the time has already passed and the first prize can
        // be had at once. After the seventh prize it is 0.
        return record.set("is_active", 1)
            .set("today_ts", isLastTaken ? 0 : _state["signed_on"].asInt() + kDaySeconds - 1)
            .set("active_end_ts", _state["end"])
            .set("prize_index", _state["signed_days"].asInt())
            .set("bonus_coins", _state.has("egg") ? 1 : 0);
    }

    Value offer() const {
        if (!isScheduled() || isPaid()) return {};
        return offerRecord(_request, _kind.id, kPrice)
            .set("coins", packCoins(_request, kPrice))
            .set("reward_value", kOfferWorth);
    }

    void sell(Sale& sale) {
        sale.type = "activity";
        sale.coins = packCoins(_request, sale.price);
    }

    /// The ten days begin when the purchase is collected, or after those of an earlier one.
    void collect(const Sale& sale) {
        // The listener hears of other sales too, so anything but this item is passed over.
        if (sale.item != offerItem(_kind.id, kPrice)) return;
        // A period that has run out must be closed first, or begin() would overwrite its egg and
        // its last prize. If closing it starts a waiting period, this purchase joins the queue in
        // "next".
        end();
        if (isPaid())
            _state.set("next", _state["next"].asInt() + 1);
        else
            begin();
    }

    /// The egg, and the last day's prize if he was in the game that day, go to the inbox.
    void end() {
        // During the paid days and without a record of any this does nothing, so it can be called
        // before every action.
        if (isPaid() || !_state.has("end")) return;
        Owed owed(_request, _kind.activity);
        const int64_t lastDay = _state["end"].asInt() - kDaySeconds;
        const auto signedDays = static_cast<size_t>(_state["signed_days"].asInt());
        // The end is the day after the last paid one: paid on day 0, the end is day 10 and the
        // last day is 9. The prize is owed if he was seen on day 9 but did not sign. The size
        // check below covers a player who already has all seven.
        const bool wasShown = _state["seen_on"] == lastDay && _state["signed_on"] != lastDay;
        if (wasShown && signedDays < std::size(kDayWorths)) owed.add(prizes()[signedDays], kDaysPrize);
        if (_state.has("egg")) owed.add(eggPrize(), kEgg);
        // The count of waiting purchases is read before the record is emptied, and set after
        // begin(), which replaces the record as well. The new ten days run from today, not from
        // the old end.
        const int64_t next = _state["next"].asInt();
        _state = Value::map();
        if (next == 0) return;
        begin();
        _state.set("next", next - 1);
    }

    Value collectDay() {
        end();
        // If the days ran out while the popup was open, end() has just moved the prize to the
        // inbox, and it is taken from there under the same name.
        const Value prize = isPaid() ? signIn() : collectLate(kDaysPrize);
        return prize ? Value::map({{"prize_result", prize}, {_kind.recordKey, record()}}) : prize;
    }

    Value collectEgg() {
        end();
        // The egg is either still in the record or, after the paid days, in the inbox.
        if (!_state.has("egg")) return collectLate(kEgg);
        _state.erase("egg");
        return _request.grant(eggPrize());
    }

private:
    void begin() {
        const int64_t today = _request.server.today();
        // Yesterday as the last signed day lets the player sign on the day of the purchase.
        _state = Value::map({{"end", today + kPaidDays * kDaySeconds}, {"signed_on", today - kDaySeconds}});
    }

    Value signIn() {
        DailySignIn week(_state, prizes());
        const Value prize = week.collect(_request);
        // The egg comes with the second signing. The prize is checked too, because a refused
        // signing leaves the count at 2 and would otherwise bring another egg.
        if (prize && _kind.hasEgg && week.signedDays() == kEggDay) _state.set("egg", true);
        return prize;
    }

    Value collectLate(const char* shown) {
        const Value prize = Owed(_request, _kind.activity).take(shown);
        return prize ? _request.grant(prize) : _request.refuse("no prize waits");
    }

    bool isPaid() const { return _state["end"].asNumber() > _request.server.now(); }
    Value eggPrize() const { return prizeWorth(_request, 1); }
    bool isScheduled() const { return PlayersCalendar(_request).isOn(_kind.activity); }

    std::vector<Value> prizes() const {
        std::vector<Value> prizes;
        for (const double worth : kDayWorths) prizes.push_back(prizeWorth(_request, worth));
        // The seventh prize has chips on top of its worth.
        prizes.back().set("chips", 100);
        return prizes;
    }

    Request& _request;
    const Kind& _kind;
    Value& _state;
};

void addCheckIn(Commands& commands, const Kind& kind) {
    commands.addEnding([&kind](Request& request) { CheckIn(request, kind).end(); });
    for (const char* reply : {"login", "keepalive", "collect_store"})
        commands.join(reply, [&kind](Request& request, Value& data) {
            if (const Value record = CheckIn(request, kind).news()) data.set(kind.recordKey, record);
        });
    commands.shop().infoParts.push_back([&kind](Request& request, Value& info) {
        if (const Value offer = CheckIn(request, kind).offer()) info.set(kind.offerKey, offer);
    });
    commands.shop().addOffer(kind.id, [&kind](Request& request, Sale& sale) { CheckIn(request, kind).sell(sale); });
    commands.shop().listeners.push_back(
        [&kind](Request& request, Sale& sale, Value&) { CheckIn(request, kind).collect(sale); });
    commands.add(kind.command, [&kind](Request& request) { return CheckIn(request, kind).collectDay(); });
    // The command's name is fixed, unlike the others, which come from the kind, so it suits a
    // single kind with an egg.
    if (kind.hasEgg)
        commands.add("collect_hour_promotion_egg",
                     [&kind](Request& request) { return CheckIn(request, kind).collectEgg(); });
}

}
}

void loadCheckIns(Commands& commands) {
    // The loop takes a reference, since the handlers keep the address of the kind. The table is
    // static and outlives them; a copy made by the loop would not.
    for (const checkIns::Kind& kind : checkIns::kKinds) checkIns::addCheckIn(commands, kind);
}

}
