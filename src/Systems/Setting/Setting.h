#pragma once

namespace ravo {

/// Registers the settings page.
void loadSetting();

}
