/*
 * Computes the samples of a single note, in one channel and without its place in the score. play
 * sizes the buffer, lets each partial or the breath add itself to it, and then shapes the sum with
 * one attack and release. Both kinds of sound follow the pitch through glide, block by block, and
 * carry their own state from one block to the next so that no seam is heard.
 */
#include "tools/soundmaker/Voice.h"

#include <algorithm>
#include <cmath>
#include <complex>
#include <numbers>
#include <random>

namespace {

constexpr float kMiddleC = 261.6f, kHighest = 15000, kInaudible = 0.001f;
constexpr int kBlock = 32;  // samples between two looks at a glide

// Each partial is ratio, gain and seconds; behind them come attack, release and whether it rings.
// Two ratios close together beat slowly: 0.997 and 1.003 differ by about 1.6 Hz at middle c.
// findVoice hands out pointers into this table, which lives as long as the program.
const Voice kVoices[] = {
    // Struck: they ring as long as they like.
    {"bell", {{1, 1, 0.9f}, {2, 0.4f, 0.5f}, {3.01f, 0.22f, 0.25f}, {5.4f, 0.12f, 0.1f}}, 0.001f, 0.05f, true},
    {"mallet", {{1, 1, 0.17f}, {3.93f, 0.3f, 0.05f}, {9.2f, 0.1f, 0.015f}}, 0.002f, 0.05f, true},
    {"harp",
     {{1, 1, 0.8f}, {2, 0.5f, 0.45f}, {3, 0.3f, 0.3f}, {4, 0.16f, 0.2f}, {5, 0.1f, 0.14f}, {6, 0.06f, 0.1f}},
     0.002f,
     0.05f,
     true},
    {"coin",
     {{1, 0.7f, 0.3f}, {1.506f, 1, 0.22f}, {2.41f, 0.6f, 0.13f}, {3.13f, 0.4f, 0.08f}, {4.2f, 0.25f, 0.04f}},
     0.0005f,
     0.02f,
     true},
    // Held for the length of the note.
    {"keys",
     {{1, 1, 1.6f}, {1.002f, 0.35f, 1.2f}, {2, 0.28f, 0.7f}, {3, 0.12f, 0.35f}, {4, 0.07f, 0.18f}, {7, 0.05f, 0.05f}},
     0.004f,
     0.12f},
    {"bass", {{1, 1, 1.2f}, {2, 0.35f, 0.4f}, {3, 0.12f, 0.2f}, {4, 0.05f, 0.1f}}, 0.006f, 0.06f},
    {"pad",
     {{0.997f, 0.7f, 0}, {1.003f, 0.7f, 0}, {1.998f, 0.2f, 0}, {2.004f, 0.2f, 0}, {3, 0.09f, 0}, {4.01f, 0.04f, 0}},
     0.35f,
     0.5f},
    {"brass",
     {{0.998f, 0.6f, 0},
      {1.002f, 0.6f, 0},
      {2, 0.75f, 0},
      {3, 0.5f, 2},
      {4, 0.36f, 1.5f},
      {5, 0.24f, 1},
      {6, 0.16f, 0.7f},
      {7, 0.1f, 0.5f},
      {8, 0.06f, 0.3f}},
     0.03f,
     0.09f},
    // Breaths: a sweep that takes its time, and a short stroke.
    {"air", {}, 0.4f, 0.6f},
    {"brush", {}, 0.001f, 0.07f, true},
};

/// Calls `each` with the frequency for every block of a note.
template <class F>
void glide(const Note& note, size_t samples, F each) {
    // At least one sample, so that a note without length doesn't divide by zero.
    const double length = std::max(note.seconds * kRate, 1.0);
    for (size_t start = 0; start < samples; start += kBlock) {
        const double way = std::min(start / length, 1.0);
        // Equal times give equal intervals: halfway from c4 to c6 is c5. Behind the written length
        // the pitch stays at its goal while the note rings or is released.
        each(start, std::min(start + kBlock, samples), note.from * std::pow(note.to / note.from, way));
    }
}

void addPartial(const Partial& partial, const Note& note, std::vector<float>& out) {
    // Lower notes ring longer.
    const double seconds = partial.seconds * std::sqrt(kMiddleC / note.to);
    // The factor for one sample, chosen so that 1/e is left after `seconds`. A partial with 0
    // seconds gets 1 and doesn't fade.
    const double fall = partial.seconds ? std::exp(-1 / (seconds * kRate)) : 1;
    // A pointer that turns and shrinks with each sample; its imaginary part is the sine. It starts
    // on the real axis, so the tone begins near zero, and as it outlives the blocks, a change of
    // pitch doesn't break the wave.
    std::complex<double> turning = partial.gain;
    glide(note, out.size(), [&](size_t start, size_t end, double pitch) {
        const double frequency = pitch * partial.ratio;
        // The limit lies below half the sample rate, above which a partial would fold back as a
        // wrong, lower tone.
        if (frequency > kHighest) return;
        const auto turn = std::polar(fall, 2 * std::numbers::pi * frequency / kRate);
        for (size_t i = start; i < end; ++i) out[i] += static_cast<float>((turning *= turn).imag());
    });
}

/// Noise through a filter that lets the pitch pass and little else.
void addBreath(const Note& note, std::vector<float>& out) {
    // Seeded by the start of the note, so the same score gives the same noise.
    std::minstd_rand random(static_cast<unsigned>(note.start * kRate) + 1);
    std::uniform_real_distribution<float> noise(-1, 1);
    constexpr float narrow = 0.5f;
    float low = 0, band = 0;
    glide(note, out.size(), [&](size_t start, size_t end, double pitch) {
        // The cap at 7000 Hz holds the step below 1, as this kind of filter becomes unstable when
        // its steps are too large.
        const auto step = static_cast<float>(2 * std::sin(std::numbers::pi * std::min(pitch, 7000.0) / kRate));
        for (size_t i = start; i < end; ++i) {
            low += step * band;
            band += step * (noise(random) - low - narrow * band);
            out[i] += band;
        }
    });
}

/// How long a struck note is heard.
double ringing(const Voice& voice, const Note& note) {
    float longest = 0;
    for (const Partial& each : voice.partials) longest = std::max(longest, each.seconds);
    // Falling to a thousandth takes about 6.9 times the longest partial's seconds, some 6.2
    // seconds for a bell at middle c. The root must match the one in addPartial, or notes would be
    // cut early or end in silence.
    return longest * std::sqrt(kMiddleC / note.to) * -std::log(kInaudible);
}

}

const Voice* findVoice(std::string_view name) {
    const auto found = std::ranges::find(kVoices, name, &Voice::name);
    return found == std::end(kVoices) ? nullptr : found;
}

std::vector<float> play(const Voice& voice, const Note& note) {
    // The brush rings but has no partials, so this is 0 and it consists of its release alone, 0.07
    // seconds.
    const double held = voice.rings ? ringing(voice, note) : note.seconds;
    const double release = voice.release * kRate;
    std::vector<float> out(static_cast<size_t>(held * kRate + release));
    // A slow attack takes no more than its share of a short note.
    const double attack = std::min(voice.attack * kRate, static_cast<float>(out.size()) * 0.4f);
    for (const Partial& partial : voice.partials) addPartial(partial, note, out);
    if (voice.partials.empty()) addBreath(note, out);
    for (size_t i = 0; i < out.size(); ++i) {
        // The fall is squared below, so halfway through the release a quarter is left.
        const double rise = std::min(1.0, i / attack), fall = std::min(1.0, (out.size() - i) / release);
        out[i] *= static_cast<float>(rise * fall * fall) * note.strength;
    }
    return out;
}
