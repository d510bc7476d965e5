#include "src/Event/EventCenter.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace ravo {

namespace {

/// The observers of one event that have the same kind of key. While a push runs none moves or is destroyed, since it
/// may be the one that is running: those that were removed or replaced wait in _retired for the end.
template <class Key>
class Observers {
public:
    void set(Key key, EventCall call, Owner handler) {
        auto observer = std::make_unique<Observer>(std::move(call), std::move(handler));
        if (Place* place = find(key)) return retire(std::exchange(place->observer, std::move(observer)));
        // Before it grows: an event that is never pushed would keep the observers of all the nodes that ever were.
        if (_places.size() == _places.capacity()) clean();
        _places.push_back({std::move(key), std::move(observer)});
    }

    template <class Same>
    void remove(const Same& key) {
        Place* place = find(key);
        if (!place) return;
        retire(std::move(place->observer));
        clean();
    }

    void push(const Value& data) {
        const struct Running {
            explicit Running(Observers& observers) : all(observers) { ++all._running; }
            ~Running() {
                if (!--all._running && all._untidy) all.clean();
            }
            Observers& all;
        } running(*this);
        const size_t count = _places.size();  // whoever comes meanwhile hears the next push
        for (size_t i = 0; i < count; ++i) {
            const Observer* observer = _places[i].observer.get();
            if (observer && !observer->handler.gone())
                observer->call(data);
            else
                _untidy = true;
        }
    }

    void clean() {
        if (_running) return;
        _untidy = false;
        // Destroyed last, when all is in order again: what they hold may come back here.
        const auto retired = std::exchange(_retired, {});
        auto all = std::exchange(_places, {});
        for (Place& place : all)
            if (place.observer && !place.observer->handler.gone()) _places.push_back(std::move(place));
    }

private:
    struct Observer {
        EventCall call;
        Owner handler;
    };
    struct Place {
        Key key;
        std::unique_ptr<Observer> observer;  // empty: removed while a push runs
    };

    template <class Same>
    Place* find(const Same& key) {
        const auto at = std::ranges::find(_places, key, &Place::key);
        return at == _places.end() ? nullptr : &*at;
    }
    void retire(std::unique_ptr<Observer> observer) {
        if (!_running) return;
        _retired.push_back(std::move(observer));
        _untidy = true;
    }

    std::vector<Place> _places;
    std::vector<std::unique_ptr<Observer>> _retired;
    int _running = 0;      // pushes, one inside the other
    bool _untidy = false;  // something is to be cleaned away when the last of them ends
};

}

struct EventCenter::Event {
    Observers<std::string> tags;
    Observers<Owner> nodes;
};

EventCenter::EventCenter() = default;
EventCenter::~EventCenter() = default;

EventCenter::Event* EventCenter::find(std::string_view eventName) {
    const auto at = _events.find(eventName);
    return at == _events.end() ? nullptr : &at->second;
}

EventCenter::Event& EventCenter::make(std::string_view eventName) {
    Event* event = find(eventName);
    return event ? *event : _events[std::string(eventName)];
}

void EventCenter::registerEvent(std::string_view eventName, std::string_view observerTag, EventCall fun,
                                Owner handler) {
    if (eventName.empty() || observerTag.empty() || !fun) return;
    make(eventName).tags.set(std::string(observerTag), std::move(fun), handler);
}

void EventCenter::registerObjectEvent(std::string_view eventName, EventCall fun, Owner handler) {
    if (eventName.empty() || !handler || !fun) return;
    make(eventName).nodes.set(handler, std::move(fun), handler);
}

void EventCenter::pushEvent(std::string_view eventName, Value data) {
    Event* event = find(eventName);
    if (!event) return;
    event->tags.push(data);
    event->nodes.push(data);
}

void EventCenter::removeEvent(std::string_view eventName, std::string_view observerTag) {
    if (Event* event = find(eventName)) event->tags.remove(observerTag);
}

void EventCenter::removeTag(std::string_view observerTag) {
    for (auto& [name, event] : _events) event.tags.remove(observerTag);
}

void EventCenter::removeObjectEvent(std::string_view eventName, Owner handler) {
    if (Event* event = find(eventName)) event->nodes.remove(handler);
}

void EventCenter::removeObject(Owner handler) {
    for (auto& [name, event] : _events) event.nodes.remove(handler);
}

void EventCenter::cleanObjectEvent(std::string_view eventName) {
    if (Event* event = find(eventName)) event->nodes.clean();
}

}
