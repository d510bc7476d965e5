#pragma once

namespace ravo {

/// Sets up the vault when the game starts.
void loadZorlexVault();

}
