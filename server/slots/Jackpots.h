#pragma once
// The progressive jackpots: pools that grow with every bet of all players. A pool belongs to a slot, a level ("grand")
// and a tier of bets; it holds what a jackpot has grown by since it was won last.

#include "engine/base/Value.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace ravo {
class Database;
}

namespace ravo::server {

class Tables;

class Jackpots {
public:
    struct Win {
        int64_t player = 0;
        int theme = 0;
        std::string level;
        int64_t bet = 0, coins = 0;
        double time = 0;
    };

    Jackpots(const std::string& folder, const Tables& tables);  ///< no folder: nothing outlives this object
    ~Jackpots();

    int64_t worth(int theme, std::string_view level, int64_t bet, double now) const;
    void grow(int theme, int64_t bet);
    void startAnew(Win win);  ///< its pool is empty again

    const Win& lastWin() const { return _lastWin; }
    int wins() const { return _wins; }  ///< since the server began
    /// As the client reads them: by slot and level the pairs [times the lowest bet, coins], up to the tier of a
    /// player's highest bet, which stands there in place of the tier: the lobby shows what he can win.
    Value report(int playerLevel, double now);

private:
    int64_t tierOf(int theme, int64_t bet) const;
    double startOf(int theme, std::string_view level, int64_t bet) const;
    double poolOf(int theme, std::string_view level, int64_t tier, double now) const;
    double fromOthers(int theme, int64_t tier, double now) const;
    void othersPlay(double now);
    void save();

    const Tables& _tables;
    std::unique_ptr<Database> _store;
    Value _pools = Value::map();  // slot, level, tier
    std::optional<double> _time;  // until which the others have played
    Win _lastWin;
    int _wins = 0;
};

}
