#include "src/Systems/ChallengeZone/ChallengeZone.h"

#include "src/UI/PopupController.h"

namespace ravo {

void loadChallengeZone() {
    popups().addAbsentPopups(
        {"b_zone", "b_zone_info", "b_zone_end", "b_zone_prize", "b_zone_rank", "b_zone_season_result"});
}

}
