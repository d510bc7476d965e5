#pragma once

namespace ravo {

/// Registers the replies, popups and lobby entries of the activities inside slots.
void loadSlotActivities();

}
