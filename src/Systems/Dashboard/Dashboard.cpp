#include "src/Systems/Dashboard/Dashboard.h"

namespace ravo {

void loadDashboard() {}

}
