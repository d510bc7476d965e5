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

/// The best turn of each counts, so that a busy machine disturbs neither.
double ratioOfTwoGames() {
    bench::PlayedGame on(bench::PlayedGame::Features::On);
    bench::PlayedGame off(bench::PlayedGame::Features::Off);
    startSeconds(on);
    startSeconds(off);
    double best = 1e9, bestOfOff = 1e9;
    for (int turn = 0; turn < 20; ++turn) {
        best = std::min(best, startSeconds(on));
        bestOfOff = std::min(bestOfOff, startSeconds(off));
    }
    return best / bestOfOff;
}

}

int main() {
    std::vector<double> ratios;  // where its data lies in memory makes a game quicker or slower for as long as it lives
    while (ratios.size() < 5) ratios.push_back(ratioOfTwoGames());
    return bench::report("start", bench::median(std::move(ratios)), 1.15);
}
