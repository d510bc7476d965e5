#pragma once
// What the player is shown when he comes into the lobby: won prizes, news, an offer. Features queue it by key while the
// replies of the server come in; the lobby runs the queue, one after the other.

#include "engine/base/Once.h"
#include "engine/base/Scheduler.h"
#include "engine/base/Value.h"

#include <deque>
#include <functional>
#include <map>
#include <set>
#include <string>

namespace ravo {

/// What comes first when several wait. Hints only point at something: the next popup would cover it.
enum class EnterOrder { Gifts, Offers, Hints };

class EnterHandlers : public Tracked {
public:
    /// Shows what it has to show, and hands on when the player is done with it.
    using Handler = std::function<void(const Value& data, Once<> next)>;
    void offer(std::string_view key, Handler handler, EnterOrder order);

    /// A key stands in the queue once, at its first place and with its last data. What has been shown since the last
    /// `run` waits for the next one: keep-alives queue much again that he has only just closed.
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
    struct Offer {
        Handler handler;
        EnterOrder order;
    };
    struct Turn;
    void step();
    void stop();

    std::map<std::string, Offer, std::less<>> _offers;
    std::deque<Entry> _queue, _later;
    std::set<std::string, std::less<>> _shown;  ///< since the last `run`
    Scheduler::Id _timer = 0;
    std::weak_ptr<Turn> _turn;  ///< of the handler that has not handed on yet
    bool _finished = false;
};

}
