/*
 * Turns the records of a layout into the ones that nodes are made from, working on values only.
 * One step merges the differences for an upright screen into a record, the other multiplies a
 * record into numbered copies set out as a grid. Copying draws on the caller's memory budget, and
 * an exhausted budget ends it early.
 */
#include "src/UI/CreatorUI/LayoutRecords.h"

#include "src/Common/DataFile.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr int kMostCopies = 200;

// Text already put in is not searched again. "slot{n}" with number 3 becomes "slot3".
std::string withNumber(std::string_view text, const std::string& number) {
    constexpr std::string_view kMark = "{n}";
    std::string numbered;
    for (size_t mark; (mark = text.find(kMark)) != text.npos; text.remove_prefix(mark + kMark.size()))
        numbered.append(text.substr(0, mark)) += number;
    return numbered.append(text);
}

/// What no memory is left for stays as it is, and uses the budget up.
Value withNumber(const Value& value, int number, Budget& budget) {
    if (!budget.takeMemory(sizeof(Value) + value.text().size())) return budget.memory = 0, value;
    if (value.isText()) return withNumber(value.text(), std::to_string(number));
    if (value.isList()) {
        Value list = Value::list();
        // An item with a "repeat" of its own is left alone, so its "{n}" remains for its own
        // copies and not for the outer number.
        for (const Value& item : value.items()) list.push(item.has("repeat") ? item : withNumber(item, number, budget));
        return list;
    }
    Value record = value;
    for (const auto& [key, field] : value.fields()) record.set(key, withNumber(field, number, budget));
    return record;
}

}

bool hasUprightFields(const Value& records) {
    for (const Value& record : records.items())
        if (record.has("v") || hasUprightFields(record["children"])) return true;
    return false;
}

Value orientedRecord(Value record, bool upright, const DataPlace& place) {
    if (!record.has("v")) return record;
    // Taken out as a value of its own, because the erase below removes the field from the record.
    const Value differences = Fields(record, place).record("v");
    record.erase("v");
    if (upright)
        for (const auto& [key, field] : differences.fields()) record.set(key, field);
    return record;
}

std::vector<Value> repeatedRecords(Value record, const DataPlace& place, Budget& budget) {
    Fields fields(record, place);
    const int count = static_cast<int>(fields.number("repeat"));
    if (count < 1 || count > kMostCopies) {
        place.fault("repeat should be from 1 to {}", kMostCopies);
        return {};
    }
    const int columns = std::clamp(static_cast<int>(fields.number("columns", static_cast<float>(count))), 1, count);
    // Rounded up: 5 copies in 3 columns need (5 + 3 - 1) / 3 = 2 rows.
    const int rows = (count + columns - 1) / columns;
    const Vec2 middle = fields.point("at"), step = fields.point("step");
    // Left in, "repeat" would make each copy ask for copies again.
    for (const std::string_view key : {"repeat", "columns", "step"}) record.erase(key);

    std::vector<Value> copies;
    for (int i = 0; i < count; ++i) {
        // Looked at before each copy, so the copy during which the budget ran out is still kept,
        // perhaps with some marks unfilled.
        if (!budget.memory) {
            place.fault("its copies take too much memory: the rest is left out");
            break;
        }
        // The last row may be shorter and is centred by itself: of 5 copies in 3 columns it holds
        // 2, at -0.5 and +0.5 steps from the middle, below a row at -1, 0 and +1. A positive
        // vertical step puts later rows at a smaller y.
        const int row = i / columns, inRow = std::min(columns, count - row * columns);
        const double x = middle.x + step.x * (i % columns - (inRow - 1) / 2.0);
        const double y = middle.y - step.y * (row - (rows - 1) / 2.0);
        copies.push_back(withNumber(record, i + 1, budget).set("at", Value::list({x, y})));
    }
    return copies;
}

}
