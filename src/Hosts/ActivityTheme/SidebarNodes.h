#pragma once
// What the controller expects of the nodes that it builds in a slot. SidebarParts.cpp says which are built.

#include "engine/base/Once.h"
#include "engine/scene/Input.h"
#include "src/Hosts/ActivityTheme/SidebarLayout.h"

#include <optional>

namespace ravo {

/// The sidebar's footer. Its origin lies in the middle of the window's lower edge, or 50 above that when upright.
class SidebarFooter : public Node {
public:
    bool isPortrait = false;
    std::optional<Vec2> adaptActivityPos;  ///< its y is where hit animations start
};

/// A list or a strip. It is built hidden, as a child of the footer.
class SidebarPart : public Node {
public:
    virtual void show() = 0;
    virtual void hide() = 0;  ///< it is removed right after this: answer whoever still waits
    virtual void onEnterTheme() {}
    virtual Node* getCNodeByName(std::string_view /*name*/) const { return nullptr; }
};

enum class BShowType { list, item, icon };

/// Called exactly once after a scroll to an entry; false when the entry is not listed or cannot be seen.
using EntryShown = Once<bool>;

/// The holder of the entries: the landscape list or the portrait sidebar. An entry that it does not take dies.
class SidebarBNode : public SidebarPart {
public:
    virtual void updateActivityB() = 0;  ///< has the providers register their entries again

    virtual void addToList(std::string_view id, Own<Node> entry) = 0;
    virtual void removeFromList(std::string_view id) = 0;
    virtual Node* getBNodeByName(std::string_view id) const = 0;
    virtual void addToItem(std::string_view id, Own<Node> item, const SidebarItemBlock& block) = 0;
    virtual void removeFromItem(std::string_view id) = 0;
    virtual Node* getItemById(std::string_view id) const = 0;
    virtual void removeAllById(std::string_view id) = 0;

    // The ball exists in portrait only.
    virtual void addToIcon(std::string_view /*id*/) {}
    virtual void removeFromIcon(std::string_view /*id*/) {}
    virtual std::optional<Vec2> getIconPos() const { return {}; }

    virtual void changeShowType(BShowType type, std::string_view id, bool quiet) = 0;
    virtual std::optional<BShowType> getShowType() const = 0;

    virtual void showListPosById(std::string_view id, EntryShown done) = 0;
    virtual void scrollBNodeByName(std::string_view id, EntryShown done) = 0;
    virtual void scrollBNodeByNameWithCB(std::string_view id, EntryShown done) {
        scrollBNodeByName(id, std::move(done));
    }
    virtual bool isListCellAtIndex(std::string_view /*id*/) const { return false; }

    /// Whether the release of a touch on one of its entries was a drag or a scroll. False for a node that it lacks.
    virtual bool interruptsClick(const Node& entry, std::string_view id, const Touch& touch) const = 0;
};

/// Adds the parts that this slot gets to the footer, the holder of the entries first.
std::vector<Handle<SidebarPart>> buildSidebarParts(SidebarFooter& footer, const SidebarLayout& layout);

}
