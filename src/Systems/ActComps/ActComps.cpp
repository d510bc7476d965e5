/*
 * Registers the component table first, then loads the components in its order, each under a guard.
 */
#include "src/Systems/ActComps/ActComps.h"

#include "src/Systems/ActComps/ActivityComponents.h"

namespace ravo {

void loadActComps() {
    activityCenter().setComponents(components::kAll);
    for (components::Getter* component : components::kAll) guard("activity load", [&] { component().load(); });
}

}
