#pragma once
// The portrait sidebar when it is open: a panel of entries that grows upward from its origin, above a collapse button.

#include "engine/scene/Sprite.h"

#include <optional>

namespace ravo {

class ActivityThemeBaseListTip;

class SidebarPanel : public Node {
public:
    static constexpr float view_width = 134;
    static constexpr float view_y = -56;  ///< the lower end of the collapse button's part
    static constexpr float kScrollSeconds = 0.2f;

    SidebarPanel();

    void add(std::string_view id, Own<Node> entry, bool isLeft);  ///< in place of an earlier one
    /// Forgets the entry, and hands back its nodes: they stay where they are until the caller ends them.
    std::vector<NodeHandle> drop(std::string_view id);
    void refreshList();
    void refreshListOrder();  ///< asks the registry for every order again

    int count() const;
    Node* entry(std::string_view id) const;
    bool holds(const Node& entry) const;
    bool scrolls() const { return count() > 3; }

    /// Expands or collapses. Answers the seconds that this takes.
    float playActionShowList(bool show, bool quiet);
    float height() const { return view_height; }
    float targetHeight() const { return view_dst_height; }  ///< at the end of the running motion
    float expandedHeight() const;

    void updateListScroll(float distance) { setOffset(list_offset + distance); }
    void resetScroll();
    void jumpTo(std::string_view id);   ///< an entry that is not wholly in view comes to the lower edge
    bool glideTo(std::string_view id);  ///< by the shortest way; false when there is no way to go
    void updateListTip();               ///< tells entries and bubbles whether they are in view

    // Touches; points are in the panel's space.
    bool isInEntryStrip(Vec2 point) const;
    std::optional<std::string> entryAt(Vec2 point) const;
    bool isOnCollapseButton(Vec2 point) const;
    void updateListBtn(bool pressed);
    /// Gives that entry the pressed look, and takes it from the one before.
    void changeIconClickFeedback(std::string_view id = {});

private:
    struct Row {
        std::string id;
        int order = 0;
        NodeHandle node;
        Handle<ActivityThemeBaseListTip> tip;
        Vec2 ori_scale;
    };
    const Row* find(std::string_view id) const;
    float contentHeight() const;
    void updateListViewHeight(float height);
    void setOffset(float offset);

    std::vector<Row> list_data;  // by ascending key
    NodeHandle _background, _clip, list_node, tip_node, bg_top_mask, bg_bottom_mask, hide_sp_normal, hide_sp_pressed;
    std::string lastFeedbackIcon;
    float view_height = 0, view_dst_height = 0;
    float list_offset = 0;  // how far the first entry lies above the top
};

}
