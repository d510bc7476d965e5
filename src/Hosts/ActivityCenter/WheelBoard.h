#pragma once
#include "src/Hosts/ActivityCenter/PrizeBoard.h"

namespace ravo {

class LuckyWheel;

/// The lucky wheel, with as many slices as there are choices.
class WheelBoard : public PrizeBoard {
public:
    WheelBoard();

protected:
    void arrange(const std::vector<PlainChoice>& choices) override;
    float reveal(const std::vector<size_t>& won) override;

private:
    Handle<LuckyWheel> _wheel;
    std::vector<NodeHandle> _slices;
};

}
