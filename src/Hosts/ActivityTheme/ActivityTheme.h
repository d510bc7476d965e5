#pragma once

namespace ravo {

void loadActivityTheme();
void loadActivitySideIcons();  ///< the components' icons, before the features add theirs

}
