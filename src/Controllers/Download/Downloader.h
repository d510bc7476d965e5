#pragma once
// What the login asks of the package downloader. That one derives from it and signs itself in with setDownloader; until
// then everything is part of the install, and there is nothing to fetch.

#include "engine/App.h"
#include "engine/base/Function.h"
#include "src/Common/DownloadTypes.h"

#include <functional>
#include <string>
#include <vector>

namespace ravo {

struct EntrancePackage {
    Package id;
    int64_t zipBytes = 0;  ///< 0: not known
    std::string forceType{DOWN_FORCE_TYPE::DEFAULT};
};

class Downloader {
public:
    virtual ~Downloader() = default;

    virtual void initPackageVersions() {}
    virtual void MergeResVersion() {}  ///< what came with the install need not be fetched
    virtual bool needDownload(const Package&) const { return false; }

    // What must be there before the lobby opens.
    virtual void forceEntranceDownload(const Package&) {}
    virtual std::vector<EntrancePackage> getEntranceDownloadList() const { return {}; }

    using Progress = std::function<void(int64_t received, int64_t total)>;
    /// `done` hears whether the package is there. `ahead`: it may wait for what is more urgent.
    virtual void download(const Package&, Function<void(bool)> done, Progress /*progress*/ = {},
                          bool /*ahead*/ = false) {
        done(true);
    }
    /// The lobby opens, and nothing more will be forced: what matters less follows when all that is fetched has come.
    virtual void startCheckNotifyEnterGameDownloadFinish() {}
    virtual void cleanWaitingResAll() {}  ///< drops what has not started
    virtual void reset() {}               ///< the same, and forgets who waits for what runs
};

class Downloaders : public Single<Downloaders> {
public:
    Downloader& current() { return *_current; }
    void set(Downloader* downloader) { _current = downloader ? downloader : &_none; }

private:
    Downloader _none;
    Downloader* _current = &_none;
};

inline Downloader& downloader() { return Downloaders::getInstance().current(); }
inline void setDownloader(Downloader* downloader) { Downloaders::getInstance().set(downloader); }

}
