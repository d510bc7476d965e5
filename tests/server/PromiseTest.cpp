// What the game says that a purchase, a booster or an event brings. Each row of promises.tsv lets two players take the
// same step, one of them with the effect switched on, and compares what they gain with the text.
//
//   promise          what it is called
//   set-up           for both players, before the effect
//   switched on by   for the one who has it
//   step             what is measured
//   read             "coins", "chips" or another field of the account, as "jar.level"; "reply.jar.coins" of the step's
//                    last reply, where a list's entries count from 0; "seconds until ..." for a time; "wins": of all
//                    spins, without the bets
//   factor           "x1.5": half as much again. "+3": three more
//
// The step and what is read may say "A instead of B": B is for the player without the effect.
//
// Set-up, switch and step are lists of:
//   spin 100 with 5000               where he sits, or in the first slot; without a bet, the one that it proposes
//   buy 15, buy 15 {"coupon_id": 62} a row of the store, and what the client sends with the order
//   buy 20020 at $1.99               an activity's offer
//   collect_jar {"index": 1}         a command of the client
//   activity on jar, clock 3600      any other is an order to the server

#include "tests/server/Customer.h"
#include "tests/server/Table.h"

#include <sstream>

using namespace ravo;
using namespace ravo::server;

namespace {

struct Measured {
    std::vector<std::string> step;
    std::string read;
};

struct Promise {
    std::string name;
    std::vector<std::string> setUp, switches;
    Measured with, without;
    char sign;  ///< of `factor`: 'x' or '+'
    double factor;
};

std::vector<Promise> readPromises() {
    std::vector<Promise> promises;
    for (const std::vector<std::string>& cells : readTable("tests/server/promises.tsv")) {
        const std::vector<std::string> steps = split(cells[3], " instead of "), reads = split(cells[4], " instead of ");
        const bool isComplete = !steps.empty() && !reads.empty() && cells[5].find_first_of("x+") == 0;
        EXPECT_TRUE(isComplete) << cells[0];
        if (!isComplete) continue;
        promises.push_back({cells[0],
                            listIn(cells[1]),
                            listIn(cells[2]),
                            {listIn(steps.front()), reads.front()},
                            {listIn(steps.back()), reads.back()},
                            cells[5][0],
                            std::atof(cells[5].c_str() + 1)});
    }
    return promises;
}

class Buyer : Customer {
public:
    explicit Buyer(const Promise& promise) {
        player.logIn();
        doAll(promise.setUp);
    }

    void doAll(const std::vector<std::string>& steps) {
        for (const std::string& step : steps) {
            SCOPED_TRACE(step);
            doOne(step);
        }
    }

    /// What the step brings. Its chance is the same for each player.
    double gain(const Measured& measured) {
        constexpr std::string_view kUntil = "seconds until ", kReply = "reply.";
        order("slot seed 7");
        const bool isTime = measured.read.starts_with(kUntil);
        const std::string path = isTime ? measured.read.substr(kUntil.size()) : measured.read;
        const double before = isTime || path.starts_with(kReply) ? 0 : amount(path);
        doAll(measured.step);
        return amount(path) - (isTime ? server.now() : before);
    }

private:
    void doOne(const std::string& step) {
        std::istringstream words(step);
        std::string verb, with;
        int number = 0;
        int64_t bet = 0;
        words >> verb >> number >> with >> bet;
        if (verb == "spin") {
            for (; number > 0; --number) spin(bet);
        } else if (verb == "buy") {
            const size_t order = std::min(step.find('{'), step.size());
            const bool isOffer = step.find(" at $") != step.npos;
            const Value fields = order < step.size() ? json::parse(step.substr(order)) : Value::map();
            _reply = collect(isOffer ? payFor(step.substr(4)) : payItem(number, 0, fields));
        } else if (std::ranges::count(server.commands().names(), verb) > 0) {
            _reply = ask(step);
            EXPECT_NE(_reply[0], "error") << json::write(_reply);
        } else {
            order(step);
        }
    }

    void spin(int64_t bet) {
        const Account& account = player.account();
        if (!account["theme"]) ask(R"(enter_theme {"theme_id": 101})");
        const int level = server.tables().levelAt(account["experience"].asNumber());
        if (bet == 0) bet = server.tables().bets(static_cast<int>(account["theme"].asInt()), level).normal;
        _reply = player.ask("batch_spin", Value::map({{"bet", bet}}))["list"][0];
        EXPECT_TRUE(_reply.has("item_list")) << json::write(_reply);
        _wins += _reply["total_win"].asNumber() + _reply["bonus_game"]["win"].asNumber();
    }

    double amount(const std::string& path) {
        const Account& account = player.account();
        if (path == "coins") return static_cast<double>(account.balance());
        if (path == "wins") return _wins;
        if (path == "chips") return static_cast<double>(account.balance(Money::Chips));
        const std::vector<std::string> fields = split(path, ".");
        Value found = fields[0] == "reply" ? _reply : account[fields[0]];
        for (size_t i = 1; i < fields.size(); ++i)
            found = Value(found.isList() ? found[std::stoul(fields[i])] : found[fields[i]]);
        return found.asNumber();
    }

    double _wins = 0;
    Value _reply;
};

}

TEST(PromiseTest, AnEffectBringsWhatItsWordsSay) {
    for (const Promise& promise : readPromises()) {
        SCOPED_TRACE(promise.name);
        Buyer buyer(promise), other(promise);
        buyer.doAll(promise.switches);
        const double gain = buyer.gain(promise.with), plain = other.gain(promise.without);
        if (promise.sign == '+') {
            EXPECT_EQ(gain - plain, promise.factor);
        } else {
            EXPECT_NE(plain, 0) << "nothing to compare with";
            EXPECT_NEAR(gain / plain, promise.factor, 0.002) << gain << " and " << plain;
        }
    }
}
