#pragma once
// The queue of promotional videos.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Video : public ActivityComponent, public Single<ActivityComponent_Video> {
public:
    void setActivityDataLoopVideo(const Value& record, std::string_view name);
    void runDownloadAllVideoRes();
    void deleteVideoShowByActivityName(std::string_view name);
    void setActivityVideoShowTime(std::string_view name, int64_t end_time, std::string_view url);
};

}
