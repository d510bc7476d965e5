#pragma once
// Whoever changes something pushes an event; whoever shows it observes the name. Observers run inside the push.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "src/Event/EventNames.h"

#include <functional>
#include <map>
#include <string>

namespace ravo {

class EventCenter : public Single<EventCenter> {
public:
    using Call = std::function<void(const Value& data)>;
    /// One observer a name and tag: a later one replaces it.
    void registerEvent(const std::string& eventName, const std::string& observerTag, Call call);
    void pushEvent(const std::string& eventName, const Value& data = {});
    void removeEvent(const std::string& eventName, const std::string& observerTag);
    void removeTag(const std::string& observerTag);  ///< from every name

private:
    std::map<std::string, std::map<std::string, Call>> _tags;
};

}
