#pragma once
#include "src/Hosts/ActivityCenter/PrizeBoard.h"

namespace ravo {

class LuckyWheel;

/// A wheel with a cabin for each prize; the one that was won stops at the top.
class FerrisBoard : public PrizeBoard {
public:
    FerrisBoard();

protected:
    void arrange(const std::vector<PlainChoice>& choices) override;
    float reveal(const std::vector<size_t>& won) override;

private:
    Handle<LuckyWheel> _wheel;
    std::vector<NodeHandle> _cabins;
};

}
