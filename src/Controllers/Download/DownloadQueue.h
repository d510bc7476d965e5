#pragma once
// Which packages are to be fetched, and whose turn it is. One priority is served at a time: while anything of a smaller
// value waits or loads, nothing of a larger one starts.

#include "src/Controllers/Download/Catalogue.h"

#include <map>
#include <vector>

namespace ravo {

/// As the package's type and key say.
PRIORITY_DATA initDownloadPriority(const Package& package, const RES_CONFIG& config);

class DownloadQueue {
public:
    /// One turn of a package. After a reset, what still runs ends with a turn that no longer counts.
    struct Turn {
        Package package;
        uint64_t number = 0;
        double delay = 0;  ///< seconds until it starts: together they would hold each other up
        bool triesOnce = false;
    };

    /// Queues the package unless it waits, loads or was fetched in this run. What only waits to be preloaded takes the
    /// new place. True when it was queued. `triesOnce`: until somebody else asks, its first failure is final.
    bool request(const Package& package, PRIORITY_DATA place, bool triesOnce = false);
    /// Those whose turn it is; they count as loading from now on.
    std::vector<Turn> takeNext();

    bool isCurrent(const Turn& turn) const;
    void succeeded(const Turn& turn);
    /// True when it waits for another try: behind the others, and only once.
    bool needRetryErrorRes(const Turn& turn);

    void resetResDownloadState(const Package& package);  ///< what has ended may be requested again
    void clear() { _tasks.clear(); }
    // Drops what waits.
    void dropAll();
    void drop(DOWNLOAD_PRIORITY priority);
    void dropLanguage(std::string_view language);  ///< in every priority

    std::optional<DOWNLOAD_PRIORITY> served() const;  ///< the one whose turn it is; none: nothing waits or loads
    bool checkAllDownloadFinish() const;              ///< only languages are left
    bool isActive(const Package& package) const;      ///< it waits or loads

private:
    struct DownloadTask {
        PRIORITY_DATA place;
        uint64_t turn = 0;  ///< also the order in which they came
        int try_count = 0;  ///< how often it failed
        bool triesOnce = false;
        DOWNLOAD_RES_STATE state = DOWNLOAD_RES_STATE::WAITING;
        bool isActive() const { return state <= DOWNLOAD_RES_STATE::LOADING; }
    };
    DownloadTask* current(const Turn& turn);
    template <class Test>
    void dropWaiting(Test test);

    std::map<Package, DownloadTask> _tasks;
    uint64_t _turns = 0;
};

}
