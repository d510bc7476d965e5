#pragma once

namespace ravo {

/// Sets up the events hall when the game starts.
void loadEventAndOffer();

}
