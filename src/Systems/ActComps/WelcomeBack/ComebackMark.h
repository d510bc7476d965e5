#pragma once
// The returning player's mark on the header's buy button. It leads to his bundle, or to the upgrade and its coin drops.

namespace ravo {

class Node;

void addComebackMark(Node* buyButton);  ///< hidden while there is neither

}
