/*
 * Builds an archive in memory with libzip and then patches the names in its bytes, so that names
 * can repeat or lead out of a folder.
 */
#pragma once
// Makes zips for tests, also such that no tool would write.

#include <sys/stat.h>
#include <zip.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace ravo {

struct ZipEntry {
    std::string name, content;
    mode_t type = S_IFREG;
};

/// The bytes of a zip.
inline std::string makeZip(const std::vector<ZipEntry>& entries) {
    zip_error_t error;
    zip_source_t* whole = zip_source_buffer_create(nullptr, 0, 0, &error);
    // zip_close gives up one hold on the source; this second one keeps the bytes readable after
    // it.
    zip_source_keep(whole);
    zip_t* zip = zip_open_from_source(whole, ZIP_TRUNCATE, &error);
    for (size_t i = 0; i < entries.size(); ++i) {
        // Under a name of its own first: the library refuses to write one twice.
        std::string unique = entries[i].name;
        // Writes i in base 64, lowest digit first, at the name's own length, so that patching
        // shifts nothing: entry 65 with three letters becomes "110".
        for (size_t place = 0, rest = i; place < unique.size(); ++place, rest /= 64)
            unique[place] = static_cast<char>('0' + rest % 64);
        zip_source_t* content = zip_source_buffer(zip, entries[i].content.data(), entries[i].content.size(), 0);
        const auto at = static_cast<zip_uint64_t>(zip_file_add(zip, unique.c_str(), content, 0));
        // The upper 16 bits hold the Unix mode, which marks links and pipes.
        zip_file_set_external_attributes(zip, at, 0, ZIP_OPSYS_UNIX, (entries[i].type | 0644u) << 16);
    }
    zip_close(zip);
    zip_source_open(whole);
    zip_source_seek(whole, 0, SEEK_END);
    std::string bytes(static_cast<size_t>(zip_source_tell(whole)), '\0');
    zip_source_seek(whole, 0, SEEK_SET);
    zip_source_read(whole, bytes.data(), bytes.size());
    zip_source_free(whole);
    // The name starts 30 bytes into a local header and 46 into a directory header. Both kinds
    // follow the order of entries, and contents must not hold these marks themselves.
    for (const auto& [header, nameAt] : {std::pair("PK\3\4", 30), {"PK\1\2", 46}}) {
        size_t at = 0;
        for (const ZipEntry& entry : entries) {
            at = bytes.find(header, at) + nameAt;
            bytes.replace(at, entry.name.size(), entry.name);
        }
    }
    return bytes;
}

inline void writeBytes(const std::string& path, std::string_view bytes) {
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    std::ofstream(path, std::ios::binary) << bytes;
}

}
