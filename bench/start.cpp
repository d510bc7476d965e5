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
    double best = 1e9, bestOfOff = 1e9;  // the best turn of each, so that a busy machine disturbs neither
    for (int turn = 0; turn < 60; ++turn) {
        best = std::min(best, startSeconds(on));
        bestOfOff = std::min(bestOfOff, startSeconds(off));
    }
    return bench::report("start", best / bestOfOff, 1.15);
}
