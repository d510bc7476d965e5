#pragma once
// Finished outputs, kept by their key in a folder that several builds share: what one has drawn, the others copy.

#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

class Cache {
public:
    /// Without a folder nothing is kept. A cache that can't be read or written is no fault: it only finds nothing.
    explicit Cache(std::filesystem::path folder) : _folder(std::move(folder)) {}

    /// Copies the files, whose paths are relative to `target`, there. False unless all of them were kept.
    bool restore(uint64_t key, const std::vector<std::string>& files, const std::filesystem::path& target) const;
    void keep(uint64_t key, const std::vector<std::string>& files, const std::filesystem::path& target) const;

private:
    std::filesystem::path entry(uint64_t key, const std::filesystem::path& file) const;

    const std::filesystem::path _folder;
};
