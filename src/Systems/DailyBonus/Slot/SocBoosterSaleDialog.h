#pragma once
// Offers slot blast on the way to the daily slot. However it closes, the loading screen follows.

#include "src/Systems/DailyBonus/Slot/LandscapeDialog.h"

namespace ravo {

class SocBoosterSaleDialog : public LandscapeDialog {
public:
    explicit SocBoosterSaleDialog(const Value& data);
    void loadControls() override;
    void show(double delay) override;

private:
    void onClosing() override;
    void buy();
    void onBought();
    bool isCovered() const;

    Value _data, _offer;
    float _uncoveredFor = 0;  // seconds, since the purchase
};

}
