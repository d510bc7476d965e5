#include "src/Systems/EventAndOffer/EventAndOffer.h"

#include "src/Systems/EventAndOffer/EventAndOfferController.h"

namespace ravo {

void loadEventAndOffer() {
    EventAndOfferController::getInstance().loadHall();
    EventAndOfferController::getInstance().loadWeekReward();
}

}
