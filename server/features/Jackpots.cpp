// What players hear of the jackpots: how they grow, and who has won one.

#include "server/GameServer.h"

#include <fmt/format.h>

#include <map>
#include <memory>

namespace ravo::server {

namespace {

constexpr double kNewsAge = 60;  // seconds after which a win is no news any more

Value jackpotData(Request& request) {
    GameServer& server = request.server;
    const int level = server.tables().levelAt(request.player()["experience"].asNumber());
    return server.jackpots().report(level, server.now());
}

Value newsOf(const Jackpots::Win& win, Request& request) {
    const bool isOwn = win.player == request.player().id();
    const Account* winner = request.server.accounts().find(win.player);
    Value news = Value::map({{"tid", win.theme},
                             {"credits", win.coins},
                             {"user_icon_id", winner ? winner->avatar() : win.player},
                             {"nick_name", isOwn ? Account::kOwnName : fmt::format("Guest {}", win.player % 10'000)},
                             {"like_list", Value::list({0, 0, 0, 0})}});  // nobody can like it here
    if (isOwn) news.set("is_self", 1);
    return news;
}

/// How many wins a player has heard of.
struct Heard {
    int pools = 0, winners = 0;
};

/// In a slot the first answer after a win only has the pools asked for anew: so the winner's name comes with the next.
void addNews(Request& request, Value& reply, Heard& heard) {
    const Jackpots& jackpots = request.server.jackpots();
    if (heard.winners == jackpots.wins() || request.server.now() - jackpots.lastWin().time > kNewsAge) return;
    if (std::exchange(heard.pools, jackpots.wins()) != jackpots.wins()) {
        reply.set("refresh_jackpot", 1);
        return;
    }
    heard.winners = jackpots.wins();
    reply.set("new_broadcast_jackpot", newsOf(jackpots.lastWin(), request));
}

}

void loadJackpots(Commands& commands) {
    commands.add("jackpot_data", jackpotData);
    const auto heard = std::make_shared<std::map<int64_t, Heard>>();
    commands.join("keepalive", [heard](Request& request, Value& reply) {
        addNews(request, reply, (*heard)[request.player().id()]);
    });
}

}
