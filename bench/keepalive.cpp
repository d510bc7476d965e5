// A keep-alive that brings a new schedule with every activity and every block: whether the lobby stutters. The longest
// frame until it shows the news, as a part of the time that a frame has. The connection's thread reads the text. All
// turns do the same work, so the best one counts.

#include "bench/PlayedGame.h"
#include "src/Network/Socket.h"

using namespace ravo;

int main() {
    constexpr int kTurns = 15, kFrames = 4;  // of the request, the reply, what it has changed, and one to spare
    bench::PlayedGame game(bench::PlayedGame::Features::On);
    game.startWithAllActivities();

    const int watched = game.server().calendar().running().back().id;
    const auto endOfWatched = [watched] { return activityCenter().getActivityData(watched)["end_time"].asInt(); };
    double best = 1e9;
    for (int turn = 1; turn <= kTurns; ++turn) {
        game.comeToRest();
        const int64_t oldEnd = endOfWatched();
        game.scheduleAll(bench::kDay + turn * 60);
        potp().send(KEEP_ALIVE, Value::map());
        double longest = 0;
        for (int frame = 0; frame < kFrames; ++frame)
            longest = std::max(longest, game.clientSeconds([] { app().frame(); }));
        if (endOfWatched() == oldEnd) throw std::runtime_error("the new schedule has not come");
        best = std::min(best, longest);
    }
    return bench::report("keepalive", best / bench::kFrameSeconds, 0.25);
}
