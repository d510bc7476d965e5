/*
 * Forwards the guide shown after a purchase to the Facebook guide.
 */
#include "src/Systems/Absent/UserGuideControl.h"

#include "src/UI/Dialog/FacebookGuide.h"

namespace ravo {

void UserGuideControl::purchaseShowEmailOrFacebookDialog() { offerFacebookGuide(); }

}
