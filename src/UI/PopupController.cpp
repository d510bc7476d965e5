#include "src/UI/PopupController.h"

#include "engine/base/Log.h"
#include "engine/scene/Input.h"
#include "src/Common/GameScene.h"
#include "src/Common/PlayerAttention.h"
#include "src/Common/ThemePause.h"

#include <algorithm>

namespace ravo {

namespace {
/// How long the queue waits for the hide actions of a dialog that is gone already.
constexpr double kLongestWait = 1;

// While automatic spins run, nobody may be there to answer. Seconds without a touch until ...
constexpr double kPrizeWaits = 6;      // a prize is collected,
constexpr double kDialogWaits = 10;    // any other dialog closes as by the back key,
constexpr double kAskedForWaits = 60;  // either, when the player has asked for it or touched it, and is still there.
constexpr double kLongestFrame = 0.1;  // The time for which the game was put away doesn't count.

bool isAboutToOpen(const Dialog* dialog) { return dialog && !dialog->visible() && !dialog->isHiding(); }

bool hasToBeSeen(const Node& node) { return node.mark("holdsPopups") || node.mark("isPrizeNow"); }

/// A prize or a big win has to be seen to its end, whoever has opened it: its node in the scene has this mark. A dialog
/// holds the queue until its opener's callback has run, which may show the next prize.
bool isShowOn(const char* endOfDialog = "isLeaving", bool alsoStopped = true) {
    return scene() && std::ranges::any_of(scene()->children(), [&](const auto& node) {
               return hasToBeSeen(*node) && (alsoStopped || !node->isPaused()) &&
                      !node->mark(node->mark("isDialog") ? endOfDialog : "isHiding");
           });
}
/// A prize that was won in a dialog can't wait for a big win which that dialog has stopped: neither would go on.
bool holdsTurns(const char* endOfDialog) { return isShowOn(endOfDialog, false); }

}

PopupController::PopupController() = default;

PopupController::~PopupController() {
    // The app ends: so do all who wait.
    for (Turn& each : _turns) each.show.drop();
    for (Waiting& each : _queue) each.callback.drop();
    for (Shown& each : _shown) {
        each.callback.drop();
        for (Waiting& waiting : each.behind) waiting.callback.drop();
    }
}

// ---- The table ----

void PopupController::mergePopupConfig(PopupConfig config) {
    for (auto& [key, popup] : config)
        if (!_config.insert_or_assign(key, std::move(popup)).second) reportFault("popup " + key, "is registered twice");
}

void PopupController::addAbsentPopups(std::initializer_list<std::string_view> keys) {
    for (const std::string_view key : keys) mergePopupConfig({{std::string(key), Popup{.isAbsent = true}}});
}

void PopupController::changeDownloadKey(std::string_view key, std::string package) {
    if (const auto found = _config.find(key); found != _config.end())
        found->second.package.download_key = std::move(package);
}

void PopupController::addPopupRule(std::function<Popup(std::string_view)> rule) { _rules.push_back(std::move(rule)); }

Popup PopupController::find(std::string_view key) const {
    if (const auto found = _config.find(key); found != _config.end()) return found->second;
    for (const auto& rule : _rules)
        if (Popup popup = rule(key); popup.dialog || popup.isAbsent) return popup;
    return {};
}

// ---- Opening ----

void PopupController::popupDialogDirectly(std::string_view key, PopupData data, Once<> callback) {
    start({std::string(key), std::move(data), std::move(callback)}, false);
}

void PopupController::addDialogToPopupFront(std::string_view key, PopupData data, Once<> callback) {
    add({std::string(key), std::move(data), std::move(callback)}, true);
}

void PopupController::addDialogToPopupTail(std::string_view key, PopupData data, Once<> callback) {
    add({std::string(key), std::move(data), std::move(callback)}, false);
}

void PopupController::add(Waiting popup, bool front) {
    if (app().input().isTelling()) popup.tap = app().input().lastUsed();
    popup.isAskedFor = popup.tap || playerAttention().isFromPurchase();
    if (isAskedAgain(popup)) return popup.callback();
    _queue.insert(front ? _queue.begin() : _queue.end(), std::move(popup));
    keepWatch();
    showPopupDialog();
}

/// Nothing shows while a page waits for the reels or its package: who taps its icon again gets one copy. With a struct
/// of the opener's it may be a prize, and each of them counts.
bool PopupController::isAskedAgain(const Waiting& popup) const {
    if (!popup.tap || popup.data.hasExtra()) return false;
    const auto isSame = [&](const Waiting& each) {
        return each.tap && each.tap != popup.tap && each.key == popup.key && each.data == popup.data;
    };
    return isFetchedForTap(popup.key) || std::ranges::any_of(_queue, isSame);
}

bool PopupController::isFetchedForTap(std::string_view key) const {
    return std::ranges::any_of(_shown, [&](const Shown& each) {
        return each.key == key && each.isAskedFor && !each.fetching.expired() && !each.dialog;
    });
}

int PopupController::enter(std::string_view key, Once<> callback, bool queued) {
    _shown.push_back({.id = ++_lastId,
                      .key = std::string(key),
                      .callback = std::move(callback),
                      .queued = queued,
                      .frame = _frame,
                      .isAskedFor = playerAttention().isAskedFor()});
    keepWatch();
    return _lastId;
}

void PopupController::start(Waiting wanted, bool queued) {
    const int id = enter(wanted.key, std::move(wanted.callback), queued);
    shown(id)->isAskedFor |= wanted.isAskedFor;
    const Popup popup = find(wanted.key);
    if (!popup.dialog) {
        if (!popup.isAbsent) reportFault("popup " + wanted.key, "nobody offers it");
        return finish(id);
    }
    if (!_fetch || popup.package.download_key.empty()) return make(id, popup, wanted.data, wanted.isPrize);
    const bool mayBeTappedAgain = !queued && !wanted.isPrize && playerAttention().isAskedFor();
    if (mayBeTappedAgain && isFetchedForTap(wanted.key)) return finish(id);
    // The token goes with the answer: when it is gone and no answer came, none will.
    const auto token = std::make_shared<int>(id);
    shown(id)->fetching = token;
    _fetch(popup.package, Once<bool>([this, token, popup, data = wanted.data, isPrize = wanted.isPrize](bool there) {
               if (!there) log::warning("popup {}: its package can't be had", popup.package.download_key);
               there ? make(*token, popup, data, isPrize) : finish(*token);
           }));
}

void PopupController::make(int id, const Popup& popup, const PopupData& data, bool isPrize) {
    Own<Dialog> dialog;
    guard("popup", [&] { dialog = popup.dialog(data); });
    if (dialog && isPrize) dialog->setMark("holdsPopups", true);
    const double delay = data.has("delay") ? data["delay"].asNumber() : dialog ? dialog->showDelay : 0;
    present(id, std::move(dialog), delay);
}

void PopupController::present(int id, Own<Dialog> dialog, double delay) {
    Shown* entry = shown(id);
    if (!entry) return;  // forgotten while its package was fetched
    if (dialog && !scene()) log::warning("popup {}: no scene to show it", entry->key);
    if (!dialog || !scene()) return finish(id);
    const Handle<Dialog> added(dialog.get());
    entry->dialog = added;
    entry->layout = dialog->layout();
    const int zorder = dialog->zorderCount;
    scene()->addChild(std::move(dialog), zorder);
    added->place();
    added->setVisible(false);
    cover(id, added);
    if (!guard("popup", [&] { added->show(delay); }) && added) added->removeFromParent();
}

/// Hidden nodes take no touches: the second tap of a double click would reach what lies behind the dialog.
void PopupController::cover(int id, const Handle<Dialog>& dialog) {
    Shown* entry = shown(id);
    if (!entry || !dialog) return;
    Node* cover = scene()->addChild(Node::create(), dialog->zOrder());
    addTouchListener(*cover, {.began = [dialog](const Touch&) { return isAboutToOpen(dialog.get()); }});
    entry->cover = cover;
}

Dialog* PopupController::open(Own<Dialog> dialog, double delay, Once<> callback) {
    const Handle<Dialog> opened(dialog.get());
    present(enter({}, std::move(callback), false), std::move(dialog), delay);
    return opened.get();
}

Dialog* PopupController::getDialog(std::string_view key) const {
    const auto found = std::ranges::find_if(
        _shown, [&](const Shown& each) { return each.key == key && each.dialog && !each.dialog->isHiding(); });
    return found == _shown.end() ? nullptr : found->dialog.get();
}

void PopupController::resetDialog(std::string_view key) {
    if (Dialog* dialog = getDialog(key)) finish(shown(*dialog)->id);
}

Dialog* frontDialog() {
    Dialog* front = nullptr;
    if (!scene()) return front;
    for (const auto& child : scene()->children()) {
        auto* dialog = dynamic_cast<Dialog*>(child.get());
        if (dialog && !dialog->isHiding() && (!front || dialog->zOrder() >= front->zOrder())) front = dialog;
    }
    return front;
}

// ---- Turns ----

void PopupController::takeTurn(Once<bool> show) {
    if (_ending) return show(false);
    const PausableTheme* slot = playedTheme();
    const bool isSlotHeld = _pausedScene && _pausedScene.get() == scene();
    const bool afterSpin = slot && slot->areReelsTurning() && !isSlotHeld;
    if (!_held && !isLoginScene() && !afterSpin && !holdsTurns("isHiding")) return show(true);
    _turns.push_back({std::move(show), afterSpin, playerAttention().isFromPurchase()});
    keepWatch();
}

void PopupController::popupDialogInTurn(std::string_view key, PopupData data, Once<> callback) {
    takeTurn(
        [this, key = std::string(key), data = std::move(data), callback = std::move(callback)](bool mayShow) mutable {
            if (!mayShow) return callback();
            start({.key = std::move(key), .data = std::move(data), .callback = std::move(callback), .isPrize = true},
                  false);
        });
}

void PopupController::showTurns() {
    while (!_held && !isLoginScene() && !holdsTurns("isLeaving")) {
        const auto next =
            std::ranges::find_if(_turns, [this](const Turn& each) { return !each.afterSpin || !_spinning; });
        if (next == _turns.end()) return;
        const Once<bool> show = std::move(next->show);
        const FromPurchase mark(next->isFromPurchase);
        _turns.erase(next);
        guard("popup turn", [&] { show(true); });
    }
}

// ---- The queue ----

bool PopupController::mayOpen() const {
    if (isLoginScene()) return false;  // it would cover the buttons that lead into the lobby
    if (isShowOn()) return false;
    return !_held && !_spinning && !_opening && !_clearing && _marked.empty() &&
           std::ranges::none_of(_shown, [](const Shown& each) {
               return each.queued || (each.dialog && each.dialog->mark("holdsQueue"));
           });
}

void PopupController::showPopupDialog() {
    if (playerAttention().isTapUnderWay()) return;
    showTurns();
    // A popup that can't be made ends at once, and its callback may add others: the loop takes them all.
    while (!_queue.empty() && mayOpen()) {
        Waiting next = std::move(_queue.front());
        _queue.pop_front();
        _opening = true;
        guard("popup", [&] { start(std::move(next), true); });  // its entry ends in the next frame, whatever fails
        _opening = false;
    }
}

void PopupController::setPopupState(bool mayShow) {
    _held = !mayShow;
    showPopupDialog();
}

void PopupController::setThemeSpin(bool spinning) { _spinning = spinning; }

bool PopupController::isPopupProcessing() const {
    return std::ranges::any_of(_shown, [](const Shown& each) { return each.queued; }) || (!_queue.empty() && mayOpen());
}

bool PopupController::isFree() const { return mayOpen() && _shown.empty() && _turns.empty(); }

void PopupController::clearPopupList() {
    if (std::exchange(_clearing, true)) return;  // from a callback: the loop below takes what it added
    for (Shown& each : _shown) std::ranges::move(std::exchange(each.behind, {}), std::back_inserter(_queue));
    for (int left = 1000; !_queue.empty(); --left) {
        if (!left) {
            reportFault("popup queue", "a chain adds popups without end");
            break;
        }
        const Waiting dropped = std::move(_queue.front());
        _queue.pop_front();
        guard("popup callback", [&] { dropped.callback(); });
    }
    _clearing = false;
}

void PopupController::clear() {
    _held = _ending = true;
    for (const Turn& each : std::exchange(_turns, {})) guard("popup turn", [&] { each.show(false); });
    clearPopupList();
    endFetching();
    _marked.clear();
    _held = _ending = _spinning = false;
}

/// Their packages come late, or never: a login drops the downloads that have not begun.
void PopupController::endFetching() {
    const auto isFetching = [](const Shown& each) { return !each.dialog && !each.dialog.gone(); };
    for (int left = 1000; left > 0; --left) {  // a callback may ask for another
        const auto waiting = std::ranges::find_if(_shown, isFetching);
        if (waiting == _shown.end()) return;
        finish(waiting->id);
        clearPopupList();
    }
}

void PopupController::setShowKey(std::string_view key) { _marked.emplace(key); }

void PopupController::setHideKey(std::string_view key) {
    if (const auto marked = _marked.find(key); marked != _marked.end()) _marked.erase(marked);
    const auto late = std::ranges::find_if(
        _shown, [&](const Shown& each) { return each.keepsQueue && (each.layout == key || each.key == key); });
    late != _shown.end() ? finish(late->id) : showPopupDialog();
}

// ---- Dialogs that are open ----

PopupController::Shown* PopupController::shown(int id) {
    const auto found = std::ranges::find(_shown, id, &Shown::id);
    return found == _shown.end() ? nullptr : &*found;
}

PopupController::Shown* PopupController::shown(const Dialog& dialog) {
    const auto found = std::ranges::find_if(_shown, [&](const Shown& each) { return each.dialog.get() == &dialog; });
    return found == _shown.end() ? nullptr : &*found;
}

void PopupController::dialogOpens(Dialog& dialog) {
    holdSlot(dialog);
    if (!shown(dialog))
        _shown.push_back(
            {.id = ++_lastId, .layout = dialog.layout(), .dialog = &dialog, .queued = false, .frame = _frame});
    shown(dialog)->isAskedFor |= playerAttention().isAskedFor();
    keepWatch();
}

void PopupController::runCallback(const Dialog& dialog) {
    if (const Once<> callback = takeCallback(dialog)) callback();
}

Once<> PopupController::takeCallback(const Dialog& dialog) {
    Shown* entry = shown(dialog);
    return entry ? std::move(entry->callback) : Once<>();
}

void PopupController::dialogCloses(const Dialog& dialog) {
    if (const Shown* entry = shown(dialog)) finish(entry->id);
}

void PopupController::makeWay(const Dialog& closing) {
    const Shown* from = shown(closing);
    if (!from || !from->queued) return;
    const auto next = std::ranges::find_if(
        _shown, [&](const Shown& each) { return each.id > from->id && each.frame == _frame && !each.queued; });
    if (next != _shown.end()) next->behind = std::exchange(_queue, {});
}

void PopupController::finish(int id) {
    const auto found = std::ranges::find(_shown, id, &Shown::id);
    if (found == _shown.end()) return;
    Shown ended = std::move(*found);
    _shown.erase(found);
    if (ended.cover) ended.cover->removeFromParent();
    // Before the callback, which may clear the queue or add to it.
    _queue.insert(_queue.begin(), std::move_iterator(ended.behind.begin()), std::move_iterator(ended.behind.end()));
    guard("popup callback", [&] { ended.callback(); });
    showPopupDialog();
    releaseSlot();
}

void PopupController::holdSlot(Dialog& opened) {
    if (!_pausedScene || _pausedScene.get() != scene()) {
        _pausedScene = scene();
        pauseTheme();
        // Dialogs stand in the slot's scene already, also those that have yet to appear.
        resumeAllActionsOnNode(&opened);
        for (const Shown& each : _shown) resumeAllActionsOnNode(each.dialog.get());
    }
    // What the slot announces above the dialog has to end first, or nobody could close it.
    if (!scene() || opened.parent() != scene()) return;
    for (const auto& node : scene()->children())
        if (node->zOrder() > opened.zOrder()) resumeAllActionsOnNode(node.get());
}

/// When the next popup has opened, or may come with the answer to a tap, the slot stays as it is.
void PopupController::releaseSlot() {
    if (playerAttention().isTapUnderWay()) return;
    if (std::ranges::any_of(_shown, [](const Shown& each) { return each.dialog.alive(); })) return;
    const NodeHandle paused = std::exchange(_pausedScene, {});
    if (paused && paused.get() == scene()) resumeTheme();
}

void PopupController::keepWatch() {
    if (_watch) return;
    _watch = app().scheduler().every(0, [this] { watch(); });
    _lastWatch = app().clock().monotonic();
    _lastTouch = app().input().lastUsed();
}

/// Only the dialog that lies on top can be answered. The time of the others begins when it has gone.
void PopupController::answerForAutoSpins() {
    const double now = app().clock().monotonic(), touched = app().input().lastUsed();
    const double passed = std::min(now - std::exchange(_lastWatch, now), kLongestFrame);
    const bool isUsed = std::exchange(_lastTouch, touched) != touched;
    Shown* front = nullptr;
    for (Shown& each : _shown) {
        if (!each.dialog || !each.dialog->visible() || each.dialog->isHiding()) continue;
        // A later one may lie lower, as a feature's page below the prize that has opened it.
        const bool isOnTop = !front || each.dialog->zOrder() >= front->dialog->zOrder();
        if (Shown* covered = isOnTop ? front : &each) covered->idle = 0;
        if (isOnTop) front = &each;
    }
    if (!front) return;
    const PausableTheme* slot = playedTheme();
    const bool isPrize = front->dialog->showsPrize();
    const bool isNew = std::exchange(front->isPrize, isPrize) != isPrize;
    front->isAskedFor |= isUsed;
    front->idle = isUsed || isNew || !slot || !slot->isAutoSpinning() ? 0 : front->idle + passed;
    // Who has let such a page close is away: what comes after it doesn't stop the reels for another minute.
    const bool waitsForHim = front->isAskedFor && touched > _leftAt;
    if (front->idle < (waitsForHim ? kAskedForWaits : isPrize ? kPrizeWaits : kDialogWaits)) return;
    if (waitsForHim) _leftAt = now;
    front->idle = 0;  // one that doesn't close now has its time again
    guard("unattended popup", [dialog = front->dialog.get()] { dialog->onBackKey(); });
}

/// Dialogs also end in ways that tell nobody: the scene changes, somebody removes them, their package never comes.
void PopupController::watch() {
    ++_frame;
    std::vector<int> ended;
    for (Shown& each : _shown) {
        if (each.cover && !isAboutToOpen(each.dialog.get())) each.cover->removeFromParent();
        if (const Dialog* dialog = each.dialog.get()) {
            each.keepsQueue = dialog->not_on_destory_hideAction;
            if (dialog->isHiding() && !each.keepsQueue) ended.push_back(each.id);
        } else if (each.dialog.gone()) {
            each.goneFor += app().frameInterval();
            if (!each.keepsQueue || each.goneFor > kLongestWait) ended.push_back(each.id);
        } else if (each.fetching.expired()) {
            ended.push_back(each.id);
        }
    }
    for (const int id : ended) finish(id);
    answerForAutoSpins();
    showPopupDialog();
    releaseSlot();
    if (_shown.empty() && _queue.empty() && _turns.empty() && !_pausedScene)
        app().scheduler().cancel(std::exchange(_watch, 0));
}

}
