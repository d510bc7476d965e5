/*
 * Supplies the rules for a daily check-in and a blind box sale. Both are lambdas or functions that
 * read the components when asked, so an answer follows the latest record.
 */
#include "src/Systems/ActComps/BlindBox/ActivityComponent_BlindBox.h"
#include "src/Systems/ActComps/HourPromotion/ActivityComponent_HourPromotion.h"
#include "src/Systems/Activity/ActivityConfigs/ActivityModules.h"

namespace ravo {

namespace {

const CheckIn& dailyCheckIn() { return activity<ActivityComponent_HourPromotion>().dailySign; }
const Value& blindBoxRecord() { return activity<ActivityComponent_BlindBox>().getBlindBoxPromotionData(); }

bool isBlindBoxUnsold() {
    // A missing collect_flag counts as 1, so without a record the sale stays off. It is on only
    // with a flag of 0 and a purchase_count other than 1.
    return blindBoxRecord()["collect_flag"].asInt(1) == 0 && blindBoxRecord()["purchase_count"].asInt() != 1;
}

}

ActivityRuleTable rulesOfIndependence() {
    return {
        {"four_hours_to_check_in",
         {.enable_func = [] { return dailyCheckIn().isOffered(); },
          .end_time = [] { return dailyCheckIn().endTime(); }}},
        {"blind_box_promotion",
         {.enable_func = isBlindBoxUnsold, .end_time = [] { return blindBoxRecord()["end_ts"].asInt(-1); }}},
    };
}

}
