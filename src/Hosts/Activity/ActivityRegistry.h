#pragma once
// Every activity that the client knows, by name and by id. It is read once and lasts for the whole run.

#include "engine/App.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/Activity/ActivityModule.h"

#include <deque>
#include <span>
#include <string_view>
#include <unordered_map>

namespace ravo {

class ActivityRegistry : public Single<ActivityRegistry> {
public:
    /// Once, when the game starts: these modules in their order, then all others that have a file.
    void load(std::span<const ActivityModule> modules);

    /// Null for an unknown name or id. An entry stays where it is; the centre rewrites season keys in it.
    ActivityConfigEntry* find(std::string_view name);
    ActivityConfigEntry* findById(int id);
    const std::deque<ActivityConfigEntry>& entries() const { return _entries; }  ///< in the order of the modules

    /// Refuses, with a line in the log, an entry whose name or id is taken.
    void add(ActivityConfigEntry entry);
    /// Completes the entry of a module. An unknown name and a field that the entry has already are logged.
    void addRules(std::string_view module, std::string_view name, ActivityRules rules);

private:
    std::deque<ActivityConfigEntry> _entries;
    std::unordered_map<std::string_view, ActivityConfigEntry*> _byName;  // the keys are the entries' own names
    std::unordered_map<int, ActivityConfigEntry*> _byId;
};

}
