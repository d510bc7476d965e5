#pragma once
// The raffle machine's reel: a row of cells that runs to the left. A cell that leaves comes in again on the right, with
// the reward that the draw's feed names.

#include "engine/scene/Node.h"

#include <deque>
#include <functional>

namespace ravo {

class RaffleReel : public Node {
public:
    RaffleReel();
    void spin();
    void stopOnResult(std::function<void()> onStopped);
    void halt();                                          ///< on the next cell, without a result
    int middle() const { return _cells[kMiddle].place; }  ///< the reward under the pointer, from 1

private:
    static constexpr int kCells = 7, kMiddle = 3;
    struct Cell {
        Node* node;
        int place;
    };
    void moveTo(double travel, bool isGetResult);
    static void updateCellSprite(Cell& cell, int place);

    std::deque<Cell> _cells;
    double _travel = 0;  // in cells
    int _fed = 0;
};

}
