#pragma once
// The billing of a game that is played against the local server. It takes no money and asks for no payment data: a
// sheet says so, and offers Pay and Cancel. A paid order stays on disk until it is finished.

#include "engine/platform/Services.h"
#include "src/UI/CreatorNode.h"
#include "src/UI/PopupData.h"

namespace ravo {

class PracticeBilling : public Billing {
public:
    void buy(const std::string& product, Function<void(Outcome, const Purchase&)> done) override;
    void unfinished(Function<void(const std::vector<Purchase>&)> found) override;
    void finish(const Purchase& purchase) override;
    std::string price(const std::string&) const override { return {}; }

    static std::vector<Purchase> openOrders();
};

/// The popup "practice_purchase": {price}.
class PracticeSheet : public CreatorNode {
public:
    struct Calls {
        std::function<void()> pay;
    };
    explicit PracticeSheet(const PopupData& data);
    void loadControls() override;
    void onBackKey() override { hide(); }

private:
    double _price;
    Calls _calls;
};

}
