/*
 * Keeps timed calls in a vector and runs those whose time has come when advance() moves the clock.
 * advance() first collects ids and only then runs them, because a call may add entries and so move
 * the others; run() looks each id up again. cancel() merely marks an entry, and the next advance()
 * removes it.
 */
#include "engine/base/Scheduler.h"

#include "engine/base/Guard.h"

#include <algorithm>

namespace ravo {

Scheduler::~Scheduler() {
    // What the calls hold may, on its way out, add and cancel.
    while (!_entries.empty()) auto gone = std::exchange(_entries, {});
}

Scheduler::Id Scheduler::add(double interval, bool repeats, Function<void()> call, Owner owner) {
    // Put this way round, the test turns NaN into 0 as well as negative intervals.
    if (!(interval > 0)) interval = 0;
    _entries.push_back({++_last, _now + interval, interval, repeats, owner, std::move(call)});
    return _last;
}

Scheduler::Entry* Scheduler::find(Id id) {
    // Ids only grow and erasing keeps the order, so a binary search works.
    const auto at = std::ranges::lower_bound(_entries, id, {}, &Entry::id);
    return at != _entries.end() && at->id == id && !at->cancelled ? &*at : nullptr;
}

void Scheduler::cancel(Id id) {
    Entry* entry = find(id);
    if (!entry) return;
    entry->cancelled = true;
    const auto dropped = std::move(entry->call);  // gone only now that the entry is settled
}

bool Scheduler::pending(Id id) const { return const_cast<Scheduler*>(this)->find(id) != nullptr; }

void Scheduler::advance(double seconds) {
    constexpr double kRounding = 1e-9;  // sixty frames of 1/60 s are one second
    _now += seconds;
    std::erase_if(_entries, [](const Entry& entry) { return entry.cancelled; });
    std::vector<Due> due;
    for (Entry& entry : _entries) {
        const Tracked* owner = entry.owner.get();
        if (owner && owner->isPaused())
            entry.due += seconds;
        else if (entry.due <= _now + kRounding || entry.owner.gone())
            due.push_back({entry.due, entry.id});
    }
    std::ranges::stable_sort(due, {}, &Due::due);
    for (const Due& next : due) run(next.id);
}

void Scheduler::run(Id id) {
    Entry* entry = find(id);
    if (!entry || !entry->call) return;
    if (entry->owner.gone()) return cancel(id);
    if (entry->owner && entry->owner->isPaused()) return;
    const bool repeats = entry->repeats;
    // There is no catching up: with an interval of 0.1, due at 1.0 and now at 1.35, the next time
    // is 1.35 and not 1.1.
    entry->due = std::max(entry->due + entry->interval, _now);
    // Moved out because the call may add entries and reallocate the vector. The entry pointer may
    // be stale afterwards, hence the second find().
    auto call = std::move(entry->call);
    if (!repeats) cancel(id);
    const bool done = guard("scheduled call", [&] { call(); });
    if (!repeats) return;
    if (!done)
        cancel(id);
    else if (Entry* again = find(id))
        again->call = std::move(call);
}

}
