#pragma once
// One goods as offers and activities show it: name, stars, picture, the points that they add and its progress. A tap
// opens the goods detail dialog.

#include "engine/scene/Node.h"
#include "src/Systems/AroundTheWorld/SeasonModel.h"

namespace ravo {

struct AtwGoodsIcon {
    AtwGoodsId goods;
    int64_t point = 0;
    bool is_vertical = true;  ///< 162 x 165; otherwise 300 x 120
    Value data;               ///< `isCActivity`, `csb` (another layout's path); all of it goes to the detail dialog
    bool is_new = false;      ///< the large look, 240 x 280
};

/// Returns nullptr while the season's packages are missing.
Own<Node> getAtwSingleShopItem(const AtwGoodsIcon& icon);
void fillAtwSingleShopItem(Node& node, const AtwGoodsIcon& icon);

}
