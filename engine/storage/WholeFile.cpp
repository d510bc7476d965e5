/*
 * Puts bytes into a file through a neighbour with a ".part" name that is locked, filled, flushed
 * and then renamed over the real one, so a reader finds the old content or the new. One stored
 * fault steers the sequence: once it is set, later writes do nothing and keep reports it, so
 * callers need to check keep alone. The free functions wrap this for whole strings, read files
 * back, measure the free space and rename broken files.
 */
#include "engine/storage/WholeFile.h"

#include "engine/base/Budget.h"
#include "engine/base/Log.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <utility>

namespace ravo {

WholeFile::WholeFile(std::string path, unsigned mode) : _path(std::move(path)) {
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(_path).parent_path(), ignored);
    open(mode);
}

WholeFile::~WholeFile() {
    // An open descriptor here means that keep did not succeed. The name goes while the lock is
    // still held; the other way round, another writer could take the name first and lose its file.
    if (_file < 0) return;
    ::unlink(_part.c_str());
    ::close(_file);
}

/// The name beside the file is the first that nobody else writes to. So what a killed process left behind is used
/// again, and two writers of one file never meet.
void WholeFile::open(unsigned mode) {
    for (int n = 1;; ++n) {
        _part = _path + ".part" + (n > 1 ? std::to_string(n) : "");
        // No O_TRUNC: at this point the file may still belong to another writer, and is emptied
        // only once the lock is ours.
        _file = ::open(_part.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | O_NOFOLLOW, mode);
        if (!good(_file >= 0)) return;
        // Only EWOULDBLOCK means another writer. Where locking fails for a different reason, the
        // file is used without a lock.
        const bool taken = ::flock(_file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
        struct stat mine {
        }, named{};
        // Between open and flock the former owner may have renamed or removed the file. Without
        // this check we would then hold, and empty, the finished file under its real name.
        const bool renamed =
            ::fstat(_file, &mine) != 0 || ::stat(_part.c_str(), &named) != 0 || mine.st_ino != named.st_ino;
        if (!taken && !renamed) {
            // The mode is set again because the umask cuts it at creation, and a file left behind
            // keeps its old one.
            good(::fchmod(_file, mode) == 0 && ::ftruncate(_file, 0) == 0);
            return;
        }
        ::close(std::exchange(_file, -1));
        // Takes back the step of the loop, so the same name is tried again; a name that is taken
        // moves on to ".part2", ".part3".
        if (renamed) --n;
    }
}

/// Remembers the first fault.
bool WholeFile::good(bool result) {
    if (!result && !_fault) _fault = errno ? errno : EIO;
    return !_fault;
}

bool WholeFile::write(std::string_view bytes) {
    while (!_fault && !bytes.empty()) {
        // One call may take fewer bytes than offered; the loop goes on with the rest.
        const ssize_t written = ::write(_file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (good(written > 0)) bytes.remove_prefix(written);
    }
    return !_fault;
}

bool WholeFile::keep() {
    // The order matters: the bytes are flushed before the rename, or a crash could leave the real
    // name on an empty file. After a failure the descriptor stays open, which tells the destructor
    // to remove the part.
    if (!_fault && good(::fsync(_file) == 0) && good(::rename(_part.c_str(), _path.c_str()) == 0)) {
        ::close(std::exchange(_file, -1));
        // The new name is on the disk only when the folder is.
        const std::string folder = std::filesystem::path(_path).parent_path();
        if (const int parent = ::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
            parent >= 0) {
            ::fsync(parent);
            ::close(parent);
        }
        return true;
    }
    log::error("cannot write {}: {}", _path, std::strerror(_fault));
    return false;
}

bool writeWhole(const std::string& path, std::string_view bytes, unsigned mode) {
    WholeFile file(path, mode);
    file.write(bytes);
    return file.keep();
}

std::optional<std::string> readWhole(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return {};
    struct stat about {};
    bool good = ::fstat(file, &about) == 0 && S_ISREG(about.st_mode);
    // A file of the system may have more in it than its size says, which is 0.
    const auto size = static_cast<size_t>(good ? about.st_size : 0);
    // The extra byte gives a file of size 0 a buffer to read into.
    std::string bytes(size + 1, '\0');
    size_t have = 0;
    while (good && (size == 0 || have < size)) {
        const ssize_t got = ::read(file, bytes.data() + have, bytes.size() - have);
        if (got == 0) break;
        if (got > 0)
            have += got;
        else
            good = errno == EINTR;
        // For size 0 the buffer grows 1, 2, 4, 8 and so on until read reports the end. With a
        // known size the loop stops at that size.
        if (have == bytes.size()) bytes.resize(have * 2);
    }
    ::close(file);
    if (!good) return {};
    bytes.resize(have);
    return bytes;
}

int64_t roomLeft(const std::string& folder) {
    constexpr int64_t kKeptFree = int64_t{16} << 20;
    struct statvfs disk {};
    // A disk that cannot be asked sets no limit.
    if (::statvfs(folder.empty() ? "." : folder.c_str(), &disk) != 0) return Budget::kNoLimit;
    // With 20 MiB free the answer is 4 MiB, with 10 MiB it is 0.
    return std::max<int64_t>(0, static_cast<int64_t>(disk.f_bavail * disk.f_frsize) - kKeptFree);
}

std::string setAside(const std::string& path, std::string_view why) {
    std::string aside = path + ".broken";
    // Older broken files are kept too: ".broken", then ".broken2", ".broken3". An empty result
    // means that the file still has its old name.
    for (int n = 2; ::access(aside.c_str(), F_OK) == 0; ++n) aside = path + ".broken" + std::to_string(n);
    if (::rename(path.c_str(), aside.c_str()) != 0) {
        log::error("{} is broken ({}) and cannot be renamed: {}", path, why, std::strerror(errno));
        return {};
    }
    log::error("{} is broken ({}): kept as {}", path, why, aside);
    return aside;
}

}
