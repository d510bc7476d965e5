#pragma once

namespace ravo {

/// Sets up the notification prompts when the game starts.
void loadNotification();

}
