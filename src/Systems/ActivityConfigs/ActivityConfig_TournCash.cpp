/*
 * Gives the tourn_cash_challenge card a final-day flag, built from the shared tag with its scale
 * set to 0.9.
 */
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

ActivityRuleTable rulesOfTournCash() {
    using namespace cards;
    LobbyCardSprite flag = finalDayTag("activities/tourn_cash_challenge/textures/final_img01.png", Vec2{180, 420});
    flag.scale = 0.9f;
    return {
        {"tourn_cash_challenge", {.customized_func = finalDayFlag("tourn_cash_challenge", flag)}},
    };
}

}
