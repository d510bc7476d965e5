#include "src/Systems/ChallengeZone/ChallengeZone.h"

namespace ravo {

void loadChallengeZone() {}

}
