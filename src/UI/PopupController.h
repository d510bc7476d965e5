#pragma once
// The one popup queue, and the table from popup key to dialog. A feature names its popups once:
//
//   popups().mergePopupConfig({{"badge_get", {popup<BadgeGet>, {DOWNLOAD_TYPE::SYSTEM, "badge"}}}});
//
// and anybody opens them: popups().popupDialogDirectly("badge_get", data, [this] { checkPrizeCollectable(); });
//
// A callback runs once: when its dialog starts to close, or at once when none can be shown. Whatever becomes of the
// dialog, whoever waits for it goes on. The slot below stands still from the first dialog that opens to the last that
// closes. Automatic spins don't wait for ever: what nobody answers closes after some seconds.
//
// A prize takes its turn: no other popup covers it, and it covers no other prize.
//
// Two marks of a dialog, `setMark("...", true)` in its constructor, keep others from it while it is open:
//   holdsPopups   It has to be seen to its end: something won. The queue waits, and so does the next prize.
//                 popupDialogInTurn sets it; a dialog that shows a prize and is opened otherwise sets it by itself. A
//                 big win, which is no dialog, has it too. A page that is a prize only now and then has a mark of its
//                 own for that, "isPrizeNow".
//   holdsQueue    It is in use: a game is played or a prize collected in it. The queue waits, but the next prize may
//                 open over it.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "src/UI/CreatorNode.h"
#include "src/UI/PopupData.h"

#include <deque>
#include <map>
#include <optional>
#include <set>

namespace ravo {

/// Where a dialog's layout, art and texts come from.
struct PopupPackage {
    int download_type = 0;
    std::string download_key;  ///< empty: part of the install
};

struct Popup {
    std::function<Own<Dialog>(const PopupData& data)> dialog;  ///< may answer nullptr: nothing to show
    PopupPackage package;
    bool isAbsent = false;  ///< see addAbsentPopups
};
using PopupConfig = std::map<std::string, Popup, std::less<>>;

/// Makes a T from the opener's data, or from nothing.
template <class T>
Own<Dialog> popup(const PopupData& data) {
    if constexpr (std::constructible_from<T, const PopupData&>)
        return makeCreatorNode<T>(data);
    else
        return makeCreatorNode<T>();
}

class PopupController : public Single<PopupController> {
public:
    PopupController();
    ~PopupController();

    // The table. A key that is registered twice is a fault, and so is opening an unknown one.
    void mergePopupConfig(PopupConfig config);
    /// Keys of modules that this game lacks: nothing shows, and the opener is called back at once.
    void addAbsentPopups(std::initializer_list<std::string_view> keys);
    void changeDownloadKey(std::string_view key, std::string package);
    /// For keys that are computed, "<activity>_popup". Asked in this order when the table has no entry; a Popup without
    /// a dialog means: not one of mine.
    void addPopupRule(std::function<Popup(std::string_view key)> rule);
    const PopupConfig& popupConfig() const { return _config; }
    /// Fetches a package that is not on the device yet, and says whether it is there. The downloader's.
    void setPackageHook(std::function<void(const PopupPackage&, Once<bool> done)> fetch) { _fetch = std::move(fetch); }
    /// The schedule record of the activity behind a popup key, or none. The activity centre sets the source.
    Value getActivityData(std::string_view key) const { return _activityData ? _activityData(key) : Value(); }
    void setActivityDataSource(std::function<Value(std::string_view key)> source) { _activityData = std::move(source); }

    // Opening. `data` goes to the dialog; its field `delay` says how many seconds the dialog waits.
    void popupDialogDirectly(std::string_view key, PopupData data = {},
                             Once<> callback = {});  ///< whatever else is open
    void addDialogToPopupFront(std::string_view key, PopupData data = {}, Once<> callback = {});
    void addDialogToPopupTail(std::string_view key, PopupData data = {}, Once<> callback = {});
    /// A dialog without a key. nullptr, and the callback has run, when no scene is there to show it.
    Dialog* open(Own<Dialog> dialog, double delay, Once<> callback = {});

    Dialog* getDialog(std::string_view key) const;  ///< the open one, or nullptr
    void resetDialog(std::string_view key);         ///< forgets it: getDialog finds none, and the queue goes on

    // What has to be seen to its end, whatever else opens: a prize above all. It comes at once, or else when the prize
    // or big win before it has gone and the reels that turn have shown what they bring; then the queue goes on. Neither
    // a payment nor another slot drops it. A login does: `show` then gets false, and nothing may open.
    void takeTurn(Once<bool> show);
    void popupDialogInTurn(std::string_view key, PopupData data = {}, Once<> callback = {});

    // The queue. Its popups open one after the other, and not while it is held, a slot spins, or a marked dialog is
    // open. What a tap does comes first: all that its button calls, and for two seconds the answer to its request.
    void setPopupState(bool mayShow);  ///< false holds it
    void setThemeSpin(bool spinning);
    void showPopupDialog();          ///< opens the next one, if it may
    bool isPopupProcessing() const;  ///< a popup of the queue is open, or would open now
    bool isFree() const;             ///< no dialog is open, and nothing holds the queue
    /// Leaves out what waits. The callbacks run, and what they would add to the queue is left out too.
    void clearPopupList();
    void clear();  ///< the same, also of what waits for its package; and nothing holds the queue any more
    void reset() { clear(); }

    // Dialogs that were not opened here, by any key: the queue waits for them.
    void setShowKey(std::string_view key);
    void setHideKey(std::string_view key);

    // For the dialogs themselves.
    void dialogOpens(Dialog& dialog);
    void runCallback(const Dialog& dialog);
    Once<> takeCallback(const Dialog& dialog);
    void dialogCloses(const Dialog& dialog);
    /// A popup of the queue closes. When it has just opened another dialog, what waits in the queue comes after that.
    void makeWay(const Dialog& closing);

private:
    struct Waiting {
        std::string key;
        PopupData data;
        Once<> callback;
        bool isPrize = false;       // nothing may cover it
        std::optional<double> tap;  // when the player tapped what asks for it
        bool isAskedFor = false;    // by the player: see PlayerAttention
    };
    struct Shown {
        int id;
        std::string key, layout;
        Handle<Dialog> dialog;  // none while its package is fetched
        NodeHandle cover;       // takes the touches until the dialog shows
        std::weak_ptr<void> fetching;
        Once<> callback;
        bool queued, keepsQueue = false;
        double goneFor = 0;
        int frame = 0;            // in which it was opened
        bool isAskedFor = false;  // the player has asked for it, or touched it
        bool isPrize = false;
        double idle = 0;             // seconds on top of all others without a touch, while automatic spins run
        std::deque<Waiting> behind;  // what waits for it
    };
    struct Turn {
        Once<bool> show;
        bool afterSpin;  // its reels turned, and no dialog had stopped them
        bool isFromPurchase;
    };
    Popup find(std::string_view key) const;
    void add(Waiting popup, bool front);
    bool isAskedAgain(const Waiting& popup) const;
    bool isFetchedForTap(std::string_view key) const;
    int enter(std::string_view key, Once<> callback, bool queued);
    void start(Waiting popup, bool queued);
    void make(int id, const Popup& popup, const PopupData& data, bool isPrize);
    void present(int id, Own<Dialog> dialog, double delay);
    void cover(int id, const Handle<Dialog>& dialog);
    Shown* shown(int id);
    Shown* shown(const Dialog& dialog);
    void finish(int id);
    void endFetching();
    bool mayOpen() const;
    void showTurns();
    void holdSlot(Dialog& opened);
    void releaseSlot();
    void watch();
    void keepWatch();
    void answerForAutoSpins();

    PopupConfig _config;
    std::vector<std::function<Popup(std::string_view key)>> _rules;
    std::function<void(const PopupPackage&, Once<bool> done)> _fetch;
    std::function<Value(std::string_view key)> _activityData;
    std::deque<Turn> _turns;
    std::deque<Waiting> _queue;
    std::vector<Shown> _shown;
    std::set<std::string, std::less<>> _marked;
    NodeHandle _pausedScene;
    Scheduler::Id _watch = 0;
    int _lastId = 0, _frame = 0;
    double _lastWatch = 0, _lastTouch = 0;
    double _leftAt = -2e9;  // when a page that waited for the player closed without him
    bool _held = false, _spinning = false, _opening = false, _clearing = false, _ending = false;
};

inline PopupController& popups() { return PopupController::getInstance(); }
Dialog* frontDialog();  ///< the open one that lies over all others, or nullptr

/// Shows a dialog that has no popup key:
///     openDialog(makeCreatorNode<StoreDialog>(page));
template <class T>
T* openDialog(Own<T> dialog, double delay = 0, Once<> callback = {}) {
    return static_cast<T*>(popups().open(std::move(dialog), delay, std::move(callback)));
}

}
