#pragma once
// The promo videos that wait to be shown: by order, and within an order as they came.

#include "engine/base/Value.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace ravo {

struct VideoEntry {
    std::string activity_name;  ///< with "_german" and the like for a language copy
    Value record;               ///< of the schedule: {videoUrl, video_order, end_time, dialog}

    std::string url() const { return record["videoUrl"].asText(); }  ///< the main video's, also for a copy
};

class VideoQueue {
public:
    void push(VideoEntry entry);
    /// Takes out the first entry whose video is stored. Orders below 0 or with a fraction are never taken.
    std::optional<VideoEntry> popActivityFromVideoQueue(const std::function<bool(const std::string& url)>& isStored);
    void removeFirstOfEachOrder(std::string_view name);

private:
    std::map<double, std::vector<VideoEntry>> _buckets;
};

}
