#include "src/Systems/Razodod/RazododViews.h"
#include "src/UI/PopupController.h"

namespace ravo {

void loadRazododCards() { popups().addAbsentPopups({"bc_mission_lobby_tip"}); }

Own<Node> makeBCThemeMissionTip(const BCMissionTipData&) { return nullptr; }
Own<BCBetTip> makeBCThemeBetTip(int) { return nullptr; }

}
