// What the processor does for a frame in a slot's busiest moment, besides the drawing: all reels turn while a big win
// counts and coins rain. As a part of the time that a frame has.

#include "bench/Bench.h"
#include "engine/base/Log.h"
#include "rig/Journey.h"
#include "server/GameServer.h"
#include "server/WebServer.h"
#include "src/Common/GameScene.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Entrance/Game.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "tests/engine/storage/TempFolder.h"

#include <stdexcept>

using namespace ravo;

static constexpr int kSlot = 101;

int main() {
    log::setLevel(log::Level::Error);
    const TempFolder folder;
    server::WebServer web;
    server::GameServer server({.seed = 1});
    Game game({.app = {.dataDir = folder.path(), .draws = false},
               .builtIn = &server,
               .builtInConfig = Value::map({{"resourceServer", web.url("/packages/")}})});
    App& app = game.app();
    const auto playUntil = [&](auto test) {
        for (int frames = 0; !test(); ++frames) {
            if (frames > 60 * 60) throw std::runtime_error("the slot does not open");
            app.frame();
        }
    };
    playUntil([] { return isInLobby(); });
    LobbyThemeControl::getInstance().enterTheme(kSlot);
    playUntil([] { return themeCtl() && themeCtl()->isFinishTryingEnter(); });

    ThemeControl& slot = *themeCtl();
    server.command("delay 60");  // the reels turn until the answer comes
    slot.spin().toSpin();
    slot.bars().getFooter()->setWinCoinsEffect(
        {.coins = 200 * slot.bets().getCurBet(), .totalBet = slot.bets().getCurBet()}, {});
    app.play(2);
    if (!slot.reels().isSpinning() || !findShown("big_win")) throw std::runtime_error("this is not the busiest moment");

    double best = 1e9;
    for (int turn = 0; turn < 20; ++turn) best = std::min(best, bench::secondsOf([&] { app.play(0.1); }) / 6);
    return bench::report("slot", best * 60, 0.01);
}
