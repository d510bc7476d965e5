#pragma once
// A player who closes whatever opens by itself.

#include "src/Journey/FeatureSteps.h"
#include "src/UI/PopupController.h"

namespace ravo {

class Journey;

/// close popups [MOST]: until the game has been at rest for a while. Fails when more than MOST have come; one that
/// opens over another is part of it.
std::string closePopupsStep(Journey& journey, const StepWords& words);

}
