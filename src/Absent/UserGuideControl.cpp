/*
 * Turns the request for an email or Facebook dialog into the Facebook guide.
 */
#include "src/Absent/UserGuideControl.h"

#include "src/Hosts/Login/View/FacebookGuide.h"

namespace ravo {

void UserGuideControl::purchaseShowEmailOrFacebookDialog() { offerFacebookGuide(); }

}
