// From the start to the lobby with every feature and the calendar on, against the same with all of them off. The
// packages of a first start are on the device.

#include "bench/PlayedGame.h"

using namespace ravo;

namespace {

double startSeconds(bench::PlayedGame& game) {
    const double seconds = game.clientSeconds([&game] { game.start(); });
    game.comeToRest();
    game.quit();
    return seconds;
}

}

int main() {
    bench::PlayedGame on(bench::PlayedGame::Features::On);
    bench::PlayedGame off(bench::PlayedGame::Features::Off);
    startSeconds(on);
    startSeconds(off);
    std::vector<double> turns;
    for (int turn = 0; turn < 21; ++turn) {
        const double withAll = startSeconds(on);
        turns.push_back(withAll / startSeconds(off));
    }
    return bench::report("start", bench::median(turns), 1.15);
}
