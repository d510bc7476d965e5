#pragma once
// The vault: the player's profile and badges. This client has no styles.

#include "engine/App.h"
#include "engine/base/Value.h"

#include <functional>

namespace ravo {

class ZorlexVaultControl : public Single<ZorlexVaultControl> {
public:
    virtual ~ZorlexVaultControl() = default;
    virtual void reset() {}

    /// Options: {show_index, show_tab, show_badge_lock}.
    virtual void showZorlexDialog(const Value& options = {});
    virtual bool hadDownloaded() const { return true; }  ///< it comes with the install
    virtual bool hadDownloadedHeaderFooterActivity() const { return false; }
    virtual void sendZorlexVault() {}
    virtual bool isGetFreeStyleID(int /*styleId*/) const { return false; }
    virtual void showLobbyStyleGetDialog(const Value& /*options*/) {}

    /// Changes the profile: {user_icon_id}. The new picture shows everywhere before `onReply` runs. In Avatar.cpp.
    void sendSetUserExtraInfo(Value info, std::function<void()> onReply = {});
    // There is no list of avatars whose new ones could be marked.
    virtual void setClickedIconNotShow(int64_t /*avatar*/) {}
    virtual void refreshZVRedSpine() {}
};

}
