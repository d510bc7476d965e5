/*
 * Pins down how the dynamic value type behaves: reads give none or a fallback instead of failing,
 * writes create the container they need, and copies do not see each other's changes. Most tests
 * build values, change them and compare by content. One runs thousands of random writes beside a
 * plain vector of pairs as the reference. Two more look at what single calls cannot show: the time
 * that colliding keys take, and copies taken by several threads at once.
 */
#include "engine/base/Value.h"

#include "bench/Bench.h"
#include "bench/CollidingKeys.h"
#include "engine/base/Clock.h"

#include <gmock/gmock.h>

#include <cmath>
#include <thread>
#include <vector>

namespace ravo {
namespace {

using testing::ElementsAre;

std::vector<std::string> keysOf(const Value& map) {
    std::vector<std::string> keys;
    for (const auto& [key, field] : map.fields()) keys.emplace_back(key);
    return keys;
}

TEST(Value, LookupsNeverFail) {
    const Value reply = Value::map(
        {{"coins", 0}, {"name", ""}, {"items", Value::list()}, {"off", false}, {"null", nullptr}, {"122", "x"}});
    // has() asks for more than presence: 0, "" and an empty list count, but false and null do not.
    // contains() asks just whether the key is there, so it finds "null".
    for (const char* present : {"coins", "name", "items"}) EXPECT_TRUE(reply.has(present)) << present;
    for (const char* absent : {"off", "null", "levelup"}) EXPECT_FALSE(reply.has(absent)) << absent;
    EXPECT_TRUE(reply.contains("null"));
    EXPECT_FALSE(reply.contains("levelup"));
    // A missing field reads as none, and indexing none gives none again, so a path of any depth
    // needs no checks on the way.
    EXPECT_TRUE(reply["levelup"]["prizes"][3]["coins"].isNone());
    // On a map a number is looked up as its text, here "122". The next line shows the same for
    // writing: a number set on none makes a map, not a list of 123 items.
    EXPECT_EQ(reply[122], "x");
    EXPECT_EQ(Value().set(122, "y")["122"], "y");
    const Value list = Value::list({1, 2});
    // Lists take positions only: the text "0" does not find the first item, and -1 does not count
    // from the end.
    EXPECT_TRUE(list[2].isNone() && list[-1].isNone() && list["0"].isNone());
}

TEST(Value, ReadsNumbersFromTextsAndTextsFromNumbers) {
    const double nan = std::nan("");
    EXPECT_EQ(Value("12").asInt(), 12);
    EXPECT_EQ(Value("-2.5").asNumber(), -2.5);
    // The whole text has to be a finite decimal number, or the fallback 7 is returned. "12 coins"
    // is not read as 12, and 1e999 is too large for a double.
    for (const char* none : {"", "12 coins", "inf", "nan", "0x10", "1e999"})
        EXPECT_EQ(Value(none).asNumber(7), 7) << none;
    EXPECT_EQ(Value(true).asNumber(7), 7);

    // Fractions are cut towards zero, so -2.9 gives -2. What is too large stops at 2^62 - 1 on
    // either side, and NaN, which has no nearest integer, gives the fallback.
    EXPECT_EQ(Value(-2.9).asInt(), -2);
    EXPECT_EQ(Value(1e300).asInt(), (int64_t{1} << 62) - 1);
    EXPECT_EQ(Value(-1e300).asInt(), 1 - (int64_t{1} << 62));
    EXPECT_EQ(Value(nan).asInt(7), 7);

    // Whole numbers keep their digits: 100000 must not turn into 1e+05, and 2^52 + 1 would lose
    // its last digits at a lower precision.
    const std::pair<double, const char*> texts[] = {{0, "0"},          {100000, "100000"},
                                                    {-3, "-3"},        {0.1, "0.1"},
                                                    {1e300, "1e+300"}, {4503599627370497, "4503599627370497"}};
    for (const auto& [number, text] : texts) EXPECT_EQ(Value(number).asText(), text);
}

TEST(Value, ACopyIsItsOwn) {
    Value original = Value::map({{"user", Value::map({{"coins", 5}})}, {"list", Value::list({1, 2})}});
    const Value before = original;
    Value copy = original;
    // edit() reaches a nested value for writing. The nested map and list must be parted from the
    // original as well, or these writes would show up in `before`.
    copy.edit("user").set("coins", 6);
    copy.edit("list").push(3);
    original.edit("list").erase(int64_t(0));
    // The fields stand in another order here than above: the order does not count for equality.
    EXPECT_EQ(before, Value::map({{"list", Value::list({1, 2})}, {"user", Value::map({{"coins", 5}})}}));
    EXPECT_EQ(copy["user"]["coins"], 6);
    EXPECT_EQ(copy["list"], Value::list({1, 2, 3}));
    EXPECT_EQ(original["list"], Value::list({2}));

    original.set("self", original);  // what it was, inside of what it is
    EXPECT_EQ(original["self"]["list"], Value::list({2}));
    // The value was put in as it stood before the write, so there is no cycle.
    EXPECT_FALSE(original["self"].contains("self"));
    // The right side lives inside the left one. It has to be held before the old content is let
    // go, or it would be destroyed while it is being assigned.
    original = original["self"]["list"];
    EXPECT_EQ(original, Value::list({2}));
}

TEST(Value, MayBeWrittenToWhileItIsWalkedOver) {
    Value map = Value::map({{"a", 1}, {"b", 2}});
    // The walk goes over the fields as they were at its start. Otherwise it would come to "new a"
    // in turn, rename that too, and not end.
    for (const auto& [key, field] : map.fields()) {
        map.erase(key);
        map.set("new " + std::string(key), field);
    }
    EXPECT_THAT(keysOf(map), ElementsAre("new a", "new b"));
    double sum = 0;
    // Before C++23 the temporary list is gone once the loop begins, so items() must keep the
    // content alive. The map is no number and counts as 10: 1 + 2 + 10 here and 1 + 2 from the
    // map's own fields make 16.
    for (const Value& item : Value::list({1, 2, map}).items()) sum += item.asNumber(10);
    for (const Value& item : map.items()) sum += item.asNumber();
    EXPECT_EQ(sum, 16);
}

TEST(Value, WritingMakesTheContainerThatItNeeds) {
    EXPECT_EQ(Value().push(1), Value::list({1}));
    EXPECT_EQ(Value("text").set("a", 1), Value::map({{"a", 1}}));
    // The gap between the old end and the position is filled with null.
    EXPECT_EQ(Value::list({1}).set(3, 4), Value::list({1, nullptr, nullptr, 4}));
    EXPECT_THROW(Value::list().set(-1, 0), std::out_of_range);
    // A position of 2^40 is refused rather than filled up to, which would exhaust the memory.
    EXPECT_THROW(Value::list().set(int64_t(1) << 40, 0), std::out_of_range);
    Value list = Value::list({1});
    list.clear();
    EXPECT_TRUE(list.isList() && list.empty());
}

/// Small and large maps, short and long keys, against the plainest map there is.
TEST(Value, KeepsFieldsInOrderHoweverMany) {
    Random random(3);
    for (const int keys : {4, 40, 600}) {
        Value map, snapshot;
        std::vector<std::pair<std::string, int>> plain, plainSnapshot;
        const auto place = [&](const std::string& key) {
            return std::ranges::find(plain, key, &std::pair<std::string, int>::first);
        };
        for (int i = 0; i < 4000; ++i) {
            const int64_t name = random.whole(0, keys);
            // Key lengths vary with the name, such as "kkk20" for 20, since 20 % 17 is 3. The
            // digits at the end keep different names apart.
            const std::string key = std::string(static_cast<size_t>(name % 17), 'k') + std::to_string(name);
            const auto at = place(key);
            ASSERT_EQ(map[key], at == plain.end() ? Value() : Value(at->second));
            // The vector shows the order that is wanted: overwriting leaves a key in its place,
            // while a key that was erased and set again goes to the end.
            if (random.whole(0, 2)) {
                map.set(key, i);
                if (at == plain.end())
                    plain.emplace_back(key, i);
                else
                    at->second = i;
            } else {
                map.erase(key);
                if (at != plain.end()) plain.erase(at);
            }
            // Taken halfway. The 1,999 rounds that follow write to the map and must not reach the
            // copy.
            if (i == 2000) snapshot = map, plainSnapshot = plain;
        }
        const auto same = [](const Value& ours, const auto& theirs) {
            auto at = theirs.begin();
            for (const auto& [key, field] : ours.fields()) {
                EXPECT_EQ(key, at->first);
                EXPECT_EQ(field, at++->second);
            }
            EXPECT_EQ(ours.size(), theirs.size());
        };
        same(map, plain);
        same(snapshot, plainSnapshot);
    }
}

/// A peer can choose them. Under a hash that he knows they took two hundred times as long as any others.
TEST(Value, KeysThatCollideElsewhereAreReadAsFastAsOthers) {
    const auto mapOf = [](const std::vector<std::string>& keys) {
        std::string text = "{";
        // The text is longer than its opening brace from the second key on, which is when a comma
        // is needed.
        for (const std::string& key : keys) text += (text.size() > 1 ? ",\"" : "\"") + key + "\":0";
        return text + "}";
    };
    const std::vector<std::string> chosen = bench::collidingKeys(5000);
    std::vector<std::string> others;
    // As many keys as the chosen ones, all of 16 digits, for comparison.
    for (size_t i = 0; i < chosen.size(); ++i) others.push_back(std::to_string(1'000'000'000'000'000 + i));
    const std::string hostile = mapOf(chosen), usual = mapOf(others);
    const double ratio = bench::ratio([&] { EXPECT_EQ(json::parse(hostile).size(), chosen.size()); },
                                      [&] { EXPECT_EQ(json::parse(usual).size(), others.size()); }, 3);
    // The bound is wide enough for the noise of a busy machine, yet far below what a chain of
    // 5,000 collisions would cost.
    EXPECT_LT(ratio, 5);
}

TEST(Value, TextsOfEveryLength) {
    for (size_t length = 0; length < 40; ++length) {
        std::string text;
        // The byte is 0 for i = 0 and passes 127 at i = 4, where it is 148. A text must be kept by
        // its length, not up to the first zero.
        for (size_t i = 0; i < length; ++i) text += static_cast<char>(i * 37);  // zeros and high bytes too
        const Value value(text), copy = value;
        EXPECT_EQ(copy.text(), text);
        EXPECT_EQ(Value::map({{text, 1}})[text], 1);
        EXPECT_NE(value, text + '\0');
    }
}

TEST(Value, EqualsByContent) {
    // Each is equal to itself, however it was made, and to no other.
    const char* texts[] = {"null", "true", "false", "0",     "1",         "\"\"",         "\"1\"",
                           "[]",   "{}",   "[1]",   "[1,2]", "{\"a\":1}", "{\"a\":null}", "{\"b\":null}"};
    // Both sides are parsed anew, so equality cannot come from shared storage. The pointers `one`
    // and `other` are equal just where both loops stand at the same entry.
    for (const char* one : texts)
        for (const char* other : texts) EXPECT_EQ(json::parse(one) == json::parse(other), one == other) << one << other;
    EXPECT_EQ(Value(0.0), Value(-0.0));
    EXPECT_EQ(json::parse(R"({"a":1,"b":[2]})"), json::parse(R"({"b":[2],"a":1})"));
    EXPECT_EQ(Value::map({{"a", 1}}).set("b", 2), Value::map({{"b", 2}, {"a", 1}}));
}

TEST(Value, IsHandedBetweenThreads) {
    const Value shared =
        json::parse(R"({"a long key, so that it is shared": [1, 2, {"x": "a long text, which is shared too"}]})");
    std::vector<std::thread> workers;
    for (int t = 0; t < 4; ++t)
        workers.emplace_back([&shared, t] {
            for (int i = 0; i < 2000; ++i) {
                // Four threads copy the same value at once and then write to their copies.
                // `shared` itself is only read, so this needs no lock as long as the counting of
                // shared parts is atomic.
                Value mine = shared;
                mine.edit("a long key, so that it is shared").edit(2).set("x", t);
            }
        });
    for (std::thread& worker : workers) worker.join();
    EXPECT_EQ(shared["a long key, so that it is shared"][2]["x"], "a long text, which is shared too");
}

}
}
