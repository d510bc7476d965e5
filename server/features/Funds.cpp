// The funds: coins at every few levels, on a free and a paid track. The calendar only decides who gets one; from then
// on a player's fund has a record and an end of its own: {activity, end, end_told, last_call, paid_coins: of the track
// that he has bought, and those of its Track}.

#include "server/ActivityFeature.h"
#include "server/GameServer.h"
#include "server/VipTier.h"
#include "server/activities/Rules.h"

namespace ravo::server {

namespace {

// Gives each player up to two level funds, one per row of kFunds, whose coins he collects step by
// step as his level rises. addFund hooks a row into login, keepalive, spins, two collect commands
// and the shop, and each handler builds a short-lived PlayersFund around the player's record. A
// fund has to be unlocked before it is shown, sold or collected. Reading a fund also writes to it,
// because track() stores the level reached.
struct FundRow {
    const char* prefix;  // of its fields
    std::vector<std::string> activities;
    const char *collectFree, *collectPaid;
    int offer;
    double price;
    int unlockLevel, levelsApart;
    bool comesWithLevelUps;
};

// The rows must outlive the commands, since addFund's handlers keep references to them. Steps
// start at unlockLevel: 10, 15, up to 35 for novice, and 100, 120, up to 200 for veteran. The
// first activity that is on wins, so novice_fund comes before newuser_fund, which has no paid
// track.
const FundRow kFunds[] = {
    {"novice",
     {"novice_fund", "newuser_fund"},
     "novice_fund_reward",
     "collect_novice_fund_pay",
     43021,
     4.99,
     10,
     5,
     true},
    {"veteran",
     {"veteran_fund"},
     "collect_veteran_fund_reward",
     "collect_veteran_fund_pay",
     43029,
     19.99,
     100,
     20,
     false},
};
constexpr int kFundSteps = 6;
constexpr int kPaidFundFactor = 8;
constexpr int64_t kFundSeconds = 3 * 86'400;

class PlayersFund {
public:
    PlayersFund(Request& request, const FundRow& row)
        : _request(request), _row(row), _state(request.record(field("fund_account"))) {}

    bool exists() const { return _state.has("end"); }
    std::string statusKey() const { return field("fund_status"); }

    /// Returns whether he has got it just now.
    bool unlock() {
        if (exists() || level() < _row.unlockLevel) return false;
        for (const std::string& activity : _row.activities) {
            if (!PlayersCalendar(_request).isOn(activity)) continue;
            // The name is kept because hasTwoTracks() reads it for as long as the fund lives.
            _state.set("activity", activity).set("end", now() + kFundSeconds);
            return true;
        }
        return false;
    }

    // Built anew at each call. Step i pays i + 1 times the coins of the first, so the six steps
    // pay 21 times that amount in all.
    Track track() {
        std::vector<Track::Step> steps;
        for (int i = 0; i < kFundSteps; ++i) {
            const Value paid = hasTwoTracks() ? coinPrize(paidCoins() * (i + 1)) : Value();
            const Value free = coinPrize(coins() * (i + 1));
            steps.push_back({_row.unlockLevel + i * _row.levelsApart, free, paid});
        }
        // After the end the points stay at the last level stored, so later levels open nothing
        // more. Once the record has "paid", they follow the level again.
        if (hasTime() || _state.has("paid")) _state.set("points", level());
        return Track(_state, std::move(steps));
    }

    /// The paid track keeps the coins that it showed when he bought it.
    void unlockPaid() {
        // Must come before track(), which takes the paid steps from paidCoins(); from here on the
        // stored amount wins over the computed one.
        _state.set("paid_coins", paidCoins());
        track().unlockPaid();
    }

    Value status() {
        const Track steps = track();
        Value free = Value::list(), paid = Value::list();
        for (int i = 0; i < kFundSteps; ++i) {
            const Track::Step& step = steps.steps()[static_cast<size_t>(i)];
            const auto flag = [&](Track::Lane lane) {
                return steps.status(i, lane) == Track::Status::Collected ? 1 : 0;
            };
            // Each row ends with the flag of its own lane: level, free coins, paid coins, flag.
            // That is why the paid row is made from a copy before the free flag is pushed. With
            // one track the paid coins are left out and the paid list stays empty.
            Value entry = Value::list({step.target, step.free["coins"]});
            if (hasTwoTracks()) {
                entry.push(step.paid["coins"]);
                paid.push(Value(entry).push(flag(Track::Lane::Paid)));
            }
            free.push(entry.push(flag(Track::Lane::Free)));
        }
        return Value::map(
            {{"version", hasTwoTracks() ? 2 : 1},
             {field("end_time"), _state["end"]},
             {"end_time_first_login", _state["last_call"].asInt()},
             {field("pay"), steps.isPaid() ? 1 : 0},
             {field("reward"), free},
             {field("reward_pay"), paid},
             {"offer", offerRecord(_request, _row.offer, _row.price).set("coins", packCoins(_request, _row.price))}});
    }

    /// The first login after the end offers it once more, until the next.
    void beginVisit() {
        // Reads end_told before the next line sets it, so the first login after the end gives 1
        // and the following one 0. Call it only for an existing fund: a missing end would count as
        // past.
        _state.set("last_call", !hasTime() && !_state.has("end_told") ? 1 : 0);
        if (!hasTime()) _state.set("end_told", true);
    }

    Value collect(Track::Lane lane) {
        if (!exists()) return _request.refuse("he has no such fund");
        // A missing index becomes -1, which is no step. Only a successful reply gets the new
        // status.
        Value reply = track().collect(_request, _request.data["index"].asInt(-1), lane);
        return reply ? reply.set(statusKey(), status()) : reply;
    }

private:
    std::string field(const char* name) const { return std::string(_row.prefix) + "_" + name; }
    bool hasTwoTracks() const { return _state["activity"] != "newuser_fund"; }
    int64_t coins() const { return plainCoins(_request, _row.price) / 50; }  // of the first step
    // Before the VIP tier this is eight times the free coins: 16% of the pack's plain coins for
    // the first step, against 2% on the free track.
    int64_t paidCoins() const { return _state["paid_coins"].asInt(atVipTier(_request, coins() * kPaidFundFactor)); }
    int64_t now() const { return static_cast<int64_t>(_request.server.now()); }
    bool hasTime() const { return now() < _state["end"].asInt(); }
    int level() const { return _request.server.tables().levelAt(_request.player()["experience"].asNumber()); }

    Request& _request;
    const FundRow& _row;
    // Stays below _row: members are initialised in this order, and the key of the record is made
    // from the row's prefix.
    Value& _state;
};

void addFund(Commands& commands, const FundRow& row) {
    commands.join("login", [&row](Request& request, Value& reply) {
        PlayersFund fund(request, row);
        fund.unlock();
        if (!fund.exists()) return;
        fund.beginVisit();
        reply.set(fund.statusKey(), fund.status());
    });
    commands.join("keepalive", [&row](Request& request, Value& reply) {
        PlayersFund fund(request, row);
        if (fund.exists()) reply.set(fund.statusKey(), fund.status());
    });
    commands.onSpin([&row](Request& request, const Spin& spin, Value& result) {
        PlayersFund fund(request, row);
        const bool hasRisen = fund.exists() && spin.levelsGained > 0;
        // Called for what it stores: a level gained in time counts even if the player's next
        // request comes after the end.
        if (hasRisen) fund.track();
        // unlock() stands first so that it is tried at each spin. The veteran fund records new
        // levels without sending its status.
        if (fund.unlock() || (hasRisen && row.comesWithLevelUps)) result.set(fund.statusKey(), fund.status());
    });
    commands.add(row.collectFree,
                 [&row](Request& request) { return PlayersFund(request, row).collect(Track::Lane::Free); });
    commands.add(row.collectPaid,
                 [&row](Request& request) { return PlayersFund(request, row).collect(Track::Lane::Paid); });
    // The purchase itself gives the store's plain coins.
    commands.shop().listeners.push_back([&row](Request& request, Sale& sale, Value& reply) {
        PlayersFund fund(request, row);
        // The end is not checked, so the offer shown at the last call can still be bought.
        if (sale.offer != row.offer || !fund.exists()) return;
        fund.unlockPaid();
        reply.set(fund.statusKey(), fund.status());
    });
}

}

void loadFunds(Commands& commands) {
    for (const FundRow& row : kFunds) addFund(commands, row);
}

}
