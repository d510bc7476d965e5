#include "src/Systems/Birthday/Birthday.h"

namespace ravo {

void loadBirthday() {}

}
