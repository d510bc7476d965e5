#pragma once
// One goods in detail. Both take {level, index}.

#include "src/Systems/AroundTheWorld/AtwDialog.h"
#include "src/Systems/AroundTheWorld/SeasonModel.h"
#include "src/UI/PopupController.h"

namespace ravo {

/// From the shop page; it pages through the goods of that shop.
class ATW_Commodity_Pop : public AtwDialog {
public:
    explicit ATW_Commodity_Pop(const Value& data);
    void loadControls() override;

private:
    void onShown() override;
    void bounceIcon(float delay);
    void updateRootNode();

    AtwGoodsId _goods;
};

struct AtwDetailCalls {
    std::function<void(Dialog&)> onShowFunc;
};

/// From a goods icon of another feature: what completing the goods brings, with the prizes that it sets free.
class ATW_Shop_Item_Detail_Dialog : public AtwDialog {
public:
    enum class Variant { Normal, Shop, Season };
    /// The season's or the shop's when no other goods of it is open.
    static Variant variantOf(const SeasonModel& model, AtwGoodsId goods);

    explicit ATW_Shop_Item_Detail_Dialog(const PopupData& data);
    void loadControls() override;
    void show(double delay) override;

private:
    void showCoins(Variant variant);

    AtwGoodsId _goods;
    AtwDetailCalls _calls;
};

}
