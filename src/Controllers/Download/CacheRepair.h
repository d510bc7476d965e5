#pragma once

namespace ravo {

/// Removes packages that certain builds are known to have left broken, so that they are fetched again. Runs at login.
void repairCache();

}
