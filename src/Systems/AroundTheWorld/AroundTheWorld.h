#pragma once

namespace ravo {

/// Sets up Around the World when the game starts.
void loadAroundTheWorld();

// Its popups, folder by folder.
void loadAtwMap();
void loadAtwBags();
void loadAtwWildBag();

}
