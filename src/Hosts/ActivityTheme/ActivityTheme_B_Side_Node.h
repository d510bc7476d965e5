/*
 * Entries are kept by id in two stores: list rows behind a rows handle, and large items in a map
 * together with a height. What is on show is described by an optional show type plus an id, so
 * there can be a time when no type applies. A caller that wants an entry scrolled into view hands
 * over a callback, which is held beside the entry's id until it is answered.
 */
#pragma once
// The sidebar of a landscape slot: a fixed list left of the reels. One larger item may take the list's place.

#include "src/Hosts/ActivityTheme/SidebarNodes.h"

#include <map>

namespace ravo {

class SidebarRows;

class ActivityTheme_B_Side_Node : public SidebarBNode {
public:
    explicit ActivityTheme_B_Side_Node(const SidebarLayout& layout);

    void show() override;
    void hide() override;
    void onEnterTheme() override;
    void updateActivityB() override;

    void addToList(std::string_view id, Own<Node> entry) override;  ///< refuses an id that is in use
    void removeFromList(std::string_view id) override;
    Node* getBNodeByName(std::string_view id) const override;
    void addToItem(std::string_view id, Own<Node> item, const SidebarItemBlock& block) override;
    void removeFromItem(std::string_view id) override;
    Node* getItemById(std::string_view id) const override;
    void removeAllById(std::string_view id) override;

    void changeShowType(BShowType type, std::string_view id, bool quiet) override;
    // Holds no value until a show type has been stored, so callers must allow for that.
    std::optional<BShowType> getShowType() const override { return themeActivityBShowType; }

    void showListPosById(std::string_view id, EntryShown done) override;
    void scrollBNodeByName(std::string_view id, EntryShown done) override;  ///< calls back first, then scrolls
    bool isListCellAtIndex(std::string_view id) const override;
    bool interruptsClick(const Node& entry, std::string_view id, const Touch& touch) const override;

private:
    struct Item {
        NodeHandle node;
        float height = 0;
    };
    void buildList(Node& parent);
    void listenEvent();
    void refreshActivityBList();
    void refreshBgSize();
    void showActivityBItem(const std::string& id);
    Vec2 hiddenItemPos() const;
    Vec2 activityBPos() const;
    void moveStrip(bool away, bool quiet);
    bool entryShows(std::string_view id) const;
    void answerScroll(int scroll);

    // Held by reference, so the layout it is bound to must outlive this node.
    const SidebarLayout& footerConfig;
    NodeHandle activityBParent, activityBShow, activityBList, activityBListBg, _masks, activityBItem;
    Handle<SidebarRows> activityBListTableView;
    // The transparent comparison lets a string_view id be looked up without building a string
    // first.
    std::map<std::string, Item, std::less<>> activityBItemData;
    std::string themeActivityBShowId;
    std::optional<BShowType> themeActivityBShowType;
    // Keyed by number, so several scrolls can wait at once, each with its own entry id and
    // callback.
    std::map<int, std::pair<std::string, EntryShown>> _scrolls;  // that have yet to call back
    int _lastScroll = 0;
    bool _away = false, _hadRows = false;
};

}
