#pragma once
// The activities' promo videos: each is fetched after the start-up downloads and shown once in the lobby.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/Video/VideoCleanup.h"
#include "src/Systems/ActComps/Video/VideoQueue.h"

namespace ravo {

class ActivityComponent_Video : public ActivityComponent, public Single<ActivityComponent_Video> {
public:
    void load() override;
    void reset() override;

    // The queue.
    void onSchedule(const Value& daily_config) override;
    void setActivityDataLoopVideo(const Value& record, std::string_view name);
    void showNextVideo(Once<> callback = {});  ///< shows all that are stored, one after the other
    void deleteVideoShowByActivityName(std::string_view name) { _queue.removeFirstOfEachOrder(name); }

    // Downloads.
    void runDownloadAllVideoRes();                          ///< of what was queued since the last call
    void downloadMultiLanVideo(std::string_view language);  ///< in any letter case

    // What this device has shown. Another end time or address is another video.
    void setActivityVideoShowTime(std::string_view name, int64_t end_time, std::string_view url);
    bool isActivityVideoHasShown(std::string_view name, int64_t end_time, std::string_view url) const;
    void clearActivityVideoShowTime();  ///< debug builds: forgets the marks of this login

    VideoCleanup cleanup;

private:
    struct ParkedDownload {
        std::string url;
        std::string language;  ///< empty: for all
    };

    void addActivityIntoVideoQueue(const Value& record, const std::string& name, const std::string& language);

    VideoQueue _queue;
    std::vector<ParkedDownload> _parked;
    std::map<std::string, std::map<std::string, std::string>> _languageUrls;  // by language and entry name
    std::map<std::string, int64_t> _debugMarks;                               // end times by entry name
};

}
