/*
 * Supplies the sidebar's load function, whose body is empty.
 */
#include "src/Systems/Sidebar/Sidebar.h"

namespace ravo {

void loadSidebar() {}

}
