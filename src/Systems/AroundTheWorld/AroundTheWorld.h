#pragma once

namespace ravo {

/// Registers the replies, popups and lobby entries of Around the World.
void loadAroundTheWorld();

// Its popups, folder by folder.
void loadAtwMap();
void loadAtwBags();
void loadAtwWildBag();

}
