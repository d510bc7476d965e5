#pragma once
// Bags that came opened, one at a time: each is announced, flies aside and gives out its goods.

#include "src/Systems/AroundTheWorld/AtwDialog.h"

namespace ravo {

class Skeleton;

class ATW_Bag_Prize_Pop : public AtwDialog {
public:
    explicit ATW_Bag_Prize_Pop(const Value& data);  ///< {bags_list, is_spin, get_bag}
    void loadControls() override;

private:
    void onShown() override;
    void leaveScene() override;
    const Value& bag() const { return _data["bags_list"][_bagIndex]; }
    int kind() const;
    std::string clip(int number) const;  ///< of the bag's kind: 1 arrives, 3 waits, 2 opens, 4 is open
    void playBag(int once, int loop);

    void checkNextBag();
    void playActionShowBag();
    void onTouchOpen();
    void showPage(int page);
    bool checkBagFull() const;
    void showBagFull();

    Value _data;
    int _bagIndex = 0;
    bool _waitsToOpen = false;
    Handle<Skeleton> _skeleton;
};

}
