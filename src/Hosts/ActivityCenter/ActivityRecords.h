#pragma once
// How a block of a reply becomes a component's record. Each returns whether the block was there; an absent block or
// field (none or false) changes nothing.
//
//   if (keepBlock(data["rocket_up"], _state.rocket)) refresh();
//   keepBlocks(data, {{"byd_spinup", _state.spinup}, {"byd_carnival", _state.carnival}});
//   takeFields(data["race"], _state.race, {"end_ts", {"cur_rank", "rank"}});

#include "engine/base/Value.h"

namespace ravo {

bool keepBlock(const Value& block, Value& record);   ///< replaces the record
bool mergeBlock(const Value& block, Value& record);  ///< replaces the fields that the block has

struct BlockRow {
    std::string_view key;
    Value& record;
};
bool keepBlocks(const Value& data, std::initializer_list<BlockRow> rows);  ///< true when any was there

/// A field of a block, and its name in the record.
struct FieldRow {
    constexpr FieldRow(const char* field) : from(field), to(field) {}
    constexpr FieldRow(std::string_view from, std::string_view to) : from(from), to(to) {}
    std::string_view from, to;
};
bool takeFields(const Value& block, Value& record, std::initializer_list<FieldRow> fields);

}
