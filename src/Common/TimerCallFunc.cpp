#include "src/Common/TimerCallFunc.h"

#include "src/Common/GameScene.h"

namespace ravo {

TimerCallFunc::Group::Group() : owner(scene()) {}

void TimerCallFunc::addCallFunc(std::string id, double delay, std::function<void()> call, Group group, const Tracked* whose) {
    add(std::move(id), delay, false, std::move(call), std::move(group), whose);
}

void TimerCallFunc::addLoopCallFunc(std::string id, double interval, std::function<void()> call, Group group, const Tracked* whose) {
    add(std::move(id), interval, true, std::move(call), std::move(group), whose);
}

void TimerCallFunc::add(std::string id, double interval, bool repeat, std::function<void()> call, Group group, AnyHandle whose) {
    if (!group.given() || !call || pending(id, group)) return;
    // An owner's group falls silent with it; the default group, a scene, goes on until somebody cancels it.
    if (!whose.wasSet() && group.owner != AnyHandle(scene())) whose = group.owner;
    auto fire = [this, id, group, whose, repeat, call = std::move(call)] {
        if (whose.wasSet() && !whose) return unscheduleFunc(id, group);
        if (repeat) return call();
        // Gone from the table before the call, so that it may add itself again. The call outlives its entry.
        const auto last = call;
        unscheduleFunc(id, group);
        last();
    };
    auto& entry = _groups[std::move(group)][std::move(id)];
    entry = repeat ? app().scheduler().every(interval, std::move(fire)) : app().scheduler().once(interval, std::move(fire));
}

bool TimerCallFunc::pending(const std::string& id, const Group& group) const {
    const auto found = _groups.find(group);
    return found != _groups.end() && found->second.contains(id);
}

void TimerCallFunc::unscheduleFunc(const std::string& id, const Group& group) {
    const auto found = _groups.find(group);
    if (found == _groups.end()) return;
    if (const auto entry = found->second.extract(id)) app().scheduler().cancel(entry.mapped());
    if (found->second.empty()) _groups.erase(found);
}

void TimerCallFunc::unscheduleGroup(const Group& group) {
    const auto entries = _groups.extract(group);
    if (!entries) return;
    for (const auto& [id, entry] : entries.mapped()) app().scheduler().cancel(entry);
}

}
