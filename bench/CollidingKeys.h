#pragma once
// Keys that a hostile peer would choose: they all have the same std::hash. For the tests of whatever reads JSON.

#include <cstdint>
#include <cstring>
#include <string>
#include <vector>

namespace ravo::bench {

/// `count` different keys of 16 plain letters and signs. The library's hash (MurmurHash64A) is turned round: whatever
/// the first half of a key is, one second half leads to the hash that all have; those that can be typed are taken.
inline std::vector<std::string> collidingKeys(size_t count) {
    constexpr uint64_t kTimes = 0xc6a4a7935bd1e995, kSeed = 0xc70f6907, kMeeting = 1;
    constexpr uint64_t kBack = [] {  // the inverse of kTimes
        uint64_t inverse = kTimes;
        for (int i = 0; i < 5; ++i) inverse *= 2 - kTimes * inverse;
        return inverse;
    }();
    const auto isPlain = [](uint64_t word) {
        for (int i = 0; i < 8; ++i, word >>= 8) {
            const uint8_t letter = word & 0xff;
            if (letter < ' ' || letter > '~' || letter == '"' || letter == '\\') return false;
        }
        return true;
    };
    std::vector<std::string> keys;
    for (uint64_t i = 0; keys.size() < count; ++i) {
        uint64_t half[2] = {0x6161616161616161, 0};
        for (uint64_t at = 0, rest = i; rest; ++at, rest /= 16) half[0] += rest % 16 << at * 8;
        uint64_t mixed = half[0] * kTimes;
        mixed = (mixed ^ mixed >> 47) * kTimes;
        mixed = (((kSeed ^ 16 * kTimes) ^ mixed) * kTimes ^ kMeeting) * kBack;
        half[1] = (mixed ^ mixed >> 47) * kBack;
        if (!isPlain(half[1])) continue;
        keys.emplace_back(16, ' ');
        std::memcpy(keys.back().data(), half, 16);
    }
    return keys;
}

}
