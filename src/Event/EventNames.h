#pragma once
// The names of all events: the group, a dot and the name.

namespace ravo::EVENTNAMES {

namespace USER {
inline constexpr const char* REFRESH_COINS = "USER.REFRESH_COINS";  ///< the balance
inline constexpr const char* REFRESH_CHIPS = "USER.REFRESH_CHIPS";  ///< the balance
inline constexpr const char* LEVEL = "USER.LEVEL";
inline constexpr const char* REFRESH_VIP = "USER.REFRESH_VIP";  ///< the VIP level
inline constexpr const char* REFRESH_R_LEVEL = "USER.REFRESH_R_LEVEL";
}

namespace LOBBY {
inline constexpr const char* REFRESH_SEE_MORE_RED = "LOBBY.REFRESH_SEE_MORE_RED";
}

namespace PURCHASE {
inline constexpr const char* NEW_PAY = "PURCHASE.NEW_PAY";
}

}
