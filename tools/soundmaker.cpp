// soundmaker SCORE WAV: plays what is written down into a sound file. docs/resources.md.

#include "tools/soundmaker/Score.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <fstream>
#include <iostream>
#include <iterator>
#include <numbers>

namespace {

using Channel = std::vector<float>;
using Stereo = std::array<Channel, 2>;

// mix makes both channels this much longer than the score, which leaves room for echoes as well;
// what would ring past it is dropped.
constexpr double kTail = 3;  // seconds that a note may ring on behind the last one

// Notes are added on top of each other, so samples may go beyond 1 here; setLevel scales them
// afterwards.
Stereo mix(const Score& score) {
    Stereo out;
    for (Channel& channel : out) channel.resize(static_cast<size_t>((score.seconds + kTail) * kRate));
    for (const Part& part : score.parts)
        for (const Note& note : part.notes) {
            const Channel sound = play(*part.voice, note);
            // Pan turns into an angle between 0 and a quarter turn, so the squares of the two
            // gains add up to the square of the volume and a voice keeps its power wherever it
            // stands. Pan -1 gives cos 1 and sin 0, all left; pan 0 gives about 0.71 on both
            // sides.
            const double angle = (part.pan + 1) * std::numbers::pi / 4;
            const float gains[] = {part.volume * static_cast<float>(std::cos(angle)),
                                   part.volume * static_cast<float>(std::sin(angle))};
            const auto start = static_cast<size_t>(note.start * kRate);
            for (size_t side = 0; side < 2; ++side)
                for (size_t i = 0; i < sound.size() && start + i < out[side].size(); ++i)
                    out[side][start + i] += sound[i] * gains[side];
        }
    return out;
}

/// What comes back from the walls: four echoes that repeat, smeared by two more.
Channel reverberation(const Channel& dry, int side) {
    Channel wet(dry.size());
    for (const int delay : {1422, 1491, 1557, 1617}) {
        // The right side's lines are 23 samples longer, so its echoes don't coincide with the left
        // ones.
        Channel line(static_cast<size_t>(delay + side * 23));
        float dull = 0;
        for (size_t i = 0; i < dry.size(); ++i) {
            // The slot still holds what went in one round ago, 1422 samples or about 32 ms in the
            // first line on the left. It must be read before the new value replaces it.
            float& echo = line[i % line.size()];
            wet[i] += echo / 4;
            // This running average takes more of the highs away with each round, and the factor
            // 0.8 below makes the echo die out.
            dull = echo * 0.65f + dull * 0.35f;
            echo = dry[i] + dull * 0.8f;
        }
    }
    for (const int delay : {225, 556}) {
        Channel line(static_cast<size_t>(delay + side * 23));
        for (size_t i = 0; i < wet.size(); ++i) {
            float& held = line[i % line.size()];
            const float out = held - wet[i] * 0.5f;
            held = wet[i] + held * 0.5f;
            wet[i] = out;
        }
    }
    return wet;
}

/// It begins with what still rings from its end.
void closeLoop(Stereo& sound, size_t end) {
    for (Channel& channel : sound) {
        // With an end of 44100, samples 44100 and 88200 both land on 0, so a tail longer than the
        // loop wraps more than once.
        for (size_t i = end; i < channel.size(); ++i) channel[i % end] += channel[i];
        channel.resize(end);
    }
}

void cutSilence(Stereo& sound) {
    constexpr float audible = 0.001f;
    constexpr size_t fade = kRate / 50;
    size_t last = 0;
    for (const Channel& channel : sound)
        for (size_t i = 0; i < channel.size(); ++i)
            if (std::abs(channel[i]) > audible) last = std::max(last, i + 1);
    // Both sides are cut at the later of their ends, because write takes the length of the first
    // for both.
    for (Channel& channel : sound) {
        channel.resize(last);
        for (size_t i = 0; i < std::min(fade, last); ++i) channel[last - 1 - i] *= static_cast<float>(i) / fade;
    }
}

void setLevel(Stereo& sound, float level) {
    float loudest = 0;
    for (const Channel& channel : sound)
        for (const float sample : channel) loudest = std::max(loudest, std::abs(sample));
    // One factor for both sides keeps the balance that pan gave them.
    for (Channel& channel : sound)
        for (float& sample : channel) sample *= level / loudest;
}

void write(const Stereo& sound, const std::string& file) {
    std::string bytes;
    // Lowest byte first: 44100 in four bytes is 44 AC 00 00. A negative sample keeps its two's
    // complement, so -1 in two bytes is FF FF.
    const auto number = [&](size_t value, int size) {
        for (int i = 0; i < size; ++i) bytes += static_cast<char>(value >> (8 * i));
    };
    const size_t size = sound[0].size() * 4;
    bytes += "RIFF", number(36 + size, 4), bytes += "WAVEfmt ", number(16, 4);
    number(1, 2), number(2, 2), number(kRate, 4), number(kRate * 4, 4), number(4, 2), number(16, 2);
    bytes += "data", number(size, 4);
    for (size_t i = 0; i < sound[0].size(); ++i)
        for (const Channel& channel : sound) number(static_cast<size_t>(std::lround(channel[i] * 32767)), 2);
    if (!(std::ofstream(file, std::ios::binary) << bytes).flush()) throw std::runtime_error("can't write " + file);
}

}

int main(int count, char** arguments) {
    if (count != 3) return std::cerr << "usage: soundmaker SCORE WAV\n", 2;
    try {
        std::ifstream file(arguments[1]);
        const Score score = readScore({std::istreambuf_iterator<char>(file), {}});
        Stereo sound = mix(score);
        for (int side = 0; side < 2; ++side) {
            const Channel wet = reverberation(sound[side], side);
            for (size_t i = 0; i < wet.size(); ++i) sound[side][i] += wet[i] * score.room;
        }
        if (score.loops) closeLoop(sound, static_cast<size_t>(std::lround(score.seconds * kRate)));
        // The level comes after closeLoop, which can raise the peak, and before cutSilence, whose
        // threshold is meant for the final loudness. A loop isn't cut, since its length must stay
        // exact.
        setLevel(sound, score.level);
        if (!score.loops) cutSilence(sound);
        write(sound, arguments[2]);
    } catch (const std::exception& fault) {
        return std::cerr << arguments[1] << ": " << fault.what() << '\n', 1;
    }
}
