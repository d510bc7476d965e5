// An idle lobby with the cards of all activities against one with ten cards: what is out of sight costs nothing.

#include "bench/PlayedGame.h"
#include "src/Hosts/ActivityCenter/ActivityCards.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"

using namespace ravo;

namespace {

constexpr size_t kFewCards = 10;

size_t cardCount() { return lobbyActivityPlaces().size() + LobbyThemeControl::getInstance().getThemeInfo().size(); }

/// Of five seconds, so that clocks tick and ads turn in each.
double idleSeconds(bench::PlayedGame& game) {
    game.comeToRest();
    double best = 1e9;
    for (int turn = 0; turn < 12; ++turn) best = std::min(best, game.clientSeconds([] { app().play(5); }));
    return best;
}

/// Ends all activities but the one whose card is in sight. The slots and the client's own cards stay.
void keepFewCards(bench::PlayedGame& game) {
    const int inSight = activityLobby().getLobbyDisplayList().front().id;
    server::Calendar& calendar = game.server().calendar();
    for (const server::ActivityRun& run : calendar.running())
        if (run.id != inSight) calendar.switchOff(run.id);
    game.playUntil("a lobby of ten cards", [] { return cardCount() <= kFewCards; });
}

}

int main() {
    bench::PlayedGame game(bench::PlayedGame::Features::On);
    game.startWithAllActivities();
    const double withAll = idleSeconds(game);
    if (cardCount() < 30 * kFewCards) throw std::runtime_error(fmt::format("only {} cards", cardCount()));
    keepFewCards(game);
    return bench::report("lobby", withAll / idleSeconds(game), 1.5);
}
