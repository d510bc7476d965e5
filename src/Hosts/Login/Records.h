#pragma once
// How the login tells the log collector about itself. For the files of this folder.

#include "engine/App.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"

namespace ravo {

inline void sendAction(std::string_view current, Value fields = Value::map()) {
    send_codeInfo(Splunk_Type::ACTION, std::move(fields.set("current", current)));
}

/// Marks a record of the launch funnel.
inline Value inLaunch(Value fields = Value::map()) {
    fields.set("is_launch", 1);
    if (state().stepLaunchTime) fields.set("need_launch_time", 1);
    return fields;
}

inline void stampTime(const char* step) { state().RECORD_TIME[step] = app().clock().now(); }

}
