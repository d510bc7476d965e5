/*
 * Finds resources in an ordered list of roots and keeps access by full path within those roots and
 * the writable folder. resolve() asks Cache first and walks the roots only on a miss; a change to
 * the roots, or to a file that may lie in one, empties that cache and raises its count of changes.
 * The full-path methods pass mayRead or mayWrite, which check a path twice: as it is written and,
 * with links followed, where it leads. One shared mutex in the cache covers the roots, the
 * left-out folders and the cached answers; the Cache methods expect their caller to hold it.
 */
#include "engine/storage/Files.h"

#include "engine/base/Log.h"
#include "engine/storage/WholeFile.h"

#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <iterator>
#include <mutex>
#include <shared_mutex>
#include <unordered_map>

namespace fs = std::filesystem;

namespace ravo {

namespace {

std::string asFolder(std::string path) {
    if (path.empty() || path.back() != '/') path += '/';
    return path;
}

/// `path` without its links, as far as it exists.
fs::path real(const fs::path& path) {
    std::error_code error;
    fs::path found = fs::canonical(path, error);  // most paths exist, and this asks the system far less
    if (error) found = fs::weakly_canonical(path, error);
    return error ? fs::path() : found;
}

/// A root is asked for with every file: it is looked up once, as soon as it exists.
fs::path realRoot(const std::string& root) {
    static std::mutex lock;
    static std::unordered_map<std::string, fs::path> known;
    const std::scoped_lock holds(lock);
    if (const auto found = known.find(root); found != known.end()) return found->second;
    std::error_code error;
    fs::path found = fs::canonical(root, error);
    // An absent root is not kept in `known`: once it is made, it may turn out to be a link to
    // elsewhere.
    return error ? real(root) : known.emplace(root, std::move(found)).first->second;
}

/// Whether `path`, with its links followed, is `root` or lies in it.
bool leadsInto(const std::string& root, const fs::path& path) {
    const fs::path folder = realRoot(root), file = real(path);
    if (folder.empty() || file.empty()) return false;
    // Compared name by name, not as text: "/data/a" doesn't hold "/data/ab", though the text
    // begins alike. The root itself counts as inside.
    return std::mismatch(folder.begin(), folder.end(), file.begin(), file.end()).first == folder.end();
}

/// Whether `path` is written as something below `root`, which ends in "/".
bool namedBelow(std::string_view root, std::string_view path) {
    return path.starts_with(root) && isSafePath(path.substr(root.size()));
}

}

bool isSafePath(std::string_view path) {
    // The length 2 is given because the second character is the NUL, at which a plain literal
    // would end.
    if (path.empty() || path.front() == '/' || path.find_first_of(std::string_view("\\\0", 2)) != path.npos)
        return false;
    if (path.size() > 1 && path[1] == ':') return false;
    // Only a whole part counts: "a/../b" gives "a", then ".." and is refused, while "a/..b"
    // passes. Without a further "/", min turns npos into the length, and the next `from` lies
    // behind the end and stops the loop.
    for (size_t from = 0; from <= path.size();) {
        const size_t to = std::min(path.find('/', from), path.size());
        if (path.substr(from, to - from) == "..") return false;
        from = to + 1;
    }
    return true;
}

std::string fileBelow(const std::string& root, std::string_view path) {
    if (!isSafePath(path)) return {};
    std::string full = asFolder(root) + std::string(path);
    std::error_code error;
    return fs::is_regular_file(full, error) && leadsInto(root, full) ? full : std::string();
}

std::string newFileBelow(const std::string& root, std::string_view path) {
    if (!isSafePath(path) || path.back() == '/') return {};
    const fs::path full = asFolder(root) + std::string(path);
    std::error_code error;
    fs::create_directories(root, error);
    // Looked at before the folders are made: a link would have them made elsewhere.
    if (!leadsInto(root, full.parent_path())) return {};
    fs::create_directories(full.parent_path(), error);
    return error ? std::string() : full.string();
}

struct Files::Cache {
    // Together with equal_to<> this lets find take a string_view, so a known resource is answered
    // without building a key.
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    std::shared_mutex lock;                                                     ///< also of the roots
    std::unordered_map<std::string, std::string, Hash, std::equal_to<>> found;  ///< an empty path: not there
    std::unordered_map<std::string, bool> folders;
    int64_t changes = 0;

    void clear() {
        found.clear();
        folders.clear();
        ++changes;
    }

    /// Whether the folder is there, and lies below the root also with links followed. Both end in "/".
    bool hasFolder(const std::string& root, const std::string& folder) {
        // The way up ends here: for the root "/r/", "/r/a/b/" asks for "/r/a/", and that for
        // "/r/", which is taken as there.
        if (folder.size() <= root.size()) return true;
        if (const auto known = folders.find(folder); known != folders.end()) return known->second;
        // Without its last slash, since "link/" would be looked up as the folder behind the link.
        const std::string path = folder.substr(0, folder.size() - 1);
        const auto isThere = [&] {
            if (!hasFolder(root, path.substr(0, path.rfind('/') + 1))) return false;
            std::error_code error;
            const fs::file_type type = fs::symlink_status(path, error).type();
            return type == fs::file_type::directory || (type == fs::file_type::symlink && leadsInto(root, folder));
        };
        // Absence is kept too: until clear(), files in a missing folder cost no further question
        // to the system.
        return folders[folder] = isThere();
    }

    /// As fileBelow, for a safe path. What is known of a folder holds for all of its files.
    std::string fileIn(const std::string& root, std::string_view path) {
        std::string full = root + std::string(path);
        if (!hasFolder(root, full.substr(0, full.rfind('/') + 1))) return {};
        std::error_code error;
        const fs::file_type type = fs::symlink_status(full, error).type();
        if (type == fs::file_type::symlink) return fileBelow(root, path);
        return type == fs::file_type::regular ? full : std::string();
    }
};

// The writable folder is no resource root by itself: resolve() finds files in it only when a root
// given here or later lies there.
Files::Files(std::string writable, std::vector<std::string> resourceRoots)
    : _writable(asFolder(std::move(writable))), _cache(std::make_shared<Cache>()) {
    for (std::string& root : resourceRoots) _roots.push_back(asFolder(std::move(root)));
    std::error_code error;
    fs::create_directories(_writable, error);
    if (error) log::error("cannot make the writable folder {}: {}", _writable, error.message());
}

void Files::addSearchPath(std::string root, bool front) {
    std::unique_lock lock(_cache->lock);
    root = asFolder(std::move(root));
    // A root that is known already moves to its new place instead of standing twice; at the front
    // it wins, as resolve() takes the first hit.
    std::erase(_roots, root);
    _roots.insert(front ? _roots.begin() : _roots.end(), std::move(root));
    _cache->clear();
}

void Files::leaveOut(std::string folder) {
    std::unique_lock lock(_cache->lock);
    _leftOut.insert(asFolder(std::move(folder)));
    _cache->clear();
}

/// The folders don't lie in each other: only the last one before the name may hold it.
bool Files::isLeftOut(std::string_view resource) const {
    // With "a/" and "m/" left out, "m/x" has "m/" as the last name not after it and matches; "b/x"
    // comes to "a/" and doesn't.
    const auto next = _leftOut.upper_bound(resource);
    return next != _leftOut.begin() && resource.starts_with(*std::prev(next));
}

std::string Files::resolve(std::string_view resource) const {
    std::shared_lock reading(_cache->lock);
    if (const auto known = _cache->found.find(resource); known != _cache->found.end()) return known->second;
    reading.unlock();

    // A shared_mutex can't turn a shared hold into a sole one. Another thread may get in between,
    // so the search starts from the roots as they are now and may replace an answer just stored.
    std::unique_lock writing(_cache->lock);
    std::string path;
    const bool isSafe = isSafePath(resource), mustBeWritable = isLeftOut(resource);
    for (auto root = _roots.begin(); isSafe && root != _roots.end() && path.empty(); ++root)
        if (!mustBeWritable || root->starts_with(_writable)) path = _cache->fileIn(*root, resource);
    // An empty path is stored like any other, so asking again for an absent resource stays cheap.
    // The caller gets a copy, made under the lock.
    return _cache->found.insert_or_assign(std::string(resource), std::move(path)).first->second;
}

std::optional<std::string> Files::read(std::string_view resource) const {
    const std::string path = resolve(resource);
    if (path.empty()) return {};
    return readWhole(path);
}

void Files::changed() {
    std::unique_lock lock(_cache->lock);
    _cache->clear();
}

int64_t Files::changes() const {
    std::shared_lock lock(_cache->lock);
    return _cache->changes;
}

/// The game's own records lie outside the roots and are no resources.
void Files::changedAt(const std::string& path) {
    std::shared_lock lock(_cache->lock);
    // Both directions matter: a file "/w/p/a" lies in the root "/w/p/", and removing "/w" takes
    // that root away with it.
    const bool isResource = std::ranges::any_of(
        _roots, [&](const std::string& root) { return path.starts_with(root) || root.starts_with(path); });
    // changed() takes the same mutex for itself alone and would wait forever on the hold still
    // kept here.
    lock.unlock();
    if (isResource) changed();
}

// The writable folder itself is refused, as nothing is left after the prefix and isSafePath turns
// down an empty path; so removeFolder can't take it away.
bool Files::mayWrite(const std::string& path) const {
    // The last name may be a link: it is replaced or removed itself, never followed.
    if (namedBelow(_writable, path) && leadsInto(_writable, fs::path(path).parent_path())) return true;
    log::error("refused to change {}: not below the writable folder", path);
    return false;
}

bool Files::mayRead(const std::string& path) const {
    const auto below = [&](const std::string& root) {
        return (path == root || path + "/" == root || namedBelow(root, path)) && leadsInto(root, path);
    };
    if (below(_writable)) return true;
    std::shared_lock lock(_cache->lock);
    if (std::any_of(_roots.begin(), _roots.end(), below)) return true;
    log::error("refused to read {}: not below the writable folder or a resource root", path);
    return false;
}

bool Files::write(const std::string& path, std::string_view bytes) {
    if (!mayWrite(path)) return false;
    const bool written = writeWhole(path, bytes);
    // Told after the write: a lookup by another thread in between would otherwise keep the old
    // answer.
    changedAt(path);
    return written;
}

bool Files::remove(const std::string& path) {
    if (!mayWrite(path)) return false;
    const bool gone = ::unlink(path.c_str()) == 0 || errno == ENOENT;
    if (!gone) log::error("cannot remove {}: {}", path, std::strerror(errno));
    changedAt(path);
    return gone;
}

bool Files::makeFolder(const std::string& path) {
    if (!mayWrite(path)) return false;
    std::error_code error;
    fs::create_directories(path, error);
    if (error) log::error("cannot make the folder {}: {}", path, error.message());
    return !error;
}

bool Files::removeFolder(const std::string& path) {
    // With a "/" at its end a link would mean the folder behind it.
    const std::string folder = path.substr(0, path.find_last_not_of('/') + 1);
    if (!mayWrite(folder)) return false;
    std::error_code error;
    fs::remove_all(folder, error);
    if (error) log::error("cannot remove the folder {}: {}", folder, error.message());
    changedAt(path);
    return !error;
}

bool Files::isFile(const std::string& path) const {
    std::error_code error;
    return fs::is_regular_file(path, error) && mayRead(path);  // most that are asked for are absent
}

bool Files::isFolder(const std::string& path) const {
    std::error_code error;
    return fs::is_directory(path, error) && mayRead(path);
}

int64_t Files::size(const std::string& path) const {
    std::error_code error;
    if (!isFile(path)) return -1;
    const auto bytes = fs::file_size(path, error);
    return error ? -1 : static_cast<int64_t>(bytes);
}

std::optional<std::string> Files::readFull(const std::string& path) const {
    if (!mayRead(path)) return {};
    return readWhole(path);
}

std::vector<std::string> Files::list(const std::string& folder) const {
    std::vector<std::string> names;
    if (!mayRead(folder)) return names;
    std::error_code error;
    // An error ends the walk without a word: the names found so far are returned, none when the
    // folder can't be opened.
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        names.push_back(entry->path().filename());
    std::sort(names.begin(), names.end());
    return names;
}

}
