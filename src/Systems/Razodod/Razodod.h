#pragma once

namespace ravo {

/// Registers the replies, popups and lobby entries of Razodod Uzederezu.
void loadRazodod();

}
