#pragma once

namespace ravo {

/// Lists the video dialog among the activities' popups.
void loadPromoVideo();

}
