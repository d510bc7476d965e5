#pragma once
// The sidebar of a slot, where features meet it. It keeps no data of theirs: a feature adds a node under a registry id
// and keeps a Handle to it. Without a sidebar every operation does nothing and every query finds nothing.
//
//   sidebar().addProvider([] {
//       if (canPlay() && !sidebar().getThemeBNodeByName("badge")) sidebar().addToBList("badge", makeIcon());
//   });

#include "src/Hosts/ActivityTheme/ActivityThemeConfig.h"
#include "src/Hosts/ActivityTheme/SidebarNodes.h"
#include "src/Hosts/ActivityTheme/SidebarSlot.h"
#include "src/Hosts/ActivityTheme/ThemeNoticeQueue.h"
#include "src/Hosts/ActivityTheme/ThemeTipQueue.h"
#include "src/Hosts/ActivityTheme/ThemeTipRecords.h"
#include "src/Hosts/FeatureController.h"

namespace ravo {

class ActivityThemeController : public FeatureController, public SlotHooks, public Single<ActivityThemeController> {
public:
    ActivityThemeController();

    // Providers add and remove their entries whenever the sidebar is shown or refreshed, in the order of joining.
    void addProvider(std::function<void()> provider) { _providers.push_back(std::move(provider)); }
    void addActivityBNodeToThemeFooter();  ///< runs them
    /// Refreshes at once, or 3 s from now when `deferred`; further deferred requests join that one.
    void updateActivityB(bool deferred = false);
    void refresh();  ///< of the whole sidebar: entries come and go, and those that stay read their data again
    bool hasBNode() const { return _bNode.alive(); }

    // Entries. The sidebar owns what it is given; what it does not take dies at once.
    NodeHandle addToBList(std::string_view id, Own<Node> entry);
    void removeFromBList(std::string_view id);
    NodeHandle addToBItem(std::string_view id, Own<Node> item, const SidebarItemBlock& block);
    void removeFromBItem(std::string_view id);
    void addToBIcon(std::string_view id);  ///< claims the face of the portrait sidebar's ball
    void removeFromBIcon(std::string_view id);
    void removeFromB(std::string_view id);  ///< all three
    void changeBShowType(BShowType type, std::string_view id = {}, bool quiet = false);

    static bool isBEnable();  ///< the slot that is played has a list

    // Finding them.
    Node* getThemeBNodeByName(std::string_view id) const;
    Node* getThemeCNodeByName(std::string_view name) const;  ///< in the side strip, else in the list
    Node* getItemById(std::string_view id) const;
    std::optional<Vec2> getBIconPos() const;  ///< of the ball, in the world
    std::optional<BShowType> getBShowType() const;
    bool isBListShow(std::string_view id) const;  ///< its row lies wholly in view of the landscape list

    // Bringing one into view.
    void showBPosByID(std::string_view id, EntryShown done = {});  ///< with a motion
    void scrollBNodeByName(std::string_view id, EntryShown done = {});
    void scrollBNodeByNameWithCB(std::string_view id, EntryShown done = {});  ///< also while the sidebar is hidden
    /// The dialog shrinks into the entry, or closes plainly without one. Outside a slot `callback` is not called.
    void closeDialogIntoBlist(std::string_view id, Dialog* dialog, Once<> callback = {});

    // Their look and their clicks.
    bool getIsGoldTheme() const;
    std::string getSkinImage(std::string_view stem);  ///< "#frame" of the loaded sheet "theme", lounge or normal
    void addCommmonSidebarIconBg(Node& root);
    /// Lays a clear button "btn_icon" over `root`, a part of `entry`, whose registry id is `key`.
    void addCommmonSidebarIconTouch(Node& entry, Node& root, std::string_view key, std::function<void()> touchFunc);
    bool checkInterruptClickIcon(const Node& entry, const Touch& release, std::string_view id) const;
    std::string getCsbPath(std::string_view layout) const { return getCreatorUIPath(layout); }

    // Bubbles and notices.
    ThemeTipQueue& tips() { return _tips; }
    ThemeTipRecords& tipRecords() { return _tipRecords; }
    ThemeNoticeQueue& notices() { return _notices; }
    void showThemeTipList(ThemeTip tip, TipQueueing how = {}) { _tips.showThemeTipList(std::move(tip), how); }
    void pushThemeATipData(ThemeATipRecord record) { _notices.pushThemeATipData(std::move(record)); }

    // The slot calls these, in this order.
    void setThemeId(int themeId) { _themeId = themeId; }
    void setThemeController(SidebarSlot* ctl);
    void configFooterNode(SidebarFooter& footer);
    void onShow(Node& header, SidebarFooter& footer);
    void actionOnEnterTheme(int themeId) override;
    void onHide();

    int getThemeId() const { return _themeId; }
    bool hasEntered() const { return _entered; }  ///< the player sees the slot, not its loading screen
    SidebarSlot* getThemeController() const;
    bool themeGmAdTip() const;  ///< the slot carries the game master's form of the video notice
    const SidebarLayout& getFooterConfig() const { return _footerPortrait ? activity_B_v : activity_B_h; }
    bool getFooterPortrait() const { return _footerPortrait; }
    Node* header() const { return _header.get(); }
    SidebarFooter* footer() const { return _footer.get(); }

private:
    void build(Handle<SidebarFooter> footer, bool showAtOnce);
    void showParts();
    void removeParts();

    std::vector<std::function<void()>> _providers;
    ThemeTipQueue _tips;
    ThemeTipRecords _tipRecords;
    ThemeNoticeQueue _notices;

    int _themeId = 0;
    Handle<SidebarSlot> _themeCtl;
    NodeHandle _header;
    Handle<SidebarFooter> _footer;
    bool _footerPortrait = false;
    bool _entered = false, _sentAway = false;  // parts that are built later catch up on these
    std::vector<Handle<SidebarPart>> _parts;
    Handle<SidebarBNode> _bNode;
};

inline ActivityThemeController& sidebar() { return ActivityThemeController::getInstance(); }

}
