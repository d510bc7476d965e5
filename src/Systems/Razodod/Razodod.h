#pragma once

namespace ravo {

/// Sets up Razodod Uzederezu when the game starts.
void loadRazodod();

}
