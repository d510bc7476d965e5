#pragma once

namespace ravo {

/// Sets up the dashboard when the game starts.
void loadDashboard();

}
