#pragma once

#include "src/UI/CreatorNode.h"

namespace ravo {

/// Shows a prize that has been credited: a day's, or with `day` that of the chest which this day has opened.
class DailyPrizePop : public CreatorNode {
public:
    explicit DailyPrizePop(const Value& data);  ///< {prize, day}
    void loadControls() override;
    void onBackKey() override { hide(); }

private:
    const Value _data;
};

/// Reminds of today's stamp at the lobby's entry. A tap beside its close button leads to the map.
class DailyPrizeForceDialog : public CreatorNode {
public:
    DailyPrizeForceDialog() : CreatorNode("daily_prize/ui/daily_prize_force_dialog") {}
    void loadControls() override;
};

std::string ordinalText(int64_t number);  ///< "8TH", "22ND"

}
