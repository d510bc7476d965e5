#pragma once
// Asks the player to agree to the terms and the privacy policy, and shows him both. There is no way around it.

#include "src/UI/CreatorNode.h"

namespace ravo {

class PrivacyPolicyDialog : public CreatorNode {
public:
    PrivacyPolicyDialog() : CreatorNode("privacy_policy/ui/privacy_policy") {}
    void loadControls() override;
    void onBackKey() override {}
};

}
