#include "src/Systems/Razodod/Cards/BCMissionHost.h"
#include "src/UI/PopupController.h"

namespace ravo {

void loadRazododCards() { popups().addAbsentPopups({"bc_mission_lobby_tip"}); }

Own<BCMissionCard> makeBCMissionCard(BCMissionHost&, bool) { return nullptr; }
BCGuide* showBCGuide(BCMissionHost&, bool) { return nullptr; }
Own<Node> makeBCThemeMissionTip(const BCMissionTipData&) { return nullptr; }
Own<BCBetTip> makeBCThemeBetTip(int) { return nullptr; }

}
