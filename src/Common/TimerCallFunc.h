#pragma once
// Every delayed or repeated call of the client. An owner cancels its calls as a group. A timer is named by its group
// and its id: while one of that name waits, a second add changes nothing.
//
//   timers().addCallFunc("refresh", 2, [this] { refresh(); }, this);

#include "engine/App.h"

#include <functional>
#include <map>
#include <string>
#include <tuple>

namespace ravo {

class TimerCallFunc : public Single<TimerCallFunc> {
public:
    /// A text tag or an owner object; none given: the current scene. A scene change cancels nothing by itself.
    struct Group {
        Group();
        Group(const char* tag) : tag(tag) {}
        Group(std::string tag) : tag(std::move(tag)) {}
        Group(const Tracked* owner) : owner(owner), endsWithOwner(true) {}
        bool given() const { return owner.wasSet() || !tag.empty(); }
        bool operator<(const Group& o) const { return std::tie(tag, owner) < std::tie(o.tag, o.owner); }
        std::string tag;
        AnyHandle owner;
        bool endsWithOwner = false;  ///< not for a scene that nobody named
    };

    /// The call never comes once `whose` is gone; an owner given as the group counts as that too.
    void addCallFunc(std::string id, double delay, std::function<void()> call, Group group = {},
                     const Tracked* whose = nullptr);
    /// The first call comes one interval from now.
    void addLoopCallFunc(std::string id, double interval, std::function<void()> call, Group group = {},
                         const Tracked* whose = nullptr);
    void unscheduleFunc(const std::string& id, const Group& group = {});
    void unscheduleGroup(const Group& group = {});
    void clearGroup(const Group& group) { unscheduleGroup(group); }
    bool pending(const std::string& id, const Group& group = {}) const;

private:
    void add(std::string id, double interval, bool repeat, std::function<void()> call, Group group, AnyHandle whose);
    std::map<Group, std::map<std::string, Scheduler::Id>> _groups;
};

inline TimerCallFunc& timers() { return TimerCallFunc::getInstance(); }

}
