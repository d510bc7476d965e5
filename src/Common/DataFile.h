#pragma once
// Reading a package's data files (layouts, clips, override tables, manifests). What is wrong in one is told in one line
// of the log, "<file>: <place>: <what>", and the reader goes on with the field's default: a screen with a broken part
// still opens. The build's checker reads every file through the same code and fails on any such line.

#include "engine/base/Geometry.h"
#include "engine/base/Value.h"

#include <fmt/core.h>

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

/// Where the reader is, so that a fault can say it.
class DataPlace {
public:
    explicit DataPlace(std::string_view file) : _file(file) {}
    const std::string& file() const { return _file; }
    template <class... Args>
    void fault(fmt::format_string<Args...> what, Args&&... args) const {
        report(fmt::format(what, std::forward<Args>(args)...));
    }

    /// One step down for as long as it lives: a node's name, a field.
    class Step {
    public:
        Step(DataPlace& place, std::string_view name) : _place(place) { place._steps.emplace_back(name); }
        ~Step() { _place._steps.pop_back(); }
        Step(const Step&) = delete;

    private:
        DataPlace& _place;
    };

private:
    void report(std::string_view what) const;
    std::string _file;
    std::vector<std::string> _steps;
};

/// A data file by its path without extension; none and a line in the log when it is missing, broken or outside the
/// roots.
Value readData(DataPlace& place);

/// One record, field by field. A field of another type is a fault and reads as its default.
class Fields {
public:
    Fields(const Value& record, const DataPlace& place);
    bool has(std::string_view key) const { return !_record[key].isNone(); }
    std::string text(std::string_view key, std::string_view fallback = {});
    std::string path(std::string_view key);  ///< names a file or frame: held inside the resource roots
    float number(std::string_view key, float fallback = 0);
    std::optional<float> numberIfAny(std::string_view key);
    bool flag(std::string_view key, bool fallback = false);
    Vec2 point(std::string_view key, Vec2 fallback = {});  ///< {x, y}, [x, y], or one number for both
    Size size(std::string_view key);                       ///< {width, height}, or as a point
    Rect rect(std::string_view key);                       ///< {x, y, width, height}
    std::optional<Color> color(std::string_view key);      ///< [r, g, b, a]
    const Value& list(std::string_view key);
    const Value& record(std::string_view key);
    const Value& any(std::string_view key);
    void ignore(std::initializer_list<std::string_view> keys);  ///< known, without effect here
    void done() const;  ///< a field that nobody asked for is a fault: a misspelt one

    const DataPlace& place() const { return _place; }

private:
    const Value& field(std::string_view key, Value::Type type);
    std::optional<Vec2> pair(std::string_view key);
    const Value& _record;
    const DataPlace& _place;
    std::vector<std::string_view> _known;
};

}
