#pragma once
#include "src/UI/CreatorNode.h"

namespace ravo {

constexpr char kFacebookGuide[] = "userguide_facebook";

/// Tells what the player gains when he connects his account, and connects it.
class FacebookGuide : public CreatorNode {
public:
    FacebookGuide();
    void loadControls() override;
    void place() override;
};

/// False on a device without that sign-in, and where it is the only one.
bool hasFacebookSignIn();
/// Shows the guide to who has just bought something and is not signed in there, once a day.
void offerFacebookGuide();

}
