/*
 * Takes a login without acting on it and counts 0 unread messages, so callers find no answer
 * waiting.
 */
#pragma once
// The support service.

#include "src/Absent/Absent.h"

#include <string_view>

namespace ravo {

class Helpshift : public Absent<Helpshift> {
public:
    virtual void login(std::string_view /*userId*/, std::string_view /*name*/ = {}, std::string_view /*email*/ = {}) {}
    virtual int getUnreadMessagesCount() { return 0; }
};

}
