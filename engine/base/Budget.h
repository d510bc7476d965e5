#pragma once
// What one thing from outside may cost before it is refused: a message, a file, a post, a layout. Each gets a new one,
// and whoever reads it takes from it.

#include <cstdint>
#include <limits>

namespace ravo {

struct Budget {
    static constexpr int64_t kMessage = int64_t{16} << 20;  ///< bytes, as the protocol promises
    static constexpr int64_t kPackage = int64_t{2} << 30;   ///< packed and unpacked
    static constexpr int64_t kNoLimit = std::numeric_limits<int64_t>::max();

    int64_t bytes = kNoLimit;    ///< as they come, or as they are unpacked
    int64_t entries = kNoLimit;  ///< files, nodes
    int64_t memory = kNoLimit;   ///< what is made of them
    int depth = 512;             ///< how far things may stand inside each other

    // False when there is less left.
    bool takeBytes(int64_t count) { return take(bytes, count); }
    bool takeEntries(int64_t count) { return take(entries, count); }
    bool takeMemory(int64_t count) { return take(memory, count); }

private:
    static bool take(int64_t& left, int64_t count) {
        if (count < 0 || count > left) return false;
        left -= count;
        return true;
    }
};

}
