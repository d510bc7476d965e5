#pragma once
// Fields of a reply as the model can rely on them, whatever the peer sent.

#include "engine/base/Value.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace ravo {

/// An amount or a time: never negative, and small enough to reckon with; or the fallback.
inline double amount(const Value& field, double fallback = 0) {
    constexpr double kMost = 1e30;
    const double number = field.asNumber(fallback);
    return number >= 0 && number <= kMost ? number : fallback;
}

inline std::vector<double> amounts(const Value& list) {
    std::vector<double> all;
    for (const Value& each : list.items()) all.push_back(amount(each));
    return all;
}

/// For levels, counts and groups.
inline int smallNumber(const Value& field, int fallback = 0, int least = 0) {
    constexpr int64_t kMost = 1'000'000;
    return static_cast<int>(std::clamp<int64_t>(field.asInt(fallback), least, kMost));
}

/// A switch, sent as true or as 1.
inline bool isOn(const Value& field) { return field.asBool(field.asNumber() != 0); }

/// No list in it, however deep, has more than `most` items: each of them is shown, and the game stands still meanwhile.
inline Value withShortLists(const Value& record, size_t most) {
    Value kept = record.isList() ? Value::list() : record;
    if (record.isList())
        for (size_t i = 0; i < std::min(record.size(), most); ++i) kept.push(withShortLists(record[i], most));
    for (const auto& [key, field] : record.fields())
        if (!field.empty()) kept.set(key, withShortLists(field, most));
    return kept;
}

/// For who deals with a field once: it leaves the record.
inline Value take(Value& record, std::string_view key) {
    Value taken = record[key];
    record.erase(key);
    return taken;
}

}
