#pragma once
// The sidebar's icons of several features in one list, which says their priority.

namespace ravo {

void loadSideIcons();

}
