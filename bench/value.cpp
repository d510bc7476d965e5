// Reading a large server reply into a Value, against the JSON library building its own tree from the same text.

#include "engine/base/Value.h"
#include "bench/Bench.h"
#include "engine/base/Clock.h"

#include <nlohmann/json.hpp>

using namespace ravo;

namespace {

/// What a lobby entry is made of: many small records, ids, times, odds, addresses, a few texts with other scripts.
std::string reply(size_t bytes) {
    Random random(7);
    const char* words[] = {"jackpot", "Golden Ticket", "轉輪大獎", "https://cdn.example.com/res/theme/icon_2.png",
                           "lucky",   "Glückwunsch!"};
    const auto word = [&] { return Value(words[random.whole(0, 5)]); };
    Value activities = Value::list();
    std::string text;
    for (size_t size = 0; size < bytes; size += text.size()) {
        Value reels = Value::list();
        for (int i = 0; i < 15; ++i) reels.push(random.whole(1, 12));
        Value prizes = Value::list();
        for (int i = 0; i < 4; ++i)
            prizes.push(Value::map({{"type", random.whole(1, 9)},
                                    {"count", random.whole(1, 5'000'000)},
                                    {"is_vip", random.whole(0, 1) == 1}}));
        const Value activity = Value::map(
            {{"activity_id", random.whole(100, 99999)},
             {"name", word()},
             {"description", word()},
             {"start_time", 1'800'000'000 + random.whole(0, 1'000'000)},
             {"expire_time_in_seconds", random.whole(0, 1'000'000)},
             {"odds", random.real()},
             {"extra", nullptr},
             {"item_list", reels},
             {"prizes", prizes},
             {"user",
              Value::map({{"id", random.whole(1, 1LL << 40)}, {"level", random.whole(1, 500)}, {"pic", word()}})}});
        text = json::write(activity);
        activities.push(activity);
    }
    return json::write(Value::map({{"command", "lobby"}, {"errorcode", 0}, {"activities", activities}}));
}

}

int main() {
    const std::string text = reply(1 << 20);
    const double ratio =
        bench::ratio([&] { bench::keep(json::parse(text)); }, [&] { bench::keep(nlohmann::json::parse(text)); });
    return bench::report("value", ratio, 0.25);
}
