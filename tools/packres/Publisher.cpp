/*
 * Publishes packages as zips and keeps a short history of their builds, from which the differences
 * are made. The constructor reads the history; publish() then spreads the packages over threads,
 * each package with its own history. For each one, addBuild() decides by content whether there is
 * a new build, pack() makes the zips that aren't there yet, and a digest file lists their MD5
 * sums. The history is written back only after every thread has ended without a fault.
 */
#include "tools/packres/Publisher.h"

#include "engine/storage/Digest.h"
#include "engine/storage/WholeFile.h"
#include "src/Controllers/Download/ZipNames.h"

#include <zip.h>

#include <fmt/format.h>

#include <algorithm>
#include <mutex>
#include <stdexcept>
#include <thread>

namespace fs = std::filesystem;
using namespace ravo;

namespace {

constexpr const char* kHistoryFile = "published.json";
// Counts the newest build too, so a package has at most four zips of differences.
constexpr size_t kKeptBuilds = 5;
constexpr int64_t kFirstVersion = 2;
constexpr time_t kAlways = 946'684'800;  // the same files make the same zip
// These formats are compressed already; deflating them again costs time and gains next to nothing.
constexpr std::string_view kPackedAlready[] = {".png", ".jpg", ".mp3", ".ogg", ".mp4"};

void writeFile(const fs::path& path, std::string_view bytes) {
    if (!writeWhole(path, bytes)) throw std::runtime_error(path.string() + " can't be written");
}

/// The first opening sets the library's tables up: a thread that comes in between gets a read-only archive.
zip_t* openZip(zip_source_t* bytes, zip_error_t& error) {
    static std::mutex opening;
    const std::lock_guard lock(opening);
    return zip_open_from_source(bytes, ZIP_TRUNCATE, &error);
}

/// Made in memory, and then written whole.
struct ZipWriter {
    explicit ZipWriter(const fs::path& path) : path(path) {
        zip_error_t error;
        zip_error_init(&error);
        bytes = zip_source_buffer_create(nullptr, 0, 0, &error);
        if (bytes) zip = openZip(bytes, error);
        if (!zip) fail(zip_error_strerror(&error));
        // The archive owns one reference and gives it up when it is closed or discarded. This
        // second one keeps the buffer alive so that close() can read the result; the destructor
        // frees it.
        zip_source_keep(bytes);
    }
    ZipWriter(const ZipWriter&) = delete;
    ~ZipWriter() {
        // Still set only when close() wasn't reached or failed; the half-made archive is then
        // dropped and no file is written.
        if (zip) zip_discard(zip);
        if (bytes) zip_source_free(bytes);
    }
    void add(const std::string& name, zip_source_t* content) {
        const zip_int64_t index = zip_file_add(zip, name.c_str(), content, ZIP_FL_ENC_UTF_8);
        if (index < 0) fail(zip_strerror(zip));
        const auto at = static_cast<zip_uint64_t>(index);
        const auto ends = [&](std::string_view end) { return name.ends_with(end); };
        if (std::ranges::any_of(kPackedAlready, ends)) zip_set_file_compression(zip, at, ZIP_CM_STORE, 0);
        zip_file_set_mtime(zip, at, kAlways, 0);
    }
    void addFile(const std::string& name, const fs::path& file) {
        add(name, zip_source_file(zip, file.c_str(), 0, -1));
    }
    void addMarker(const std::string& name) { add(name, zip_source_buffer(zip, nullptr, 0, 0)); }
    // libzip reads the added files only in zip_close(), so they have to exist until then, and
    // trouble with them shows up here. A successful zip_close() frees the archive, hence the null;
    // after a failure the destructor still has to discard it.
    void close() {
        if (zip_close(zip) != 0) fail(zip_strerror(zip));
        zip = nullptr;
        zip_stat_t stat;
        if (zip_source_stat(bytes, &stat) != 0 || zip_source_open(bytes) != 0) fail("can't be read back");
        std::string whole(stat.size, '\0');
        const bool read = zip_source_read(bytes, whole.data(), whole.size()) == static_cast<zip_int64_t>(whole.size());
        zip_source_close(bytes);
        if (!read) fail("can't be read back");
        fs::create_directories(path.parent_path());
        writeFile(path, whole);
    }
    [[noreturn]] void fail(const std::string& why) const { throw std::runtime_error(path.string() + ": " + why); }

    const fs::path path;
    zip_source_t* bytes = nullptr;
    zip_t* zip = nullptr;
};

}

Publisher::Publisher(fs::path folder) : _folder(std::move(folder)) { read(); }

std::vector<RES_CONFIG> Publisher::publish(const std::vector<SourcePackage>& packages) {
    std::vector<RES_CONFIG> rows(packages.size());
    std::vector<History*> histories;
    // The map's entries are made here, on one thread, so that the workers never change the map
    // itself. The pointers stay valid, since a std::map doesn't move its elements when it grows.
    for (const SourcePackage& package : packages) histories.push_back(&_published[getUniqueName(package.name)]);

    std::atomic<size_t> next = 0;
    std::exception_ptr fault;
    std::mutex faultMutex;
    {
        // The threads live in a block of their own: its end joins them, and only then are the rows
        // and the fault read.
        std::vector<std::jthread> workers;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
            workers.emplace_back([&] {
                try {
                    // The shared counter hands out each index once, and each worker writes only
                    // the row of its own index, so the rows need no lock. A worker that throws
                    // stops, while the others go on to the end.
                    for (size_t at; (at = next++) < packages.size();) rows[at] = publish(packages[at], *histories[at]);
                } catch (...) {
                    const std::scoped_lock lock(faultMutex);
                    fault = std::current_exception();
                }
            });
    }
    // Comes before write(), so a failed run leaves published.json with the earlier history.
    if (fault) std::rethrow_exception(fault);
    write();
    return rows;
}

RES_CONFIG Publisher::publish(const SourcePackage& package, History& history) {
    addBuild(package, history);
    // Stays valid below because nothing changes the history after addBuild().
    const Build& newest = history.back();
    RES_CONFIG row = rowOf(newest);
    row.force = package.isForced;

    std::vector<std::string> names;
    const auto offer = [&](const ZipKind& kind, const Build* from) {
        names.push_back(getDownloadZip(package.name, row, kind));
        const fs::path zip = _folder / (names.back() + ".zip");
        // A zip that is there already is only measured, not packed again.
        if (!fs::exists(zip)) pack(package, newest, from, zip);
        return static_cast<int64_t>(fs::file_size(zip));
    };
    row.zip_size = offer({DOWN_ZIP_TYPE::DIFF_ALL_VER, {}}, nullptr);
    for (const Build& older : history) {
        // Compares contents, not positions. If files went from A to B and back to A, the history
        // holds A, B, A: the first A needs no difference, as its files are the newest ones.
        if (older.contentId == newest.contentId) continue;
        const int64_t size = offer({DOWN_ZIP_TYPE::DIFF_OLD_VER, older.contentId}, &older);
        row.old_versions[older.contentId] = size;
        // The same zip is listed a second time for builds that came with an install.
        if (older.wasInstalled) row.pkg_versions[older.contentId] = size;
    }

    // Written after all the zips, from their names in the order they were offered. Each line has
    // the form that md5sum checks: digest, two spaces, file name without folder.
    const fs::path digest = _folder / (getDownloadMD5(package.name, row) + ".md5");
    if (fs::exists(digest)) return row;
    std::string lines;
    for (const std::string& name : names) {
        const fs::path zip = _folder / (name + ".zip");
        lines += md5OfFile(zip) + "  " + zip.filename().string() + "\n";
    }
    writeFile(digest, lines);
    return row;
}

// The id is the start of an MD5 over the package's name and one line of digest and path per file.
// The files come from a sorted map, so the same files give the same id in every run, while a
// renamed file changes it.
void Publisher::addBuild(const SourcePackage& package, History& history) {
    Build build{.wasInstalled = package.isInstalled};
    std::string content = getUniqueName(package.name) + "\n";  // no two packages share a build's id
    for (const auto& [path, file] : package.files) {
        build.files[path] = md5OfFile(file);
        content += build.files[path] + " " + path + "\n";
    }
    build.contentId = md5Of(content).substr(0, 10);
    // Only the newest build is compared, so going back to older content counts as a new build: A
    // is version 2, B is 3, A again is 4. Unchanged content keeps its version, and once it was
    // installed it stays marked so.
    if (!history.empty() && history.back().contentId == build.contentId) {
        history.back().wasInstalled |= build.wasInstalled;
        return;
    }
    // Counts on from the newest build, not from the length of the history, so dropping old builds
    // never repeats a number.
    build.version = history.empty() ? kFirstVersion : history.back().version + 1;
    history.push_back(std::move(build));
    ++_newVersions;
    // The oldest build's files are withdrawn in the body before the loop's step erases it, as
    // withdraw() needs its id and version. With a sixth build this runs once.
    for (; history.size() > kKeptBuilds; history.erase(history.begin())) withdraw(package.name, history.front());
}

RES_CONFIG Publisher::rowOf(const Build& build) {
    return {.version = build.version, .latest_version = build.contentId};
}

/// Without `from` the whole package, else what changed since. The markers say which build the folder then holds.
void Publisher::pack(const SourcePackage& package, const Build& build, const Build* from, const fs::path& zip) {
    ZipWriter writer(zip);
    for (const auto& [path, file] : package.files) {
        // Without `from` the iterator is a mere filler: the test below ends at !from and doesn't
        // look at it.
        const auto old = from ? from->files.find(path) : build.files.end();
        if (!from || old == from->files.end() || old->second != build.files.at(path)) writer.addFile(path, file);
    }
    writer.addMarker(fmt::format("z_version/{}.version", build.version));
    writer.addMarker(fmt::format("z_version/{}.version", build.contentId));
    writer.close();
}

// Deletes the zips that lead to this build, from whichever build they start. For id "0a1b2c3d4e"
// and version 2 these end in "_0a1b2c3d4e_2.zip"; the start of the name keeps other packages in
// the same folder out of it.
void Publisher::withdraw(const Package& package, const Build& build) const {
    const fs::path digest = _folder / (getDownloadMD5(package, rowOf(build)) + ".md5");
    const std::string ending = fmt::format("_{}_{}.zip", build.contentId, build.version);
    const std::string start = fs::path(getResFolderPath(package, {})).filename().string() + "_";
    for (const auto& entry : fs::directory_iterator(digest.parent_path()))
        if (const std::string name = entry.path().filename(); name.starts_with(start) && name.ends_with(ending))
            fs::remove(entry.path());
    fs::remove(digest);
}

// Appends in the order in which write() stored the builds, which keeps the newest last. Without a
// file the history starts empty.
void Publisher::read() {
    const auto text = readWhole(_folder / kHistoryFile);
    for (const auto& [name, builds] : (text ? json::parse(*text) : Value()).fields())
        for (const Value& each : builds.items()) {
            Build build{.version = each["version"].asInt(),
                        .contentId = each["id"].asText(),
                        .wasInstalled = each["installed"].asBool()};
            for (const auto& [path, digest] : each["files"].fields()) build.files.emplace(path, digest.text());
            _published[std::string(name)].push_back(std::move(build));
        }
}

void Publisher::write() const {
    Value all = Value::map();
    for (const auto& [name, history] : _published)
        for (const Build& build : history) {
            Value files = Value::map();
            for (const auto& [path, digest] : build.files) files.set(path, digest);
            all.edit(name).push(Value::map({{"version", build.version},
                                            {"id", build.contentId},
                                            {"installed", build.wasInstalled},
                                            {"files", std::move(files)}}));
        }
    writeFile(_folder / kHistoryFile, json::write(all));
}
