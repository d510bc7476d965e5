#pragma once
// The shops and goods in the lists of the two allocation dialogs. The lists use them again for other shops.

#include "engine/scene/Node.h"
#include "src/Systems/AroundTheWorld/SeasonModel.h"
#include "src/UI/CreatorNode.h"

namespace ravo {

class TableView;

/// A piece of a list, drawn from a layout of the season.
class WildBagPiece : public Node {
protected:
    explicit WildBagPiece(std::string_view layout);
    template <class T = Node>
    T& at(std::string_view path) const {
        return nodeAt<T>(*_layout, path, name());
    }

private:
    NodeHandle _layout;
};

/// One goods, with what is placed on it.
class WildBagGoodsCell : public WildBagPiece {
public:
    void updateNode(std::optional<AtwGoodsId> goods);  ///< none hides the cell

protected:
    explicit WildBagGoodsCell(std::string_view layout);
    void refresh();
    virtual void showAllocation(int64_t placed) = 0;

    AtwGoodsId _goods;
};

class ATW_Wild_Bag_Small_Item : public WildBagGoodsCell {
public:
    ATW_Wild_Bag_Small_Item();

private:
    void showAllocation(int64_t placed) override;
};

class ATW_Wild_Bag_Small_Item_S13 : public WildBagGoodsCell {
public:
    ATW_Wild_Bag_Small_Item_S13();

private:
    void showAllocation(int64_t placed) override;
};

/// A column: the shop's title over a list of its open goods, two a row.
class ATW_Wild_Bag_Big_Item : public WildBagPiece {
public:
    ATW_Wild_Bag_Big_Item();
    void updateNode(int level);

private:
    void updateChoosenNode();
    void fillRow(Node& row, int index) const;

    int _level = 1;
    std::vector<AtwGoodsId> _open;
    Handle<TableView> _list;
};

/// A row: the shop's title line over a grid of its open goods, four a line.
class ATW_Wild_Bag_Big_Item_S13 : public WildBagPiece {
public:
    ATW_Wild_Bag_Big_Item_S13() : WildBagPiece("wild_bag_item_big_s13") {}
    static float heightOf(int level);
    void updateNode(int level);

private:
    std::vector<Handle<WildBagGoodsCell>> _cells;
};

}
