#pragma once
// Which package belongs to an activity, and when it is fetched: before the lobby opens, right after, or a day ahead.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "src/Common/DownloadTypes.h"
#include "src/Controllers/Download/PackageUsers.h"

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

struct ActivityPackage {
    std::string typeName;
    int type = 0;
    std::string key;  ///< empty: it has none
};

class ActivityDownloads : public Single<ActivityDownloads>, public PackageUsers {
public:
    ActivityDownloads() { signIn(); }
    void load();  ///< notes whether this is the first start after the installation
    void reset();

    /// By its slot, by its festival skin, or a system package in its season's form. `tid` goes before the schedule's.
    virtual ActivityPackage getDownKeyAndDownTypeEnumByAcName(std::string_view name, std::optional<int> tid = {}) const;
    virtual std::string getFeativalCResKey(int type, std::string_view name) const;  ///< "f3"; empty for other types
    std::string getPlainKey(std::string_view name) const;                           ///< without its season
    bool needDownloadByAcName(std::string_view name) const;
    /// Fetches its package and the related ones where they are missing, and has the screen refreshed when one has come.
    /// `then` runs once all are here; the same asker's later call takes the place of his earlier one.
    void fetchPackage(int activity_type, std::string_view asker, std::function<void()> then = {},
                      std::optional<PRIORITY_DATA> place = {});

    // What the downloads ask.
    bool isAnyOn(std::string_view key) const override;
    std::vector<Package> packagesOfToday() const override;
    bool checkHasThemeACRecent(std::string_view folder) const override;

    // For the schedule and the login.
    void changeAcDownloadKey(std::string_view name);  ///< gives its entry the key of this season
    void handleCActivityDownload(std::string_view name, const Value& record, bool is_login);
    void handleComebackAcDownload();
    void downloadResAfterLogin();
    void preloadNextDayActivity(const Value& next_day_activity);  ///< [[id, tid], ...]
    void preloadNextDayActivityRes();

    const std::vector<std::string>& getLoginDownloadList() const { return _loginDownloadList; }
    const std::vector<Package>& getPreloadList() const { return _preloadActivityRes; }

private:
    std::vector<Package> packagesOf(std::string_view name) const;  // its own and the related ones
    bool isAwaitedAtLogin(std::string_view name, const Value& record) const;
    void downloadCActivity(std::string_view name);
    void preloadNextDayActivityTheme(std::string_view name, int tid);
    void changeThemeACDownloadConfig(std::string_view name, int tid, bool preload);

    std::vector<std::string> _loginDownloadList;
    std::vector<Package> _preloadActivityRes;

    // These outlast a login.
    std::set<std::string, std::less<>> _curActivityName;
    bool _isNewInstall = false;
};

inline ActivityDownloads& activityDownloads() { return ActivityDownloads::getInstance(); }

}
