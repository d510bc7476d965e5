#include "src/Systems/Razodod/RazododViews.h"
#include "src/UI/PopupController.h"

namespace ravo {

void loadRazododPopups() {
    popups().addAbsentPopups({"razodod_uzederezu_info_pop"});

    popups().addAbsentPopups({"razodod_uzederezu_mission_refresh"});

    loadRazododTrackPopups();
}

}
