#pragma once

namespace ravo {

class Journey;

/// Steps that bring the game to where a feature begins: login, relogin, popup, turn, language. docs/journeys.md.
void addGameSteps(Journey& journey);

}
