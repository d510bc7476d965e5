#include "src/Event/EventCenter.h"

#include <vector>

namespace ravo {

void EventCenter::registerEvent(const std::string& eventName, const std::string& observerTag, Call call) {
    if (!eventName.empty() && !observerTag.empty() && call) _tags[eventName][observerTag] = std::move(call);
}

void EventCenter::pushEvent(const std::string& eventName, const Value& data) {
    const auto observers = _tags.find(eventName);
    if (observers == _tags.end()) return;
    std::vector<std::string> tags;
    for (const auto& [tag, call] : observers->second) tags.push_back(tag);
    // An observer may remove or replace others: each is looked up again when its turn comes.
    for (const std::string& tag : tags) {
        const auto observer = observers->second.find(tag);
        if (observer == observers->second.end()) continue;
        const Call call = observer->second;
        call(data);
    }
}

void EventCenter::removeEvent(const std::string& eventName, const std::string& observerTag) {
    const auto observers = _tags.find(eventName);
    if (observers != _tags.end()) observers->second.erase(observerTag);
}

void EventCenter::removeTag(const std::string& observerTag) {
    for (auto& [name, observers] : _tags) observers.erase(observerTag);
}

}
