// What the lobby shows: the slots, from which level each can be played, and the player's coins.

#include "server/GameServer.h"

namespace ravo::server {

namespace {

Value enterLobby(Request& request) {
    Value themes = Value::list();
    for (const auto& [id, theme] : request.server.tables().themes().fields())
        themes.push(Value::map({{"theme_id", Value(id).asInt()}, {"level", theme["level"]}, {"attribute", 0}}));
    Value reply = Value::map({{"theme_info", themes}, {"coins", request.player().balance()}});
    if (const Value& from = request.data["from"]; from.isNumber()) reply.set("from", from);
    return reply;
}

}

void loadLobby(Commands& commands) { commands.add("enter_lobby", enterLobby); }

}
