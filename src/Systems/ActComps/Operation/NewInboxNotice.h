#pragma once
// The notice that points to the new inbox. It comes with each login until the player has been there.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

namespace ravo::newInbox {

void load();
void onLoginCheckNewInboxJumpup();
/// Data: {isAlreadyInRWC}, when the inbox is open; the notice then shows for the last time.
void checkShowNewInbox(const Value& data, Once<> callback = {});

}
