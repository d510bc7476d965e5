/*
 * Hands out turns to the slot's bubbles. showNextThemeTip() passes the front request to
 * giveTurn(), which scrolls to the entry if asked, and pop() then calls its `pop_func` with a
 * callback that ends the turn and starts the next. Frozen bubbles skip the line and hold it up
 * through isIdle(). Callbacks carry the number of their turn, and a watch in each frame releases
 * what is held by a node that has gone.
 */
#include "src/Hosts/ActivityTheme/ThemeTipQueue.h"

#include "src/Hosts/ActivityTheme/ActivityThemeController.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr double kPopAfterScroll = 0.1;  // seconds

/// Returns false when the bubble has no live node to show at.
bool attachToEntry(ThemeTip& tip) {
    // A node that was set but has died is not replaced by the entry, so its bubble is skipped.
    if (!tip.node.wasSet()) tip.node = sidebar().getThemeCNodeByName(tip.key);
    return tip.node.alive();
}

}

void ThemeTipQueue::showThemeTipList(ThemeTip tip, TipQueueing queueing) {
    if (queueing == TipQueueing::queue_fronze)
        freeze(std::move(tip));
    else if (queueing == TipQueueing::append)
        insertThemeTipList(std::move(tip));
    else
        insertThemeTipListToFirst(std::move(tip));

    if (queueing == TipQueueing::force_queue_jump && _playing && _playing->retract_func) {
        // A copy, because `retract_func` may call `done` at once, which clears _playing. The
        // endTurn() below then finds the turn number outdated and does nothing. The new tip is
        // already at the front and comes next.
        const ThemeTip retracted = *_playing;
        const int turn = _turn;
        if (!retracted.node.gone()) retracted.retract_func();
        return endTurn(turn);
    }
    showNextThemeTip();
}

void ThemeTipQueue::freeze(ThemeTip tip) {
    if (tip.key.empty() || !tip.pop_func || !attachToEntry(tip)) return;
    // The key is entered before the bubble starts, so that a `done` called at once finds it to
    // erase.
    _frozen[tip.key] = tip.node;
    watchNodes();
    const auto thaw = [this, key = tip.key] {
        _frozen.erase(key);
        showNextThemeTip();
    };
    tip.pop_func({tip.node, thaw, "freezing bubble"});
}

void ThemeTipQueue::showNextThemeTip(std::string_view lastShowKey) {
    if (!lastShowKey.empty()) {
        _frozen.erase(std::string(lastShowKey));
        if (_playing && _playing->key == lastShowKey) _playing.reset();
    }
    if (sidebar().hasEntered() && isIdle() && !_waiting.empty()) giveTurn();
}

bool ThemeTipQueue::isWaiting(std::string_view key) const {
    return std::ranges::find(_waiting, key, &ThemeTip::key) != _waiting.end();
}

void ThemeTipQueue::removeThemeTips(std::string_view key) {
    std::erase_if(_waiting, [&](const ThemeTip& tip) { return tip.key == key; });
    showNextThemeTip(key);
}

void ThemeTipQueue::removeThemeTipsAt(const Node& node) {
    // Only a node given by the asker can match: for other waiting tips the entry is looked up in
    // pop().
    std::erase_if(_waiting, [&](const ThemeTip& tip) { return tip.node.get() == &node; });
}

void ThemeTipQueue::takeTurn(std::string_view key, Node& bubble) {
    _playing = ThemeTip{.key = std::string(key), .node = &bubble};
    // The new number makes a late `done` of the replaced bubble harmless.
    ++_turn;
    watchNodes();
}

void ThemeTipQueue::giveTurn() {
    _playing = std::move(_waiting.front());
    _waiting.pop_front();
    const int turn = ++_turn;
    watchNodes();
    if (!_playing->scrolls) return pop(turn);
    sidebar().scrollBNodeByName(std::string(_playing->key), [this, turn](bool entryShows) {
        if (!entryShows) return endTurn(turn);
        app().scheduler().once(this, kPopAfterScroll, [this, turn] { pop(turn); });
    });
}

void ThemeTipQueue::pop(int turn) {
    if (!holdsTurn(turn)) return;
    // The node is stored in _playing itself, where releaseGoneNodes() looks. The copy below keeps
    // the functions alive if the bubble ends its turn while `pop_func` still runs.
    const bool attached = attachToEntry(*_playing);
    const ThemeTip tip = *_playing;
    if (!attached || !tip.pop_func || (tip.check_func && !tip.check_func())) return endTurn(turn);
    tip.pop_func({tip.node, [this, turn] { endTurn(turn); }, "bubble's turn"});
}

void ThemeTipQueue::endTurn(int turn) {
    if (!holdsTurn(turn)) return;
    _playing.reset();
    showNextThemeTip();
}

void ThemeTipQueue::watchNodes() {
    if (!_watch) _watch = app().scheduler().every(this, 0, [this] { releaseGoneNodes(); });
}

void ThemeTipQueue::releaseGoneNodes() {
    // The watch stops itself when nothing is held; the next turn or freeze starts it again.
    if (isIdle()) return app().scheduler().cancel(std::exchange(_watch, 0));
    if (std::erase_if(_frozen, [](const auto& each) { return each.second.gone(); })) showNextThemeTip();
    if (_playing && _playing->node.gone()) endTurn(_turn);
}

void ThemeTipQueue::showThemeTipOnEnterTheme() {
    _frozen.clear();
    _playing.reset();
    std::vector<ThemeTip> candidates = std::exchange(_candidates, {});
    std::ranges::stable_sort(candidates, {}, [](const ThemeTip& tip) { return getFirstTipRank(tip.key); });
    for (ThemeTip& tip : candidates) {
        // A successful claim also records the key for the day, so the loop must stop at the first
        // one. The other candidates are dropped unrecorded and may greet on a later entry.
        if (!ThemeTipRecords::claimFirstTip(tip.key)) continue;
        insertThemeTipListToFirst(std::move(tip));
        break;
    }
    showNextThemeTip();
}

void ThemeTipQueue::onExitTheme() {
    _candidates.clear();
    _playing.reset();
    // The list is emptied before the calls, so a callback that queues a new tip doesn't disturb
    // the loop.
    for (const ThemeTip& tip : std::exchange(_waiting, {}))
        if (tip.fail_pop_func) tip.fail_pop_func();
}

}
