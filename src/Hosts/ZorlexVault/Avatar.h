#pragma once

namespace ravo {

/// Keeps the player's picture as the server knows it.
void loadAvatar();

}
