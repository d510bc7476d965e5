/*
 * Builds the list of activities from two halves: rows of constants and tables of rules. `load`
 * adds the rows of a module first and then lays its rules over them, because addRules can only
 * complete an entry that exists. Entries live in a deque, and both indexes point into it, so
 * lookups by name and by id give the same object.
 */
#include "src/Hosts/Activity/ActivityRegistry.h"

#include "engine/base/Log.h"
#include "src/Hosts/Activity/ActivityRows.h"

#include <algorithm>

namespace ravo {

void ActivityRegistry::load(std::span<const ActivityModule> modules) {
    const auto addRows = [this](std::string_view module) {
        for (ActivityConfigEntry& entry : readActivityRows(module)) add(std::move(entry));
    };
    // Starts with all module files; those that `modules` names are struck out, and the remainder
    // is loaded last, in the set's alphabetical order.
    std::set<std::string> withoutRules = activityModuleFiles();
    for (const ActivityModule& module : modules) {
        withoutRules.erase(std::string(module.name));
        addRows(module.name);
        for (const auto table : module.rules)
            for (auto& [name, rules] : table()) addRules(module.name, name, std::move(rules));
    }
    std::ranges::for_each(withoutRules, addRows);
}

ActivityConfigEntry* ActivityRegistry::find(std::string_view name) {
    const auto found = _byName.find(name);
    return found == _byName.end() ? nullptr : found->second;
}

ActivityConfigEntry* ActivityRegistry::findById(int id) {
    const auto found = _byId.find(id);
    return found == _byId.end() ? nullptr : found->second;
}

void ActivityRegistry::add(ActivityConfigEntry entry) {
    if (find(entry.name)) return log::warning("activity {}: the name is taken", entry.name);
    // All ids are checked before anything is stored, so a refused entry leaves no trace in either
    // index.
    for (const int id : entry.activity_type)
        if (const auto* owner = findById(id))
            return log::warning("activity {}: the id {} belongs to {}", entry.name, id, owner->name);

    // A deque doesn't move its elements when it grows at the end. The pointers rely on this, as do
    // the keys of _byName, which view the stored name; that name must therefore never change.
    ActivityConfigEntry& added = _entries.emplace_back(std::move(entry));
    _byName[added.name] = &added;
    for (const int id : added.activity_type) _byId[id] = &added;
}

void ActivityRegistry::addRules(std::string_view module, std::string_view name, ActivityRules rules) {
    ActivityConfigEntry* entry = find(name);
    if (!entry || entry->module != module) return log::warning("activity {}: no row in module {}", name, module);

    const auto twice = [name](std::string_view field) { log::warning("activity {}: {} is given twice", name, field); };
    // The row's button text is a second source for what getStrFunc answers, but lies in another
    // field, so `take` can't notice the clash.
    if (rules.getStrFunc && entry->buttonSpriteConfig && !entry->buttonSpriteConfig->str.empty()) twice("getStrFunc");
    // Moves one rule over if the table gives it. On a clash with the row the table's rule wins,
    // after a line in the log. A new function in ActivityRules needs its own call below, or it
    // never reaches the entry.
    const auto take = [&](auto member, std::string_view field) {
        if (!(rules.*member)) return;
        if (entry->*member) twice(field);
        entry->*member = std::move(rules.*member);
    };
    take(&ActivityRules::enable_func, "enable_func");
    take(&ActivityRules::end_time, "end_time");
    // Can only be switched on here: a false in the table may just mean that it wasn't mentioned,
    // and the row's `open_for` may have set it.
    if (rules.hasNoEnd) entry->hasNoEnd = true;
    take(&ActivityRules::show_lock, "show_lock");
    take(&ActivityRules::no_show_lobby, "no_show_lobby");
    take(&ActivityRules::popup_dialog, "popup_dialog");
    take(&ActivityRules::relative_resource_key, "relative_resource_key");
    take(&ActivityRules::bgFunc, "bgFunc");
    take(&ActivityRules::spineConfigFunc, "spineConfigFunc");
    take(&ActivityRules::spineSpecialFunc, "spineSpecialFunc");
    take(&ActivityRules::showSpriteFunc, "showSpriteFunc");
    take(&ActivityRules::showLabel, "showLabel");
    take(&ActivityRules::showProgress, "showProgress");
    take(&ActivityRules::new_node, "new_node");
    take(&ActivityRules::getStrFunc, "getStrFunc");
    take(&ActivityRules::buttonTypeFunc, "buttonTypeFunc");
    take(&ActivityRules::buttonShowFunc, "buttonShowFunc");
    take(&ActivityRules::buttonEnableFunc, "buttonEnableFunc");
    take(&ActivityRules::touchFunc, "touchFunc");
    take(&ActivityRules::refreshFunc, "refreshFunc");
    take(&ActivityRules::customized_func, "customized_func");
    take(&ActivityRules::ratio_handler, "ratio_handler");
}

}
