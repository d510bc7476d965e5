// Marketing milestones. This server counts none: it flags those that it is ordered to. docs/protocol/gifts.md.
// The record "marketing": {<command>: the flag lists for its next reply}.

#include "server/Feature.h"
#include "server/GameServer.h"

namespace ravo::server {

namespace {

void addOrderedFlags(Request& request, const char* command, Value& reply) {
    const Value lists = request.player()["marketing"][command];
    if (!lists) return;
    request.record("marketing").erase(command);
    for (const auto& [name, flags] : lists.fields()) reply.set(name, flags);
}

}

void loadMarketing(Commands& commands) {
    Feature marketing(commands, "marketing");
    for (const char* command : {"login", "keepalive", "new_pay"})
        marketing.join(command,
                       [command](Request& request, Value& reply) { addOrderedFlags(request, command, reply); });
    marketing.onSpin(
        [](Request& request, const Spin&, Value& result) { addOrderedFlags(request, "batch_spin", result); });
    marketing.addOrder("flags", [](GameServer&, Account& player, const Value& arguments) {
        player.edit("marketing").set(arguments[0].asText(), arguments[1]);
    });
}

}
