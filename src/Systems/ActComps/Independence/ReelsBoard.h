#pragma once
#include "src/Hosts/ActivityCenter/PrizeBoard.h"

#include <array>

namespace ravo {

class BaseReel;

/// Three reels of prizes; all of them stop on the one that was won.
class ReelsBoard : public PrizeBoard {
public:
    ReelsBoard();

protected:
    void arrange(const std::vector<PlainChoice>& choices) override;
    float reveal(const std::vector<size_t>& won) override;

private:
    std::array<Handle<BaseReel>, 3> _reels;
};

}
