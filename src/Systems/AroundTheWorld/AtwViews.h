#pragma once
// What all the feature's screens draw in the same way. A node that is missing is skipped.

#include "engine/scene/Node.h"
#include "src/Systems/AroundTheWorld/SeasonModel.h"
#include "src/UI/UIComponent/LanguageLabel.h"

namespace ravo::atwView {

LanguageText goodsName(AtwGoodsId goods);
LanguageText shopName(int level);
LanguageText getBagNameLanguage(int kind, int count);  ///< "2 RARE BAGS"
void showGoodsName(Node* label, AtwGoodsId goods, float maxWidth);

// Pictures of the season and round, on a sprite: goods and bags are 160 x 160, shops 260 x 260.
void showGoodsIcon(Node* sprite, AtwGoodsId goods);
void showShopIcon(Node* sprite, int level);
void showBagIcon(Node* sprite, int kind);
void showBackdrop(Node* sprite);  ///< the sprite keeps its size

/// Centres as many of the holder's "star_sp_1" to "star_sp_5" as the goods has stars, and hides the others.
void showStars(Node* holder, AtwGoodsId goods, float spacing);

std::string progressText(AtwProgress progress);  ///< "40/100", capped at the target
void showProgress(Node* bar, Node* label, AtwProgress progress);

/// Puts the row's "coin_sp" and "coin_label" side by side around its origin, shrunk to fit. Returns the scale used.
float showPrizeRow(Node* row, double coins, float maxWidth);

/// Grows from nothing to `scale`, overshooting twice, in 0.75 s.
void bounceIn(Node* node, float scale = 1, float delay = 0);

}
