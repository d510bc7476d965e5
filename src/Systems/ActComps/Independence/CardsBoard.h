#pragma once
#include "src/Hosts/ActivityCenter/PrizeBoard.h"

namespace ravo {

/// Cards with a prize each. They are turned over and shuffled, and the one that is drawn turns up with its suit.
class CardsBoard : public PrizeBoard {
public:
    explicit CardsBoard(
        std::function<int64_t()> suit);  ///< of the card that was drawn: from 1, as the suits are listed

protected:
    void arrange(const std::vector<PlainChoice>& choices) override;
    float reveal(const std::vector<size_t>& won) override;

private:
    void addSuit(Node& card) const;
    std::function<int64_t()> _suit;
    std::vector<NodeHandle> _cards;
};

}
