#pragma once
// The instruments. A tone is a sum of partials, each of which dies away by itself; a breath is noise around a pitch.

#include <span>
#include <string_view>
#include <vector>

constexpr int kRate = 44100;

struct Note {
    double start = 0, seconds = 0;
    float from = 0, to = 0;  ///< Hz: it glides from one to the other
    float strength = 1;
};

struct Partial {
    float ratio, gain;
    float seconds;  ///< until a third is left, of a middle c; 0: it holds
};

struct Voice {
    const char* name;
    std::vector<Partial> partials;  ///< none: a breath
    float attack, release;          ///< seconds
    bool rings = false;             ///< whatever the length of the note
};

/// nullptr when there is none of that name.
const Voice* findVoice(std::string_view name);
std::vector<float> play(const Voice& voice, const Note& note);
