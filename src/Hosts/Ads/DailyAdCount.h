#pragma once
// A count in the device's settings, with the server's day to which it belongs.

#include "src/Common/libMM.h"
#include "src/Model/User.h"

namespace ravo {

struct DailyAdCount {
    std::string countKey, dayKey;

    static int64_t today() { return static_cast<int64_t>(User::getInstance().getLastDayTs()); }
    int64_t get() const { return libMM::getIntegerForKey(countKey); }
    void add() const { set(get() + 1); }
    void clearEarlierDay() const {
        if (libMM::getIntegerForKey(dayKey) != today()) set(0);
    }
    void set(int64_t count) const {
        libMM::setIntegerForKey(countKey, count);
        libMM::setIntegerForKey(dayKey, today());
    }
};

}
