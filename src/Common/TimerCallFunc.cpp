#include "src/Common/TimerCallFunc.h"

#include "src/Common/GameScene.h"

namespace ravo {

TimerCallFunc::Group::Group() : owner(scene()) {}

void TimerCallFunc::addCallFunc(std::string id, double delay, std::function<void()> call, Group group,
                                const Tracked* whose) {
    add(std::move(id), delay, false, std::move(call), std::move(group), whose);
}

void TimerCallFunc::addLoopCallFunc(std::string id, double interval, std::function<void()> call, Group group,
                                    const Tracked* whose) {
    add(std::move(id), interval, true, std::move(call), std::move(group), whose);
}

void TimerCallFunc::add(std::string id, double interval, bool repeat, std::function<void()> call, Group group,
                        AnyHandle whose) {
    if (!group.given() || !call || pending(id, group)) return;
    if (!whose.wasSet() && group.endsWithOwner) whose = group.owner;
    auto fire = [this, id, group, whose, repeat, call = std::move(call)] {
        if (whose.wasSet() && !whose) return unscheduleFunc(id, group);
        if (repeat) return call();
        // Gone from the table before the call, so that it may add itself again. The call outlives its entry.
        const auto last = call;
        unscheduleFunc(id, group);
        last();
    };
    auto& entry = _groups[std::move(group)][std::move(id)];
    entry =
        repeat ? app().scheduler().every(interval, std::move(fire)) : app().scheduler().once(interval, std::move(fire));
}

bool TimerCallFunc::pending(const std::string& id, const Group& group) const {
    const auto found = _groups.find(group);
    if (found == _groups.end()) return false;
    const auto entry = found->second.find(id);
    // A repeating call that failed was given up by the scheduler: its name is free again.
    return entry != found->second.end() && app().scheduler().pending(entry->second);
}

void TimerCallFunc::unscheduleFunc(const std::string& id, const Group& group) {
    const auto found = _groups.find(group);
    if (found == _groups.end()) return;
    const auto entry = found->second.extract(id);
    if (found->second.empty()) _groups.erase(found);
    if (entry) app().scheduler().cancel(entry.mapped());  // last: what the call held may come back here as it ends
}

void TimerCallFunc::unscheduleGroup(const Group& group) {
    const auto entries = _groups.extract(group);
    if (!entries) return;
    for (const auto& [id, entry] : entries.mapped()) app().scheduler().cancel(entry);
}

}
