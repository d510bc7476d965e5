#pragma once

namespace ravo {

/// Adds the zone's entrance to the lobby's footer. Its icon starts the open game, once it finds the packages.
void addZoneFooterEntry();

}
