#pragma once
// Game Master: while a player has time of it, a slot pays him more. He buys or wins it for one slot, or for all.

#include "engine/base/Value.h"

#include <cstdint>

namespace ravo::server {

struct Request;

/// The player's records "master_times", {<slot>: its end}, and "all_theme_game_master_end_ts".
class MasterTime {
public:
    static constexpr int kPercent = 25;  ///< that each win is higher. A jackpot is paid as its meter shows

    explicit MasterTime(Request& request) : _request(request) {}

    bool runs(int slot) const;
    Value ends() const;        ///< those of single slots, as the client reads them; none: none runs
    int64_t endOfAll() const;  ///< 0: he never had it

    void add(int slot, int64_t seconds);
    void addForAll(int64_t seconds);

private:
    int64_t now() const;

    Request& _request;
};

}
