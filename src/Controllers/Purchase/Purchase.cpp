#include "src/Controllers/Purchase/Purchase.h"

namespace ravo {

void loadPurchase() {}

}
