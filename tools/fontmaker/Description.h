#pragma once
// What a ".font.json" file asks for. Lengths are pixels of the finished font.

#include <array>
#include <filesystem>
#include <string>
#include <vector>

struct Paint {
    float r = 1, g = 1, b = 1, a = 1;
};
Paint mix(Paint from, Paint to, float share);

struct Description {
    std::filesystem::path font;  ///< found; beside the description, below res/ or among the system's fonts
    float size = 40;             ///< of an em
    std::u32string characters;
    float spacing = 0;  ///< between letters, on top of the font's own and half the outline

    std::vector<Paint> fill;         ///< from the capitals' top to the baseline, evenly spread
    Paint fillAt(float down) const;  ///< 0 at the top, 1 at the baseline
    Paint outlineColor;
    float outline = 0;
    float highlight = 0;  ///< 0..1: light on the upper inner edges, shade on the lower ones
    Paint shadowColor;
    float shadowX = 0, shadowY = 0, shadowBlur = 0;  ///< y down
};

/// Throws std::runtime_error with one clear line when the file asks for something that can't be.
Description readDescription(const std::filesystem::path& file);
