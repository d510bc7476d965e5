#pragma once
// A player who closes whatever opens by itself.

#include "src/Journey/FeatureSteps.h"

namespace ravo {

class Dialog;
class Journey;

Dialog* frontDialog();  ///< the open one that lies over all others, or nullptr

/// close popups [MOST]: until the game has been at rest for a while. Fails when more than MOST have come; one that
/// opens over another is part of it.
std::string closePopupsStep(Journey& journey, const StepWords& words);

}
