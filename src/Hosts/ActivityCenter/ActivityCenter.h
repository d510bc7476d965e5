#pragma once

namespace ravo {

/// Sets up the activity centre when the game starts.
void loadActivityCenter();

}
