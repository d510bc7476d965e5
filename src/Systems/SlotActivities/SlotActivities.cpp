/*
 * Supplies the slot activities' load function, whose body is empty.
 */
#include "src/Systems/SlotActivities/SlotActivities.h"

namespace ravo {

void loadSlotActivities() {}

}
