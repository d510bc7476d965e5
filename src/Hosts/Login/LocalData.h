#pragma once
// What the login keeps on the device for everybody, and what it clears away.

#include "src/Model/JsonStore.h"

#include <string>
#include <string_view>

namespace ravo {

class LocalData {
public:
    Value getDBWithKey(std::string_view key) const { return _database.get(key); }
    void saveDBWithKey(std::string_view key, const Value& value);
    void saveSpinIndex(const Value& value) { saveDBWithKey("spin_index", value); }
    void SavePlayedThemes(const Value& list);
    Value loadPlayedThemes() const;
    void clearPlayedThemes() { SavePlayedThemes(Value::list()); }

    /// The file goes on the first login after that.
    void recordDownloadFile(const std::string& fileName, int days = 7);
    void removeExpiredFiles();
    void removeUnusedFile(const std::string& fileName);
    /// Files that support wants from this player: pairs [name, path in the download cache]. Each goes once an install.
    void uploadAbnormalFilesToServer(int64_t userId, const Value& files);

private:
    JsonStore _database{"spinindex.db"};
};

}
