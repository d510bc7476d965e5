/*
 * Keeps waiting videos in buckets by order and hands out the first one that is already stored.
 */
#include "src/Systems/ActComps/Video/VideoQueue.h"

#include <algorithm>
#include <cmath>

namespace ravo {

void VideoQueue::push(VideoEntry entry) {
    const double order = entry.record["video_order"].asNumber();
    _buckets[order].push_back(std::move(entry));
}

std::optional<VideoEntry> VideoQueue::popActivityFromVideoQueue(
    const std::function<bool(const std::string&)>& isStored) {
    // The map runs from the lowest order up, but a stored video of order 3 overtakes one of order
    // 1 that is still missing.
    for (auto& [order, bucket] : _buckets) {
        if (order < 0 || order != std::floor(order)) continue;
        const auto found = std::ranges::find_if(bucket, isStored, &VideoEntry::url);
        if (found == bucket.end()) continue;
        VideoEntry entry = std::move(*found);
        bucket.erase(found);
        return entry;
    }
    return std::nullopt;
}

void VideoQueue::removeFirstOfEachOrder(std::string_view name) {
    // Takes at most one entry from each bucket; further ones of that name stay.
    for (auto& [order, bucket] : _buckets)
        if (const auto found = std::ranges::find(bucket, name, &VideoEntry::activity_name); found != bucket.end())
            bucket.erase(found);
}

}
