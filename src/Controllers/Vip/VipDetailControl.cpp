/*
 * Hands the levels to the user's refreshVip, then calls done directly.
 */
#include "src/Controllers/Vip/VipDetailControl.h"

#include "src/Model/User.h"

namespace ravo {

void VipDetailControl::playVipLevelUp(const Value& levels, Once<> done, bool) {
    User::getInstance().refreshVip(levels, true);
    done();
}

}
