#pragma once
// The two paid check-ins, "pay_to_sign_in" and "four_hours_to_check_in". CheckIn.h has their rules.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/HourPromotion/CheckIn.h"

namespace ravo {

class ActivityComponent_HourPromotion : public ActivityComponent, public Single<ActivityComponent_HourPromotion> {
public:
    static constexpr int kPayToSignInId = 21088, kDailySignId = 20093;
    CheckIn hourPromotion;  ///< "pay_to_sign_in"
    CheckIn dailySign;      ///< "four_hours_to_check_in"

    ActivityComponent_HourPromotion();
    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;
    /// Appends the id of a card that outlasts its schedule. Only the first check-in's record is asked.
    void addAdvertiseNotConfigButShowHourPromotion(const std::function<bool(int id)>& isPresent,
                                                   std::vector<int>& ids) const;

    static void sendCollectHourPromotionBonusCoins();

private:
    void onCollectHourPromotionBonusCoins(const Value& reply);
};

}
