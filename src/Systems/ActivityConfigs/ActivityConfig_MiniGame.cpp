/*
 * Enables mini_game_mania for every result of its AB test except 0.
 */
#include "src/Hosts/Activity/ActivityModule.h"
#include "src/Systems/ActComps/MiniGame/ActivityComponent_MiniGame.h"

namespace ravo {

ActivityRuleTable rulesOfMiniGame() {
    return {
        {"mini_game_mania",
         {.enable_func = [] { return activity<ActivityComponent_MiniGame>().getMiniGameManiaABtest() != 0; }}},
    };
}

}
