/*
 * Carries what features share: fetching their packages, building paths into them, passing private
 * events and keeping an entry in the lobby's footer. Each controller enters itself in a common
 * list on construction, through which resetAll() reaches it. A tap on the entry goes to
 * openFromLobby(), which opens at once or joins a download through downloadResource(). _progress
 * holds the packages of the running download and is empty when none runs; onDownloadEnd() clears
 * it and calls the waiters.
 */
#include "src/Hosts/FeatureController.h"

#include "engine/base/Guard.h"
#include "src/Common/GameScene.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Model/User.h"
#include "src/UI/CommonPopController.h"

#include <fmt/format.h>

#include <algorithm>

namespace ravo {

namespace {

struct FeatureControllers : Single<FeatureControllers> {
    // Handles, not owners: a controller that is gone leaves an empty one, which resetAll() skips.
    std::vector<Handle<FeatureController>> all;
};

}

FeatureController::FeatureController() { FeatureControllers::getInstance().all.emplace_back(this); }

FeatureController::FeatureController(Package package) : FeatureController() { _packages = {std::move(package)}; }

void FeatureController::resetAll() {
    const auto all = FeatureControllers::getInstance().all;  // a copy: a reset may make another controller
    for (const auto& controller : all) {
        if (!controller) continue;
        // Downloads under way are not stopped here. Their late progress finds no entry in
        // _progress and is ignored, and their end finds no waiters, so nothing opens for the next
        // account.
        controller->_progress.clear();
        controller->_downloadWaiters.clear();
        controller->_opensAfterDownload = false;
        guard("FeatureController::reset", [&] { controller->reset(); });
    }
}

bool FeatureController::isAvailable() const { return User::getInstance().level >= getUnlockLevel(); }

// ---- Packages ----

std::vector<Package> FeatureController::getResource() const { return _packages; }

// A feature without packages counts as downloaded.
bool FeatureController::hasDownloaded() const {
    return std::ranges::none_of(getResource(), [](const Package& each) { return downloads().needDownload(each); });
}

// Callers may join a running download: each adds its waiter, and all are called when the last
// package is in.
void FeatureController::downloadResource(std::function<void()> onDone, std::function<void(int)> onProgress) {
    std::vector<Package> missing = getResource();
    std::erase_if(missing, [](const Package& each) { return !downloads().needDownload(each); });
    if (missing.empty()) {
        // Nothing is missing, so onDone runs before this returns, and onProgress is not called.
        if (onDone) onDone();
        return;
    }
    _downloadWaiters.push_back({std::move(onDone), std::move(onProgress)});
    // Packages that are already on their way keep their percent. Waiters and entries stand before
    // the first fetch, so that a callback that comes at once finds them.
    for (const Package& package : missing) _progress.try_emplace(package, 0);
    for (const Package& package : missing) fetch(package);
    refreshLobbyEntry();
}

void FeatureController::downloadAhead(std::function<void()> onDone) {
    const auto isGivenUp = [](const Package& each) { return downloads().isGivenUp(each); };
    // A single package that was given up holds back the whole request, and onDone is then not
    // called.
    if (std::ranges::none_of(getResource(), isGivenUp)) downloadResource(std::move(onDone));
}

void FeatureController::fetch(const Package& package) {
    // The callbacks hold a bare `this`, so the controller must outlive the download. The key is
    // made from its address and so differs between controllers.
    downloads().downloadRes(
        {.package = package,
         .onSuccess = [this, package] { onDownloadEnd(package, true); },
         .onProgress = [this, package](int percent, int64_t, int64_t) { onDownloadProgress(package, percent); },
         .onError = [this, package] { onDownloadEnd(package, false); },
         .cbKey = fmt::format("feature {}", fmt::ptr(this))});
}

int FeatureController::getDownloadPercent() const {
    if (_progress.empty()) return hasDownloaded() ? 100 : 0;
    int sum = 0;
    for (const auto& [package, percent] : _progress) sum += percent;
    // The plain mean of the packages, whatever their size, rounded down: 100 and 45 give 72.
    return sum / static_cast<int>(_progress.size());
}

void FeatureController::onDownloadProgress(const Package& package, int percent) {
    // Without this check, a late report would add an entry again and isDownloading() would stay
    // true.
    if (!_progress.contains(package)) return;
    _progress[package] = percent;
    // Goes through a copy, because a waiter may ask for another download and so change the list.
    for (const DownloadWaiter& waiter : std::vector(_downloadWaiters))
        if (waiter.onProgress) guard("download progress", [&] { waiter.onProgress(getDownloadPercent()); });
    refreshLobbyEntry();
}

// Success ends the run when no package in it is missing any more; a failure ends it at once for
// every waiter.
void FeatureController::onDownloadEnd(const Package& package, bool succeeded) {
    const auto isMissing = [](const auto& entry) { return downloads().needDownload(entry.first); };
    // With two packages, the first to arrive just counts as 100 percent while the other is still
    // needed.
    if (succeeded && std::ranges::any_of(_progress, isMissing)) return onDownloadProgress(package, 100);
    _progress.clear();
    // List and flag are emptied before anyone is called, so a waiter that starts a new download
    // doesn't lose its own entry.
    const auto waiters = std::exchange(_downloadWaiters, {});
    const bool isAwaited = std::exchange(_opensAfterDownload, false);
    refreshLobbyEntry();
    // The note is for a player who tapped the entry and is still in the lobby; a failed download
    // that nobody tapped for stays silent.
    if (!succeeded && isAwaited && isInLobby()) CommonPopController::getInstance().showNote({"LOBBY.not_loaded"});
    // After a failure the waiters are dropped without a call.
    for (const DownloadWaiter& waiter : waiters)
        if (succeeded && waiter.onDone) guard("download done", waiter.onDone);
}

// ---- Paths ----

std::string FeatureController::folder() const {
    const std::vector<Package> packages = getResource();
    // Must end with a slash, since the paths below are joined straight onto it. Without packages
    // it is empty and they become relative.
    return packages.empty() ? std::string() : getDownloadPath(packages.front());
}

std::string FeatureController::getCreatorUIPath(std::string_view layout) const {
    return fmt::format("{}ui/{}", folder(), layout);
}

std::string FeatureController::getSpinePath(std::string_view name) const {
    return fmt::format("{}spines/{}/spine", folder(), name);
}

std::string FeatureController::getPackPath(std::string_view sheet) const {
    return fmt::format("{}textures/{}.plist", folder(), sheet);
}

std::string FeatureController::getImagePath(std::string_view name) const {
    // "sheet/coin" lies in textures/, as "textures/sheet/coin.png"; "nopack/coin" stays
    // "nopack/coin.png".
    return fmt::format("{}{}{}.png", folder(), name.starts_with("nopack/") ? "" : "textures/", name);
}

// ---- Events ----

void FeatureController::listenEvent(std::string_view name, std::string_view tag, EventCall call, Owner owner) {
    // Goes to the controller's own event centre, so equal names in two features don't meet.
    _events.registerEvent(name, tag, std::move(call), owner);
}

void FeatureController::listenEvent(std::string_view name, const Tracked* view, EventCall call) {
    _events.registerObjectEvent(name, std::move(call), view);
}

void FeatureController::updateEvent(std::string_view name, Value data) { _events.pushEvent(name, std::move(data)); }
void FeatureController::cancelEvent(std::string_view tag) { _events.removeTag(tag); }
void FeatureController::cancelEvent(const Tracked* view) { _events.removeObject(view); }

// ---- The lobby's footer ----

void FeatureController::addLobbyEntry(FooterEntry entry) {
    // Kept before the entry is moved away below; refreshLobbyEntry() and getLobbyEntry() need it.
    _lobbyKey = entry.key;
    // The stricter level wins: 5 in the entry and 10 from the feature lock it until 10.
    entry.level = std::max(entry.level, getUnlockLevel());
    entry.downloadPercent = [this]() -> std::optional<int> {
        if (!isDownloading()) return std::nullopt;
        return getDownloadPercent();
    };
    // Wraps the entry's own action with the package check; an entry without an action stays
    // without one.
    if (entry.open) entry.open = [this, open = entry.open] { openFromLobby(open); };
    LobbyFooterControl::getInstance().addEntry(std::move(entry));
}

void FeatureController::openFromLobby(const std::function<void()>& open) {
    if (hasDownloaded()) return open();
    // Further taps while it waits add no second waiter, so the feature opens once. onDownloadEnd()
    // and resetAll() clear the flag.
    if (std::exchange(_opensAfterDownload, true)) return;
    downloadResource([open] {
        // The player may have entered a slot meanwhile, and the feature must not open over it.
        if (isInLobby()) open();
    });
}

void FeatureController::refreshLobbyEntry() const {
    // A feature that never added an entry has no key and nothing to refresh.
    if (!_lobbyKey.empty()) LobbyFooterControl::getInstance().refreshFooterIconState();
}

Node* FeatureController::getLobbyEntry() const {
    return _lobbyKey.empty() ? nullptr : LobbyFooterControl::getInstance().getEntryNode(_lobbyKey);
}

}
