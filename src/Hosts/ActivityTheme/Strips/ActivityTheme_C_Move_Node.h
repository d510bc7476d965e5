#pragma once
// A bar of side icons to hang below a portrait slot's header: four in view, the rest by dragging or by its arrows.
// It collapses under a handle and carries one bubble. Its host calls show() once it is in place, hide() before it goes.

#include "src/Hosts/ActivityTheme/SidebarNodes.h"

namespace ravo {

class SideIconHolder;
struct SideIconEntry;

class ActivityTheme_C_Move_Node : public SidebarPart {
public:
    explicit ActivityTheme_C_Move_Node(bool isPortrait);  ///< otherwise it stays empty

    void show() override;
    void hide() override;
    Node* getCNodeByName(std::string_view name) const override;

    void updateItemList();
    void changeState(bool expanded, bool quiet);
    /// Without `show` it toggles. A bubble that is shown quietly stays.
    void updateTipShow(std::string_view activityName, std::optional<bool> show, bool quiet);
    void enableTouch(bool enable);

    /// The slot's own activities stand as one block, after the first other enabled entry.
    static std::vector<const SideIconEntry*> dealCList(const std::vector<SideIconEntry>& list);

private:
    enum class Area { none, collapse, expand, left, right, view };
    void listenEvent();
    void fitToIcons();
    void scrollTo(int index, bool quiet);
    void autoListScroll();
    void updateTipNode(std::string_view name);
    void closeTip() { updateTipShow({}, false, false); }

    void listenTouch();
    Area getTouchArea(Vec2 world) const;
    std::string getTouchItem(Vec2 world) const;
    void touchMoved(const Touch& touch);
    void touchEnded(const Touch& touch);
    Node& part(std::string_view name) const;
    int lastIndex() const;

    const bool _isPortrait;
    NodeHandle _bar, _view, _tipContent;
    Handle<SideIconHolder> _icons;
    int item_show_count = 0, item_index = 0;  // the first slot in view
    bool _expanded = false;
    std::optional<bool> _backShowState;  // to return to when the sidebar comes back
    std::string _tipName;
    bool _tipShows = false;
    bool _touchEnable = true, enableFlagCount = false;
    Area touchArea = Area::none;
    std::string _touchItem;
};

}
