/*
 * Loads the parts of the activity centre one after another: first downloads, then popups and the
 * lobby, then its cards, and the purchase chain last.
 */
#include "src/Hosts/ActivityCenter/ActivityCenter.h"

#include "src/Hosts/ActivityCenter/ActivityCards.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/PurchaseChain.h"

namespace ravo {

void loadActivityCenter() {
    activityDownloads().load();
    activityPopups().load();
    activityLobby().load();
    loadActivityCards();
    purchaseChain().load();
}

}
