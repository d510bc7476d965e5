/*
 * Copies finished files into a shared folder and back. An entry's name is made of the key and the
 * file's extension alone, so files kept under one key must differ in extension.
 */
#include "tools/respack/Cache.h"

#include <fmt/core.h>
#include <unistd.h>

namespace fs = std::filesystem;

bool Cache::restore(uint64_t key, const std::vector<std::string>& files, const fs::path& target) const {
    if (_folder.empty()) return false;
    std::error_code fault;
    // A false midway leaves the files before it already copied into the target.
    for (const std::string& file : files)
        if (!fs::copy_file(entry(key, file), target / file, fs::copy_options::overwrite_existing, fault)) return false;
    return true;
}

void Cache::keep(uint64_t key, const std::vector<std::string>& files, const fs::path& target) const {
    if (_folder.empty()) return;
    std::error_code fault;
    fs::create_directories(_folder, fault);
    for (const std::string& file : files) {
        // Another build may read meanwhile: an entry appears whole or not at all.
        const fs::path whole = entry(key, file);
        // The process id gives each running build a partial file of its own.
        const fs::path partial = fmt::format("{}.{}", whole.string(), getpid());
        if (fs::copy_file(target / file, partial, fs::copy_options::overwrite_existing, fault))
            fs::rename(partial, whole, fault);
    }
}

fs::path Cache::entry(uint64_t key, const fs::path& file) const {
    return _folder / fmt::format("{:016x}{}", key, file.extension().string());
}
