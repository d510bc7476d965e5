#pragma once
#include "src/Hosts/ActivityCenter/PrizeBoard.h"

namespace ravo {

/// Balls fall through rows of pegs, each into the pocket of a prize.
class PinballBoard : public PrizeBoard {
public:
    PinballBoard();

protected:
    void arrange(const std::vector<PlainChoice>& choices) override;
    float reveal(const std::vector<size_t>& won) override;

private:
    void dropBall(size_t pocket, float delay, int below);
    std::vector<NodeHandle> _pockets;
};

}
