#pragma once

namespace ravo {

/// Registers the replies, popups and lobby entries of Around the World.
void loadAroundTheWorld();

}
