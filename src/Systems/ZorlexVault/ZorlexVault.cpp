#include "src/Systems/ZorlexVault/ZorlexVault.h"

namespace ravo {

void loadZorlexVault() {}

}
