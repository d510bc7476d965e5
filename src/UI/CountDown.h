#pragma once
// Labels that show the time left. `left` answers seconds and is asked once a shown second; `end` comes once, when
// nothing is left. A label has one count-down: a new one takes its place, and stopActions ends it.
//
//   libUI::configCountDownLabel(label, [] { return dealLeftTime(); }, [this] { hide(); });

#include "engine/base/Function.h"
#include "engine/scene/Node.h"

#include <string>

namespace ravo {

/// "01:02:05", with the hours beyond 24 too; "00:00:00" when nothing is left.
std::string clockText(double seconds);

/// How the time reads. From one day on, days take the clock's place where the words for them are given.
struct CountDown {
    std::string prefix, suffix;
    std::string day, days;        ///< "3 DAYS"
    std::string hours;            ///< and then: "3D 5H"
    std::string dayKey, daysKey;  ///< language texts with the number of days in them
    std::string dayHourKey;       ///< a language text with days and hours
    std::string textKey;          ///< a language text around the whole: "Expires in %s"
    bool shortClock = false;      ///< the two largest parts only: "02:05"

    std::string text(double seconds) const;
};

using TimeLeft = Function<double()>;

namespace libUI {
void configCountDown(Node* label, TimeLeft left, Function<void()> end, CountDown format);

inline void configCountDownLabel(Node* label, TimeLeft left, Function<void()> end = {}, CountDown format = {}) {
    configCountDown(label, std::move(left), std::move(end), std::move(format));
}
/// "3 DAYS", then the clock.
inline void configCountDownLabelInTime(Node* label, TimeLeft left, Function<void()> end = {}) {
    configCountDown(label, std::move(left), std::move(end),
                    {.dayKey = "COMMON.x_day_uppercase", .daysKey = "COMMON.x_days_uppercase"});
}
/// "3D 5H", then the clock.
inline void configFooterCountDownLabelInTime(Node* label, TimeLeft left, Function<void()> end = {}) {
    configCountDown(label, std::move(left), std::move(end), {.dayHourKey = "COMMON.time_d_h"});
}
inline void configCountDownLabelWithTwoComponent(Node* label, TimeLeft left, Function<void()> end = {}) {
    configCountDown(label, std::move(left), std::move(end), {.shortClock = true});
}
/// `key` is a text around the time: "COMMON.expires_in".
inline void configLanguageCountDownLabel(Node* label, std::string key, TimeLeft left, Function<void()> end = {}) {
    configCountDown(label, std::move(left), std::move(end),
                    {.dayHourKey = "COMMON.time_d_h", .textKey = std::move(key)});
}
/// The keys of one day and of several, "COMMON.x_day_uppercase" and "COMMON.x_days_uppercase"; then the clock.
inline void configLanguageCountDownFormat(Node* label, TimeLeft left, Function<void()> end, std::string dayKey,
                                          std::string daysKey) {
    configCountDown(label, std::move(left), std::move(end),
                    {.dayKey = std::move(dayKey), .daysKey = std::move(daysKey)});
}
/// Days and hours in words; then the clock.
inline void configLanguageCountDownInfinite(Node* label, TimeLeft left, Function<void()> end = {},
                                            std::string key = "COMMON.x_day_x_hour") {
    configCountDown(label, std::move(left), std::move(end), {.dayHourKey = std::move(key)});
}
}

using libUI::configCountDownLabel;

}
