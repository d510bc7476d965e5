#pragma once
// The programs that run on the graphics card, one for each look of a quad.

#include <cstdint>

namespace ravo {

enum class Look : uint8_t { Plain, Gray, Sweep, Stencil, Count };

struct Program {
    uint32_t id = 0;
    int32_t view = -1;                           ///< world to picture: scale, then offset
    int32_t threshold = -1;                      ///< Stencil: what is less opaque leaves no trace
    int32_t origin = -1, axes = -1, phase = -1;  ///< Sweep: where the image lies in its texture, how far the light is
};

/// Needs a current context. Throws when the driver refuses the program.
Program makeProgram(Look look);

}
