#pragma once
// tests/fuzz/<name>.cpp reads bytes that a hostile peer or a broken file could hold: it defines `seeds`, which it can
// read, and LLVMFuzzerTestOneInput, which aborts on a fault. This gives it a main: fuzz_<name> [ROUNDS] [SEED], with
// RAVO_LONG a million rounds. The same rounds come from the same seed: to see what ends one, run it again in a
// debugger.

#include "engine/base/Clock.h"

#include <cstdio>
#include <cstdlib>
#include <string>
#include <vector>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size);
extern const std::vector<std::string> seeds;

namespace ravo::fuzz {

/// Changes a few places: a byte, a piece taken out, doubled, or put in from another seed.
inline std::string mutated(std::string text, Random& random) {
    const auto upTo = [&](size_t most) { return static_cast<size_t>(random.whole(0, static_cast<int64_t>(most))); };
    for (size_t changes = 1 + upTo(4); changes; --changes) {
        const size_t at = upTo(text.size());
        const std::string& other = seeds[upTo(seeds.size() - 1)];
        switch (random.whole(0, 5)) {
            case 0:
                text.insert(at, 1, static_cast<char>(upTo(255)));
                break;
            case 1:
                if (at < text.size()) text[at] = static_cast<char>(text[at] ^ 1 << upTo(7));
                break;
            case 2:
                if (at < text.size()) text[at] = other.empty() ? '\0' : other[upTo(other.size() - 1)];
                break;
            case 3:
                text.erase(at, upTo(8));
                break;
            case 4:
                text.insert(at, text.substr(upTo(text.size()), upTo(32)));
                break;
            case 5:
                text.insert(at, other.substr(upTo(other.size()), upTo(32)));
                break;
        }
    }
    return text;
}

}

int main(int count, char** arguments) {
    const bool asked = count > 1 && !std::getenv("RAVO_LONG");
    const long rounds = asked ? std::atol(arguments[1]) : 1'000'000;
    ravo::Random random(count > 2 ? std::strtoull(arguments[2], nullptr, 10) : 1);
    std::string text;
    for (long i = 0; i < rounds; ++i) {
        const bool fresh = text.size() > 4000 || random.whole(0, 2) == 0;
        if (fresh) text = seeds[static_cast<size_t>(random.whole(0, static_cast<int64_t>(seeds.size()) - 1))];
        text = ravo::fuzz::mutated(std::move(text), random);
        LLVMFuzzerTestOneInput(reinterpret_cast<const uint8_t*>(text.data()), text.size());
    }
    std::printf("%ld rounds\n", rounds);
}
