/*
 * Reads JSON data files and hands out their fields by type, logging faults and going on with
 * defaults. readData checks the path and parses the text; a Fields built on a record then answers
 * for single keys and notes each one it was asked for. A final call to done compares those notes
 * with the record and reports the rest. Fields holds references to the record and the place, so
 * both must outlive it.
 */
#include "src/Common/DataFile.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"

#include <algorithm>

namespace ravo {

namespace {

// Returned by reference for a field of the wrong type, so it must outlive the call.
const Value kNone;

const char* typeName(Value::Type type) {
    switch (type) {
        case Value::Type::None:
            return "nothing";
        case Value::Type::Bool:
            return "true or false";
        case Value::Type::Number:
            return "a number";
        case Value::Type::Text:
            return "a text";
        case Value::Type::List:
            return "a list";
        case Value::Type::Map:
            return "a record";
    }
    return "?";
}

}

void DataPlace::report(std::string_view what) const {
    std::string steps;
    // Empty steps are left out: "root", "" and "title" are logged as "root.title".
    for (const std::string& step : _steps)
        if (!step.empty()) steps += (steps.empty() ? "" : ".") + step;
    log::warning("{}: {}{}{}", _file, steps, steps.empty() ? "" : ": ", what);
}

Value readData(DataPlace& place) {
    if (!isSafePath(place.file())) return place.fault("leads out of the resource folders"), Value();
    const auto text = app().files().read(place.file() + ".json");
    if (!text) return place.fault("no such file"), Value();
    std::string error;
    Value content = json::parse(*text, &error);
    if (!error.empty()) place.fault("{}", error);
    return content;
}

Fields::Fields(const Value& record, const DataPlace& place) : _record(record), _place(place) {
    _known.reserve(24);  // most readers ask for fewer
    if (!record.isMap()) place.fault("should be a record, is {}", typeName(record.type()));
}

const Value& Fields::any(std::string_view key) {
    // Just a view of the key is stored, so the key's text must live until done has run; a literal
    // does.
    _known.push_back(key);
    return _record[key];
}

const Value& Fields::field(std::string_view key, Value::Type type) {
    const Value& value = any(key);
    // A missing field is no fault and comes back as none. One of the wrong type is logged and
    // replaced by none, so callers have a single case to handle.
    if (value.isNone() || value.type() == type) return value;
    _place.fault("{} should be {}, is {}", key, typeName(type), typeName(value.type()));
    return kNone;
}

std::string Fields::text(std::string_view key, std::string_view fallback) {
    return field(key, Value::Type::Text).asText(fallback);
}

std::string Fields::path(std::string_view key) {
    std::string path = text(key);
    if (path.empty() || isSafePath(path)) return path;
    _place.fault("{} \"{}\" leads out of the resource folders", key, path);
    return {};
}

float Fields::number(std::string_view key, float fallback) { return numberIfAny(key).value_or(fallback); }

std::optional<float> Fields::numberIfAny(std::string_view key) {
    const Value& value = field(key, Value::Type::Number);
    if (value.isNone()) return std::nullopt;
    return static_cast<float>(std::clamp(value.asNumber(), -1e9, 1e9));  // beyond that no screen means anything
}

bool Fields::flag(std::string_view key, bool fallback) { return field(key, Value::Type::Bool).asBool(fallback); }

const Value& Fields::list(std::string_view key) { return field(key, Value::Type::List); }
const Value& Fields::record(std::string_view key) { return field(key, Value::Type::Map); }

std::optional<Vec2> Fields::pair(std::string_view key) {
    // Reads the record directly, so that another form is not yet a fault: the caller tries it as a
    // record next. The number 3 gives {3, 3} and [3, 4] gives {3, 4}, while [3, 4, 5] gives
    // nothing here and is then logged as not being a record.
    const Value& value = _record[key];
    const Value &x = value.isList() ? value[0] : value, &y = value.isList() ? value[1] : value;
    if (!x.isNumber() || !y.isNumber() || (value.isList() && value.size() != 2)) return std::nullopt;
    ignore({key});
    const auto held = [](const Value& number) { return static_cast<float>(std::clamp(number.asNumber(), -1e9, 1e9)); };
    return Vec2{held(x), held(y)};
}

Vec2 Fields::point(std::string_view key, Vec2 fallback) {
    if (const auto both = pair(key)) return *both;
    const Value& value = record(key);
    if (value.isNone()) return fallback;
    Fields parts(value, _place);
    // Each part has its own fallback: {"x": 5} with a fallback of {1, 2} gives {5, 2}.
    const Vec2 point{parts.number("x", fallback.x), parts.number("y", fallback.y)};
    parts.ignore({"z"});
    parts.done();
    return point;
}

Size Fields::size(std::string_view key) {
    if (const auto both = pair(key)) return {both->x, both->y};
    const Value& value = record(key);
    if (value.isNone()) return {};
    Fields parts(value, _place);
    const Size size{parts.number("width"), parts.number("height")};
    parts.done();
    return size;
}

Rect Fields::rect(std::string_view key) {
    const Value& value = record(key);
    if (value.isNone()) return {};
    Fields parts(value, _place);
    const Rect rect{parts.number("x"), parts.number("y"), parts.number("width"), parts.number("height")};
    parts.done();
    return rect;
}

std::optional<Color> Fields::color(std::string_view key) {
    const Value& value = list(key);
    if (value.isNone()) return std::nullopt;
    uint8_t parts[4] = {255, 255, 255, 255};
    bool right = value.size() == 4;
    // The first bad part ends the loop. Its cast value may be meaningless, but it is dropped
    // because right is false by then.
    for (int i = 0; right && i < 4; ++i) {
        right = value[i].isNumber() && value[i].asNumber() >= 0 && value[i].asNumber() <= 255;
        parts[i] = static_cast<uint8_t>(value[i].asInt());
    }
    if (right) return Color{parts[0], parts[1], parts[2], parts[3]};
    _place.fault("{} should be four numbers from 0 to 255", key);
    return std::nullopt;
}

void Fields::ignore(std::initializer_list<std::string_view> keys) { _known.insert(_known.end(), keys); }

// Call it after the last read, since a key not yet asked for counts as unknown. If "width" was
// read and the file says "widht", the latter is reported.
void Fields::done() const {
    for (const auto& [key, field] : _record.fields())
        if (std::find(_known.begin(), _known.end(), key) == _known.end()) _place.fault("unknown field \"{}\"", key);
}

}
