#pragma once

namespace ravo {

/// Lists the activity popups that come with the client itself: those of the slots, and the archer's deals.
void loadActivityC();

}
