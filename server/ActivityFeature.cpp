#include "server/ActivityFeature.h"

#include "server/GameServer.h"
#include "server/Owed.h"

#include <algorithm>
#include <stdexcept>

namespace ravo::server {

namespace {

using Activity = Commands::Activity;

constexpr const char* kKnownRuns = "activity_runs";  // by the record's name: {name, start, end, id, fields}

struct NamedRun {
    std::string_view name;
    ActivityRun run;
};

std::optional<NamedRun> currentRun(const Request& request, const Activity& activity) {
    for (const std::string& skin : activity.skins) {
        if (!request.server.tables().findActivity(skin)) throw std::logic_error("no activity is named " + skin);
        if (std::optional<ActivityRun> run = PlayersCalendar(request).find(skin)) return NamedRun{skin, *run};
    }
    return std::nullopt;
}

/// Older accounts have only the start.
int64_t startOf(const Value& known) { return known.isMap() ? known["start"].asInt() : known.asInt(); }

ActivityRun readRun(const Value& known) {
    ActivityRun run{static_cast<int>(known["id"].asInt()), startOf(known), known["end"].asInt(), known["fields"]};
    return run;
}

std::string_view readSkin(const Value& known, const Activity& activity) {
    const auto skin = std::ranges::find(activity.skins, known["name"].text());
    return skin == activity.skins.end() ? activity.skins.front() : *skin;
}

bool hasAnotherRun(const Request& request, const Activity& activity) {
    const Calendar& calendar = request.server.calendar();
    return std::ranges::any_of(activity.skins, [&](const std::string& skin) { return calendar.isInRotation(skin); });
}

/// While an activity is off, its record has only what outlasts the run.
void emptyRecord(Value& state, const Activity& activity) {
    Value rest = Value::map();
    for (const std::string& field : activity.kept)
        if (state.contains(field)) rest.set(field, state[field]);
    if (activity.showsResults && !state["waiting"].empty()) rest.set("waiting", state["waiting"]);
    state = rest;
}

/// `known` is the run that the record belongs to; none: what it has came while the activity was off.
void endRun(Request& request, const Activity& activity, const Value& known) {
    Value& state = request.record(activity.skins.front());
    ActivityPlay play{request, state, readSkin(known, activity), readRun(known)};
    Owed owed(request, activity.skins.front());
    if (known)
        for (const auto& debt : activity.debts) owed.add(debt(play));
    if (activity.worthOfKept && !hasAnotherRun(request, activity)) {
        owed.add(activity.worthOfKept(play));
        for (const std::string& field : activity.kept) state.erase(field);
    }
    if (!activity.showsResults) owed.takeResults(state);
    emptyRecord(state, activity);
}

/// Returns the run that is on. An earlier one that the player took part in is ended first.
std::optional<NamedRun> follow(Request& request, const Activity& activity) {
    const std::string& record = activity.skins.front();
    const std::optional<NamedRun> current = currentRun(request, activity);
    Value& runs = request.record(kKnownRuns);
    const Value known = runs[record];
    if (known && (!current || startOf(known) != current->run.start)) {
        runs.erase(record);
        endRun(request, activity, known);
    }
    if (current && runs[record]["end"] != current->run.end) {
        const auto& [name, run] = *current;
        runs.set(record,
                 Value::map(
                     {{"name", name}, {"start", run.start}, {"end", run.end}, {"id", run.id}, {"fields", run.fields}}));
    }
    return current;
}

const Activity& activityOf(const Request& request, const std::vector<std::string>& skins) {
    return request.server.commands().activities().at(skins.front());
}

}

ActivityFeature::ActivityFeature(Commands& commands, std::vector<std::string> skins)
    : _commands(commands), _skins(std::move(skins)), _activity(commands.addActivity(_skins)) {}

std::optional<ActivityPlay> ActivityFeature::open(Request& request, const std::vector<std::string>& skins) {
    const std::optional<NamedRun> current = follow(request, activityOf(request, skins));
    if (!current) return std::nullopt;
    return ActivityPlay{request, request.record(skins.front()), current->name, current->run};
}

ActivityPlay ActivityFeature::openAnyTime(Request& request, const std::vector<std::string>& skins) {
    if (std::optional<ActivityPlay> play = open(request, skins)) return *play;
    const std::string& name = activityOf(request, skins).skins.front();
    return ActivityPlay{request, request.record(name), name, {}};
}

void ActivityFeature::endRuns(Request& request) {
    for (const auto& [record, activity] : request.server.commands().activities())
        if (!request.player()[record].empty() && !follow(request, activity)) endRun(request, activity, {});
}

void ActivityFeature::keeps(std::vector<std::string> fields, Debt worth) {
    _activity.kept = std::move(fields);
    _activity.worthOfKept = std::move(worth);
}

void ActivityFeature::add(const std::string& command, std::function<Value(ActivityPlay&)> handler) {
    _commands.addShared(command, [skins = _skins, handler = std::move(handler)](Request& request) {
        std::optional<ActivityPlay> play = open(request, skins);
        return play ? handler(*play) : Value();
    });
}

void ActivityFeature::addAnyTime(const std::string& command, std::function<Value(ActivityPlay&)> handler) {
    _commands.addShared(command, [skins = _skins, handler = std::move(handler)](Request& request) {
        if (std::optional<ActivityPlay> play = open(request, skins)) return handler(*play);
        ActivityPlay play = openAnyTime(request, skins);
        const Activity& activity = activityOf(request, skins);
        Owed owed(request, skins.front());
        if (!activity.showsResults) owed.lendResults(play.state);
        Value reply = handler(play);
        if (!activity.showsResults) owed.takeResults(play.state);
        emptyRecord(play.state, activity);
        return reply;
    });
}

void ActivityFeature::addBlock(const std::string& key, std::initializer_list<std::string_view> replies,
                               const View& view) {
    const Commands::Part part = [skins = _skins, key, view](Request& request, Value& reply) {
        std::optional<ActivityPlay> play = open(request, skins);
        if (Value block = play ? view(*play) : Value()) reply.set(key, std::move(block));
    };
    for (const std::string_view reply : replies) {
        if (reply == "batch_spin")
            _commands.onSpin([part](Request& request, const Spin&, Value& result) { part(request, result); });
        else if (reply == "store_info")
            _commands.shop().infoParts.push_back(part);
        else if (reply == "status_sync")
            _commands.addStatus(part);
        else
            _commands.join(std::string(reply), part);
    }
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
