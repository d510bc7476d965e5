#pragma once
// How the prizes of the ad wheel and of the day's stages are drawn and collected.

#include "src/Controllers/Reward/TapCollect.h"

namespace ravo {

class Button;

void drawAdPrize(Node& holder, const Value& prize, float scale = 1);  ///< centred on its parent
/// Switches the button off, flies coins and chips from it, then sends the request. Returns the seconds of the flight.
float collectAdPrize(const Value& prize, Button& button, TapCollect request);

}
