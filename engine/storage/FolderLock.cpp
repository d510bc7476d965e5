/*
 * Holds a data folder for one process through flock on its file "lock", after which a probe file
 * shows whether anything can be saved there. The lock goes with the descriptor, so a killed
 * program leaves none behind.
 */
#include "engine/storage/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>
#include <stdexcept>

namespace ravo {

namespace {

/// Returns 0 when a new file with room for the stores fits into the folder, else the error number.
int probeFreeRoom(const std::string& folder) {
    constexpr off_t kLeastRoom = 1 << 20;
    const std::string path = folder + "/lock.probe";
    const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0) return errno;
    ::unlink(path.c_str());
    // Takes real blocks, so a full disk shows now; the file has lost its name already and its room
    // comes back at close. The error is returned, not put into errno.
    const int error = ::posix_fallocate(file, 0, kLeastRoom);
    ::close(file);
    return error;
}

}

FolderLock::FolderLock(const std::string& folder) {
    const auto cannotSave = [&](int error) {
        return std::runtime_error("Nothing can be saved in " + folder + ": " + std::strerror(error) + ".");
    };
    std::error_code made;
    std::filesystem::create_directories(folder, made);
    if (made) throw cannotSave(made.value());
    _file = ::open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (_file < 0) throw cannotSave(errno);
    if (::flock(_file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        ::close(_file);
        throw std::runtime_error("The game is running already on " + folder + ".");
    }
    if (const int error = probeFreeRoom(folder)) {
        ::close(_file);
        throw cannotSave(error);
    }
}

FolderLock::~FolderLock() { ::close(_file); }

}
