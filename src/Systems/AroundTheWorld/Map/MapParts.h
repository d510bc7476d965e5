#pragma once
// What the main dialog, the shop page and the goods popups have in common.

#include "engine/base/SharedCallback.h"
#include "src/Systems/AroundTheWorld/SeasonModel.h"

namespace ravo {

class Button;
class Label;
class Node;

namespace atwMap {

SharedCallback lockUntilCalled(Button& button);
void openStore(Button& button, const char* page);  ///< "is_coins" or "is_hotdeals"

/// The block's "prize_node" with the coins, or its "complete_sp".
void showPrizeBlock(Node& block, double coins, bool collected);
void showStorePoints(Label& label);

/// The tutorial runs only while the player is at the first shop. True when this call ended it.
bool finishGuideBeyondFirstShop();

// Linked activities.
Node* addActivityEntrance(Node& parent);  ///< null: none has something to offer
bool isFinalSetRunning();
/// Writes the bonus on the tag, which shows while the final set runs and the prize waits.
void showFinalSetTag(Node& tag, AtwGoodsId goods);

}

}
