#pragma once
// A queue with two ends. What walks over it may add to it.

#include <list>
#include <optional>
#include <type_traits>
#include <utility>

namespace ravo {

template <class T>
class RavoQueue {
public:
    void clear() { _entries.clear(); }
    size_t getSize() const { return _entries.size(); }
    bool isEmpty() const { return _entries.empty(); }

    void push(T data) { _entries.push_front(std::move(data)); }    ///< at the front
    void enQueue(T data) { _entries.push_back(std::move(data)); }  ///< at the back
    std::optional<T> deQueue() {                                   ///< from the front; none when it is empty
        if (_entries.empty()) return {};
        std::optional<T> front(std::move(_entries.front()));
        _entries.pop_front();
        return front;
    }

    /// The first answer, from the front. `func` answers an optional or a pointer; nothing: ask the next one.
    template <class F>
    std::invoke_result_t<F&, const T&> iterateCheck(F func) const {
        for (const T& each : _entries)
            if (auto answer = func(each)) return answer;
        return {};
    }
    /// Takes out every entry for which `func` answers true.
    template <class F>
    void iterateDelete(F func) {
        _entries.remove_if(std::move(func));
    }

private:
    std::list<T> _entries;
};

}
