#include "src/Systems/ActComps/Video/ActivityComponent_Video.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Video() { return activity<ActivityComponent_Video>(); }

void ActivityComponent_Video::setActivityDataLoopVideo(const Value&, std::string_view) {}

void ActivityComponent_Video::runDownloadAllVideoRes() {}

void ActivityComponent_Video::deleteVideoShowByActivityName(std::string_view) {}

void ActivityComponent_Video::setActivityVideoShowTime(std::string_view, int64_t, std::string_view) {}

}
