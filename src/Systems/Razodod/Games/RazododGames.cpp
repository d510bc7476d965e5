#include "src/Systems/Razodod/RazododViews.h"
#include "src/UI/PopupController.h"

namespace ravo {

void loadRazododGames() {
    popups().addAbsentPopups(
        {"razodod_uzederezu_gift_box_bonus", "razodod_uzederezu_pick_bonus", "razodod_uzederezu_reach_the_top_bonus"});
}

}
