#pragma once
// Two places: the writable folder, and the resource roots, searched in order (unpacked packages first).

#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

/// True for a relative path that stays inside its root: no "..", no leading "/", no backslash, no drive, no NUL.
bool isSafePath(std::string_view path);
/// The full path of the file that `path` names below `root`, or empty. A link that leads out of the root counts as
/// absent.
std::string fileBelow(const std::string& root, std::string_view path);
/// The same for a file that is to be written there: its folders are made.
std::string newFileBelow(const std::string& root, std::string_view path);

/// Any thread may read; paths are added on the game thread.
class Files {
public:
    Files(std::string writable, std::vector<std::string> resourceRoots);

    const std::string& writablePath() const { return _writable; }  ///< ends in "/"
    const std::vector<std::string>& searchPaths() const { return _roots; }
    void addSearchPath(std::string root, bool front = true);
    /// From now on this folder counts as absent unless it lies below the writable folder.
    void leaveOut(std::string folder);

    /// The full path of a resource, or empty. Cheap: asked very often.
    std::string resolve(std::string_view resource) const;
    bool exists(std::string_view resource) const { return !resolve(resource).empty(); }
    std::optional<std::string> read(std::string_view resource) const;
    void changed();           ///< a package arrived or went: forget what was found before
    int64_t changes() const;  ///< how often resources have changed, for those who keep what they have read

    // By full path, below the writable folder; anything else is refused with a line in the log.
    bool write(const std::string& path, std::string_view bytes);  ///< whole or not at all, also when killed in between
    bool remove(const std::string& path);                         ///< true when it is gone, also when it never was
    bool makeFolder(const std::string& path);
    bool removeFolder(const std::string& path);  ///< with what is in it; never follows a link

    // By full path, below the writable folder or a resource root.
    bool isFile(const std::string& path) const;
    bool isFolder(const std::string& path) const;
    int64_t size(const std::string& path) const;  ///< -1: no such file
    std::optional<std::string> readFull(const std::string& path) const;
    std::vector<std::string> list(const std::string& folder) const;  ///< names, sorted

private:
    bool mayWrite(const std::string& path) const;
    bool mayRead(const std::string& path) const;
    bool isLeftOut(std::string_view resource) const;
    void changedAt(const std::string& path);
    std::string _writable;
    std::vector<std::string> _roots;
    std::set<std::string, std::less<>> _leftOut;
    struct Cache;
    std::shared_ptr<Cache> _cache;
};

}
