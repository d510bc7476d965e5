#include "src/Systems/ActComps/BlindBox/ActivityComponent_BlindBox.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::BlindBox() { return activity<ActivityComponent_BlindBox>(); }

bool ActivityComponent_BlindBox::isBlindBoxPromotionAvailable() const { return false; }

}
