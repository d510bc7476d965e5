#pragma once
// What the chest offer and the common offer have in common: five packages that are taken in turn, a chest at their end,
// and for one skin each two popups that alternate.

#include "engine/base/Value.h"

#include <optional>
#include <string>
#include <string_view>

namespace ravo {

struct CBODialog {
    std::string popupKey;
    std::optional<int> tag = {};  ///< of an alternating popup: what it stores when it opens
};

struct BoosterOffer {
    bool canBuy = false;
    bool chestWaits = false;  ///< the chest's reply brings no record
    std::optional<int> dialogTag;

    CBODialog nextDialog(std::string_view name) const;

    // Of a record {index, sale_list}.
    static bool canShow(const Value& record);
    static std::optional<double> maxRatio(const Value& record);
};

}
