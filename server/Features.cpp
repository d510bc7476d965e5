// All features of the server. A feature is a file server/features/<Name>.cpp that defines
// void load<Name>(Commands& commands). CMake lists them, in alphabetical order, as FEATURES in
// ServerFeatures.h. Code that features share lies in a subfolder, or in server/.

#include "server/Request.h"

#include "ServerFeatures.h"

namespace ravo::server {

#define DECLARE(Name) void load##Name(Commands& commands);
FEATURES(DECLARE)

void loadFeatures(Commands& commands) {
#define LOAD(Name) load##Name(commands);
    FEATURES(LOAD)
}

}
