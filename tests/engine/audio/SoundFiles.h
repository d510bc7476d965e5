#pragma once
// Silent sounds for tests.

#include <cstdint>
#include <string>

namespace ravo {

/// A WAV file of so many samples at 44100 a second.
inline std::string wav(uint32_t samples) {
    const auto number = [](uint32_t n, size_t bytes) { return std::string(reinterpret_cast<const char*>(&n), bytes); };
    const uint32_t size = samples * 2;
    return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) + number(44100, 4) +
           number(88200, 4) + number(2, 2) + number(16, 2) + "data" + number(size, 4) + std::string(size, '\0');
}

/// An MP3 file of so many frames, 26 ms each.
inline std::string mp3(int frames) {
    std::string bytes;
    for (int i = 0; i < frames; ++i) bytes += std::string("\xff\xfb\x90\x64", 4) + std::string(413, '\0');
    return bytes;
}

}
