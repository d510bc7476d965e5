#pragma once
// The components' icons in a slot's sidebar. A component names each of its icons once, in its load():
//
//   sideIcons().add({.activity = "rocket_up", .shows = [this] { return hasRocket(); }});
//
// That row is both the icon's add and its refresh; the orders of the two stand in ActivitySideIcons.cpp.

#include "engine/App.h"
#include "engine/scene/Node.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace ravo {

struct PlainIconSettings;

struct SideIcon {
    std::string activity;  ///< names the row; of several skins the first
    std::string id;        ///< in the sidebar; left out: the activity
    std::string picture;   ///< of the plain icon: a kit icon by name, or an image file; left out: the activity's motif
    std::function<bool()> shows;        ///< the whole condition; left out: the activity can play
    std::function<std::string()> skin;  ///< the activity whose package, art, time and popup it takes now
    bool needsBuild = false;            ///< it comes only when the sidebar is built: a refresh can only remove it
    bool downloadsFirst = false;        ///< a missing package is fetched, and the icon follows

    // What the plain icon shows and does.
    std::function<void()> open;            ///< left out: the activity's popup
    std::function<int()> count;            ///< the number in its badge
    std::function<int64_t()> timeLeft;     ///< seconds; left out: the activity's
    std::vector<std::string_view> events;  ///< at which count and time are read again
    /// A view of its own. It is given what the plain icon would show and do.
    std::function<Own<Node>(const PlainIconSettings& plain)> make;
};

class ActivitySideIcons : public Single<ActivitySideIcons> {
public:
    void add(SideIcon icon);
    void refresh(std::string_view activity);         ///< adds or removes that one icon, as its condition says
    Node* getNode(std::string_view activity) const;  ///< nullptr while it is not in a sidebar

    // For the sidebar.
    void load();
    void addActivityNodeToThemeFooterItem();
    void refreshSmallNode();

private:
    struct Row {
        SideIcon icon;
        NodeHandle node;
    };
    Row* find(std::string_view activity);
    void show(Row& row);

    std::map<std::string, Row, std::less<>> _rows;
};

inline ActivitySideIcons& sideIcons() { return ActivitySideIcons::getInstance(); }

}
