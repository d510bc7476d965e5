#pragma once

namespace ravo {

/// Gives the activity registry its modules, and the activity centre what it asks of particular activities.
void loadActivityConfigs();

}
