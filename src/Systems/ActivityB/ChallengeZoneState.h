#pragma once
// What the hub does for the zone's screens and for its entrance in the lobby. It outlives a login, but for the
// from-lobby flag.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <optional>
#include <string>
#include <vector>

namespace ravo {

class ChallengeZoneState {
public:
    // --- The entrance
    /// For the entrance's node, once it listens: keeps its place in the footer and runs showLobbyButton.
    void configLobbyButton(int index);
    /// Pushes UPDATE_LOCK or DOWNLOAD_FINISH {is_finish, name}, and fetches the open game's missing packages.
    void showLobbyButton();
    bool isUnlocked() const;
    static constexpr int kUnlockLevel = 1;
    void recordEnterGame(std::string_view bTag) const;

    // --- Opening. The callback comes at once when the zone can't be used.
    void showBZoneDialog(const Value& data = {}, Once<> callback = {});
    void showBInfoDialog(const Value& data = {}, Once<> callback = {});
    static constexpr bool isAllOpen() { return true; }

    // --- Order and art
    std::vector<std::string> getBZoneOrderList() const;
    std::vector<std::string> getBZoneInfoOrderList() const;
    const Value& getBZoneConfig(std::string_view bTag) const;
    std::string getBZoneConfigByKey(std::string_view bTag, std::string_view key) const;  ///< empty: none

    // --- Flags that the screens share
    void setBZoneInfoDialogTag(int index) { _infoPage = index; }
    std::optional<int> getBZoneInfoDialogTag() const { return _infoPage; }
    void resetBZoneInfoDialogTag() { _infoPage.reset(); }
    void setBZoneTouchEnable(bool enable) { _touchEnabled = enable; }
    bool getBZoneTouchEnable() const { return _touchEnabled; }
    void setEnterFromLobbyFlag(bool flag) { _fromLobby = flag; }
    bool getEnterFromLobbyFlag() const { return _fromLobby; }

    // --- Guides
    static constexpr int getBZoneGuideCount() { return 6; }
    int getBZoneGuideIndex() const { return _guideStepsDone + 1; }  ///< the step to show
    void setBZoneGuideIndex(int stepsDone, bool not_send = false);
    bool canShow3Pick1Guide() const;
    bool haveShow3Pick1Guide() const;
    void setShow3Pick1Guide();
    bool canPlayGuideTips(std::string_view bTag) const;
    static constexpr bool needShowCommonMenuGuide() { return false; }

    // --- The red marks of a new season. Types: "lobby", "icon".
    bool getNewSeasonRed(std::string_view type) const;
    void markNewSeasonRed(std::string_view type);

private:
    int _footerIndex = -1;
    int _guideStepsDone = 0;
    std::optional<int> _infoPage;
    bool _touchEnabled = false, _fromLobby = false;
};

}
