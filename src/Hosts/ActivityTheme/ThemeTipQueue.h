#pragma once
// The bubbles of a slot take turns: one shows at a time. Most stand beside the sidebar's entries, and one of those may
// greet the player when he enters. None shows before that; features may ask for theirs already.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/scene/Node.h"

#include <deque>
#include <map>
#include <optional>

namespace ravo {

struct ThemeTip {
    std::string key;  ///< registry id of the entry; the sidebar scrolls to it first
    /// Shows the bubble. Call `done` when it has gone, also after a retraction.
    std::function<void(Once<> done)> pop_func;
    std::function<void()> fail_pop_func;  ///< the slot was left while the request waited
    std::function<void()> retract_func;   ///< hides it early; without one a forced jump waits
    std::function<bool()> check_func;     ///< asked just before it shows; false skips it
    /// Once this node is gone, none of the above but `fail_pop_func` is called and the turn ends. Left out: the entry.
    NodeHandle node;
    bool scrolls = true;  ///< the sidebar brings the entry into view; false: the bubble shows where it is
};

enum class TipQueueing {
    append,
    weak_queue_jump,   ///< goes first, waits for the bubble on show
    force_queue_jump,  ///< goes first, retracts the bubble on show
    queue_fronze,      ///< shows at once; nothing else pops until it is done
};

class ThemeTipQueue : public Tracked {
public:
    void showThemeTipList(ThemeTip tip, TipQueueing queueing = TipQueueing::append);
    void insertThemeTipList(ThemeTip tip) { _waiting.push_back(std::move(tip)); }          ///< nothing pops
    void insertThemeTipListToFirst(ThemeTip tip) { _waiting.push_front(std::move(tip)); }  ///< nothing pops
    /// Ends the turn or the freeze of that key and gives the turn to the next. Without a key it starts an idle queue.
    void showNextThemeTip(std::string_view lastShowKey = {});
    bool isIdle() const { return !_playing && _frozen.empty(); }
    /// The bubble on show is one that was asked for here, not one that took its turn elsewhere.
    bool isShowingOwn() const { return !_frozen.empty() || (_playing && _playing->pop_func); }
    bool isWaiting(std::string_view key) const;
    /// Ends the turn of that key, and drops those that wait.
    void removeThemeTips(std::string_view key);
    void removeThemeTipsAt(const Node& node);  ///< those that wait to show there
    /// For a `pop_func` whose bubble stands outside the sidebar, and doesn't tell when it has gone: the turn ends with
    /// its node, or with showNextThemeTip(key).
    void takeTurn(std::string_view key, Node& bubble);

    /// A candidate for the one bubble on entering the slot.
    void showThemeFirstTipList(ThemeTip tip) { _candidates.push_back(std::move(tip)); }
    void showThemeTipOnEnterTheme();
    void onExitTheme();

private:
    void freeze(ThemeTip tip);
    void giveTurn();
    void pop(int turn);
    void endTurn(int turn);
    bool holdsTurn(int turn) const { return _playing && _turn == turn; }
    void watchNodes();
    void releaseGoneNodes();

    std::deque<ThemeTip> _waiting;
    std::vector<ThemeTip> _candidates;
    std::optional<ThemeTip> _playing;
    std::map<std::string, NodeHandle, std::less<>> _frozen;
    int _turn = 0;  // counts the turns, so that a late call of an earlier one changes nothing
    Scheduler::Id _watch = 0;
};

}
