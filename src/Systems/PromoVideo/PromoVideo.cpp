#include "src/Systems/PromoVideo/PromoVideo.h"

namespace ravo {

void loadPromoVideo() {}

}
