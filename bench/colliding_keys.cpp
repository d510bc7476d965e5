// Reading a large map whose keys were chosen to collide, against one with random keys.

#include "bench/Bench.h"
#include "bench/CollidingKeys.h"
#include "engine/base/Clock.h"
#include "engine/base/Value.h"

using namespace ravo;

namespace {

// Builds two JSON maps of equal size, one with colliding keys and one with random letters, and
// compares the time to parse them. Keys go in unescaped, so they must hold no quote or backslash:
// "a" and "b" become {"a":0,"b":0}.
std::string mapOf(const std::vector<std::string>& keys) {
    std::string text = "{";
    for (const std::string& key : keys) text += (text.size() > 1 ? ",\"" : "\"") + key + "\":0";
    return text + "}";
}

}

int main() {
    constexpr size_t kKeys = 60'000;
    // A fixed seed gives the same random keys in every run.
    Random random(7);
    std::vector<std::string> anyKeys(kKeys, std::string(16, ' '));
    for (std::string& key : anyKeys)
        for (char& letter : key) letter = static_cast<char>(random.whole('a', 'z'));
    const std::string chosen = mapOf(bench::collidingKeys(kKeys)), any = mapOf(anyKeys);
    const double ratio =
        bench::ratio([&] { bench::keep(json::parse(chosen)); }, [&] { bench::keep(json::parse(any)); });
    return bench::report("colliding_keys", ratio, 2);
}
