/*
 * Builds the SVG text of a placeholder panel: a rounded rectangle in a colour picked by the name,
 * with the file's name broken into centred rows. lines() splits the label by an estimated letter
 * width, since no font is measured here.
 */
#include "tools/respack/Panel.h"

#include "tools/respack/Sheet.h"

#include <fmt/format.h>
#include <algorithm>
#include <vector>

namespace {

constexpr float kLetterWidth = 0.6f;  // of the font size

std::vector<std::string> lines(const std::string& label, size_t lettersInLine) {
    std::vector<std::string> result;
    for (size_t at = 0; at < label.size();) {
        size_t length = std::min(lettersInLine, label.size() - at);
        const size_t gap = label.rfind('_', at + length - 1);
        // Breaks after the last underscore that fits: with 8 letters a line, "gold_coin_big"
        // becomes "gold_" and "coin_big". A gap at or before the line's start is passed over, so
        // each line takes at least one letter.
        if (at + length < label.size() && gap != std::string::npos && gap > at) length = gap + 1 - at;
        result.push_back(label.substr(at, length));
        at += length;
    }
    return result;
}

}

std::string panelDrawing(const std::string& name, int width, int height) {
    static constexpr const char* kColors[] = {"#4a3f7a", "#35527f", "#5f3d73", "#2f6070", "#6b4564", "#4d5582"};
    unsigned sum = 0;
    // Depends on the name alone, so an image keeps its colour from build to build.
    for (const char c : name) sum = sum * 31 + uint8_t(c);
    const float radius = std::min({10.f, width / 4.f, height / 4.f});
    std::string drawing = fmt::format(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="{}" height="{}">)"
        R"(<rect x="0.75" y="0.75" width="{}" height="{}" rx="{}" fill="{}" fill-opacity="0.88" stroke="#c9b8ee" stroke-opacity="0.55" stroke-width="1.5"/>)",
        width, height, std::max(width - 1.5f, 0.5f), std::max(height - 1.5f, 0.5f), radius,
        kColors[sum % std::size(kColors)]);

    std::string label = name.substr(name.rfind('/') + 1);
    label.resize(label.rfind('.'));
    const float size = std::clamp(std::min(width, height) / 6.f, 8.f, 16.f);
    const auto rows = lines(label, std::max(1, int((width - 8) / (size * kLetterWidth))));
    // A label that would not fit is left out whole.
    if (width < 28 || rows.size() * size * 1.2f > height - 4) return drawing + "</svg>";
    // Each further row lifts the first baseline by half a row: two rows of size 16 at height 100
    // sit at 46.16 and 65.36.
    float y = height / 2.f + size * (0.36f - 0.6f * float(rows.size() - 1));
    for (const std::string& row : rows) {
        drawing += fmt::format(
            R"(<text x="{}" y="{}" font-family="DejaVu Sans" font-size="{}" fill="#e6dcfb" text-anchor="middle">{}</text>)",
            width / 2.f, y, size, xmlText(row));
        y += size * 1.2f;
    }
    return drawing + "</svg>";
}
