#pragma once
// The lucky-loot store: a grid of goods, each with its price, its discount and the purchases that are left.

#include "src/UI/CreatorUI/CreatorNode.h"

namespace ravo {

struct LootItem;

class LootStoreDialog : public CreatorNode {
public:
    LootStoreDialog() : CreatorNode("b_system_common/ui/b_store") {}
    void loadControls() override;

private:
    void addGrid(size_t count);
    void refresh();
    static void fillCell(Node& cell, const LootItem& item);
    std::vector<NodeHandle> _cells;
};

}
