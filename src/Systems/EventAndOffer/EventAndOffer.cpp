/*
 * Starts the events hall by loading the hall and the weekly reward, then passes each FORCE_POP
 * event on to the controller as setForcePopDialogEnabled(true).
 */
#include "src/Systems/EventAndOffer/EventAndOffer.h"

#include "src/Event/EventCenter.h"
#include "src/Systems/ActComps/CBO/ActivityComponent_CBO.h"
#include "src/Systems/EventAndOffer/EventAndOfferController.h"

namespace ravo {

void loadEventAndOffer() {
    EventAndOfferController::getInstance().loadHall();
    EventAndOfferController::getInstance().loadWeekReward();
    EventCenter::getInstance().registerEvent(EVENTNAMES::ACTIVITY_C::FORCE_POP, "EventAndOfferController", [] {
        EventAndOfferController::getInstance().setForcePopDialogEnabled(true);
    });
}

}
