#include "server/ActivityFeature.h"

#include "server/GameServer.h"
#include "server/activities/Rules.h"

#include <algorithm>
#include <stdexcept>

namespace ravo::server {

ActivityFeature::ActivityFeature(Commands& commands, std::vector<std::string> skins)
    : _commands(commands), _skins(std::move(skins)) {
    _commands.addActivity(_skins);
}

std::optional<ActivityPlay> ActivityFeature::open(Request& request, const std::vector<std::string>& skins) {
    for (const std::string& skin : skins) {
        if (!request.server.tables().findActivity(skin)) throw std::logic_error("no activity is named " + skin);
        const std::optional<ActivityRun> run = PlayersCalendar(request).find(skin);
        if (!run) continue;
        Value& state = request.record(skins.front());
        Value& runs = request.record("activity_runs");
        const Value& known = runs[skins.front()];  // none: what an order has put there counts for this run
        if (known && known.asInt() != run->start) WaitingResult::keepOnly(state);
        runs.set(skins.front(), run->start);
        return ActivityPlay{request, state, skin, *run};
    }
    return std::nullopt;
}

void ActivityFeature::add(const std::string& command, std::function<Value(ActivityPlay&)> handler) {
    _commands.addShared(command, [skins = _skins, handler = std::move(handler)](Request& request) {
        std::optional<ActivityPlay> play = open(request, skins);
        return play ? handler(*play) : Value();
    });
}

void ActivityFeature::addAnyTime(const std::string& command, std::function<Value(ActivityPlay&)> handler) {
    _commands.addShared(command, [skins = _skins, handler = std::move(handler)](Request& request) {
        ActivityPlay play =
            open(request, skins).value_or(ActivityPlay{request, request.record(skins.front()), skins.front(), {}});
        return handler(play);
    });
}

void ActivityFeature::addBlock(const std::string& key, std::initializer_list<std::string_view> replies,
                               const View& view) {
    const auto isIn = [&](std::string_view reply) { return std::ranges::find(replies, reply) != replies.end(); };
    const Commands::Part part = [skins = _skins, key, view](Request& request, Value& reply) {
        std::optional<ActivityPlay> play = open(request, skins);
        if (Value block = play ? view(*play) : Value()) reply.set(key, std::move(block));
    };
    const Commands::Part tell = [skins = _skins, key, view](Request& request, Value& reply) {
        std::optional<ActivityPlay> play = open(request, skins);
        Value block = play ? view(*play) : Value();
        if (block || !play) tellBlock(request, reply, skins.front(), key, std::move(block));
    };
    for (const std::string_view reply : replies) {
        if (reply == "batch_spin")
            _commands.onSpin([part](Request& request, const Spin&, Value& result) { part(request, result); });
        else if (reply == "store_info")
            _commands.shop().infoParts.push_back(part);
        else if (reply == "status_sync")
            _commands.addStatus(tell);
        else
            _commands.join(std::string(reply), reply == "login" || reply == "keepalive" ? tell : part);
    }
    if (!isIn("login") || isIn("keepalive") || isIn("status_sync")) return;
    _commands.join("keepalive", [skins = _skins, key, tell](Request& request, Value& reply) {
        const bool isKnown = request.server.calendar().blocksSentTo(request.player().id()).has(skins.front() + " " + key);
        if (open(request, skins).has_value() != isKnown) tell(request, reply);
    });
}

void ActivityFeature::join(const std::string& command, std::function<void(ActivityPlay&, Value&)> part) {
    _commands.join(command, [skins = _skins, part = std::move(part)](Request& request, Value& reply) {
        if (auto play = open(request, skins)) part(*play, reply);
    });
}

void ActivityFeature::onPaidSpin(std::function<void(ActivityPlay&, const Spin&, Value&)> listener) {
    _commands.onSpin(
        [skins = _skins, listener = std::move(listener)](Request& request, const Spin& spin, Value& result) {
            if (spin.isFree) return;
            if (auto play = open(request, skins)) listener(*play, spin, result);
        });
}

void ActivityFeature::onPurchase(std::function<void(ActivityPlay&, Sale&, Value&)> listener) {
    _commands.shop().listeners.push_back(
        [skins = _skins, listener = std::move(listener)](Request& request, Sale& sale, Value& reply) {
            if (auto play = open(request, skins)) listener(*play, sale, reply);
        });
}

void ActivityFeature::sell(int offer, std::function<void(ActivityPlay&, Sale&)> seller) {
    _commands.shop().addOffer(offer, [skins = _skins, seller = std::move(seller)](Request& request, Sale& sale) {
        if (auto play = open(request, skins)) seller(*play, sale);
    });
}

void ActivityFeature::addChipSpend(const std::string& type, std::function<Value(ActivityPlay&)> handler) {
    _commands.shop().chipSpends[type] = [skins = _skins, handler = std::move(handler)](Request& request) {
        std::optional<ActivityPlay> play = open(request, skins);
        return play ? handler(*play) : request.refuse("the activity is off");
    };
}

}
