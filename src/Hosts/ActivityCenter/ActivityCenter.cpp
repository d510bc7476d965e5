#include "src/Hosts/ActivityCenter/ActivityCenter.h"

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/ActivityComponents.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/ActivityCenter/ActivityHooks.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/ActivitySideIcons.h"
#include "src/Hosts/ActivityCenter/PurchaseChain.h"
#include "src/Systems/ActivityC/ActivityC.h"

namespace ravo {

void loadActivityCenter() {
    loadActivityHooks();
    activityDownloads().load();
    activityPopups().load();
    loadActivityC();
    activityLobby().load();
    purchaseChain().load();
    sideIcons().load();
    for (components::Getter* component : components::kAll) guard("activity load", [&] { component().load(); });
}

}
