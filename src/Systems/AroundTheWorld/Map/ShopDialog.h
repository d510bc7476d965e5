#pragma once
// The page of one shop: its prize and its goods. It slides to the neighbouring shops.

#include "src/Systems/AroundTheWorld/AtwDialog.h"
#include "src/Systems/AroundTheWorld/SeasonModel.h"

namespace ravo {

class ATW_Guide_Node;

class ATW_Shop_Dialog : public AtwDialog {
public:
    explicit ATW_Shop_Dialog(const Value& data);  ///< {level}

    void loadControls() override;
    void place() override;

private:
    void listenEvents();
    void configNavigation();
    void onShown() override;
    void onClosing() override;

    void updateFrame();  // everything but the goods
    void updateShopItem(Node& slot, int level);
    void updateShopItemShowIndex(int level);
    void fadeFrame(float opacity);

    void onTouchItem(AtwGoodsId goods);
    void collect(AtwGoodsId goods, Vec2 world);
    void sendCollect(AtwGoodsId goods);
    void setCollecting(bool collecting);

    void onGuideIndex();
    void updateGuideNode();

    int _level;
    bool _sliding = false;
    bool _collecting = false;
    bool _showsCommodityPop = false;
    NodeHandle _itemView, _prizeBlock;  // the tutorial lifts them out of their paths
    NodeHandle _shownSlot, _spareSlot;
    Handle<ATW_Guide_Node> _guide;
};

}
