/*
 * Works out which activities are on at a given time by merging two sources: the table's rotation,
 * computed afresh from its rows, and the runs that switchOn stores, which win over a rotation run
 * with the same id. The queries for lists, single runs and largest values read that merge, and the
 * daily config is built from it. A second part remembers per player what he was sent and what he
 * is known to have heard. For a keep-alive, tellLostNews has to come before the reply's parts and
 * noteNews after them, because the first goes back to what the second has saved.
 */
#include "server/Calendar.h"

#include "server/GameServer.h"

#include <algorithm>

namespace ravo::server {

namespace {

constexpr int64_t kCalendarDay = 86400;
constexpr int64_t kRotationDays = Calendar::kRotationDays;

bool isOnDay(const Value& row, int64_t day) {
    const auto isThatDay = [day](const Value& each) { return each.asInt() == day; };
    // Days outside 0 to 27 are off even for a row without "days". This is what stops the two loops
    // in runOfRow.
    if (day < 0 || day >= kRotationDays) return false;
    return !row.has("days") || std::ranges::any_of(row["days"].items(), isThatDay);
}

/// Days that follow each other within one rotation are one run.
std::optional<ActivityRun> runOfRow(const Value& row, int64_t today) {
    // `today` is a midnight in seconds. Day 30 since the epoch is day 2 of the rotation: 30 % 28.
    const int64_t day = today / kCalendarDay % kRotationDays;
    if (!isOnDay(row, day)) return std::nullopt;
    int64_t first = day, last = day;
    while (isOnDay(row, first - 1)) --first;
    while (isOnDay(row, last + 1)) ++last;
    // With days 3, 4 and 5 and today on day 4, the run starts one day before today and ends two
    // days after it, at the midnight that closes day 5. The end is exclusive. Days 27 and 0 are
    // two runs, as neither loop wraps around.
    ActivityRun run{0, today - (day - first) * kCalendarDay, today + (last - day + 1) * kCalendarDay, row};
    run.level = static_cast<int>(row["level"].asInt());
    if (!row.has("days")) run.fields.set("no_end", 1);  // for the players: what always runs begins anew at once
    // dailyConfig copies what is left in `fields` into the client's record. The level lives on in
    // run.level.
    run.fields.erase("days");
    run.fields.erase("level");
    return run;
}

/// What the rotation starts tomorrow: [[id, tid], ...].
Value nextDayActivities(const GameServer& server) {
    Value pairs = Value::list();
    const int64_t tomorrow = server.today() + kCalendarDay;
    for (const auto& [name, row] : server.tables().calendar().fields()) {
        const std::optional<ActivityRun> run = runOfRow(row, tomorrow);
        // An activity that is already on today has an earlier start and is left out, unless its
        // new run begins with a new rotation.
        if (!run || run->start != tomorrow) continue;
        const int id = server.tables().findActivity(name)->ids.front();
        pairs.push(row.has("tid") ? Value::list({id, row["tid"]}) : Value::list({id}));
    }
    return pairs;
}

Value emptyAs(const Value& field) {
    switch (field.type()) {
        case Value::Type::Map:
            return Value::map();
        case Value::Type::List:
            return Value::list();
        case Value::Type::Text:
            return "";
        default:
            return 0;
    }
}

/// With all its fields: many a record keeps those that a block lacks.
Value emptyBlock(const Value& block) {
    // One level deep: {"a": [1, 2], "b": {"c": 3}, "d": 5} becomes {"a": [], "b": {}, "d": 0}.
    Value empty = emptyAs(block);
    for (const auto& [key, field] : block.fields()) empty.set(key, emptyAs(field));
    return empty;
}

bool isOpenAt(const ActivityRun& run, std::optional<int> level) { return !level || *level >= run.level; }

}

std::optional<ActivityRun> Calendar::runInRotation(std::string_view name, std::optional<double> time) const {
    const Value& row = _server.tables().calendar()[name];
    if (!row.isMap() || !_server.isOn("calendar")) return std::nullopt;
    // The integer division cuts the time down to its midnight, which runOfRow needs for its
    // bounds: 100000 becomes 86400.
    std::optional<ActivityRun> run =
        runOfRow(row, static_cast<int64_t>(time.value_or(_server.now())) / kCalendarDay * kCalendarDay);
    if (!run) return std::nullopt;
    run->id = _server.tables().findActivity(name)->ids.front();
    // An ordered entry hides the rotation's run even after it has ended. That is how switchOff can
    // silence an activity of the rotation.
    return std::ranges::count(_ordered, run->id, &ActivityRun::id) ? std::nullopt : run;
}

/// One that is switched on again within a second has a start ahead of it.
bool Calendar::isOrderedOn(const ActivityRun& run, std::optional<double> time) const {
    // The end is exclusive and the start inclusive, but the start counts only when a time is
    // given. Asked for now, a run whose start lies a second ahead is already on.
    return time.value_or(_server.now()) < static_cast<double>(run.end) &&
           (!time || *time >= static_cast<double>(run.start));
}

std::vector<ActivityRun> Calendar::running(std::optional<int> level, std::optional<double> time) const {
    std::vector<ActivityRun> runs;
    for (const auto& [name, row] : _server.tables().calendar().fields())
        if (auto run = runInRotation(name, time); run && isOpenAt(*run, level)) runs.push_back(std::move(*run));
    // Ordered runs are not held against the level: they are on for everybody.
    for (const ActivityRun& run : _ordered)
        if (isOrderedOn(run, time)) runs.push_back(run);
    return runs;
}

std::optional<ActivityRun> Calendar::find(std::string_view name, std::optional<int> level,
                                          std::optional<double> time) const {
    // Looking here first does not put the rotation above an order, since runInRotation gives
    // nothing for an id that has been ordered.
    if (auto run = runInRotation(name, time); run && isOpenAt(*run, level)) return run;
    const Tables::Activity* activity = _ordered.empty() ? nullptr : _server.tables().findActivity(name);
    if (!activity) return std::nullopt;
    for (const ActivityRun& run : _ordered)
        if (isOrderedOn(run, time) && std::ranges::count(activity->ids, run.id)) return run;
    return std::nullopt;
}

int64_t Calendar::largest(std::string_view field, std::optional<int> level, std::optional<double> time) const {
    // Starting at 0 means that a negative value never shows in the result.
    int64_t most = 0;
    for (const auto& [name, row] : _server.tables().calendar().fields()) {
        if (!row.has(field)) continue;
        if (const auto run = runInRotation(name, time); run && isOpenAt(*run, level))
            most = std::max(most, row[field].asInt());
    }
    for (const ActivityRun& run : _ordered)
        if (isOrderedOn(run, time)) most = std::max(most, run.fields[field].asInt());
    return most;
}

bool Calendar::isInRotation(std::string_view name) const {
    return _server.isOn("calendar") && _server.tables().calendar()[name].isMap();
}

void Calendar::switchOn(int id, int64_t seconds, Value fields) {
    const auto now = static_cast<int64_t>(_server.now());
    // There is one entry per id, so a second order replaces the fields too, even when the run goes
    // on.
    ActivityRun run{id, now, now + seconds, std::move(fields)};
    const auto earlier = std::ranges::find(_ordered, id, &ActivityRun::id);
    if (earlier == _ordered.end()) return _ordered.push_back(std::move(run));
    // A run from 100 to 200 that is ordered again at 150 keeps its start of 100; at 250 it starts
    // anew at 250. One that starts, ends and is ordered again all at 150 gets 151, so that the new
    // run can be told from the old by its start.
    run.start = earlier->end > now ? earlier->start : std::max(now, earlier->start + 1);  // the same run, or a new one
    *earlier = std::move(run);
}

// With zero seconds the end is now, so the run is over at once, while its entry stays in
// `_ordered`.
void Calendar::switchOff(int id) { switchOn(id, 0); }

Value Calendar::dailyConfig(Request& request) const {
    Value records = Value::list(), slots = Value::list();
    for (const ActivityRun& run : PlayersCalendar(request).running()) {
        // The last day is the one whose closing midnight is the run's end, or comes after it.
        const bool isFinalDay = run.end <= _server.today() + kCalendarDay && !run.fields.has("no_end");
        Value record = Value::map({{"type", run.id},
                                   {"end_time", run.end},
                                   {"center_order", records.size() + 1},
                                   {"final_day", isFinalDay ? 1 : 0}});
        // The schedule's own fields come after the computed ones and replace those with the same
        // key.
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
    // The features' parts come last, so they find the lists above already in place and can add to
    // them.
    for (const Commands::Part& part : request.server.commands().dailyConfigParts()) part(request, config);
    return config;
}

bool Calendar::noteSent(int64_t player, const Value& daily_config) {
    // The day is part of what is compared, so an unchanged config counts as new once midnight has
    // passed.
    const Value sent = Value::list({_server.today(), daily_config});
    return std::exchange(_news[player].sent.schedule, sent) != sent;
}

void Calendar::tellLostNews(const Request& keepalive) {
    const Value& heard = keepalive.data["heard"];
    if (!keepalive.visitor.player || !heard) return;
    Told& told = _news[keepalive.player().id()];
    // The client names the stamp of the keep-alive it heard last. If that is the last one noted,
    // its reply arrived, and what it told becomes what he has heard.
    const bool hasHeard = heard == told.keepAlive;
    if (hasHeard) told.heard = told.sentByKeepAlive;
    // Otherwise `sent` falls back to `heard`, so later comparisons find the lost news unsent and
    // tell it again. The exchange stands first in the condition so that the doubt is cleared in
    // either case.
    if (std::exchange(told.isInDoubt, false) || !hasHeard) told.sent = told.heard;
}

void Calendar::noteNews(const Request& request) {
    if (request.command != "keepalive" && request.command != "login") return;
    Told& told = _news[request.player().id()];
    told.sent.day = _server.today();
    // A snapshot, because `sent` may change before the next keep-alive says whether this reply was
    // heard.
    told.sentByKeepAlive = told.sent;
    told.keepAlive = request.stamp;
    // A login's news counts as heard straight away, without waiting for a keep-alive to confirm
    // it.
    if (request.command == "login") told.heard = told.sent;
}

void Calendar::suspectNews(int64_t player) {
    const auto [known, isNew] = _news.try_emplace(player);
    // Left at 0, the day would make dayShown answer yesterday for a player who is new to the map.
    if (isNew) known->second.heard.day = _server.today();  // else he would have had to log in
    known->second.isInDoubt = true;
}

int64_t Calendar::dayShown(const Request& request) const {
    constexpr int64_t kFlight = 3000;  // ms: a tap's request may wait until its coins have landed
    const auto found = _news.find(request.player().id());
    if (found == _news.end()) return _server.today();
    const Told& told = found->second;
    // After a keep-alive stamped 10000, a request stamped 12500 is still judged by what was heard
    // before, one stamped 13000 by what was sent. Without a stamp the age is unknown, and `sent`
    // is used unless there is doubt.
    const bool isOlder = request.stamp > 0 && request.stamp < told.keepAlive + kFlight;
    const News& known = isOlder || told.isInDoubt ? told.heard : told.sent;
    // However old the known day is, a request is never placed further back than yesterday.
    return std::max(known.day, _server.today() - kCalendarDay);
}

PlayersCalendar::PlayersCalendar(const Request& request, std::optional<double> time)
    : _calendar(request.server.calendar()),
      _level(request.visitor.player
                 ? request.server.tables().levelAt((*request.visitor.player)["experience"].asNumber())
                 : 0),
      _time(time) {}

void tellBlock(Request& request, Value& reply, const std::string& owner, const std::string& key, Value block,
               const Value& ended) {
    // This record is part of `sent`, so it rolls back with it: an ending that was lost with its
    // reply is due again.
    Value& sent = request.server.calendar().blocksSentTo(request.player().id());
    const std::string name = owner + " " + key;
    if (block) {
        // The ending is prepared while the block is still at hand; later there would be nothing
        // left to take the field names from.
        sent.set(name, ended ? ended : emptyBlock(block));
        reply.set(key, std::move(block));
    } else if (sent.has(name)) {
        // After a login the client knows nothing, and another feature may go on with the key.
        if (request.command != "login" && !reply.has(key)) reply.set(key, sent[name]);
        // Forgotten even when nothing was put into the reply, so an ending is not tried again with
        // the following one.
        sent.erase(name);
    }
}

void addToLobbyFooter(Value& daily_config, int entry) {
    // The default entries have to be there before the search, or an entry equal to one of them
    // would be added twice.
    if (!daily_config.has("lobby_footer")) daily_config.set("lobby_footer", Value::list({1, 2, 3, 4, 5, 6, 9}));
    for (const Value& listed : daily_config["lobby_footer"].items())
        if (listed.asInt() == entry) return;
    daily_config.edit("lobby_footer").push(entry);
}

}
