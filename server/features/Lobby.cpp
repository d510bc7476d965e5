// What the lobby shows: the slots, and from which level each can be played.

#include "server/GameServer.h"

namespace ravo::server {

namespace {

Value enterLobby(Request& request) {
    Value themes = Value::list();
    for (const auto& [id, theme] : request.server.tables().themes().fields())
        themes.push(Value::map({{"theme_id", Value(id).asInt()}, {"level", theme["level"]}, {"attribute", 0}}));
    Value reply = Value::map({{"theme_info", themes}});
    if (const Value& from = request.data["from"]; from.isNumber()) reply.set("from", from);
    return reply;
}

}

void loadLobby(Commands& commands) { commands.add("enter_lobby", enterLobby); }

}
