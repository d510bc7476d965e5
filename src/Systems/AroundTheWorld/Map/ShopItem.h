#pragma once
// One goods on the shop page: in progress, complete with its collect button, or collected.

#include "engine/scene/Node.h"
#include "src/Systems/AroundTheWorld/SeasonModel.h"

namespace ravo {

class ATW_Shop_Item : public Node {
public:
    static constexpr float kWidth = 230;
    struct Page {
        std::function<void(AtwGoodsId)> onTouchItem;
        std::function<void(AtwGoodsId, Vec2 world)> onCollect;
    };
    explicit ATW_Shop_Item(Page page);

    void updateRootNode(AtwGoodsId goods);

private:
    NodeHandle _root;
    AtwGoodsId _goods;
};

}
