#pragma once
// Christmas: sign-in, delivery, jolly, missions and the tree.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Christmas : public ActivityComponent, public Single<ActivityComponent_Christmas> {};

}
