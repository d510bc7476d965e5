// Each activity that comes and goes with the calendar is played in two runs, four weeks apart: the second begins like
// the first, and pays the same.

#include "tests/server/Customer.h"
#include "tests/server/Debts.h"

using namespace ravo;
using namespace ravo::server;

namespace {

// Gives the parameters of the suite at the end of the file: one name for each calendar row that
// has "days". They also become test names, so googletest wants them unique and made of letters,
// digits and underscores.
std::vector<std::string> rowsWithDays() {
    const GameServer server;
    std::vector<std::string> names;
    for (const auto& [name, row] : server.tables().calendar().fields())
        if (row.has("days")) names.push_back(Value(name).asText());
    return names;
}

/// The same record at another time.
Value later(const Value& value, int64_t seconds) {
    // Any number strictly between these two counts as a time and is moved; other numbers stay. A
    // run that begins at 1'799'971'200 turns 1'800'000'000 into 28'800 in both runs' notes. An
    // amount of coins within these limits would be moved too.
    constexpr int64_t kFirst = 1'700'000'000, kLast = 1'900'000'000;
    if (value.isNumber()) return value.asInt() > kFirst && value.asInt() < kLast ? value.asInt() + seconds : value;
    Value moved = value;
    for (const auto& [key, field] : value.fields()) moved.set(key, later(field, seconds));
    for (size_t i = 0; value.isList() && i < value.size(); ++i) moved.set(i, later(value[i], seconds));
    return moved;
}

/// Plays every day of the activity's run, from nine o'clock on. owed.tsv tells what there is to buy and to collect.
struct EveryRunTest : testing::TestWithParam<std::string>, Customer {
    // The activity has to be found before the debts are chosen, since isOwn() looks through its
    // skins.
    EveryRunTest() {
        for (const auto& [record, each] : server.commands().activities())
            if (std::ranges::count(each.skins, name)) activity = &each;
        for (const Debt& debt : readDebts())
            if (std::ranges::any_of(debt.activities, [this](const std::string& skin) { return isOwn(skin); }))
                debts.push_back(debt);
        // A run that is already going on is skipped to its end, so that the first one played
        // starts on its first day and not in its middle.
        order("on calendar");
        while (isOn()) goToDay(server.today() + kDay);
        comeBack();
        while (!isOn()) goToDay(server.today() + kDay);
    }

    /// Returns what he saw and was paid, a line each.
    std::vector<std::string> playRun() {
        // Expects the clock to be on the first day of a run, and leaves it on the first day after
        // it. The number of lines is the seed of all luck, so they are cleared for both runs to
        // draw alike.
        lines.clear();
        firstDay = server.today();
        beAsBefore();
        for (int day = 1; isOn(); ++day) {
            beLucky();
            // Times are noted as seconds since the run's first day, or no two runs could ever be
            // equal.
            note("day " + std::to_string(day), later(ownPart(comeBack()), -firstDay));
            playSpins();
            if (day == 1) reachPrizes();
            collectPrizes();
            goToDay(server.today() + kDay);
        }
        // The loop has ended on a day when the activity is off: what it still owed him lies in the
        // inbox now, among gifts from elsewhere that are passed over.
        const Value gifts = comeBack()["gift_list"];
        for (const Value& gift : gifts.items())
            if (isOwn(gift["source"].asText())) pay("collect_gift_coin", Value::map({{"gift_id", gift["gift_id"]}}));
        return lines;
    }

    bool isOn() { return server.calendar().find(name).has_value(); }
    // Takes a day as the second at which it begins. From ten o'clock, the next day is 23 hours
    // ahead.
    void goToDay(int64_t day) {
        constexpr int64_t kNine = 9 * 3600;
        server.advanceClock(static_cast<double>(day + kNine) - server.now());
    }

    const std::string name = GetParam();
    int64_t firstDay = 0;

private:
    /// Also one that shares the record.
    bool isOwn(const std::string& skin) const {
        return skin == name || (activity && std::ranges::count(activity->skins, skin));
    }

    /// Without what he has gained meanwhile, and without what the next run goes on with.
    void beAsBefore() {
        for (const char* each :
             {"level 30", "coins 1000000000", "chips 1000", "set vip_points 0", "set vip_level 1", "set store {}",
              R"(set purchases {"count": 1})", "set coupons {}", "set comeback {}", "set badge {}", "set email {}",
              "set invitations {}", "off razodod", "set paid_pay_to_sign_in {}"})
            order(each);
        // The rest of the record stays as the first run left it, since the test is whether the
        // activity itself begins anew.
        if (!activity) return;
        for (const std::string& field : activity->lasting)
            order("set " + activity->skins.front() + "." + field + " null");
    }

    /// The activity's blocks, and what the store offers.
    Value ownPart(const Value& login) {
        Value part = Value::map({{"store_info", login["store_info"]}});
        for (const char* bank : {"piggy_bank", "emerald_bank"}) part.edit("store_info").erase(bank);
        if (!activity) return part;
        // The space ends the name: with the owner "a", the key "a b" gives the login's field "b",
        // while "ab b" does not match.
        const std::string owner = activity->skins.front() + " ";
        for (const auto& [key, ended] : server.calendar().blocksSentTo(player.account().id()).fields())
            if (const std::string block = Value(key).asText(); block.starts_with(owner))
                part.set(block.substr(owner.size()), login[block.substr(owner.size())]);
        return part;
    }

    void playSpins() {
        // The level is the one that beAsBefore() orders, so the bet fits it. Each spin is told to
        // lose, which keeps the slot's own wins out of the run.
        constexpr int kSpins = 10, kSlot = 101, kLevel = 30;
        player.ask("enter_theme", Value::map({{"theme_id", kSlot}}));
        const Value bet = Value::map({{"bet", server.tables().bets(kSlot, kLevel).normal}});
        for (int spin = 0; spin < kSpins; ++spin) {
            order("slot lose");
            player.ask("batch_spin", bet);
        }
    }

    /// Sets only the fields that the table names: the rest of the record is as the last run has left it.
    void reachPrizes() {
        constexpr int64_t kDayOfTable = 1'799'971'200;
        for (const Debt& debt : debts)
            for (const std::string& each : debt.orders) {
                // An order such as set x {"a": 1, "b": 2} becomes set x.a 1 and set x.b 2, so that
                // other fields of x survive. Orders without a map in braces are left out.
                const std::string record = split(each, " {").front();
                if (!record.starts_with("set ") || record == each) continue;
                const Value fields = json::parse(each.substr(record.size()));
                for (const auto& [field, value] : fields.fields())
                    order(record + "." + Value(field).asText() + " " +
                          json::write(later(value, firstDay - kDayOfTable)));
            }
        comeBack();
    }

    // Goes through each debt in a fixed order: buy, ask what must be asked first, then collect. It
    // runs every day, so a prize that is paid on a later day, or twice, shows in the lines.
    void collectPrizes() {
        for (const Debt& debt : debts) {
            for (const std::string& each : debt.bought) {
                beLucky();
                pay("collect_store", Value::map({{"p_identify", payFor(each)["p_identify"]}}));
            }
            for (const auto* commands : {&debt.askedFirst, &debt.collected})
                for (std::string each : *commands) {
                    // The loop works on a copy of the text, so the table's {id} is still there on
                    // the next day and in the second run.
                    if (const size_t id = each.find("{id}"); id != each.npos)
                        each.replace(id, 4, std::to_string(server.tables().findActivity(name)->ids.front()));
                    const size_t space = std::min(each.find(' '), each.size());
                    pay(each.substr(0, space), space == each.size() ? Value::map() : json::parse(each.substr(space)));
                }
        }
    }

    // Notes what the command changed in coins and chips, not its reply: from 500 coins to 700 with
    // the same chips gives 200 and 0.
    void pay(const std::string& command, const Value& payload) {
        const Account& account = player.account();
        const int64_t coins = account.balance(), chips = account.balance(Money::Chips);
        beLucky();
        player.ask(command, payload);
        note(command, Value::list({account.balance() - coins, account.balance(Money::Chips) - chips}));
    }

    /// As lucky as at this point of the other run.
    void beLucky() { server.random().seed(lines.size()); }
    // Each line noted also changes the seed that beLucky() sets next, so one line too many in a
    // run shifts the luck of all that follows.
    void note(const std::string& what, const Value& value) { lines.push_back(what + " " + json::write(value)); }

    const Commands::Activity* activity = nullptr;
    std::vector<Debt> debts;
    std::vector<std::string> lines;
};

}

// playRun() sets firstDay anew, so the way to the second run is reckoned before it is called
// again. Lines are compared one by one, and the first that differs tells where the runs part.
TEST_P(EveryRunTest, BeginsLikeTheFirstAndPaysTheSame) {
    const std::vector<std::string> first = playRun();
    goToDay(firstDay + Calendar::kRotationDays * kDay);
    const std::vector<std::string> second = playRun();
    EXPECT_EQ(first.size(), second.size());
    for (size_t i = 0; i < std::min(first.size(), second.size()); ++i) EXPECT_EQ(first[i], second[i]);
}

INSTANTIATE_TEST_SUITE_P(Calendar, EveryRunTest, testing::ValuesIn(rowsWithDays()),
                         [](const auto& row) { return row.param; });
