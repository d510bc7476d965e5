// The blocks that never move with play: res/config/calendar_blocks.json has them, by activity.

#include "server/GameServer.h"
#include "server/Request.h"

namespace ravo::server {

namespace {

void addCalendarBlocks(Request& request, Value& reply) {
    for (const auto& [activity, blocks] : request.server.tables().table("calendar_blocks").fields()) {
        if (!PlayersCalendar(request).isOn(activity)) continue;
        for (const auto& [key, block] : blocks.fields()) reply.set(key, block);
    }
}

}

void loadCalendarBlocks(Commands& commands) {
    commands.join("login", addCalendarBlocks);
    commands.join("keepalive", addCalendarBlocks);
}

}
