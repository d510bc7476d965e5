#pragma once
// EVENTS declares event names, at most eight a row. Any header may start a group or add to one:
//
//   namespace ravo::EVENTNAMES {
//   EVENTS(BADGE, TAB_OPENED, TAB_CLOSED)  // EVENTNAMES::BADGE::TAB_OPENED is the text "BADGE.TAB_OPENED"
//   }

#include <string_view>

// clang-format off
// The preprocessor takes one name off a row each time it reads it again.
#define EVENTS(group, ...) namespace group { EVENT_READ(EVENT_READ(EVENT_NEXT(group, __VA_ARGS__))) }
#define EVENT_NEXT(group, name, ...)                           \
    inline constexpr std::string_view name = #group "." #name; \
    __VA_OPT__(EVENT_REST EVENT_PARENTHESES (group, __VA_ARGS__))
#define EVENT_REST() EVENT_NEXT
#define EVENT_PARENTHESES ()
#define EVENT_READ(...) EVENT_READ_AGAIN(EVENT_READ_AGAIN(EVENT_READ_AGAIN(__VA_ARGS__)))
#define EVENT_READ_AGAIN(...) __VA_ARGS__
// clang-format on
