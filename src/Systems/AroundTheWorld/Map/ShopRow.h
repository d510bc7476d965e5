#pragma once
// The main dialog's row of shops, which the player drags sideways.

#include "engine/scene/Lists.h"

namespace ravo {

/// One shop of the row. It is used again for whichever shop its slot shows.
class ATW_Level_Item : public Node {
public:
    explicit ATW_Level_Item(std::function<void(int level)> onTouchItem);
    /// With `play_plus_action` a plus round still has the first round's look.
    void updateRootNode(int level, bool play_plus_action);

private:
    NodeHandle _root;
    int _level = 1;
};

class AtwShopRow : public Component {
public:
    AtwShopRow(std::function<void(int level)> onTouchItem, bool play_plus_action)
        : _onTouchItem(std::move(onTouchItem)), _beforePlus(play_plus_action) {}
    void attached() override;

    void reload();
    void centre(int level);
    void turnToPlus();            ///< the shops that show bounce into the plus look
    Node* shop(int level) const;  ///< nullptr when it is out of sight

private:
    void fill(Node& slot, int index);

    std::function<void(int level)> _onTouchItem;
    bool _beforePlus;
    Handle<TableView> _table;
};

}
