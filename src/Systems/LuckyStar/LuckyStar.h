#pragma once

namespace ravo {

/// Sets up the lucky star when the game starts.
void loadLuckyStar();

}
