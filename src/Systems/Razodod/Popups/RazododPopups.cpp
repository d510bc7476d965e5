#include "src/Systems/Razodod/RazododViews.h"
#include "src/UI/PopupController.h"

namespace ravo {

void loadRazododPopups() {
    popups().addAbsentPopups({"razodod_uzederezu_info_pop"});

    popups().addAbsentPopups({"razodod_uzederezu_mission_refresh"});

    popups().addAbsentPopups({"razodod_uzederezu_hall_of_fame", "razodod_uzederezu_rank_reward"});

    popups().addAbsentPopups({"razodod_uzederezu_collect_all", "razodod_uzederezu_level_up"});
}

}
