#include "src/Systems/ActComps/Operation/ActivityComponent_Operation.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Operation() { return activity<ActivityComponent_Operation>(); }

int ActivityComponent_Operation::getUserBindedEmailFlag() const { return 0; }

bool ActivityComponent_Operation::isSpinupCloseCollected() const { return false; }

}
