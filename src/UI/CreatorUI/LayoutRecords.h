#pragma once
// What a layout's record stands for before a node is made of it: its upright form, its copies.

#include "engine/base/Budget.h"
#include "engine/base/Value.h"

#include <vector>

namespace ravo {

class DataPlace;

/// Whether the header or any node below has differences for an upright screen, the field "v".
bool hasUprightFields(const Value& records);
/// Without its field "v"; when `upright`, with what that holds in place of its own fields.
Value orientedRecord(Value record, bool upright, const DataPlace& place);
/// The copies that its field "repeat" asks for: a grid around its place, "{n}" in their texts counting from 1.
/// As many of them as the budget has memory for.
std::vector<Value> repeatedRecords(Value record, const DataPlace& place, Budget& budget);

}
