#pragma once

namespace ravo {

/// The running code's version, as the server and the log collector know it. Below 1000: it came with the install.
inline constexpr int CODE_VERSION = 400;

}
