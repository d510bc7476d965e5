// A spin's result through every feature, with every activity running: what they do when the reels stop and when the
// spin is over. As a part of the time that a frame has.

#include "bench/PlayedGame.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Network/Socket.h"

using namespace ravo;

namespace {

constexpr int kSlot = 101;

/// Spins past the slot, so that the features have not heard of the result yet.
Value freshResult(bench::PlayedGame& game) {
    Value result;
    potp().registerCmd(BATCH_SPIN, [&result](const Value& reply) { result = reply["list"][0]; });
    potp().send(BATCH_SPIN, Value::map({{"bet", themeCtl()->bets().getCurBet()},
                                        {"lines", themeCtl()->bets().getCurTotalBetMul()}}));
    game.playUntil("the result", [&result] { return result.isMap(); });
    potp().unregisterCmd(BATCH_SPIN);
    return result;
}

void tellFeatures(const Value& result) {
    systems().oncmd(BATCH_SPIN, result);
    systems().actionOnFinishSpin(kSlot, result);
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::FINISH_SPIN,
                                         Value::map({{"themeId", kSlot}, {"data", result}}));
    systems().showCollectCoinsStamp();
}

}

int main() {
    constexpr int kTurns = 41;
    bench::PlayedGame game(bench::PlayedGame::Features::On);
    game.order("coins 1000000000000");
    game.startWithAllActivities();
    game.enterSlot(kSlot);

    std::vector<double> turns;
    for (int turn = 0; turn < kTurns; ++turn) {
        game.comeToRest();
        game.order("slot win");
        const Value result = freshResult(game);
        turns.push_back(game.clientSeconds([&result] { tellFeatures(result); }));
    }
    return bench::report("spin_hooks", bench::median(turns) / bench::kFrameSeconds, 0.1);
}
