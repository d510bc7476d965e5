#pragma once
// Paints letters: gradient, outline, light on the edges, shadow.

#include "tools/fontmaker/Description.h"

#include <cstdint>
#include <memory>

struct Letter {
    char32_t character = 0;
    int width = 0, height = 0;
    float left = 0;  ///< of the picture, right of the pen
    int top = 0;     ///< of the picture, above the baseline
    float advance = 0;
    float middle = 0;  ///< of what one sees, right of the pen
    // Red in the lowest byte, straight alpha in the highest; upper row first. Outline and shadow are a picture of their
    // own, so that they lie under the neighbours too.
    std::vector<uint32_t> pixels, under;
};

class Lettering {
public:
    explicit Lettering(const Description& look);
    ~Lettering();

    bool has(char32_t character) const;
    Letter paint(char32_t character);
    /// How much closer than usual two letters stand; mostly negative.
    float kerning(char32_t left, char32_t right);
    float ascent() const;
    float lineHeight() const;

private:
    struct State;
    std::unique_ptr<State> _state;
};
