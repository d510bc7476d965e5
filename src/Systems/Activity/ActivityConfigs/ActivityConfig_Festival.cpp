/*
 * Offers pay_to_sign_in while the hour promotion component's hourPromotion check-in is on offer,
 * and takes the end time from that same record.
 */
#include "src/Systems/ActComps/HourPromotion/ActivityComponent_HourPromotion.h"
#include "src/Systems/Activity/ActivityConfigs/ActivityModules.h"

namespace ravo {

namespace {

const CheckIn& payToSignIn() { return activity<ActivityComponent_HourPromotion>().hourPromotion; }

}

ActivityRuleTable rulesOfFestival() {
    return {
        {"pay_to_sign_in",
         {.enable_func = [] { return payToSignIn().isOffered(); }, .end_time = [] { return payToSignIn().endTime(); }}},
    };
}

}
