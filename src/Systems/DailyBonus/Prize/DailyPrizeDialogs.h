#pragma once

#include "src/Controllers/Reward/CommonReward.h"
#include "src/UI/CreatorNode.h"
#include "src/UI/PopupData.h"

namespace ravo {

/// Shows a day's prize, or with `day` that of the chest which this day has opened. What was booked flies at the tap.
class DailyPrizePop : public CreatorNode {
public:
    explicit DailyPrizePop(const PopupData& data);  ///< {prize, day}, with the BookedPrize
    void loadControls() override;
    void onBackKey() override { hide(); }

private:
    const Value _data;
    const BookedPrize _won;
};

/// Reminds of today's stamp at the lobby's entry. A tap beside its close button opens the map, which takes it.
class DailyPrizeForceDialog : public CreatorNode {
public:
    DailyPrizeForceDialog() : CreatorNode("daily_prize/ui/daily_prize_force_dialog") {}
    void loadControls() override;
};

std::string ordinalText(int64_t number);  ///< "8TH", "22ND"

}
