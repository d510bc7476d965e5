#include "src/Systems/ActivityTheme/SidebarNodes.h"

namespace ravo {

std::vector<Handle<SidebarPart>> buildSidebarParts(SidebarFooter&, const SidebarLayout&) { return {}; }

}
