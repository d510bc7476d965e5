#pragma once
// The popups of the chest offer and the common offer. Each shows the packages, or the purchase that it is opened with.

#include <string_view>

namespace ravo {

inline constexpr std::string_view kBoosterChestPopup = "coin_booster_offer_chest";  ///< also after the offer's end

void addBoosterPopups();

}
