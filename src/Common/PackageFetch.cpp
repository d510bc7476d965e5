#include "src/Common/PackageFetch.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/base/Worker.h"
#include "engine/net/Http.h"
#include "engine/storage/Digest.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "engine/storage/Unzip.h"
#include "engine/storage/WholeFile.h"
#include "src/Common/Config.h"
#include "src/Common/Native.h"
#include "src/Common/NetworkMonitor.h"
#include "src/Common/PackageSums.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <deque>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>
#include <set>
#include <sstream>

namespace fs = std::filesystem;

namespace ravo {

namespace {

constexpr int kAttempts = 3;
constexpr size_t kLongestDigest = 1 << 16;

class PackageFetch : public Single<PackageFetch> {
public:
    PackageFetch();
    void download(ZipDownload request);
    void check(const std::string& dir, Function<void(bool isWhole)> done);

private:
    struct Check {
        std::optional<bool> isWhole;  ///< nothing while the worker is at it
        std::vector<Function<void(bool isWhole)>> waiting;
    };
    struct Transfer {
        std::string name, zipAddress, digestAddress;
        std::string staging;              ///< a folder of its own, ending in "/"
        std::string digestFile;           ///< its text
        std::deque<ZipDownload> callers;  ///< one may bring another while it is told something
        std::set<std::string> filled;     ///< those of their folders that have it
        int failures = 0;
        bool triesOnce = true;  ///< as all its callers want
    };
    void fetchDigest(Transfer& transfer);
    bool isInstalled(const Transfer& transfer) const;
    void fetchZip(Transfer& transfer);
    void install(Transfer& transfer);
    void fail(Transfer& transfer, int fault);
    void end(Transfer& transfer, int fault);

    std::map<std::string, Transfer> _running;  ///< by the zip's name
    std::map<std::string, Check> _checks;      ///< by the folder
    int _started = 0;
    Worker _worker;  ///< unpacks; last, so that it stops first
};

std::string stagingRoot() { return app().files().writablePath() + "unpacking/"; }

/// The digest of this zip: md5sum writes a line for each file; a digest without a name is that of every zip. Empty when
/// there is none.
std::string digestOf(const std::string& zip, const std::string& digestFile) {
    const std::string file = zip.substr(zip.rfind('/') + 1) + ".zip";
    std::istringstream lines(digestFile);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string digest, name;
        words >> digest >> name;
        if (digest.size() != 32 || digest.find_first_not_of("0123456789abcdef") != digest.npos) continue;
        if (name.empty() || name == file || name == "*" + file) return digest;
    }
    return {};
}

/// An empty file that says which version the folder holds: the last to come, the first to go.
bool isMarker(const fs::path& path) { return path.extension() == ".version"; }

/// Moves what lies in `from` into `to`, over what has the same name there: the markers, or all else. A link in its way
/// is replaced, never followed.
void moveInto(const fs::path& from, const fs::path& to, bool markers) {
    const std::vector<fs::directory_entry> entries(fs::recursive_directory_iterator{from}, {});
    fs::create_directories(to);
    for (const fs::directory_entry& entry : entries) {
        const fs::path target = to / entry.path().lexically_relative(from);
        const bool isFolder = entry.is_directory();
        if (!isFolder && isMarker(target) != markers) continue;
        if (isFolder != fs::is_directory(fs::symlink_status(target))) fs::remove_all(target);
        if (isFolder)
            fs::create_directory(target);
        else
            fs::rename(entry.path(), target);
    }
}

/// While its files change, the folder holds no build: neither the one that comes nor one that a later difference could
/// start from. Gives the markers that it had.
std::vector<fs::path> takeMarkers(const fs::path& folder) {
    std::vector<fs::path> taken;
    for (const fs::path& place : {folder, folder / "z_version"}) {
        if (!fs::is_directory(fs::symlink_status(place))) continue;
        for (const auto& entry : fs::directory_iterator(place))
            if (isMarker(entry.path()) && entry.is_regular_file()) taken.push_back(entry.path());
    }
    for (const fs::path& marker : taken) fs::remove(marker);
    return taken;
}

void awaitDisk(const std::string& folder) {
    const int handle = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle < 0) return;
    ::syncfs(handle);
    ::close(handle);
}

/// What the worker does with a zip that has arrived.
struct Installation {
    std::string zip, staging;
    std::string expected;              ///< its digest
    std::vector<std::string> folders;  ///< full paths, each ending in "/"
    std::string receipt, digestFile;   ///< a file in each folder that says what it holds

    int run(const std::stop_token& stop) const {
        if (expected.empty() || md5OfFile(zip) != expected) return WrongDigest;
        for (const std::string& folder : folders) {
            std::error_code error;
            fs::remove_all(staging, error);
            if (!unzip(zip, staging, kZipBudget, stop)) return Unwritable;
            try {
                // Killed in between, the game finds no marker at its next start, and fetches the package again.
                const Value sums = sumsOf(staging);
                const std::vector<fs::path> former = takeMarkers(folder);
                if (!former.empty()) awaitDisk(folder);
                moveInto(staging, folder, false);
                if (!noteSums(folder, sums)) return Unwritable;
                awaitDisk(folder);
                moveInto(staging, folder, true);
                // They stay as the folder's history.
                for (const fs::path& marker : former) std::ofstream(marker, std::ios::app);
            } catch (const fs::filesystem_error& fault) {
                log::error("cannot install a package: {}", fault.what());
                return Unwritable;
            }
            if (!writeWhole(folder + receipt, digestFile)) return Unwritable;
        }
        return 0;
    }
};

PackageFetch::PackageFetch() {
    app().files().addSearchPath(resourceRoot());
    app().files().removeFolder(stagingRoot());  // what a killed run left behind
}

void PackageFetch::download(ZipDownload request) {
    if (!isSafePath(request.dir)) {
        log::error("refused to install {}: {} is no folder for packages", request.zipFileName, request.dir);
        app().post([call = std::move(request.handleError)] {
            if (call) call(Unwritable);
        });
        return;
    }
    const auto [running, isNew] = _running.try_emplace(request.zipFileName);
    Transfer& transfer = running->second;
    if (isNew) {
        const std::string& server = request.server.empty() ? state().resourceServer : request.server;
        transfer.name = request.zipFileName;
        transfer.zipAddress = server + request.zipFileName + ".zip";
        transfer.digestAddress = server + request.md5FileName + ".md5";
        transfer.staging = stagingRoot() + std::to_string(++_started) + "/";
    }
    transfer.failures = 0;
    transfer.triesOnce = transfer.triesOnce && request.triesOnce;
    transfer.callers.push_back(std::move(request));
    if (isNew) fetchDigest(transfer);
}

void PackageFetch::check(const std::string& dir, Function<void(bool isWhole)> done) {
    const auto [found, isFirst] = _checks.try_emplace(dir);
    Check& check = found->second;
    if (check.isWhole) return done(*check.isWhole);
    check.waiting.push_back(std::move(done));
    if (!isFirst) return;
    _worker.add([&check, folder = resourceRoot() + dir + "/", &app = app()](const std::stop_token& stop) {
        bool isWhole = true;
        guard("package", [&] {
            isWhole = isFolderWhole(folder, stop);
            if (!isWhole) takeMarkers(folder);
        });
        app.post([&check, isWhole, &app] {
            check.isWhole = isWhole;
            if (!isWhole) app.files().changed();
            for (const auto& call : std::exchange(check.waiting, {})) guard("package", [&] { call(isWhole); });
        });
    });
}

void PackageFetch::fetchDigest(Transfer& transfer) {
    app().http().send({.url = transfer.digestAddress}, [this, &transfer](const HttpAnswer& answer) {
        NetworkMonitor::getInstance().noteResourceAnswer(answer);
        transfer.digestFile = answer.body;
        if (!answer.ok() || answer.body.size() > kLongestDigest || digestOf(transfer.name, answer.body).empty())
            return fail(transfer, Unreachable);
        isInstalled(transfer) ? end(transfer, 0) : fetchZip(transfer);
    });
}

/// The record alone is not enough: a folder may have been deleted since, or belong to another caller of the same zip.
bool PackageFetch::isInstalled(const Transfer& transfer) const {
    const std::string key = installedKey(transfer.digestAddress);
    return app().settings().text(key) == transfer.digestFile &&
           std::ranges::all_of(transfer.callers, [&](const ZipDownload& caller) {
               return readWhole(resourceRoot() + caller.dir + "/" + key) == transfer.digestFile;
           });
}

void PackageFetch::fetchZip(Transfer& transfer) {
    app().http().send(
        {.url = transfer.zipAddress, .saveAs = transfer.staging + "zip"},
        [this, &transfer](const HttpAnswer& answer) {
            NetworkMonitor::getInstance().noteResourceAnswer(answer);
            if (answer.ok()) return install(transfer);
            fail(transfer, answer.status ? Unreachable : CutOff);
        },
        [&transfer](int64_t received, int64_t total) {
            const int percent = total > 0 ? static_cast<int>(received * 100 / total) : 0;
            for (size_t i = 0; i < transfer.callers.size(); ++i)
                if (const auto& hears = transfer.callers[i].handleProgress)
                    guard("package progress", [&] { hears(percent, received, total); });
        });
}

void PackageFetch::install(Transfer& transfer) {
    const std::string record = installedKey(transfer.digestAddress);
    Installation next{.zip = transfer.staging + "zip",
                      .staging = transfer.staging + "files/",
                      .expected = digestOf(transfer.name, transfer.digestFile),
                      .folders = {},
                      .receipt = record,
                      .digestFile = transfer.digestFile};
    for (const ZipDownload& caller : transfer.callers)
        if (transfer.filled.insert(caller.dir).second) next.folders.push_back(resourceRoot() + caller.dir + "/");
    if (next.folders.empty()) {
        for (const std::string& dir : transfer.filled) _checks[dir].isWhole = true;
        app().settings().setText(record, transfer.digestFile);
        return end(transfer, 0);
    }
    app().settings().remove(record);
    _worker.add([this, &transfer, next = std::move(next), &app = app()](const std::stop_token& stop) {
        int fault = Unwritable;
        guard("package", [&] { fault = next.run(stop); });
        // Who came meanwhile may want it in another folder.
        app.post([this, &transfer, fault] { fault ? fail(transfer, fault) : install(transfer); });
    });
}

void PackageFetch::fail(Transfer& transfer, int fault) {
    if (transfer.triesOnce || ++transfer.failures >= kAttempts) return end(transfer, fault);
    if (fault == WrongDigest)
        libDebug::reportClientError(REPORT_CLIENT_ERROR::DOWNLOAD_ERROR,
                                    Value::map({{"msg", "crc_error"}, {"zip_file", transfer.name}}));
    app().settings().remove(installedKey(transfer.digestAddress));
    transfer.filled.clear();
    fetchDigest(transfer);
}

void PackageFetch::end(Transfer& transfer, int fault) {
    const auto ended = _running.extract(transfer.name);
    _worker.add([folder = transfer.staging](const std::stop_token&) {
        std::error_code ignored;
        fs::remove_all(folder, ignored);
    });
    app().files().changed();
    for (const ZipDownload& caller : transfer.callers)
        guard("package", [&] {
            if (fault && caller.handleError) caller.handleError(fault);
            if (!fault && caller.handleSuccess) caller.handleSuccess();
        });
}

}

std::string resourceRoot() { return app().files().writablePath() + Config::getInstance().cachedir() + "/"; }

std::string installedKey(std::string_view digestAddress) {
    return hashWithPrefix("current-version-code", digestAddress);
}

std::optional<std::string> isDownloadSuc(std::string_view remotefile) {
    const std::string address = state().resourceServer + std::string(remotefile) + ".md5";
    std::string digest = app().settings().text(installedKey(address));
    return digest.empty() ? std::nullopt : std::optional(std::move(digest));
}

void loadPackages() { PackageFetch::getInstance(); }

void checkPackage(const std::string& dir, Function<void(bool isWhole)> done) {
    PackageFetch::getInstance().check(dir, std::move(done));
}

void downloadZip(ZipDownload request) { PackageFetch::getInstance().download(std::move(request)); }

}
