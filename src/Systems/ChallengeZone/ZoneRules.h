#pragma once

#include "src/Systems/ChallengeZone/ZoneParts.h"

#include <set>

namespace ravo {

class TableView;

/// The zone's rules on three tabs: how it works, the games, and league and store. Pages and games count from 1.
class ActivityB_Zone_Info_Pop : public ZonePopup {
public:
    explicit ActivityB_Zone_Info_Pop(const Value& data);  ///< {index}: the page to open on
    void loadControls() override;

private:
    Node& page(int number) const { return at("root.content_node.page_" + std::to_string(number)); }
    void turnTo(int number);
    void showTabsAndTitle();
    void configGameList();
    void setExpanded(int game, bool expanded);
    void configSubPages();
    void showSubPage(int number);

    int _page, _subPage = 1;
    std::vector<std::string> _games;
    std::set<int> _expanded;
    Handle<TableView> _list;
};

}
