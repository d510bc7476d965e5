/*
 * Loads the activity systems in one fixed sequence, from the hooks, downloads and popups through
 * the lobby, purchase chain and side icons to the rule components, which come last.
 */
#include "src/Systems/ActivityCenter/ActivityCenter.h"

#include "src/Systems/ActivityC/ActivityC.h"
#include "src/Systems/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActivityCenter/ActivityComponents.h"
#include "src/Systems/ActivityCenter/ActivityDownloads.h"
#include "src/Systems/ActivityCenter/ActivityHooks.h"
#include "src/Systems/ActivityCenter/ActivityLobby.h"
#include "src/Systems/ActivityCenter/ActivityPopups.h"
#include "src/Systems/ActivityCenter/ActivitySideIcons.h"
#include "src/Systems/ActivityCenter/PurchaseChain.h"

namespace ravo {

void loadActivityCenter() {
    loadActivityHooks();
    activityDownloads().load();
    activityPopups().load();
    loadActivityC();
    activityLobby().load();
    purchaseChain().load();
    sideIcons().load();
    // Each component loads in a guard call of its own, labelled "activity load".
    for (components::Getter* component : components::kAll) guard("activity load", [&] { component().load(); });
}

}
