#pragma once
// What the player sees of the welcome-home quest: its popups, its turns at the lobby's door, and its sidebar icon.

namespace ravo {

class WelcomeHome;

void loadWelcomeHomeScreens(WelcomeHome& quest);

}
