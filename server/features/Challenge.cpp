// The seasonal challenge: seasons, and the choice of a game.

#include "server/Calendar.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/Owed.h"
#include "server/features/challenge/Season.h"

#include <algorithm>

namespace ravo::server {

namespace challenge {

namespace {

constexpr int kFirstSeason = 270;
constexpr int64_t kSeasonSeconds = 14 * 86400;
constexpr int kFooterEntry = 19;
constexpr int kGuideSteps = 6;
constexpr std::string_view kNewGame = "bingo";  // in a player's first season

// Moves on by one season at most, however long the player was away: from 270 he comes to 271, not
// to the season that the elapsed weeks would give. One step is enough, because the new end is
// counted from today and so lies ahead.
Value& bringUpToDate(const GameServer& server, Value& record) {
    if (!record.has("season"))
        beginSeason(server, record, kFirstSeason);
    else if (server.now() >= record["end_time"].asNumber())
        beginSeason(server, record, record["season"].asInt() + 1);
    return record;
}

/// The zone's games, and another that an order has opened.
Value choices(const GameServer& server, const Value& record) {
    const Value& games = server.tables().challenge();
    Value all = Value::list();
    for (const Value& tag : games["bZoneOrder"]["default_186"].items())
        all.push(games["bTags"][tag.text()]["messageKey"]);
    // An order can choose a game from outside the zone's list. Adding it here shows it to the
    // client and lets it pass the check in selectGame; a choice already listed is not added twice.
    if (record.has("choice") && std::ranges::count(all.items(), record["choice"]) == 0) all.push(record["choice"]);
    return all;
}

void showChoice(Request& request, Value& reply) {
    const Value& record = currentRecord(request);
    Value choice = Value::map({{"new", record["season"] == kFirstSeason ? kNewGame : ""},
                               {"guide", record["guide"].asInt()},
                               {"token", record["token"].asInt()},
                               {"all_choices", choices(request.server, record)}});
    // Until a game has been chosen the field is left out, rather than sent empty.
    if (record.has("choice")) choice.set("choice", record["choice"]);
    reply.set("b_activity_choice", choice);
}

Value selectGame(Request& request) {
    // Fetching the record first closes a season that is over, so the choice lands in the new
    // season and not in the one about to be settled.
    Value& record = currentRecord(request);
    const Value& wanted = request.data["b_name"];
    if (std::ranges::count(choices(request.server, record).items(), wanted) == 0)
        return request.refuse("this game is not offered");
    chooseGame(request.server, record, wanted);
    Value reply = Value::map();
    showGame(request, reply);
    showRebates(request, reply);
    return reply;
}

Value setGuide(Request& request) {
    // An index beyond the range is cut to it, 9 to 6 and -1 to 0, and the reply carries the stored
    // number rather than the one asked for.
    const int64_t stepsDone = std::clamp<int64_t>(request.data["index"].asInt(), 0, kGuideSteps);
    currentRecord(request).set("guide", stepsDone);
    return Value::map({{"index", stepsDone}});
}

/// The cooking game has a card in the lobby for the player's rank.
void addRankCard(Request& request, Value& config) {
    constexpr std::string_view kCard = "cooking_rank_v";
    const Value& record = currentRecord(request);
    // When the calendar already has the card running, adding another would show it twice.
    if (record["choice"] != "cooking" || PlayersCalendar(request).isOn(kCard)) return;
    const int id = request.server.tables().findActivity(kCard)->ids.front();
    Value& activities = config.edit("activity");
    // The card goes to the end of the list: its order is the size before the push plus one, so
    // after four entries it gets 5.
    activities.push(
        Value::map({{"type", id}, {"end_time", record["end_time"]}, {"center_order", activities.size() + 1}}));
}

void addZoneToDailyConfig(Request& request, Value& config) {
    const Value& record = currentRecord(request);
    config.set("challenge_zone", Value::map({{"season", record["season"]}, {"end_time", record["end_time"]}}));
    addToLobbyFooter(config, kFooterEntry);
    addRankCard(request, config);
}

}

void endSeasonWhenOver(Request& request) {
    Value& record = request.record("challenge");
    // The usual bet is stored before the season may end, because atLatestBets reads it from the
    // record and has no request to ask.
    record.set("usual_bet", usualBet(request));
    bringUpToDate(request.server, record);
    // What is owed may come from the season ended just now, or from one that an order ended
    // earlier without a request at hand. It is erased from the record as it goes to the inbox, so
    // the next call does not add it again.
    if (const Value owed = record["owed"]) {
        record.erase("owed");
        Owed(request, "challenge").add(owed);
    }
}

Value& currentRecord(Request& request) {
    endSeasonWhenOver(request);
    return request.record("challenge");
}

// For orders, which have an account but no request. It neither renews the usual bet nor fills the
// inbox: prizes of a season that ends here stay under "owed" until endSeasonWhenOver runs for the
// player.
Value& currentRecord(GameServer& server, Account& player) { return bringUpToDate(server, player.edit("challenge")); }

// The order matters: the league, the dashes and the rebates are settled while the old season's
// fields are still there, and only then are those fields erased. Prizes are added to "owed", so
// what still waits from an earlier season is kept. The choice, the guide and the tokens are not
// among the fields erased here.
void beginSeason(const GameServer& server, Value& record, int season) {
    settleLeague(server, record);
    addToPrize(record.edit("owed"), dueDashes(record));
    if (const int tokens = takeRebates(record)) addToField(record.edit("owed"), "b_token", tokens);
    // Editing "owed" above can leave an empty entry behind even when nothing was due.
    if (record["owed"].empty()) record.erase("owed");
    for (const char* ofLastSeason : {"games", "bought", "rebates", "token_deals"}) record.erase(ofLastSeason);
    record.set("season", season).set("end_time", server.today() + kSeasonSeconds);
}

int64_t atLatestBets(const Value& record, int64_t coins) {
    // The coins are meant for a bet of kBetOfTables and are scaled to the player's usual one: at
    // twice that bet 500 become 1000. Without a stored bet they stay unchanged. Multiplying first
    // keeps the division from dropping the fraction of the ratio.
    return coins * record["usual_bet"].asInt(kBetOfTables) / kBetOfTables;
}

void addToField(Value& record, std::string_view field, int64_t amount) {
    record.set(field, record[field].asInt() + amount);
}

void addToPrize(Value& sum, const Value& prize) {
    // Kinds are summed one by one, and one not yet in the sum starts from nothing: 100 coins plus
    // a prize of 50 coins and 10 chips make 150 coins and 10 chips.
    for (const auto& [kind, amount] : prize.fields()) addToField(sum, kind, amount.asInt());
}

}

void loadChallenge(Commands& commands) {
    using namespace challenge;
    Feature feature(commands, "challenge");
    // currentRecord calls the same function, so it can run several times in one request. The later
    // runs find the new end ahead and "owed" gone, and change nothing but the usual bet.
    feature.addEnding(endSeasonWhenOver);
    feature.addDailyConfig(addZoneToDailyConfig);
    feature.join({"login", "keepalive"}, showChoice);
    feature.add("select_b_activity", selectGame);
    feature.add("b_activity_set_guide", setGuide);
    addGame(feature);
    addTokenVideo(commands);
    addBoosterDeal(feature);
    addLeague(feature);
    addLootStore(feature);
    addPowerBar(feature);
    addRebates(commands, feature);

    feature.addOrder("season", [](GameServer& server, Account& player, const Value& arguments) {
        // This goes through the same closing as a season that runs out, so dues of the running one
        // are kept. Without a number it starts the first season.
        beginSeason(server, currentRecord(server, player), arguments[0].asInt(kFirstSeason));
    });
    feature.addOrder("game", [](GameServer& server, Account& player, const Value& arguments) {
        // The order names a tag, while the record holds that tag's message key. The client's
        // select_b_activity sends the key itself.
        const Value& key = server.tables().challenge()["bTags"][arguments[0].text()]["messageKey"];
        chooseGame(server, currentRecord(server, player), key);
    });
    const std::pair<const char*, const char*> kPlainOrders[] = {
        {"guide", "guide"}, {"tokens", "token"}, {"points", "points"}, {"room", "room"}};
    for (const auto& [verb, name] : kPlainOrders) {
        // The field's pointer is captured by value, because the loop's variables are gone when the
        // order runs. The text it points to is a literal and stays.
        feature.addOrder(verb, [field = name](GameServer& server, Account& player, const Value& arguments) {
            currentRecord(server, player).set(field, arguments[0].asInt());
        });
    }
}

}
