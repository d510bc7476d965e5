#pragma once

namespace ravo {

/// The lobby's place in the list of modules: replies, and what others ask of it.
void loadLobby();

}
