/*
 * Keeps sums.json in a package's folder, a map from relative path to MD5. An install hashes the
 * staged files with sumsOf, moves them and lets noteSums merge the result into the folder's map. A
 * later check hashes the files again in isFolderWhole and drops the entries that fail.
 */
#include "src/Common/PackageSums.h"

#include "engine/base/Log.h"
#include "engine/storage/Digest.h"
#include "engine/storage/Files.h"
#include "engine/storage/WholeFile.h"

#include <filesystem>

namespace fs = std::filesystem;

namespace ravo {

namespace {

std::string sumsFile(const std::string& folder) { return (fs::path(folder) / "sums.json").string(); }

bool writeSums(const std::string& folder, const Value& sums) {
    return writeWhole(sumsFile(folder), json::write(sums, 1));
}

}

Value sumsOf(const std::string& folder) {
    Value sums = Value::map();
    const auto isContent = [&](const fs::path& path) {
        return path != sumsFile(folder) && path.extension() != ".version";  // those come and go by themselves
    };
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator{folder})
        if (entry.is_regular_file() && isContent(entry.path()))
            sums.set(entry.path().lexically_relative(folder).string(), md5OfFile(entry.path()));
    return sums;
}

bool noteSums(const std::string& folder, const Value& sums) {
    Value all = Value::map();
    for (const auto& [path, digest] : json::parse(readWhole(sumsFile(folder)).value_or("")).fields())
        if (!fileBelow(folder, path).empty()) all.set(path, digest);
    // The new digests go in last, so that a replaced file gets its new one.
    for (const auto& [path, digest] : sums.fields()) all.set(path, digest);
    return writeSums(folder, all);
}

bool isFolderWhole(const std::string& folder, const std::stop_token& stop) {
    const auto text = readWhole(sumsFile(folder));
    if (!text) return true;  // installed by a version of the game that kept none
    std::string fault;
    const Value sums = json::parse(*text, &fault);
    Value whole = Value::map();
    for (const auto& [path, digest] : sums.fields()) {
        // A comparison cut short is no verdict: false would make the caller take the folder's
        // markers away.
        if (stop.stop_requested()) return true;
        if (const std::string file = fileBelow(folder, path); !file.empty() && md5OfFile(file) == digest.text())
            whole.set(path, digest);
        else
            log::warning("{} of {} is spoilt", path, folder);
    }
    // One spoilt file among ten leaves 9 against 10: the nine are written back. The next run would
    // find them whole, so the missing markers must tell that the package is incomplete.
    if (sums.isMap() && whole.size() == sums.size()) return true;
    writeSums(folder, whole);
    return false;
}

}
