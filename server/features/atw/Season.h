#pragma once
// One player's season of Around the World: the rules over his record. Shops, goods and bag kinds count from 1.

#include "engine/base/Value.h"
#include "server/LowestBet.h"

namespace ravo {
class Random;
}

namespace ravo::server::world {

inline constexpr int kUnlockLevel = 12;
inline constexpr int kBagKinds = 5;
inline constexpr int kSpinsPerBag = 10;

class Season {
public:
    /// An empty record begins season 15. Prizes are those of a player who bets so much.
    explicit Season(Value& record, int64_t usualBet = kBetOfTables);
    void begin(int season, int round);

    Value block(double now) const;  ///< `atw` of the login

    // Bags.
    int countSpin(Random& random);  ///< the kind of the bag that it earned; mostly 0
    bool opensSpinBags() const;     ///< until season 7 a spin's bag comes opened
    double bagProgress() const;
    void addBags(const Value& counts);
    /// Opens the bags of a kind until all goods are full, and adds their points to `gains`, [[shop, goods, points]].
    /// Returns how many were opened; the others are kept for the next round.
    int64_t openBags(int kind, Random& random, Value& gains);
    /// Opens one bag that the player never held. When all goods are complete, its points run over the last one.
    Value openNewBag(int kind, Random& random);
    Value advanceGuide(int step);  ///< the bags that the step grants

    // The extras of a challenge's booster.
    Value boosterExtras() const;  ///< {type, "1": [shop, goods, points], ...}; none when all goods are complete
    Value grantBoosterExtra(Random& random);  ///< one of them: [shop, goods, points], or none

    // Wild bags.
    void addWildBag(int64_t points, double now);
    Value liveWildBags(double now) const;
    /// Refuses an empty list, and rows that leave points over while goods are open. What a full round can't take stays
    /// in the bag.
    bool spendWildBag(const Value& rows, double now);

    // Goods and prizes. A collect returns the coins, or 0 when the prize is not due.
    void fill(int shop, int goods, int64_t missing);                       ///< 0 stands for all shops, or all goods
    int64_t collectGoods(int64_t shop, int64_t goods, int64_t raise = 0);  ///< so many percent more
    void keepRaise(int64_t raise);  ///< goods that wait to be collected pay it also later
    int64_t collectShop(int64_t shop);
    int64_t collectSeason();  ///< the next round begins

private:
    int64_t need(int64_t shop, int64_t goods) const;
    void addPoints(int64_t shop, int64_t goods, int64_t points);
    void spillBag(int kind, Random& random, Value& gains);
    void scatter(int64_t points, Random& random, Value& gains);
    bool isShopComplete(int64_t shop) const;
    bool isRoundFull() const;
    Value prizes() const;

    Value& _record;
    int64_t _usualBet;
};

}
