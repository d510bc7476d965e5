#pragma once
// The base of a feature's controller: its package, its own events, its routes and its entry in the lobby's footer.
//
//   class WheelController : public FeatureController, public Single<WheelController> {
//   public:
//       WheelController() : FeatureController({DOWNLOAD_TYPE::SYSTEM, "wheel"}) {}
//       void load() { route("spin_wheel", &WheelController::onSpinWheel); }
//       void reset() override { _state = {}; }
//       ...

#include "src/Common/DownloadTypes.h"
#include "src/Controllers/Lobby/LobbyFooterControl.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Network/Requests.h"
#include "src/UI/CreatorNode.h"

#include <map>
#include <string>
#include <vector>

namespace ravo {

class FeatureController : public Tracked {
public:
    /// Drops the account's data. Every controller that exists is reset before the next login's reply.
    virtual void reset() {}
    static void resetAll();

    // Availability.
    virtual int getUnlockLevel() const { return 1; }
    virtual bool isAvailable() const;  ///< the player has reached that level
    virtual bool canPlay() const { return isAvailable() && hasDownloaded(); }

    // Packages.
    virtual std::vector<Package> getResource() const;  ///< all that it needs; the paths below lie in the first
    virtual bool hasDownloaded() const;
    /// Fetches what is missing. `onDone` comes at once when nothing is, and never when a download is given up.
    void downloadResource(std::function<void()> onDone = {}, std::function<void(int percent)> onProgress = {});
    /// The same for who asks unbidden, again and again: what was given up is left to the downloader.
    void downloadAhead(std::function<void()> onDone = {});
    bool isDownloading() const { return !_progress.empty(); }
    int getDownloadPercent() const;

    // Paths, by short name.
    std::string getCreatorUIPath(std::string_view layout) const;  ///< "wheel/ui/<layout>"
    std::string getSpinePath(std::string_view name) const;        ///< "wheel/spines/<name>/spine"
    std::string getPackPath(std::string_view sheet) const;        ///< "wheel/textures/<sheet>.plist"
    std::string getImagePath(std::string_view name) const;        ///< of "<sheet>/<image>" or "nopack/<image>"

    /// Returns a new view, or nothing while the packages are missing.
    template <class View, class... Args>
    Own<View> createObject(Args&&... args) const {
        if (!hasDownloaded()) return nullptr;
        if constexpr (std::derived_from<View, CreatorNode>)
            return makeCreatorNode<View>(std::forward<Args>(args)...);
        else
            return std::make_unique<View>(std::forward<Args>(args)...);
    }

    // Events between the controller and its views. One listener for each event and tag, or event and node.
    void listenEvent(std::string_view name, std::string_view tag, EventCall call, Owner owner = {});
    void listenEvent(std::string_view name, const Tracked* view, EventCall call);  ///< ends with the view
    void updateEvent(std::string_view name, Value data = {});
    void cancelEvent(std::string_view tag);
    void cancelEvent(const Tracked* view);

    /// After a tap: fetches what is missing, and opens if he is still in the lobby. He is told when it can't be had.
    void openFromLobby(const std::function<void()>& open);
    void refreshLobbyEntry() const;  ///< its lock, download state, count or timer has changed
    Node* getLobbyEntry() const;     ///< nullptr while it does not show

protected:
    FeatureController();  ///< without a package of its own
    explicit FeatureController(Package package);

    /// Hands each reply of the command to a method, once. The method may leave the data out.
    template <class C, class... Data>
    void route(std::string_view command, void (C::*method)(Data...)) {
        systems().addRoutes({{std::string(command), reply(method)}});
    }
    /// The entry is locked below getUnlockLevel(). A tap fetches missing packages before it calls `entry.open`.
    void addLobbyEntry(FooterEntry entry);

private:
    struct DownloadWaiter {
        std::function<void()> onDone;
        std::function<void(int percent)> onProgress;
    };
    std::string folder() const;
    void fetch(const Package& package);
    void onDownloadProgress(const Package& package, int percent);
    void onDownloadEnd(const Package& package, bool succeeded);

    std::vector<Package> _packages;
    std::map<Package, int> _progress;  // percent of each package of the running download
    std::vector<DownloadWaiter> _downloadWaiters;
    EventCenter _events;
    std::string _lobbyKey;
    bool _opensAfterDownload = false;
};

}
