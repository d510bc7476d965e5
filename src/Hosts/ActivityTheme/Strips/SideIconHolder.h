#pragma once
// What the side strip and the top bar share: side icons that are made once, then shown or hidden at each refresh.

#include "engine/scene/Node.h"

#include <map>
#include <optional>

namespace ravo {

struct SideIconEntry;

/// What a C_SHOW_TIP asks for; none: the opposite of what shows.
std::optional<bool> askedTipShow(const Value& request);

class SideIconHolder : public Node {
public:
    struct Shown {
        const SideIconEntry* entry;
        Node* node;
    };

    /// `refresh` is called at the events that may change an icon, and with true when an entry's time has come.
    explicit SideIconHolder(std::function<void(bool timed)> refresh);

    /// Shows the enabled entries whose `keep_side` is as given, and sets the timer. Answers them in order.
    std::vector<Shown> showEnabled(const std::vector<const SideIconEntry*>& entries, bool keep_side);
    Node* icon(std::string_view name) const;
    /// The icon whose `box`, at its scale, holds the point; empty when there is none.
    std::string iconAt(Vec2 world, Size box) const;
    void tap(const std::string& name, std::string_view pageId);
    void cancelEvent();  ///< its own and its icons'

private:
    Node* make(const SideIconEntry& entry);

    std::function<void(bool timed)> _refresh;
    std::map<std::string, NodeHandle, std::less<>> _icons;
    NodeHandle _touchingItem;
};

}
