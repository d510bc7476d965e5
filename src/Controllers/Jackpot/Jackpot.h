#pragma once

namespace ravo {

/// Begins the heartbeat, and offers the notice of a won jackpot.
void loadJackpots();

}
