/*
 * Keeps game-master time as end times in the player's records, one for each slot that has its own
 * and one for all slots. A slot runs while the later of the two lies ahead of the server's clock.
 * New time is put behind what still runs, so adding early loses nothing.
 */
#include "server/slots/MasterTime.h"

#include "server/GameServer.h"
#include "server/Request.h"

#include <algorithm>

namespace ravo::server {

namespace {

constexpr const char *kSlotEnds = "master_times", *kEndOfAll = "all_theme_game_master_end_ts";

}

int64_t MasterTime::now() const { return static_cast<int64_t>(_request.server.now()); }
int64_t MasterTime::endOfAll() const { return _request.player()[kEndOfAll].asInt(); }

bool MasterTime::runs(int slot) const { return std::max(endOfAll(), _request.record(kSlotEnds)[slot].asInt()) > now(); }

void MasterTime::add(int slot, int64_t seconds) {
    Value& ends = _request.record(kSlotEnds);
    // With now 100, the common end 160 and the slot's own 130, 30 seconds more end at 190.
    ends.set(std::to_string(slot), std::max({now(), endOfAll(), ends[slot].asInt()}) + seconds);
}

/// What a slot has left of its own goes on behind it.
void MasterTime::addForAll(int64_t seconds) {
    // With now 100, no common end and a slot that ends at 160, 50 seconds more give 150 for all
    // and 210 for that slot.
    _request.player().set(kEndOfAll, std::max(now(), endOfAll()) + seconds);
    Value& ends = _request.record(kSlotEnds);
    for (const auto& [slot, end] : Value(ends).fields())
        if (end.asInt() > now()) ends.set(slot, end.asInt() + seconds);
}

Value MasterTime::ends() const {
    Value times;
    for (const auto& [slot, end] : _request.record(kSlotEnds).fields())
        if (end.asInt() > now()) times.push(Value::map({{"tid", Value(slot).asInt()}, {"end_ts", end}}));
    return times;
}

}
