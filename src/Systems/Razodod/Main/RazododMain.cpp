/*
 * Registers nothing and hands back no view, whatever the options.
 */
#include "src/Systems/Razodod/RazododViews.h"
#include "src/UI/PopupController.h"

namespace ravo {

void loadRazododMain() {}

Own<BCMainView> makeBCMainDialog(const DashboardTabOptions&) { return nullptr; }

}
