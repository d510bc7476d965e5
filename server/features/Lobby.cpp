// What the lobby shows: the slots that have a machine, from which level each can be played, and the player's coins.

#include "server/GameServer.h"
#include "server/slots/Machine.h"

namespace ravo::server {

namespace {

Value enterLobby(Request& request) {
    Value themes = Value::list();
    for (const auto& [key, theme] : request.server.tables().themes().fields()) {
        const auto id = static_cast<int>(Value(key).asInt());
        if (machineOf(id)) themes.push(Value::map({{"theme_id", id}, {"level", theme["level"]}, {"attribute", 0}}));
    }
    Value reply = Value::map({{"theme_info", themes}});
    request.tellBalances(reply);
    if (const Value& from = request.data["from"]; from.isNumber()) reply.set("from", from);
    return reply;
}

struct Decoration {
    const char *activity, *picture;
};
constexpr Decoration kDecorations[] = {{"halloween_collection", "lobby/nopack/lobby_bg_halloween.png"},
                                       {"christmas_countdown", "lobby/nopack/lobby_bg_christmas.png"}};

/// The hall is decorated while a festival runs.
void addLobbyPicture(Request& request, Value& reply) {
    reply.set("baseimage", "lobby/nopack/lobby_bg.png");
    for (const Decoration& each : kDecorations)
        if (request.server.calendar().find(each.activity)) reply.set("baseimage", each.picture);
}

}

void loadLobby(Commands& commands) {
    commands.add("enter_lobby", enterLobby);
    commands.join("login", addLobbyPicture);
}

}
