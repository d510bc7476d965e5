#pragma once
// A sound as it is written down. docs/resources.md says how.

#include "tools/soundmaker/Voice.h"

#include <string>

struct Part {
    const Voice* voice = nullptr;
    float volume = 0.5f;
    float pan = 0;  ///< -1 left, 1 right
    std::vector<Note> notes;
};

struct Score {
    float level = 0.7f;  ///< of the loudest moment
    float room = 0.15f;  ///< how much of it comes back from the walls
    bool loops = false;
    double seconds = 0;  ///< until the last note ends
    std::vector<Part> parts;
};

/// Throws std::runtime_error, which names the line.
Score readScore(const std::string& text);
