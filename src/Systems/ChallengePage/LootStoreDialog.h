#pragma once
// The lucky-loot store: a grid of goods, each with its price, its discount and the purchases that are left.

#include "src/UI/CreatorNode.h"

namespace ravo {

struct LootItem;

class LootStoreDialog : public CreatorNode {
public:
    explicit LootStoreDialog(const Value& data);  ///< {need_guide}
    void loadControls() override;

private:
    void addGrid(size_t count);
    void refresh();
    void showGuide();
    static void fillCell(Node& cell, const LootItem& item);
    std::vector<NodeHandle> _cells;
    bool _needsGuide;
};

}
