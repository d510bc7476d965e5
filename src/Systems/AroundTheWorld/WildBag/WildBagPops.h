#pragma once
// The wild bag's small popups: that one has arrived, and the question before an allocation is given up.

#include "src/Systems/AroundTheWorld/AtwDialog.h"

namespace ravo {

class ATW_Wild_Bag_Prize_Pop : public AtwDialog {
public:
    explicit ATW_Wild_Bag_Prize_Pop(const Value& bags);
    void loadControls() override;
    void onClose() override;

private:
    void onShown() override;
    void onTouchGo();
    double secondsLeft() const;
    bool canUseBag() const;

    double _windowEnd;  // server seconds
    bool _canClick = false;
};

class ATW_Wild_Bag_Close_Pop : public AtwDialog {
public:
    ATW_Wild_Bag_Close_Pop() : AtwDialog("wild_bag_close") {}
    void loadControls() override;

private:
    void onTouchNow();
};

}
