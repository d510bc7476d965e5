#pragma once

namespace ravo {

/// Sets up the challenge zone when the game starts.
void loadChallengeZone();

}
