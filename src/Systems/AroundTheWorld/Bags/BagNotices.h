#pragma once
// Two popups that need no answer: the goods that got points, one by one, and the bags that were received.

#include "src/Systems/AroundTheWorld/AtwDialog.h"

namespace ravo {

class ATW_Bag_Prize_Single_Pop : public AtwDialog {
public:
    explicit ATW_Bag_Prize_Single_Pop(const Value& result);

private:
    void onShown() override;
    void showSingleItem(int index);

    Value _result;
};

class ATW_Bag_Prize_Get_Common_Pop : public AtwDialog {
public:
    explicit ATW_Bag_Prize_Get_Common_Pop(const Value& counts);
    void loadControls() override;
    void onClose() override;

private:
    void onShown() override;
    void arrange(int kinds);

    Value _counts;
    bool _closable = false;
};

}
