#include "src/Systems/ActComps/MiniGame/ActivityComponent_MiniGame.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::MiniGame() { return activity<ActivityComponent_MiniGame>(); }

}
