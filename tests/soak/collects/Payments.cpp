/*
 * Matches gains in a player's ledgers to the requests that brought them, and judges the result.
 * The constructor marks where both ledgers end and notes each later request by its stamp;
 * payments() walks back to that mark, and claims() joins the two into lists of amounts. The free
 * functions compare such maps, one for repeated amounts, the other for claims left short.
 */
#include "tests/soak/collects/Payments.h"

#include <algorithm>

namespace ravo {

namespace {

// The order must match the enum's values: _lastBefore is filled by position here but read by the
// number of the money.
constexpr server::Money kMoneys[] = {server::Money::Coins, server::Money::Chips};

std::string claimOf(const server::Request& request) {
    Value data = request.data;
    for (const char* signature : {"uuid", "rewardkey"}) data.erase(signature);
    return request.command + " " + json::write(data);
}

std::string commandOf(std::string_view claim) { return std::string(claim.substr(0, claim.find(' '))); }

struct Total {
    size_t payments = 0;
    int64_t amount = 0;
    void add(const Value& amounts) {
        payments += amounts.size();
        for (const Value& each : amounts.items()) amount += each.asInt();
    }
};

struct Totals {
    explicit Totals(const Value& claims) {
        for (const auto& [claim, amounts] : claims.fields()) {
            ofCommands[commandOf(claim)].add(amounts);
            ofAll.add(amounts);
        }
    }
    std::map<std::string, Total> ofCommands;
    Total ofAll;
};

const Value& last(const Value& ledger) { return ledger[static_cast<int64_t>(ledger.size()) - 1]; }

}

Payments::Payments(server::GameServer& server, const server::Account& player)
    : _player(player),
      _lastBefore{last(player.ledger(kMoneys[0])), last(player.ledger(kMoneys[1]))},
      _progressBefore(progress()) {
    // The callback holds this, so the object must live as long as the server may report requests.
    server.observe([this](const server::Request& request) { _claims[request.stamp] = claimOf(request); });
}

/// The ledger's older half may have become one entry since, but not its last entries.
Payments::Entries Payments::payments(server::Money money) const {
    const Value& ledger = _player.ledger(money);
    const Value& before = _lastBefore[static_cast<size_t>(money)];
    Entries entries;
    // Newest first, up to the entry that was last at the start; if that is not found, the whole
    // ledger counts.
    for (auto at = static_cast<int64_t>(ledger.size()) - 1; at >= 0 && ledger[at] != before; --at)
        if (ledger[at][1].asNumber() > 0) entries.push_back(ledger[at]);
    return entries;
}

bool Payments::haveComeIn() const {
    const auto isPaid = [this](server::Money money) { return !payments(money).empty(); };
    return progress() > _progressBefore || std::ranges::any_of(kMoneys, isPaid);
}

Value Payments::claims() const {
    Value claims = Value::map();
    for (const server::Money money : kMoneys) {
        std::map<std::string, Value> ofMoney;
        for (const Value& entry : payments(money)) {
            const auto claim = _claims.find(entry[3].asInt());
            if (entry[0] == "batch_spin" || claim == _claims.end()) continue;
            ofMoney.try_emplace(claim->second, Value::list()).first->second.push(entry[1]);
        }
        // The longer list wins, as the two moneys are not added up: 2 payments of coins and 3 of
        // chips leave the chips, a tie the coins.
        for (auto& [claim, amounts] : ofMoney)  // one claim may bring both
            if (amounts.size() > claims[claim].size()) claims.set(claim, std::move(amounts));
    }
    return claims;
}

std::string paidTooOften(const Value& claims, const Value& undisturbed) {
    for (const auto& [claim, amounts] : claims.fields())
        for (const Value& amount : amounts.items()) {
            const auto before = std::ranges::count(undisturbed[claim].items(), amount);
            // Once is always allowed: 500 paid twice is reported if undisturbed play paid it once
            // or never, but not if it did so twice.
            if (std::ranges::count(amounts.items(), amount) > std::max<ptrdiff_t>(1, before))
                return fmt::format("{}: {} again", claim, amount.asInt());
        }
    return {};
}

std::vector<std::string> notPaid(const Value& paid, const Value& owed) {
    Totals paidTotals(paid), owedTotals(owed);
    std::vector<std::string> claims;
    if (paidTotals.ofAll.amount >= owedTotals.ofAll.amount) return claims;
    for (const auto& [claim, amounts] : owed.fields()) {
        const std::string command = commandOf(claim);
        // With a and b owed 100 and 200, but a and c paid 100 and 150 by the same command, b is
        // short, yet two payments match two, so it isn't listed.
        if (paid[claim].size() < amounts.size() &&
            paidTotals.ofCommands[command].payments < owedTotals.ofCommands[command].payments)
            claims.emplace_back(claim);
    }
    return claims;
}

}
