#include "src/Systems/LuckyStar/LuckyStar.h"

namespace ravo {

void loadLuckyStar() {}

}
