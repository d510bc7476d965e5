#pragma once
#include "rig/Journey.h"

namespace ravo {

/// Steps that do to the player what features do, so that a journey can watch the header: docs/journeys.md.
void addPlayerSteps(Journey& journey);

}
