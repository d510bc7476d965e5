/*
 * Loading this feature comes down to loading its avatar part.
 */
#include "src/Systems/ZorlexVault/ZorlexVault.h"

#include "src/Systems/ZorlexVault/Avatar.h"

namespace ravo {

void loadZorlexVault() { loadAvatar(); }

}
