#pragma once
// How the server's replies, and what happens in a slot, reach the components.

namespace ravo {

void loadActivityHooks();

}
