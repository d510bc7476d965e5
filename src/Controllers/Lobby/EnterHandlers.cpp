/*
 * Shows the queued entries of the lobby one at a time. `run` starts a timer whose `step` picks the
 * entry that comes first by its order and calls the handler offered for its key. The handler gets
 * a callback that holds the turn, and no other entry starts until that turn has expired. The timer
 * ends when the queue is empty or the lobby is left; in the latter case the queue is kept.
 */
#include "src/Controllers/Lobby/EnterHandlers.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "src/Common/GameScene.h"
#include "src/Common/PlayerAttention.h"
#include "src/Network/Requests.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

/// Lives as long as somebody may still hand on. A handler that forgets to is reported, and the next one comes all the
/// same.
struct EnterHandlers::Turn {};

void EnterHandlers::offer(std::string_view key, Handler handler, EnterOrder order) {
    _offers[std::string(key)] = {std::move(handler), order};
}

void EnterHandlers::add(std::string_view key, Value data) {
    std::deque<Entry>& queue = _shown.contains(key) ? _later : _queue;
    const auto queued = std::ranges::find(queue, key, &Entry::key);
    if (queued != queue.end())
        queued->data = std::move(data);
    else
        queue.push_back({std::string(key), std::move(data)});
}

void EnterHandlers::remove(std::string_view key) {
    for (std::deque<Entry>* queue : {&_queue, &_later})
        std::erase_if(*queue, [&](const Entry& each) { return each.key == key; });
}

// Joining the queues can't double a key: one in `_later` was shown, so it had already left
// `_queue`.
void EnterHandlers::run() {
    _shown.clear();
    std::ranges::move(std::exchange(_later, {}), std::back_inserter(_queue));
    if (!_timer) _timer = app().scheduler().every(this, 0, [this] { step(); });
}

void EnterHandlers::stop() { app().scheduler().cancel(std::exchange(_timer, 0)); }

// The offered handlers stay. Dropping the turn keeps a handler that is still open from holding up
// the next run.
void EnterHandlers::reset() {
    stop();
    _queue.clear();
    _later.clear();
    _shown.clear();
    _turn.reset();
    _finished = false;
}

void EnterHandlers::step() {
    if (!isInLobby()) return stop();
    if (!_turn.expired() || !popups().isFree() || playerAttention().isTapUnderWay()) return;
    if (requests().isWaiting("collect_store")) return;  // the answer shows what else a purchase has won
    // This has to come before the choice below, which uses the offer of each key without checking
    // that there is one.
    std::erase_if(_queue, [this](const Entry& each) {
        if (_offers.contains(each.key)) return false;
        log::debug("lobby entry {}: nobody handles it", each.key);
        return true;
    });
    if (_queue.empty()) {
        _finished = true;
        return stop();
    }
    // Among equals the first is taken, so entries of the same order keep the order of the queue.
    const auto first = std::ranges::min_element(
        _queue, {}, [this](const Entry& each) { return _offers.find(each.key)->second.order; });
    const Entry entry = std::move(*first);
    _queue.erase(first);
    // Marked before the handler runs, so that the same key, added meanwhile, waits for the next
    // `run`.
    _shown.insert(entry.key);
    auto turn = std::make_shared<Turn>();
    // Only a weak reference is kept here. The strong one moves into the callback below, so the
    // turn expires with the callback, whether it was used or dropped.
    _turn = turn;
    const Handler handler = _offers.find(entry.key)->second.handler;  // a copy: it may be offered anew meanwhile
    guard("lobby entry", [&] {
        handler(entry.data, Once<>(
                                this, [turn = std::move(turn)] {}, "lobby entry"));
    });
}

}
