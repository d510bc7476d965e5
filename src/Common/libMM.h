#pragma once
// The device's own settings, by key; they outlive an account. What belongs to a player is in User.

#include "engine/App.h"
#include "engine/storage/Settings.h"

namespace ravo::libMM {

inline int64_t getIntegerForKey(std::string_view key, int64_t fallback = 0) {
    return app().settings().integer(key, fallback);
}
inline void setIntegerForKey(std::string_view key, int64_t value) { app().settings().setInteger(key, value); }
inline std::string getStringForKey(std::string_view key, std::string_view fallback = {}) {
    return app().settings().text(key, fallback);
}
inline void setStringForKey(std::string_view key, std::string_view value) { app().settings().setText(key, value); }
inline void flushUserDefault() { app().settings().flush(); }

}
