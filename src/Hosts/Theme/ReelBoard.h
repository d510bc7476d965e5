#pragma once
// The reels as the slot's controller sees them. Columns count from 1; rows too, from the top of the window: 0 is the
// cell above it, rows() + 1 the one below.

#include "engine/scene/Sprite.h"

#include <vector>

namespace ravo {

/// One place for a symbol on a reel.
class ReelCell : public Sprite {
public:
    ReelCell() : Sprite(nullptr) {}
    int symbol = 0;  ///< the one that it shows; 0 while there is none
};

class ReelBoard : public Node {
public:
    virtual int columns() const = 0;
    virtual int rows(int column) const = 0;
    virtual ReelCell* getRetCell(int column, int row) const = 0;  ///< nullptr outside of the board
    virtual std::vector<ReelCell*> cells(int column) const = 0;   ///< all of the reel, from the top down
};

}
