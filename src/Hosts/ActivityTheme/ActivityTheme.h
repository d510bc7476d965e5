#pragma once

namespace ravo {

void loadActivityTheme();

}
