#pragma once
// The sidebar's journey steps (docs/sidebar.md).

namespace ravo {

void addSidebarSteps();

}
