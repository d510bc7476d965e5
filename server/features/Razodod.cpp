// Razodod Uzederezu: its commands, and the orders that tests give. The rules are in razodod/.

#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/ads/AdClaims.h"
#include "server/features/razodod/FlameSeason.h"

namespace ravo::server {

namespace {

// Wires FlameSeason to the game's commands: what the player asks for, what counts as progress,
// what is sold and what tests may order. The handlers fetch the season anew with
// FlameSeason::current, let it do the work and send back its reply or its block, so no state is
// kept here. Progress comes in from paid spins, challenge steps, purchases and videos. The orders
// go round FlameSeason and write the player's razodod record directly.
constexpr int kMissionVideoSource = 24;
// Six hours, or 21600 seconds, carried as the value of the flame_booster bonus.
constexpr int kFlameBoosterSeconds = 6 * 3600;

void addFlameBlock(Request& request, Value& reply) { reply.set("razodod", FlameSeason::current(request).block()); }

/// Any video that pays counts for the mission; the one behind the mission's own button pays nothing else.
void addVideoMission(Commands& commands, Feature& razodod) {
    // The handler sets nothing but an error, and that just when razodod is off. The mission itself
    // moves through the videos deed below.
    addAdReward(commands, kMissionVideoSource, [](Request& request, Value& reply) {
        if (!request.server.isOn("razodod")) reply.set("error", "no missions");
    });
    commands.onDeed([](Request& request, const std::string& deed, int64_t times) {
        // The hook hangs on commands and not on razodod, so it asks for itself whether the feature
        // is on. One deed can stand for several videos, which is why times is passed on as the
        // amount.
        if (deed == "videos" && request.server.isOn("razodod"))
            FlameSeason::current(request).count(FlameSeason::kVideoMission, static_cast<double>(times));
    });
    razodod.join("collect_ad_reward", addFlameBlock);
}

void addFlameCommands(Feature& razodod) {
    razodod.add("bc_info", [](Request& r) { return FlameSeason::current(r).reply(); });
    razodod.add("bc_ranking", [](Request& r) { return FlameSeason::current(r).ranking(); });
    razodod.add("bc_collect_mission",
                [](Request& r) { return FlameSeason::current(r).collectMission(r.data["index"].asInt()); });
    razodod.add("bc_collect_premium", [](Request& r) { return FlameSeason::current(r).collectPremium(); });
    razodod.add("bc_replace_mission", [](Request& r) { return FlameSeason::current(r).replaceVideoMission(); });
    razodod.add("bc_collect_reward", [](Request& r) {
        return FlameSeason::current(r).collectReward(r.data["level"].asInt(), r.data["item"].asInt());
    });
    razodod.add("bc_collect_all", [](Request& r) { return FlameSeason::current(r).collectAll(); });
    razodod.add("bc_collect_season", [](Request& r) { return FlameSeason::current(r).collectSeason(); });
    razodod.add("bc_collect_game", [](Request& r) {
        return FlameSeason::current(r).collectGame(r.data["id"].asInt(), r.data["picks"].asInt());
    });

    razodod.addChipSpend("razodod_uzederezu",
                         [](Request& r) { return FlameSeason::current(r).completeWithChips(r.data["index"].asInt()); });
    // Goes the same way as the other missions, but with the slot fixed here instead of read from
    // the request.
    razodod.addChipSpend("bc_premium_mission", [](Request& r) {
        return FlameSeason::current(r).completeWithChips(FlameSeason::kPremiumSlot);
    });
    razodod.addChipSpend("bc_up_to_hill",
                         [](Request& r) { return FlameSeason::current(r).restartGame(r.data["id"].asInt()); });
}

void addFlameProgress(Feature& razodod) {
    razodod.onPaidSpin([](Request& request, const Spin& spin, Value& result) {
        // One season object serves both steps, and the spin is counted first, so that the block in
        // the result already includes it.
        FlameSeason season = FlameSeason::current(request);
        season.countSpin(spin);
        result.set("razodod", season.block());
    });
    razodod.join("challenge_play", [](Request& request, Value& reply) {
        FlameSeason season = FlameSeason::current(request);
        season.countGameStep();
        reply.set("razodod", season.block());
    });
    razodod.sell(FlameSeason::kBoosterOffer, [](Request& request, Sale& sale) {
        sale.type = "activity";
        sale.coins = packCoins(request, sale.price);
    });
    razodod.addPrizeKind("flame_booster", [](Request& request, const Value& seconds, Value&) {
        FlameSeason::current(request).startBooster(seconds.asInt());
    });
    razodod.onPurchase([](Request& request, Sale& sale, Value&) {
        // The booster comes on top of one offer, while the mission below counts the coins of other
        // purchases too.
        if (sale.offer == FlameSeason::kBoosterOffer)
            sale.addBonus(Value::map({{"flame_booster", kFlameBoosterSeconds}}));
        const auto coins = static_cast<double>(sale.boughtCoins());
        FlameSeason::current(request).count(FlameSeason::kPurchaseMission, coins);
    });
    razodod.join("collect_store", addFlameBlock);
}

// Orders read their words by position. They get an account and no request, so FlameSeason::current
// cannot be used in them.
void addFlameOrders(Feature& razodod) {
    razodod.addOrder("mission", [](GameServer&, Account& player, const Value& words) {
        Value& missions = player.edit("razodod").edit("missions");
        if (!missions.isList()) missions = Value::list();
        // Missions are numbered from 1 in the order and from 0 in the list. The clamp comes before
        // the subtraction: 0 or -5 becomes 1 and lands at place 0, and a number above kPremiumSlot
        // lands at kPremiumSlot - 1.
        missions.set(std::clamp<int64_t>(words[0].asInt(), 1, FlameSeason::kPremiumSlot) - 1, words[1]);
    });
    razodod.addOrder("game", [](GameServer&, Account& player, const Value& words) {
        Value& record = player.edit("razodod");
        // A last_game of 4 makes the new game 5, and storing it back lets the next order go on
        // from there.
        const int64_t id = record["last_game"].asInt() + 1;
        record.set("last_game", id);
        // The words are const, so the game is copied before it gets its id.
        record.edit("games").push(Value(words[0]).set("id", id));
    });
    razodod.addOrder("booster", [](GameServer& server, Account& player, const Value& words) {
        // Seconds from now: at 1000 the word 60 gives 1060. This replaces an end that is already
        // set instead of adding to it.
        player.edit("razodod").set("booster_end", static_cast<int64_t>(server.now()) + words[0].asInt());
    });
    razodod.addOrder("jackpot", [](GameServer& server, Account& player, const Value& words) {
        player.edit("razodod").set("jackpot_at", static_cast<int64_t>(server.now()) + words[0].asInt());
    });
    razodod.addOrder("ends", [](GameServer& server, Account& player, const Value& words) {
        player.edit("razodod").set("season_end", static_cast<int64_t>(server.now()) + words[0].asInt());
    });
}

}

void loadRazodod(Commands& commands) {
    // The Feature is a local that is gone after loading. The handlers capture nothing, so none of
    // them can refer to it.
    Feature razodod(commands, "razodod");
    razodod.addEnding(FlameSeason::bringUpToDate);
    razodod.join({"login", "keepalive"}, addFlameBlock);
    addFlameCommands(razodod);
    addFlameProgress(razodod);
    addFlameOrders(razodod);
    addVideoMission(commands, razodod);
}

}
