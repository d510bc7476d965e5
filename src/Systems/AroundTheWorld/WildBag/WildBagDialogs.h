#pragma once
// The dialog in which the player spreads a wild bag's points over the open goods, in its two layouts.

#include "src/Systems/AroundTheWorld/AtwDialog.h"
#include "src/Systems/AroundTheWorld/SeasonModel.h"

namespace ravo {

class Slider;
class TableView;

/// What both layouts share: the points left, confirm with its tip, and the question at close.
class AtwWildBagDialog : public AtwDialog {
public:
    void loadControls() override;
    void onClose() override;
    void place() override;

protected:
    explicit AtwWildBagDialog(std::string_view layout);
    virtual void buildList() = 0;
    virtual void refresh();

    const std::vector<int> _shops;  ///< unfinished when the dialog opened

private:
    void onTouchConfirmBtn();
    void showTip();
    void hideTip();

    bool _asking = false;
};

/// Shops side by side; each goods has its own plus and minus.
class ATW_Wild_Bag_Pop_Dialog : public AtwWildBagDialog {
public:
    explicit ATW_Wild_Bag_Pop_Dialog(const Value&) : AtwWildBagDialog("wild_bag_pop") {}

private:
    void buildList() override;
    void updateBtnNode();
    void scrollBy(float distance);

    Handle<TableView> _list;
};

/// From season 13: shops one under another; one plus and minus act on the selected goods.
class ATW_Wild_Bag_Pop_Dialog_S13 : public AtwWildBagDialog {
public:
    explicit ATW_Wild_Bag_Pop_Dialog_S13(const Value&) : AtwWildBagDialog("wild_bag_pop_s13") {}
    void loadControls() override;

private:
    void buildList() override;
    void addSlider(TableView& list);
    void refresh() override;
    void onClosing() override;
    void changePoint(bool isAdd);
};

}
