#pragma once
// The server's time, the texts made of it, and two marks that this install keeps.

#include "engine/base/Value.h"

#include <string>
#include <string_view>

namespace ravo {

double getServerTime();  ///< milliseconds; 0 before the first login reply. Runs on with the device's clock
/// Seconds from now until a server time stamp in seconds, negative when it has passed; -1 without one.
double getTsLeftTime(const Value& ts = {});
/// 3725 is "01:02:05". `ignoreHour` drops the hours: "02:05".
std::string parseTime(double seconds, bool ignoreHour = false);
/// The digits of a date or time text as one number, so that later times give larger ones: "12:30" is 1230.
double serverTimetoNum(std::string_view text);

std::string getZoneType();               ///< the push topic of the device's time zone
std::string zoneTopic(int secondsEast);  ///< of a zone; one without a topic shares that of UTC-5

bool isFirstEnterGame();  ///< true once an install: on the first call
bool get_is_open_turbo();
void set_is_open_turbo(int value);
bool canDisturbTheme();  ///< whether a popup, a flight or the sidebar may interrupt the slot that is being played

}
