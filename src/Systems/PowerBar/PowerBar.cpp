#include "src/Systems/PowerBar/PowerBar.h"

#include "src/Controllers/Download/DownloadTypes.h"
#include "src/Systems/PowerBar/CrazyClickDialog.h"
#include "src/UI/PopupController.h"

namespace ravo {

void loadPowerBar() {
    popups().mergePopupConfig({{"crazy_click", {popup<CrazyClickDialog>, {DOWNLOAD_TYPE::SYSTEM, "crazy_click"}}}});
}

}
