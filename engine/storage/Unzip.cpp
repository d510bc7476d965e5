/*
 * Unpacks a zip into a folder within a budget of entries and bytes. unzip() opens the archive
 * read-only and runs one Unzipping over it, which goes through the entries twice: first to check
 * names and kinds, then to write. A step reports a fault as text, and an empty text means success;
 * the first fault ends the run and is logged. Files written before a fault stay in the folder.
 */
#include "engine/storage/Unzip.h"

#include "engine/base/EndedBy.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "engine/storage/WholeFile.h"

#include <sys/stat.h>
#include <zip.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <memory>

namespace fs = std::filesystem;

namespace ravo {

namespace {

using Archive = std::unique_ptr<zip_t, EndedBy<zip_discard>>;
using Entry = std::unique_ptr<zip_file_t, EndedBy<zip_fclose>>;
using File = std::unique_ptr<std::FILE, EndedBy<std::fclose>>;

/// Links, pipes and the like; zips made elsewhere don't say what an entry is.
bool isSpecial(zip_t* archive, zip_uint64_t index) {
    zip_uint8_t system = 0;
    zip_uint32_t attributes = 0;
    // What can't be asked counts as special, so the entry is refused.
    if (zip_file_get_external_attributes(archive, index, 0, &system, &attributes) != 0) return true;
    // Unix zips keep the file mode in the upper 16 bits: 0xA1FF0000 gives 0xA1FF, and its type
    // 0xA000 is S_IFLNK, a link.
    const mode_t type = (attributes >> 16) & S_IFMT;
    return system == ZIP_OPSYS_UNIX && type != 0 && type != S_IFREG && type != S_IFDIR;
}

class Unzipping {
public:
    Unzipping(zip_t* archive, std::string folder, Budget budget, const std::stop_token& stop)
        : _archive(archive), _folder(std::move(folder)), _budget(budget), _stop(stop) {}

    /// Gives what is wrong, or nothing.
    std::string run() {
        const zip_int64_t count = zip_get_num_entries(_archive, 0);
        if (!_budget.takeEntries(count)) return "too many files";
        // Each step runs over all entries before the next begins, so a bad name in the last entry
        // stops the run before anything is written.
        for (const auto step : {&Unzipping::check, &Unzipping::write})
            for (zip_int64_t i = 0; i < count; ++i)
                if (std::string fault = (this->*step)(static_cast<zip_uint64_t>(i)); !fault.empty()) return fault;
        return {};
    }

private:
    std::string check(zip_uint64_t index) {
        zip_stat_t about;
        if (zip_stat_index(_archive, index, 0, &about) != 0 || !(about.valid & ZIP_STAT_NAME)) return "a broken entry";
        if (!isSafePath(about.name)) return std::string("an unsafe path: ") + about.name;
        if (isSpecial(_archive, index)) return std::string("neither file nor folder: ") + about.name;
        return {};
    }

    std::string write(zip_uint64_t index) {
        const std::string name = zip_get_name(_archive, index, 0);
        const fs::path path = fs::path(_folder) / name;
        std::error_code error;
        fs::create_directories(name.ends_with('/') ? path : path.parent_path(), error);
        if (error) return "cannot make the folder of " + name + ": " + error.message();
        if (name.ends_with('/')) return {};

        const Entry entry(zip_fopen_index(_archive, index, 0));
        if (!entry) return "cannot read " + name + ": " + zip_strerror(_archive);
        // The "x" makes this fail on a file that is there already, so a name that comes twice in
        // the zip is a fault and nothing is overwritten.
        File file(std::fopen(path.c_str(), "wbxe"));
        if (!file) return "cannot write " + name + ": " + std::strerror(errno);
        zip_int64_t got;
        while ((got = zip_fread(entry.get(), _room.data(), _room.size())) > 0) {
            if (_stop.stop_requested()) return "the game ends";
            // Counted as it comes: what the zip says about its sizes may be wrong.
            if (!_budget.takeBytes(got)) return "too large";
            if (std::fwrite(_room.data(), 1, static_cast<size_t>(got), file.get()) != static_cast<size_t>(got))
                return "cannot write " + name + ": " + std::strerror(errno);
        }
        if (got < 0) return "cannot read " + name + ": " + zip_file_strerror(entry.get());
        // fclose writes out what is still buffered, so a full disk may show only here. release()
        // comes first, or the file would be closed twice.
        if (std::fclose(file.release()) != 0) return "cannot write " + name + ": " + std::strerror(errno);
        return {};
    }

    zip_t* const _archive;
    const std::string _folder;
    Budget _budget;
    const std::stop_token& _stop;
    std::array<char, 1 << 16> _room;
};

}

bool unzip(const std::string& zip, const std::string& folder, Budget budget, const std::stop_token& stop) {
    // The room is measured where the zip lies, so `folder` is taken to be on the same disk.
    budget.bytes = std::min(budget.bytes, roomLeft(fs::path(zip).parent_path()));
    int code = 0;
    std::string fault;
    if (const Archive archive(zip_open(zip.c_str(), ZIP_RDONLY, &code)); archive) {
        // On the heap, because the object holds a 64 KiB buffer that may be too much for a small
        // thread stack.
        fault = std::make_unique<Unzipping>(archive.get(), folder, budget, stop)->run();
    } else {
        fault = "no zip (error " + std::to_string(code) + ")";
    }
    if (!fault.empty()) log::warning("{} is not unpacked: {}", zip, fault);
    return fault.empty();
}

}
