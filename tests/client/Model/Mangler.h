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
    template <class T>
    const T& oneOf(const std::vector<T>& all) {
        return all[_random.whole(0, all.size() - 1)];
    }

private:
    Value anything() {
        static const std::vector<Value> all{{},
                                            true,
                                            false,
                                            0,
                                            1,
                                            -1,
                                            0.5,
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
    Random _random{2024};
};

}
