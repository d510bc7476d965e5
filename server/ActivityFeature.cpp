/*
 * Ties the handlers of an activity to the run that is on for the player, and settles a run when it
 * is over. The player's record belongs to the run noted in kKnownRuns; follow compares that with
 * the calendar, and endRun pays what is owed and empties the record down to its lasting fields.
 * What the player does himself goes through openSeen, which still accepts a run whose time has
 * just run out, while blocks, spins and chip spends go through open, to which that run is off.
 * Orders find their run by its start, and an ended one gets its old record back for as long as the
 * order is handled.
 */
#include "server/ActivityFeature.h"

#include "server/GameServer.h"
#include "server/Owed.h"
#include "server/activities/Rules.h"

#include <algorithm>
#include <stdexcept>

namespace ravo::server {

namespace {

using Activity = Commands::Activity;

constexpr const char* kResults = "waiting";          // WaitingResult's field
constexpr const char* kKnownRuns = "activity_runs";  // by the record's name: {name, start, end, id, fields}
constexpr const char* kEndedRuns = "ended_runs";     // by the record's name: {<start>: {run, state}}
constexpr size_t kMostEndedRuns = 6;                 // a player may leave an order open through so many

struct NamedRun {
    std::string_view name;
    ActivityRun run;
};

// The order of the skins is their rank: one that is off, or that admits turns down, leaves the
// place to the next. admits gets the run itself, so a start or end that it changes is what the
// caller sees.
std::optional<NamedRun> findRun(Request& request, const Activity& activity, std::optional<double> time = {}) {
    for (const std::string& skin : activity.skins) {
        if (!request.server.tables().findActivity(skin)) throw std::logic_error("no activity is named " + skin);
        std::optional<ActivityRun> run = PlayersCalendar(request, time).find(skin);
        if (run && (!activity.admits || activity.admits(request, *run))) return NamedRun{skin, *run};
    }
    return std::nullopt;
}

Value storedRun(const NamedRun& named) {
    const auto& [name, run] = named;
    return Value::map({{"name", name}, {"start", run.start}, {"end", run.end}, {"id", run.id}, {"fields", run.fields}});
}

/// Older accounts have only the start.
int64_t startOf(const Value& known) { return known.isMap() ? known["start"].asInt() : known.asInt(); }

ActivityRun readRun(const Request& request, const Value& known) {
    // Without a stored end the run counts as ending now. A missing id becomes 0, so isOn is false
    // for such a run.
    const int64_t end = known["end"].asInt(static_cast<int64_t>(request.server.now()));
    return {static_cast<int>(known["id"].asInt()), startOf(known), end, known["fields"]};
}

std::string_view readSkin(const Value& known, const Activity& activity) {
    const auto skin = std::ranges::find(activity.skins, known["name"].text());
    // The view points into the activity's own list and not into `known`, so it stays valid when
    // the stored run is erased.
    return skin == activity.skins.end() ? activity.skins.front() : *skin;
}

ActivityPlay playIn(Request& request, const Activity& activity, const Value& run) {
    return {request, request.record(activity.skins.front()), readSkin(run, activity), readRun(request, run)};
}

// Decides in endRun whether kept fields wait for a next run or are turned into their worth.
bool hasAnotherRun(const Request& request, const Activity& activity) {
    const Calendar& calendar = request.server.calendar();
    return std::ranges::any_of(activity.skins, [&](const std::string& skin) { return calendar.isInRotation(skin); });
}

/// The record `state` with those fields of `other` that outlast a run.
Value withLastingPart(Value state, const Value& other, const Activity& activity) {
    for (const std::string& field : activity.lasting) {
        // Erased first, so that a field which `other` has used up disappears here as well. With
        // "tokens" lasting, {tokens: 5, step: 3} and {tokens: 2} give {tokens: 2, step: 3}.
        state.erase(field);
        if (other.contains(field)) state.set(field, other[field]);
    }
    return state;
}

Value lastingPart(const Value& state, const Activity& activity) {
    return withLastingPart(Value::map(), state, activity);
}

/// The last runs that are over, each with the record as it has left it: their orders may still come.
Value& endedRuns(Request& request, const std::string& name) {
    Value& runs = request.record(kEndedRuns).edit(name);
    if (runs.has("run")) runs = Value::map().set(startOf(runs["run"]), runs);  // older accounts have one
    return runs;
}

void keepEndedRun(Request& request, const std::string& name, const Value& run, const Value& state) {
    Value& runs = endedRuns(request, name);
    // A run is known by its start, so keeping it again after a late order replaces its entry and
    // does not use up another place.
    runs.set(startOf(run), Value::map({{"run", run}, {"state", state}}));
    if (runs.size() <= kMostEndedRuns) return;
    // The oldest goes by its start, not by when it was put in. After a seventh run the earliest of
    // the seven is dropped, and an order for it will find an empty record.
    int64_t oldest = startOf(run);
    for (const Value& ended : runs.items()) oldest = std::min(oldest, startOf(ended["run"]));
    runs.erase(std::to_string(oldest));
}

Value lastEndedRun(Request& request, const std::string& name) {
    Value last;
    for (const Value& ended : endedRuns(request, name).items())
        if (!last || startOf(last) < startOf(ended["run"])) last = ended["run"];
    return last;
}

/// `known` is the run that the record belongs to. Without one the record has only what came while the activity was
/// off, and that waits for the next run.
void endRun(Request& request, const Activity& activity, const Value& known) {
    ActivityPlay play = playIn(request, activity, known);
    Value& state = play.state;
    Owed owed(request, activity.skins.front(), play.name);
    const bool isLast = !hasAnotherRun(request, activity);
    if (!activity.showsResults) owed.takeResults(state);
    // Without a known run there is something to settle only when no run will follow and the record
    // holds more than its lasting fields. Otherwise those fields simply wait.
    const bool isOver = known || (isLast && state != lastingPart(state, activity));
    if (isOver)
        for (const auto& debt : activity.debts) owed.add(debt(play));
    // Comes after the debts, which may still read the kept fields. Waiting results are left in the
    // record here, since they are not part of that worth: a feature that shows its results still
    // needs them.
    if (isLast && activity.worthOfKept) {
        owed.add(activity.worthOfKept(play));
        for (const std::string& field : activity.lasting)
            if (field != kResults) state.erase(field);
    }
    // Kept after the debts have taken their share, so that a late order, which asks for them
    // again, starts from what was left. It has to come before the record is emptied.
    if (known && activity.hasOrders) keepEndedRun(request, activity.skins.front(), known, state);
    if (isOver) state = lastingPart(state, activity);
}

/// Opens the run that is on. An earlier one that the player took part in is ended first.
std::optional<ActivityPlay> follow(Request& request, const Activity& activity) {
    const std::string& record = activity.skins.front();
    const std::optional<NamedRun> current = findRun(request, activity);
    Value& runs = request.record(kKnownRuns);
    // A copy, because the entry is erased before endRun reads it.
    const Value known = runs[record];
    // The start tells runs apart, the end does not. A run from 1000 to 2000 that is prolonged to
    // 2600 keeps its record and only gets its new end noted below; one that starts at 1100 ends it
    // first.
    if (known && (!current || startOf(known) != current->run.start)) {
        runs.erase(record);
        endRun(request, activity, known);
    }
    if (!current) return std::nullopt;
    if (runs[record]["end"] != current->run.end) runs.set(record, storedRun(*current));
    return ActivityPlay{request, request.record(record), current->name, current->run};
}

const Activity& activityOf(const Request& request, const std::vector<std::string>& skins) {
    return request.server.commands().activities().at(skins.front());
}

// ---- A run whose time has just run out ----
// The player sees it until his next keep-alive, which ends it. His last tap may still be on its way.

/// The run that he sees, when its time has run out; else none. After a day it is over also without a keep-alive.
Value findOverdue(Request& request, const Activity& activity) {
    constexpr double kDay = 86'400;
    const Value known = request.record(kKnownRuns)[activity.skins.front()];
    // At the very second of the end this is 0, and the run already counts as overdue. The stored
    // end is used, so a run that the calendar has dropped early is not overdue yet.
    const double overdue = request.server.now() - known["end"].asNumber();
    return known.has("end") && overdue >= 0 && overdue < kDay ? known : Value();
}

/// Its time has run out, and no other run is on.
bool isUntoldEnd(Request& request, const Activity& activity) {
    // When another run is already on, the old one gets no such grace: follow ends it at the next
    // request that opens the activity.
    return findOverdue(request, activity) && !findRun(request, activity);
}

/// Opens the run that the player sees: for what he does himself. To all else that run is off.
std::optional<ActivityPlay> openSeen(Request& request, const Activity& activity) {
    // The known run stays noted here, so that a later follow can still end it and pay its debts.
    if (isUntoldEnd(request, activity)) return playIn(request, activity, findOverdue(request, activity));
    return follow(request, activity);
}

/// Lends the handler the results that have gone to the inbox. Whatever else it writes into the record is dropped,
/// because no run is on, except the fields that the next run keeps.
Value handleAfterEnd(ActivityPlay play, const std::function<Value(ActivityPlay&)>& handler) {
    // The play has to come from openAnyTime with no run on: its name is then the first skin, under
    // which the activity is registered.
    const Activity& activity = activityOf(play.request, {std::string(play.name)});
    Owed owed(play.request, std::string(play.name));
    const Value before = play.state;
    // Lent before the handler and taken back after it, so results that it has not paid out, or has
    // added, return to the inbox and do not stay in the record.
    if (!activity.showsResults) owed.lendResults(play.state);
    Value reply = handler(play);
    if (!activity.showsResults) owed.takeResults(play.state);
    play.state = withLastingPart(before, play.state, activity);
    return reply;
}

// ---- Orders ----

using OrderPart = std::function<void(ActivityPlay&, bool isOver)>;

/// Takes up the record as that run has left it. What the order adds is owed at once, or kept for the next run.
void playInEndedRun(Request& request, const Activity& activity, const Value& run, const OrderPart& part) {
    const std::string& name = activity.skins.front();
    // None when the run has been dropped from the kept ones, or was not kept; the order then plays
    // in an empty record.
    const Value left = endedRuns(request, name)[startOf(run)]["state"];
    Value& state = request.record(name);
    // The old record takes the player's place for a while, but with today's lasting fields: those
    // kept with the ended run are out of date. Say today is {tokens: 5, step: 1} and the run has
    // left {tokens: 2, step: 9}. The order then finds {tokens: 5, step: 9}.
    const Value before = std::exchange(state, withLastingPart(left ? left : Value::map(), state, activity));
    ActivityPlay play = playIn(request, activity, run);
    part(play, true);
    Owed owed(request, name, play.name);
    if (!activity.showsResults) owed.takeResults(state);
    for (const auto& debt : activity.debts) owed.add(debt(play));
    // Stored before today's record returns, so that a second late order goes on from here. If the
    // order above added 3 tokens and a step, the ended run keeps step 10, and today's record
    // becomes {tokens: 8, step: 1}.
    keepEndedRun(request, name, run, state);
    state = withLastingPart(before, state, activity);
}

/// Plays the part in the run that counts for the order, if one does.
void playOrder(Request& request, const std::vector<std::string>& skins, const Sale& sale, const OrderPart& part) {
    const Value run = sale.runs[skins.front()];
    // No run was on for this sale, so the activity has no part in it.
    if (!run) return;
    const Activity& activity = activityOf(request, skins);
    std::optional<ActivityPlay> play = openSeen(request, activity);
    // Also true for a run whose time has just run out: its record is still in place, so the order
    // is played as if the run were on.
    if (play && play->run.start == startOf(run)) return part(*play, false);
    playInEndedRun(request, activity, run, part);
}

}

int64_t ActivityPlay::endAfter(int64_t seconds) const {
    // At 1000, with 600 seconds wanted and a run until 1300, this gives 1300.
    return std::min(static_cast<int64_t>(request.server.now()) + seconds, run.end);
}

int ActivityPlay::days(int wanted) const {
    constexpr int64_t kDay = 86400;
    // A day that has begun counts in full: two and a half days give 3, even if 7 are wanted. An
    // empty run gives 1. `wanted` must be at least 1, since clamp needs its bounds in order.
    return static_cast<int>(std::clamp<int64_t>((run.end - run.start + kDay - 1) / kDay, 1, wanted));
}

// _skins is declared before _activity and so is filled first; addActivity must get the member, as
// the parameter has been moved from. The handlers below copy the skins and do not hold `this`, so
// they outlive this object.
ActivityFeature::ActivityFeature(Commands& commands, std::vector<std::string> skins)
    : _commands(commands), _skins(std::move(skins)), _activity(commands.addActivity(_skins)) {}

std::optional<ActivityPlay> ActivityFeature::open(Request& request, const std::vector<std::string>& skins) {
    const Activity& activity = activityOf(request, skins);
    // Only looks away from a run that has just run out, and does not end it: the player has not
    // been told yet.
    return isUntoldEnd(request, activity) ? std::nullopt : follow(request, activity);
}

ActivityPlay ActivityFeature::openAnyTime(Request& request, const std::vector<std::string>& skins) {
    const Activity& activity = activityOf(request, skins);
    if (std::optional<ActivityPlay> play = openSeen(request, activity)) return *play;
    const std::string& name = activity.skins.front();
    return ActivityPlay{request, request.record(name), name, {}};
}

void ActivityFeature::endRuns(Request& request) {
    for (const auto& [record, activity] : request.server.commands().activities()) {
        // Players without a record or a known run are skipped. For the others follow is called
        // directly, without the grace that open gives, so this is where an overdue run ends. If
        // nothing is on, endRun without a run then deals with what came in between.
        const bool hasTakenPart = !request.player()[record].empty() || request.player()[kKnownRuns].has(record);
        if (hasTakenPart && !follow(request, activity)) endRun(request, activity, {});
    }
}

Value ActivityFeature::runsAt(Request& request, double time) {
    Value runs = Value::map();
    // Only activities with orders are noted, since playOrder is what reads the result. `time` may
    // lie in the past, so an order can get the runs of the moment it was paid.
    for (const auto& [record, activity] : request.server.commands().activities())
        if (const auto run = activity.hasOrders ? findRun(request, activity, time) : std::nullopt)
            runs.set(record, storedRun(*run));
    return runs;
}

void ActivityFeature::keeps(const std::vector<std::string>& fields, Debt worth) {
    // Fields add up over several calls, but the worth is that of the last call, even when it is
    // none.
    _activity.lasting.insert(_activity.lasting.end(), fields.begin(), fields.end());
    _activity.worthOfKept = std::move(worth);
}

void ActivityFeature::owes(std::function<Track(ActivityPlay&)> track) {
    owes([track = std::move(track)](ActivityPlay& play) { return track(play).takeAll(); });
}

void ActivityFeature::showsResults() {
    _activity.showsResults = true;
    // As a lasting field the results survive the emptying of the record, and the flag keeps them
    // from being moved to the inbox.
    _activity.lasting.emplace_back(kResults);
}

void ActivityFeature::add(const std::string& command, std::function<Value(ActivityPlay&)> handler) {
    _commands.addShared(command, [skins = _skins, handler = std::move(handler)](Request& request) {
        std::optional<ActivityPlay> play = openSeen(request, activityOf(request, skins));
        return play ? handler(*play) : Value();
    });
}

void ActivityFeature::addAnyTime(const std::string& command, std::function<Value(ActivityPlay&)> handler) {
    _commands.addShared(command, [skins = _skins, handler = std::move(handler)](Request& request) {
        if (std::optional<ActivityPlay> play = openSeen(request, activityOf(request, skins))) return handler(*play);
        // openAnyTime finds no run either, and so gives the play with an empty run and the first
        // skin's name that handleAfterEnd needs.
        return handleAfterEnd(openAnyTime(request, skins), handler);
    });
}

void ActivityFeature::addBlock(const std::string& key, std::initializer_list<std::string_view> replies,
                               const View& view, const Value& ended) {
    const auto isIn = [&](std::string_view reply) { return std::ranges::find(replies, reply) != replies.end(); };
    const Commands::Part part = [skins = _skins, key, view](Request& request, Value& reply) {
        std::optional<ActivityPlay> play = open(request, skins);
        if (Value block = play ? view(*play) : Value()) reply.set(key, std::move(block));
    };
    const Commands::Part tell = [skins = _skins, key, view, ended](Request& request, Value& reply) {
        // Silent between the end and the moment it is settled. Without this, open would return
        // none and the block would be sent as ended too early.
        if (isUntoldEnd(request, activityOf(request, skins))) return;
        std::optional<ActivityPlay> play = open(request, skins);
        Value block = play ? view(*play) : Value();
        // A view that returns none while the run is on sends nothing; only a run that is off leads
        // to `ended`.
        if (block || !play) tellBlock(request, reply, skins.front(), key, std::move(block), ended);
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
    // A block that only the login has would miss a run that begins or ends while the player is
    // connected. The other two replies already take care of that themselves.
    if (!isIn("login") || isIn("keepalive") || isIn("status_sync")) return;
    _commands.join("keepalive", [skins = _skins, key, tell](Request& request, Value& reply) {
        const bool isKnown =
            request.server.calendar().blocksSentTo(request.player().id()).has(skins.front() + " " + key);
        // Tells only when the two differ: on but not sent yet means that the run has begun, sent
        // but off that it has ended. An overdue run differs as well, but tell holds that back.
        if (open(request, skins).has_value() != isKnown) tell(request, reply);
    });
}

void ActivityFeature::join(const std::string& command, std::function<void(ActivityPlay&, Value&)> part) {
    _commands.join(command, [skins = _skins, part = std::move(part)](Request& request, Value& reply) {
        if (auto play = open(request, skins)) part(*play, reply);
    });
}

void ActivityFeature::onSpin(std::function<void(ActivityPlay&, const Spin&, Value&)> listener) {
    _commands.onSpin(
        [skins = _skins, listener = std::move(listener)](Request& request, const Spin& spin, Value& result) {
            if (auto play = open(request, skins)) listener(*play, spin, result);
        });
}

void ActivityFeature::onPaidSpin(std::function<void(ActivityPlay&, const Spin&, Value&)> listener) {
    onSpin([listener = std::move(listener)](ActivityPlay& play, const Spin& spin, Value& result) {
        if (!spin.isFree) listener(play, spin, result);
    });
}

void ActivityFeature::onBigWin(std::function<void(ActivityPlay&, const BigWin&, Value&)> listener) {
    _commands.onBigWin(
        [skins = _skins, listener = std::move(listener)](Request& request, const BigWin& win, Value& reply) {
            if (auto play = open(request, skins)) listener(*play, win, reply);
        });
}

void ActivityFeature::onPurchase(std::function<void(ActivityPlay&, Sale&, Value&)> listener) {
    // Makes runsAt note the runs of this activity for a sale, and endRun keep its record for late
    // orders.
    _activity.hasOrders = true;
    _commands.shop().listeners.push_back(
        [skins = _skins, listener = std::move(listener)](Request& request, Sale& sale, Value& reply) {
            playOrder(request, skins, sale, [&](ActivityPlay& play, bool isOver) {
                // The client has put the activity away. It only hears of results that no inbox offers.
                Value untold = Value::map();
                // What the listener writes into `untold` is dropped with it.
                const bool isTold = !isOver || activityOf(request, skins).showsResults;
                listener(play, sale, isTold ? reply : untold);
            });
        });
}

void ActivityFeature::sell(int offer, std::function<void(ActivityPlay&, Sale&)> seller) {
    _activity.hasOrders = true;
    _commands.shop().addOffer(offer, [skins = _skins, seller = std::move(seller)](Request& request, Sale& sale) {
        const std::string& record = skins.front();
        const Activity& activity = activityOf(request, skins);
        // Called for its effect: if a new run has replaced the old one, the old one is ended here
        // and so can be found as the last ended run below.
        openSeen(request, activity);  // it may have ended a moment ago
        const Value seen = findOverdue(request, activity), last = seen ? seen : lastEndedRun(request, record);
        // A run that the sale already names goes first. Otherwise the overdue run is taken, or
        // else the ended one with the latest start; playOrder reads it from the sale.
        if (last && !sale.runs.has(record)) sale.runs.set(record, last);
        if (seller) playOrder(request, skins, sale, [&](ActivityPlay& play, bool) { seller(play, sale); });
    });
}

void ActivityFeature::addChipSpend(const std::string& type, std::function<Value(ActivityPlay&)> handler) {
    _commands.shop().chipSpends[type] = [skins = _skins, handler = std::move(handler)](Request& request) {
        // Refused from the second the run's time is out: this uses open, and so has no grace for a
        // last tap.
        std::optional<ActivityPlay> play = open(request, skins);
        return play ? handler(*play) : request.refuse("the activity is off");
    };
}

}
