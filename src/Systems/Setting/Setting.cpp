/*
 * Binds the popup key "setting" to SettingDialog, merging it into the popup table.
 */
#include "src/Systems/Setting/Setting.h"

#include "src/Systems/Setting/SettingDialog.h"
#include "src/UI/PopupController.h"

namespace ravo {

void loadSetting() { popups().mergePopupConfig({{"setting", {popup<SettingDialog>, {}}}}); }

}
