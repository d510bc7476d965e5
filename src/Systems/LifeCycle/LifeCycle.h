#pragma once

namespace ravo {

/// Registers the replies, popups and lobby entries of the activities for new and returning players.
void loadLifeCycle();

}
