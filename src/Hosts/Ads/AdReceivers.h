#pragma once

namespace ravo {

/// The receivers of the offers in ThemeOffers, and of modules that register none themselves.
void loadAdReceivers();

}
