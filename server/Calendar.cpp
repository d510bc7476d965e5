#include "server/Calendar.h"

#include "server/GameServer.h"

#include <algorithm>

namespace ravo::server {

namespace {

constexpr int64_t kCalendarDay = 86400;
constexpr int64_t kRotationDays = 7;

bool isOnDay(const Value& row, int64_t day) {
    const auto isThatDay = [day](const Value& each) { return each.asInt() == day; };
    if (day < 0 || day >= kRotationDays) return false;
    return !row.has("days") || std::ranges::any_of(row["days"].items(), isThatDay);
}

/// Days that follow each other within one rotation are one run.
std::optional<ActivityRun> runOfRow(int id, const Value& row, int64_t today) {
    const int64_t day = today / kCalendarDay % kRotationDays;
    if (!isOnDay(row, day)) return std::nullopt;
    int64_t first = day, last = day;
    while (isOnDay(row, first - 1)) --first;
    while (isOnDay(row, last + 1)) ++last;
    ActivityRun run{id, today - (day - first) * kCalendarDay, today + (last - day + 1) * kCalendarDay, row};
    run.fields.erase("days");
    return run;
}

/// What the rotation starts tomorrow: [[id, tid], ...].
Value nextDayActivities(const GameServer& server) {
    Value pairs = Value::list();
    const int64_t tomorrow = server.today() + kCalendarDay;
    for (const auto& [name, row] : server.tables().calendar().fields()) {
        const int id = server.tables().findActivity(name)->ids.front();
        const std::optional<ActivityRun> run = runOfRow(id, row, tomorrow);
        if (!run || run->start != tomorrow) continue;
        pairs.push(row.has("tid") ? Value::list({id, row["tid"]}) : Value::list({id}));
    }
    return pairs;
}

}

std::vector<ActivityRun> Calendar::running() const {
    std::vector<ActivityRun> runs;
    if (_server.isOn("calendar")) {
        for (const auto& [name, row] : _server.tables().calendar().fields()) {
            const int id = _server.tables().findActivity(name)->ids.front();
            if (std::ranges::count(_ordered, id, &ActivityRun::id)) continue;
            if (auto run = runOfRow(id, row, _server.today())) runs.push_back(std::move(*run));
        }
    }
    for (const ActivityRun& run : _ordered)
        if (static_cast<double>(run.end) > _server.now()) runs.push_back(run);
    return runs;
}

std::optional<ActivityRun> Calendar::find(std::string_view name) const {
    const Tables::Activity* activity = _server.tables().findActivity(name);
    if (!activity) return std::nullopt;
    // Every request asks for most activities: only this one's row is read.
    const Value& row = _server.tables().calendar()[name];
    const int id = activity->ids.empty() ? 0 : activity->ids.front();
    if (row && _server.isOn("calendar") && !std::ranges::count(_ordered, id, &ActivityRun::id))
        if (auto run = runOfRow(id, row, _server.today())) return run;
    for (const ActivityRun& run : _ordered)
        if (static_cast<double>(run.end) > _server.now() && std::ranges::count(activity->ids, run.id)) return run;
    return std::nullopt;
}

void Calendar::switchOn(int id, int64_t seconds, Value fields) {
    const auto now = static_cast<int64_t>(_server.now());
    ActivityRun run{id, now, now + seconds, std::move(fields)};
    const auto earlier = std::ranges::find(_ordered, id, &ActivityRun::id);
    if (earlier == _ordered.end()) return _ordered.push_back(std::move(run));
    run.start = earlier->end > now ? earlier->start : std::max(now, earlier->start + 1);  // the same run, or a new one
    *earlier = std::move(run);
}

void Calendar::switchOff(int id) { switchOn(id, 0); }

Value Calendar::dailyConfig(Request& request) const {
    Value records = Value::list(), slots = Value::list();
    for (const ActivityRun& run : running()) {
        Value record = Value::map({{"type", run.id},
                                   {"end_time", run.end},
                                   {"center_order", records.size() + 1},
                                   {"final_day", run.end <= _server.today() + kCalendarDay ? 1 : 0}});
        for (const auto& [key, field] : run.fields.fields()) record.set(key, field);
        if (record.has("group"))
            slots.push(Value::map({{"type", run.id}, {"group", record["group"]}, {"order", record["order"].asInt(1)}}));
        record.erase("group");
        record.erase("order");
        records.push(std::move(record));
    }
    Value config = Value::map({{"activity", records}, {"lobby_show", slots}});
    if (_server.isOn("calendar")) {
        config.set("next_day_activity", nextDayActivities(_server));
        config.set("daily_config_extra", Value::map({{"login_ad_ac_pop", 1}}));
    }
    for (const Commands::Part& part : request.server.commands().dailyConfigParts()) part(request, config);
    return config;
}

bool Calendar::noteSent(int64_t player, const Value& daily_config) {
    const Value sent = Value::list({_server.today(), daily_config});
    return std::exchange(_sent[player], sent) != sent;
}

void addToLobbyFooter(Value& daily_config, int entry) {
    if (!daily_config.has("lobby_footer")) daily_config.set("lobby_footer", Value::list({1, 2, 3, 4, 5, 6, 9}));
    for (const Value& listed : daily_config["lobby_footer"].items())
        if (listed.asInt() == entry) return;
    daily_config.edit("lobby_footer").push(entry);
}

}
