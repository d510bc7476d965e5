// The calendar on the line, and the orders that change it.

#include "server/ActivityFeature.h"
#include "server/Feature.h"
#include "server/GameServer.h"

namespace ravo::server {

namespace {

constexpr int64_t kOrderedRunSeconds = 7 * 86400;

/// A number stands for itself, also one that no activity has.
std::vector<int> orderedActivityIds(const GameServer& server, const Value& word) {
    if (word.isNumber()) return {static_cast<int>(word.asInt())};
    const Tables::Activity* activity = server.tables().findActivity(word.text());
    return activity ? activity->ids : std::vector<int>();
}

/// NAME|ID [for SECONDS] [FIELD=VALUE ...]
bool activityOnOrder(GameServer& server, const std::string& rest) {
    const Value words = parseArguments(rest);
    const std::vector<int> ids = orderedActivityIds(server, words[0]);
    const bool hasSpan = words[1].text() == "for";
    if (ids.empty() || (hasSpan && !words[2].isNumber())) return false;
    Value fields = Value::map();
    for (size_t place = hasSpan ? 3 : 1; place < words.size(); ++place) {
        const std::string_view word = words[place].text();
        const size_t sign = word.find('=');
        if (sign == word.npos) return false;
        fields.set(word.substr(0, sign), parseArguments(word.substr(sign + 1))[0]);
    }
    server.calendar().switchOn(ids.front(), hasSpan ? words[2].asInt() : kOrderedRunSeconds, fields);
    return true;
}

bool activityOffOrder(GameServer& server, const std::string& rest) {
    const std::vector<int> ids = orderedActivityIds(server, parseArguments(rest)[0]);
    for (const int id : ids) server.calendar().switchOff(id);
    return !ids.empty();
}

void addDailyConfig(Request& request, Value& reply) {
    Calendar& calendar = request.server.calendar();
    const Value config = calendar.dailyConfig(request);
    const bool isNews = calendar.noteSent(request.player().id(), config);
    if (isNews || request.command == "login") reply.set("daily_config", config);
}

void addLoginLoadType(Request& request, Value& reply) {
    if (!reply.has("login_load_type")) reply.set("login_load_type", request.player()["login_load_type"].asInt());
}

}

void loadActivities(Commands& commands) {
    commands.addSwitch("calendar");  // the rotation; ordered activities run without it
    commands.join("reconnect",
                  [](Request& request, Value&) { request.server.calendar().suspectNews(request.player().id()); });
    commands.join("keepalive", [](Request& request, Value&) { request.server.calendar().tellLostNews(request); });
    commands.addEnding(ActivityFeature::endRuns);
    for (const char* reply : {"login", "keepalive"})  // the first parts of both
        commands.join(reply, [](Request& request, Value&) {
            for (const Commands::Ending& end : request.server.commands().endings()) end(request);
        });
    commands.join("login", addDailyConfig);
    commands.join("login", addLoginLoadType);
    commands.join("keepalive", addDailyConfig);
    commands.addShared("pick_or_send_inbox", [](Request&) { return Value(); });  // the activities' to answer
    commands.addPush("status_sync");
    commands.addOrder("activity on", activityOnOrder);
    commands.addOrder("activity off", activityOffOrder);
}

}
