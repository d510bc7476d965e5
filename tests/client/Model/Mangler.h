/*
 * Damages replies at random, so that code which reads them meets missing, mistyped and extreme
 * values. Calling the object spoils many fields of a map and goes down into nested maps, while
 * aLittle() follows random paths to a few places and leaves the rest as it was. Both take
 * replacements from one fixed list. The random numbers come from a seed, so the same calls in the
 * same order give the same damage.
 */
#pragma once
#include "engine/base/Clock.h"
#include "engine/base/Value.h"

#include <cmath>
#include <string>
#include <vector>

namespace ravo {

/// Replies with one field in ten thousand forms: left out, of another type, huge, negative, nested.
class Mangler {
public:
    explicit Mangler(uint64_t seed = 2024) : _random(seed) {}

    // Of ten throws, 0 removes the field, 1 to 3 replace it, and 4 to 9 keep it or, for a map, go
    // down into it. Lists are kept or replaced as a whole. The loop walks the original, so
    // changing the copy does not disturb it.
    Value operator()(const Value& whole) {
        Value mangled = whole;
        for (const auto& [key, field] : whole.fields()) {
            const int64_t dice = _random.whole(0, 9);
            if (dice == 0)
                mangled.erase(key);
            else if (dice < 4)
                mangled.set(key, anything());
            else if (field.isMap())
                mangled.set(key, (*this)(field));
        }
        return mangled;
    }
    /// Only a few places, however deep they lie: the rest is believed, and goes far.
    Value aLittle(Value whole) {
        // Each reply may have one very long list, so the mark is cleared before its places are
        // chosen.
        _isEndless = false;
        for (int64_t places = _random.whole(1, 4); places; --places) spoil(whole);
        return whole;
    }
    template <class T>
    const T& oneOf(const std::vector<T>& all) {
        // Both ends of the range count, and `all` must not be empty, because size() - 1 would wrap
        // around.
        return all[_random.whole(0, all.size() - 1)];
    }

private:
    // Goes down one random path and stops where nothing lies deeper, or one time in sixteen
    // earlier, so that whole branches are replaced too.
    void spoil(Value& at) {
        const auto size = static_cast<int64_t>(at.size());
        if (size == 0 || _random.whole(0, 15) == 0) {
            at = anything();
            return;
        }
        const int64_t place = _random.whole(0, size - 1), dice = _random.whole(0, 15);
        if (at.isList()) {
            if (dice == 0) return at.erase(place);
            if (dice <= 2) {  // one too many, or a list without end; but not such a list in another
                // The item is copied first, because the list grows while it is being added.
                const Value item = at[place];
                // A 1 adds one item and leaves the mark alone. A 2 adds 1000 the first time and
                // sets the mark; after that it adds just one, so long lists can't multiply.
                for (int more = dice == 1 || std::exchange(_isEndless, true) ? 1 : 1000; more; --more) at.push(item);
                return;
            }
            return spoil(at.edit(place));
        }
        std::string key;
        // Fields have no index, so they are counted up to the place. The key is copied because the
        // map is changed afterwards.
        int64_t passed = 0;
        for (const auto& field : at.fields())
            if (passed++ == place) key = field.key;
        dice == 0 ? at.erase(key) : spoil(at.edit(key));
    }

    Value anything() {
        // The numbers include limits of double: 1e308 is finite but twice that is infinite, and
        // 9007199254740993 can't be held exactly and becomes ...992. The texts cover numbers sent
        // as strings, such as "12", and one too large to read, "1e999".
        static const std::vector<Value> all{{},
                                            true,
                                            false,
                                            0,
                                            1,
                                            -1,
                                            0.5,
                                            7,
                                            99,
                                            -1e308,
                                            1e308,
                                            1e300,
                                            INFINITY,
                                            -INFINITY,
                                            NAN,
                                            9007199254740993.0,
                                            INT64_MIN,
                                            2'000'000'000,
                                            "",
                                            "abc",
                                            "12",
                                            "-7",
                                            "1e999",
                                            "%s%n",
                                            std::string(5000, 'x'),
                                            Value::list(),
                                            Value::list({1, "a", Value::map()}),
                                            Value::map(),
                                            Value::map({{"coins", -5}, {"user_id", "x"}})};
        return oneOf(all);
    }
    Random _random;
    bool _isEndless = false;
};

}
