// All features of the server. A feature is a file server/features/<Name>.cpp that defines
// void load<Name>(Commands& commands), and a line here.

#include "server/Request.h"

#define FEATURES(FEATURE) \
    FEATURE(Jackpots)     \
    FEATURE(Login)        \
    FEATURE(Lobby)        \
    FEATURE(Slots)        \
    FEATURE(Wallet)

namespace ravo::server {

#define DECLARE(Name) void load##Name(Commands& commands);
FEATURES(DECLARE)

void loadFeatures(Commands& commands) {
#define LOAD(Name) load##Name(commands);
    FEATURES(LOAD)
}

}
