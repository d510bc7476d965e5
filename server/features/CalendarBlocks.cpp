// The blocks that never move with play: res/config/calendar_blocks.json has them, by activity.

#include "server/Calendar.h"
#include "server/GameServer.h"
#include "server/Request.h"

namespace ravo::server {

namespace {

// The same call serves login and keepalive, so a block that goes on or off reaches a connected
// client too. Blocks of an activity that is off are still told, with an empty Value, and not
// passed over.
void addCalendarBlocks(Request& request, Value& reply) {
    for (const auto& [activity, blocks] : request.server.tables().table("calendar_blocks").fields()) {
        const bool isOn = PlayersCalendar(request).isOn(activity);
        for (const auto& [key, block] : blocks.fields())
            tellBlock(request, reply, std::string(activity), std::string(key), isOn ? block : Value());
    }
}

}

void loadCalendarBlocks(Commands& commands) {
    commands.join("login", addCalendarBlocks);
    commands.join("keepalive", addCalendarBlocks);
}

}
