#pragma once
// The views that offer a video.

#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"
#include "src/Hosts/Ads/AdSources.h"
#include "src/UI/CreatorNode.h"

namespace ravo {

/// Coins for a video, for any source: {adSource}. As it stands it is the popup "ad_login_pop".
class VideoOfferDialog : public CreatorNode {
public:
    explicit VideoOfferDialog(const Value& data, std::string_view layout = "advert_pop2/ui/ad_login_pop");
    void loadControls() override;
    void show(double delay) override;
    void onClose() override;  ///< an interstitial may follow

protected:
    virtual std::string coinsText() const;
    virtual void decline() { hide(); }
    const ADSource _source;

private:
    void watch();
    Value record(bool isClick) const;
    bool _answered = false;
};

/// "new_ooc_popup": the out-of-coins offer of test group B.
class AdvertiseDialog : public VideoOfferDialog {
public:
    explicit AdvertiseDialog(const Value& data) : VideoOfferDialog(data, "theme_ooc_pop/ui/theme_ooc_pop") {}

private:
    std::string coinsText() const override;
};

/// "restore_popup": coins back after a losing streak. Declined, it flies into the sidebar.
class RestoreDialog : public VideoOfferDialog {
public:
    explicit RestoreDialog(const Value& data) : VideoOfferDialog(data, "theme_ooc_pop/ui/coin_restore_pop") {}

private:
    void decline() override;
    void onClosing() override;
    void leaveScene() override;
    bool _goesToSidebar = false;
};

/// Stands below a big win's amount. Either button pushes CLOSE_BIGWIN_AD.
class BigWinDialog : public CreatorNode {
public:
    BigWinDialog() : CreatorNode("theme_ooc_pop/ui/big_win") {}
    void loadControls() override;
    void onClose() override;

private:
    void watch();
    void onClosing() override {}  ///< without a sound
    void leaveScene() override;
    bool _answered = false;
};

/// The declined offer in the sidebar, until its countdown ends.
class SidebarDialog : public ActivityThemeEntryNode {
public:
    SidebarDialog();
    void onTouchIcon() override;
    void onThemeListShow() override;
    void updateNode() override { onThemeListShow(); }
};

}
