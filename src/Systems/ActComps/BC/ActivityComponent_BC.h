#pragma once
// The prizes that flames earn in Razodod Uzederezu's challenge against the computer.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

struct PlainPage;

class ActivityComponent_BC : public ActivityComponent, public Single<ActivityComponent_BC> {
public:
    void load() override;
    void setData(const Value& data, std::string_view from) override;

    bool canCollectRazododUzederezuPVE() const;
    void sendCollectBCChallenge(int prizeIndex);  ///< from 1

private:
    void fillPrizes(PlainPage& page);
    void setRazododUzederezuPVEData(Value record);
    void onCollectBCChallenge(const Value& data);
};

}
