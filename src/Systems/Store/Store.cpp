/*
 * Supplies the store's load function, whose body is empty.
 */
#include "src/Systems/Store/Store.h"

namespace ravo {

void loadStore() {}

}
