#pragma once
// The client's event bus. Controllers push an event when their data change; dialogs, lobby widgets and icons observe it
// and refresh. Every observer is called at once, inside the push; those with a tag come before those of nodes. Within
// either kind nobody may rely on an order. An observer may push, register and remove as it likes.

#include "engine/App.h"
#include "engine/base/Function.h"
#include "engine/base/Handle.h"
#include "engine/base/Value.h"
#include "src/Event/EventNames.h"

#include <string>
#include <unordered_map>

namespace ravo {

/// What an observer does: [this](const Value& data) { ... }, or [this] { refresh(); } where the event carries nothing.
class EventCall : public Function<void(const Value& data)> {
public:
    using Function::Function;
    template <CallableAs<void> F>
    EventCall(F call) : Function([call = std::move(call)](const Value&) mutable { call(); }) {}
};

class EventCenter : public Single<EventCenter> {
public:
    EventCenter();
    ~EventCenter();

    /// One observer for each event and tag: a later one takes the place of an earlier one. It stays until it is
    /// removed; with a handler, it also falls silent when that is gone.
    void registerEvent(std::string_view eventName, std::string_view observerTag, EventCall fun, Owner handler = {});
    /// One observer for each event and node. It goes with the node.
    void registerObjectEvent(std::string_view eventName, EventCall fun, Owner handler);

    void pushEvent(std::string_view eventName, Value data = {});

    void removeEvent(std::string_view eventName, std::string_view observerTag);
    void removeTag(std::string_view observerTag);  ///< from every event
    void removeObjectEvent(std::string_view eventName, Owner handler);
    void removeObject(Owner handler);                   ///< from every event
    void cleanObjectEvent(std::string_view eventName);  ///< drops the observers of nodes that are gone

private:
    struct Event;
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    Event* find(std::string_view eventName);
    Event& make(std::string_view eventName);
    std::unordered_map<std::string, Event, Hash, std::equal_to<>> _events;
};

}
