#pragma once
// Once a week, deletes the stored videos that no schedule of this run has named.

#include <set>
#include <string>
#include <string_view>

namespace ravo {

class VideoCleanup {
public:
    void addTodayVideoUrl(std::string_view url);
    bool isTodayVideoByVideoName(std::string_view path) const;
    /// Runs some seconds later, unless the player has left the lobby by then.
    void deleteUselessVideo() const;

    static bool isDeleteVideoTime();
    static void storeDeleteVideoTime();
    static void resetDeleteVideoTime();

private:
    void deleteNow() const;

    std::set<std::string, std::less<>> _todayNames;
};

}
