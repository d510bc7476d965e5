#pragma once
// The spin-up: a wheel that is offered after a purchase of coins. StoreControl::showSpinupDialog opens its popups.

namespace ravo {

void addSpinUpPopups();

}
