#pragma once
// The rows of the landscape list: one entry each, from the top, scrolled by finger, by wheel and from code.

#include "engine/scene/Sprite.h"

#include <optional>

namespace ravo {

class SidebarRows : public ClipNode {
public:
    static constexpr float activityBListCellHeight = 115;
    static constexpr float activityBListShowCount = 4.38f;
    static constexpr Size kView{
        900, activityBListCellHeight* activityBListShowCount};  ///< wide, for the bubbles of its entries
    static constexpr float kColumnX = 100;                      ///< where the entries stand

    explicit SidebarRows(float columnWidth);

    void add(std::string_view id, Own<Node> entry, int sortKey);
    void remove(std::string_view id);  ///< ends its entry
    void reorder();                    ///< asks the registry for every order again

    int count() const { return static_cast<int>(activityBOrderList.size()); }
    Node* entry(std::string_view id) const;
    bool holds(const Node& entry) const;
    std::optional<int> getShowIndexById(std::string_view id) const;  ///< from 0
    bool isShowIndexVisible(int index) const;                        ///< an edge on the view's edge counts as outside

    /// How far the top of the first row lies above the top of the view; held between 0 and the end of the list.
    float scrolled() const { return _scrolled; }
    void scrollTo(float distance, float seconds = 0);

private:
    struct Row {
        std::string id;
        int sortKey = 0;
        NodeHandle entry;
        bool inView = false;  // what its entry was last told
    };
    void listen();
    void addIconClickFeedback(Node& entry, std::string_view id);
    void reload();
    void setScrolled(float distance);
    float clamped(float distance) const;
    bool reachesIntoView(int index) const;
    void tellEntries();

    std::vector<Row> activityBOrderList;  // by ascending key
    NodeHandle _content;                  // its origin is the top of the first row
    float _columnWidth;
    float _scrolled = 0;
};

}
