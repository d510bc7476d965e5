#pragma once
// What the player is shown when he comes into the lobby: won prizes, news, an offer. Features queue it by key while the
// replies of the server come in; the lobby runs the queue, one after the other.

#include "engine/base/Once.h"
#include "engine/base/Scheduler.h"
#include "engine/base/Value.h"

#include <deque>
#include <functional>
#include <map>
#include <string>

namespace ravo {

class EnterHandlers : public Tracked {
public:
    /// Shows what it has to show, and hands on when the player is done with it.
    using Handler = std::function<void(const Value& data, Once<> next)>;
    void offer(std::string_view key, Handler handler);

    /// A key stands in the queue once, at its first place and with its last data.
    void add(std::string_view key, Value data);
    void remove(std::string_view key);
    void run();                                  ///< until it is empty, or the player leaves the lobby
    bool finished() const { return _finished; }  ///< what was queued since the last `reset` has run
    void reset();

private:
    struct Entry {
        std::string key;
        Value data;
    };
    struct Turn;
    void step();
    void stop();

    std::map<std::string, Handler, std::less<>> _handlers;
    std::deque<Entry> _queue;
    Scheduler::Id _timer = 0;
    std::weak_ptr<Turn> _turn;  ///< of the handler that has not handed on yet
    bool _finished = false;
};

}
