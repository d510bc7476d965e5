/*
 * Deals the mini-games and works out what they pay. The outcome is drawn when a game is dealt and
 * stored in its record, so `win` later just reads it and needs no random numbers.
 */
#include "server/features/razodod/FlameGames.h"

#include "server/GameServer.h"

namespace ravo::server::flameGames {

namespace {

constexpr int kLadderSteps = 12, kRestartChips = 20;

Value prizeTiers(int64_t baseCoins) {
    Value tiers = Value::list();
    for (const int times : {1, 2, 3, 5, 10})
        tiers.push(Value::map({{"type", tiers.size()}, {"coins", baseCoins * times}}));
    return tiers;
}

/// The lower of two draws: high tiers are rare.
int64_t drawTier(Random& random, int64_t lowest = 0) {
    // The top tier needs a 4 in both draws.
    const int64_t first = random.whole(lowest, 4);
    return std::min(first, random.whole(lowest, 4));
}

int64_t ladderWin(const Value& game) {
    // This has to come first: after a fall the step lies beyond the list of multipliers. The base
    // coins are all that is left.
    if (hasFallen(game)) return game["base_coins"].asInt();
    int64_t step = 0;
    double times = 0;
    for (const Value& roll : game["result"].items()) {
        // The multipliers of all landings add up: rolls of 3 and 4 land on steps 3 and 7, which
        // makes 1 + 3 = 4 times the base.
        step += roll.asInt();
        times += game["multipliers"][step - 1].asNumber(1);
    }
    return static_cast<int64_t>(game["base_coins"].asNumber() * times);
}

}

Value deal(int type, int count, int64_t baseCoins, Random& random) {
    Value game = Value::map({{"type", type}});
    if (type == kGiftBox) {
        game.set("boxes", prizeTiers(baseCoins)).set("removal_chances", count);
        // Each chance knocks out the lowest tier.
        return game.set("result", drawTier(random, std::min(count, 4)));
    }
    Value result = Value::list();
    for (int i = 0; i < count; ++i) result.push(type == kPick ? drawTier(random) : random.whole(1, 6));
    game.set("result", result);
    if (type == kPick) return game.set("board", prizeTiers(baseCoins));
    game.set("multipliers", Value::list({1, 1, 1, 2, 2, 2, 3, 3, 4, 5, 6, 10}));
    return game.set("base_coins", baseCoins).set("restart_chips", kRestartChips);
}

bool hasFallen(const Value& game) {
    int64_t step = 0;
    for (const Value& roll : game["result"].items()) step += roll.asInt();
    // Step 12 itself still stands; rolls of 6, 6 and 1 fall.
    return game["type"] == kReachTheTop && step > kLadderSteps;
}

int64_t win(const Value& game, int64_t picks) {
    if (game["type"] == kReachTheTop) return ladderWin(game);
    if (game["type"] == kGiftBox) return game["boxes"][game["result"].asInt()]["coins"].asInt();
    if (picks < 1) return -1;
    // The last tile picked decides, not the sum. More picks than were dealt find no result and end
    // in -1.
    return game["board"][game["result"][picks - 1].asInt(-1)]["coins"].asInt(-1);
}

int64_t bestWin(const Value& game) {
    int64_t best = 0;
    // With `<=` a gift box, whose result is a single number, gets its turn too.
    for (int64_t picks = 0; picks <= std::ssize(game["result"]); ++picks) best = std::max(best, win(game, picks));
    return best;
}

}
