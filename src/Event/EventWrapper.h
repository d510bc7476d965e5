#pragma once

#include "src/Event/EventCenter.h"

namespace ravo {

/// Listeners of an object's own, one for each event name. They hear what any wrapper dispatches, and nothing that goes
/// through EventCenter. They go with the object.
class EventWrapper : public Tracked {
public:
    void dispatchEvent(std::string_view eventName, Value data = {}) {
        dispatcher().pushEvent(eventName, std::move(data));
    }
    void addEventListener(std::string_view eventName, EventCall func) {
        dispatcher().registerObjectEvent(eventName, std::move(func), this);
    }
    void removeEventListenerbyName(std::string_view eventName) { dispatcher().removeObjectEvent(eventName, this); }
    void removeAllEventListeners() { dispatcher().removeObject(this); }

private:
    struct Dispatcher : EventCenter {};
    static EventCenter& dispatcher() { return app().single<Dispatcher>(); }
};

}
