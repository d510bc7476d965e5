/*
 * Turns a JSON font description into a checked Description that the painting code can use without
 * testing it again. readDescription refuses unknown keys, finds the font file, and passes each
 * number and colour through a helper that throws when the value is out of range or malformed.
 * Characters are decoded from UTF-8, then sorted and made unique. fillAt later reads the colour
 * gradient and relies on the check that there is at least one colour.
 */
#include "tools/fontmaker/Description.h"

#include "engine/base/Utf8.h"

#include <fmt/core.h>

#include <algorithm>
#include <fstream>
#include <nlohmann/json.hpp>
#include <set>
#include <stdexcept>

namespace fs = std::filesystem;
using nlohmann::json;

namespace {

const std::string kText =
    " !\"#$%&'()*+,-./0123456789:;<=>?@ABCDEFGHIJKLMNOPQRSTUVWXYZ[\\]^_`abcdefghijklmnopqrstuvwxyz{|}~"
    "ÄÖÜäöüßÉéÈèÀàÇçÑñ×•–’“”„…€£¥©®™";

// Being [[noreturn]], it may stand as the last statement of a function that has to return a value,
// as in findFont.
template <class... Args>
[[noreturn]] void fail(fmt::format_string<Args...> format, Args&&... args) {
    throw std::runtime_error(fmt::format(format, std::forward<Args>(args)...));
}

/// "#RRGGBB" or "#RRGGBBAA".
Paint color(const json& value) {
    const std::string text = value.get<std::string>();
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#' ||
        text.find_first_not_of("0123456789abcdefABCDEF", 1) != std::string::npos)
        fail("\"{}\" is no colour: write #RRGGBB", text);
    // Two hex digits to 0..1: in "#FF8000" part(3) reads "80", 128 / 255 or about 0.5. The digits
    // were checked above, so stoi can't fail.
    const auto part = [&](size_t at) { return static_cast<float>(std::stoi(text.substr(at, 2), nullptr, 16)) / 255; };
    return {part(1), part(3), part(5), text.size() == 9 ? part(7) : 1};
}

float number(const json& from, const char* key, float fallback, float least, float most) {
    const float value = from.value(key, fallback);
    // Written as a negated "inside", so that NaN, for which every comparison is false, is refused
    // as well.
    if (!(value >= least && value <= most)) fail("{} is {}, outside {} to {}", key, value, least, most);
    return value;
}

fs::path findFont(const std::string& name, const fs::path& description) {
    std::vector<fs::path> folders;
    // Climbs from the description's folder up to and including "res", or to just below the root
    // when there is no such folder. The nearest folder is searched first.
    for (fs::path up = fs::absolute(description).parent_path(); up != up.root_path(); up = up.parent_path()) {
        folders.push_back(up);
        if (up.filename() == "res") break;
    }
    for (const fs::path& folder : folders)
        if (fs::exists(folder / name)) return folder / name;
    // Only the file name counts here, not the folders in `name`, and the first match in the
    // directory walk wins.
    for (const char* system : {"/usr/share/fonts/truetype", "/usr/share/fonts/opentype"})
        if (fs::exists(system))
            for (const auto& entry : fs::recursive_directory_iterator(system))
                if (entry.path().filename() == fs::path(name).filename()) return entry.path();
    fail("there is no font {}", name);
}

}

// `share` isn't clamped: callers keep it within 0 to 1.
Paint mix(Paint a, Paint b, float share) {
    return {a.r + (b.r - a.r) * share, a.g + (b.g - a.g) * share, a.b + (b.b - a.b) * share, a.a + (b.a - a.a) * share};
}

Paint Description::fillAt(float down) const {
    // With three colours, 0.75 gives place 1.5: half way between the second and the third. At 1
    // `from` is already the last colour, so the next index is held back to it.
    const float place = std::clamp(down, 0.0f, 1.0f) * static_cast<float>(fill.size() - 1);
    const size_t from = static_cast<size_t>(place);
    return mix(fill[from], fill[std::min(from + 1, fill.size() - 1)], place - static_cast<float>(from));
}

Description readDescription(const fs::path& file) {
    std::ifstream stream(file);
    if (!stream) fail("can't be read");
    const json source = json::parse(stream);
    // A misspelt key stops the run instead of silently leaving a default in force. Only the
    // outermost keys are checked.
    for (const auto& [key, value] : source.items())
        if (!std::set<std::string>{"note", "font", "size", "characters", "spacing", "fill", "outline", "highlight",
                                   "shadow"}
                 .contains(key))
            fail("unknown key \"{}\"", key);

    Description result;
    result.font = findFont(source.value("font", "DejaVuSans-Bold.ttf"), file);
    result.size = number(source, "size", 40, 6, 256);
    result.spacing = number(source, "spacing", 0, -50, 50);
    result.highlight = number(source, "highlight", 0, 0, 1);

    const std::string characters = source.value("characters", kText);
    // next moves `at` past the character it returns, which is what ends the loop.
    for (size_t at = 0; at < characters.size();) result.characters += ravo::utf8::next(characters, at);
    std::sort(result.characters.begin(), result.characters.end());
    // unique only drops equal neighbours, so the sort has to come first.
    result.characters.erase(std::unique(result.characters.begin(), result.characters.end()), result.characters.end());

    for (const json& each : source.value("fill", json::array({"#FFFFFF"}))) result.fill.push_back(color(each));
    if (result.fill.empty() || result.fill.size() > 4) fail("fill has {} colours: 1 to 4 can be", result.fill.size());
    if (source.contains("outline")) {
        // An outline must name its colour, for at() throws without one, while its width falls back
        // to 2. With no "outline" at all the width stays 0, which turns it off.
        result.outlineColor = color(source["outline"].at("color"));
        result.outline = number(source["outline"], "width", 2, 0, 32);
    }
    if (source.contains("shadow")) {
        const json& shadow = source["shadow"];
        result.shadowColor = color(shadow.value("color", json("#00000080")));
        result.shadowX = number(shadow, "x", 0, -32, 32);
        result.shadowY = number(shadow, "y", 2, -32, 32);
        result.shadowBlur = number(shadow, "blur", 2, 0, 32);
    } else {
        // A Paint is opaque by default, so a missing shadow has to be made transparent here;
        // Lettering takes an alpha of 0 as "no shadow".
        result.shadowColor.a = 0;
    }
    return result;
}
