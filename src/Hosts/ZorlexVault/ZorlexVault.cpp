/*
 * Registers the vault's popup at the start and opens it by the same name, so the two strings must
 * match.
 */
#include "src/Hosts/ZorlexVault/ZorlexVault.h"

#include "src/Hosts/ZorlexVault/Avatar.h"
#include "src/Hosts/ZorlexVault/VaultDialog.h"
#include "src/Hosts/ZorlexVault/ZorlexVaultControl.h"
#include "src/UI/PopupController.h"

namespace ravo {

void ZorlexVaultControl::showZorlexDialog(const Value& options) {
    // While a vault is open, another request is dropped together with its options.
    if (!popups().getDialog("zorlex_vault")) popups().popupDialogDirectly("zorlex_vault", options);
}

void loadZorlexVault() {
    loadAvatar();
    popups().mergePopupConfig({{"zorlex_vault", {popup<VaultDialog>, {}}}});
}

}
