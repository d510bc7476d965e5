#pragma once
// The bubble with the tokens of a challenge game, at the ball of the portrait sidebar and beside the game's entry.

namespace ravo {

/// Only some of the games have one.
void addChallengeTips();

}
