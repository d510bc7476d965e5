#pragma once
// The vault's badge page: totals by tier, the way into the pick game, and a grid of the slots with their badges.

#include "src/Systems/Badge/BadgeRecords.h"
#include "src/UI/CreatorUI/NodeAt.h"

namespace ravo {

class TableView;

class Badge_Dialog : public Node {
public:
    explicit Badge_Dialog(bool isPortrait);

private:
    void listen();
    void refreshPickNode();
    void createTableview();
    void showTableview(bool retain_pos = false);
    void updateTableview();  ///< flips the filter
    void fillRow(Node& row, int index);
    void fillSlot(Node& slot, const BadgeBrief& brief);
    void onSlotTouch(Node& slot, int tid);
    void showThemeLockTip(Node& tip);
    void checkLoading();
    int perRow() const { return _portrait ? 3 : 4; }

    const bool _portrait;
    Node& _page;
    bool showfinish;            // on: slots with all their badges are left out
    const BadgeBriefs _briefs;  // as they were when the tab opened
    std::vector<BadgeBrief> _listed;
    Handle<TableView> _table;
    NodeHandle _lockTip, _waitingItem;
};

}
