#include "src/Controllers/Lobby/EnterHandlers.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "src/Common/GameScene.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

/// Lives as long as somebody may still hand on. A handler that forgets to is reported, and the next one comes all the
/// same.
struct EnterHandlers::Turn {};

void EnterHandlers::offer(std::string_view key, Handler handler) { _handlers[std::string(key)] = std::move(handler); }

void EnterHandlers::add(std::string_view key, Value data) {
    const auto queued = std::ranges::find(_queue, key, &Entry::key);
    if (queued != _queue.end())
        queued->data = std::move(data);
    else
        _queue.push_back({std::string(key), std::move(data)});
}

void EnterHandlers::remove(std::string_view key) {
    std::erase_if(_queue, [&](const Entry& each) { return each.key == key; });
}

void EnterHandlers::run() {
    if (!_timer) _timer = app().scheduler().every(this, 0, [this] { step(); });
}

void EnterHandlers::stop() { app().scheduler().cancel(std::exchange(_timer, 0)); }

void EnterHandlers::reset() {
    stop();
    _queue.clear();
    _turn.reset();
    _finished = false;
}

void EnterHandlers::step() {
    if (!isInLobby()) return stop();
    if (!_turn.expired() || !popups().isFree()) return;
    while (!_queue.empty() && !_handlers.contains(_queue.front().key)) {
        log::debug("lobby entry {}: nobody handles it", _queue.front().key);
        _queue.pop_front();
    }
    if (_queue.empty()) {
        _finished = true;
        return stop();
    }
    const Entry next = std::move(_queue.front());
    _queue.pop_front();
    auto turn = std::make_shared<Turn>();
    _turn = turn;
    const Handler handler = _handlers.find(next.key)->second;  // a copy: it may be offered anew meanwhile
    guard("lobby entry", [&] {
        handler(next.data, Once<>(
                               this, [turn = std::move(turn)] {}, "lobby entry"));
    });
}

}
