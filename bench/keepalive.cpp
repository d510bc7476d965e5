// A keep-alive that brings a new schedule with every activity and every block, from its text to the refreshed lobby.
// As a part of the time that a frame has.

#include "bench/PlayedGame.h"
#include "src/Network/Socket.h"

using namespace ravo;

int main() {
    constexpr int kTurns = 15;
    bench::PlayedGame game(bench::PlayedGame::Features::On);
    game.startWithAllActivities();

    const int watched = game.server().calendar().running().back().id;
    const auto endOfWatched = [watched] { return activityCenter().getActivityData(watched)["end_time"].asInt(); };
    std::vector<double> turns;
    for (int turn = 1; turn <= kTurns; ++turn) {
        game.comeToRest();
        const int64_t oldEnd = endOfWatched();
        game.scheduleAll(bench::kDay + turn * 60);
        potp().send(KEEP_ALIVE, Value::map());
        turns.push_back(game.clientSeconds([&] {
            game.playUntil("the schedule", [&] { return endOfWatched() != oldEnd; });
            app().frame();  // builds anew what has changed
        }));
    }
    return bench::report("keepalive", bench::median(turns) / bench::kFrameSeconds, 0.25);
}
