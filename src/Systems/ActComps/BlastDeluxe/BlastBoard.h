#pragma once
#include "src/Hosts/ActivityCenter/PrizeBoard.h"

namespace ravo {

/// Prizes with a bomb at each: one after another they burst, until only the one that was won is left.
class BlastBoard : public PrizeBoard {
public:
    BlastBoard();

protected:
    void arrange(const std::vector<PlainChoice>& choices) override;
    float reveal(const std::vector<size_t>& won) override;

private:
    void burst(Node& cell);
    std::vector<NodeHandle> _cells;
};

}
