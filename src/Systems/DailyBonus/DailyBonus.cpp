#include "src/Systems/DailyBonus/DailyBonus.h"

namespace ravo {

void loadDailyBonus() {}

}
