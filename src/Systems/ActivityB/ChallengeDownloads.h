#pragma once
// The packages of the challenge games. A download reports through events of the group ACTIVITY_B:
// DOWNLOAD_PROGRESS {name, percent}, DOWNLOAD_FINISH {is_finish, name, received, total} and DOWNLOAD_FAILED {name}.

#include "engine/base/Handle.h"
#include "src/Systems/ActivityB/ActivityBConfig.h"

#include <set>

namespace ravo {

class ChallengeDownloads : public Tracked {
public:
    std::vector<ChallengePackage> getRelevanceRes(std::string_view bTag) const;
    std::vector<ChallengePackage> getDownloadResList(std::string_view bTag) const;  ///< with this season's keys
    bool hasDownloaded(std::string_view bTag) const;
    bool isDownloading(std::string_view bTag) const { return _running.contains(bTag); }
    void downloadResource(std::string_view bTag);
    void downloadAllLanguageRes(std::string_view language);

    // A game that was fetched in this run wears a mark until the player picks it. The lobby counts the marks.
    void setDownloadingFlag(std::string_view bTag, bool flag);
    bool getDownloadingFlag(std::string_view bTag) const { return _marked.contains(bTag); }
    int getDownloadingFinishCount() const { return static_cast<int>(_marked.size()); }

    void deleteUnuseResource();  ///< removes the folders of past seasons, once the start is over

private:
    using Tags = std::set<std::string, std::less<>>;
    void onProgress(const std::string& bTag, const Package& package, int percent);
    void reportProgress(const std::string& bTag);
    void onInstalled(const std::string& bTag, const Package& package);
    void onGivenUp(const std::string& bTag);
    void finish(const std::string& bTag, bool wasFetched);

    struct Download {
        std::map<Package, int> percents;
        std::set<Package> missing;
    };
    std::map<std::string, Download, std::less<>> _running;
    Tags _marked;
    Tags _withLanguage;  // the language changed before they were fetched: its packages come with them
};

}
