// packres SOURCE BUILT SERVER: turns the packages' folders into what the resource server offers, SERVER, and writes the
// catalogue that the client reads, BUILT/config/. docs/packages.md.

#include "engine/base/PropertyList.h"
#include "engine/storage/WholeFile.h"
#include "tools/packres/ActivityKeys.h"
#include "tools/packres/Publisher.h"
#include "tools/packres/Sources.h"

#include <cstdio>
#include <set>
#include <stdexcept>

using namespace ravo;
namespace fs = std::filesystem;

namespace {

Value sizes(const BuildSizes& builds) {
    Value all = Value::map();
    for (const auto& [contentId, bytes] : builds) all.set(contentId, bytes);
    return all;
}

// Optional keys are left out when they would say nothing: "force" when it is false, "language"
// when the key names none. run() relies on the latter and reads a row without a language as
// English.
Value catalogueRow(const SourcePackage& package, const RES_CONFIG& config) {
    Value row = Value::map({{"version", config.version},
                            {"latest_version", config.latest_version},
                            {"zip_size", config.zip_size},
                            {"old_versions", sizes(config.old_versions)},
                            {"pkg_versions", sizes(config.pkg_versions)}});
    if (config.force) row.set("force", true);
    if (const std::string_view language = getKeyLanguage(package.name.key); !language.empty())
        row.set("language", language);
    // A client can work out the usual path from type and key, so only a package that lies
    // elsewhere carries its own. The last character is cut off because package.folder ends in "/":
    // "a/b/" is written as "a/b".
    if (getDownloadPath(package.name) != package.folder)
        row.set("unzip_dir", Value::list({DOWNLOAD_TYPE::SYSTEM, package.folder.substr(0, package.folder.size() - 1)}));
    return row;
}

void write(const fs::path& path, const Value& table) {
    if (!writeWhole(path, json::write(table, 1) + "\n")) throw std::runtime_error(path.string() + " can't be written");
}

/// The numbers of the install's builds: it may carry a configuration for each platform.
std::set<std::string> installedBuilds(const fs::path& sources) {
    // Looks only at files directly in the source folder, not below it. Two configurations with the
    // same versionCode give one entry, since this is a set.
    std::set<std::string> builds;
    for (const auto& entry : fs::directory_iterator(sources))
        if (entry.path().extension() == ".plist")
            builds.insert(plist::parse(readWhole(entry.path()).value_or(""))["versionCode"].asText());
    return builds;
}

void run(const fs::path& sources, const fs::path& built, const fs::path& server) {
    const Sources found = findPackages({sources, built});
    for (const std::string& fault : found.faults) std::fprintf(stderr, "packres: %s\n", fault.c_str());
    // All faults are printed before this throws, so one run shows them together. It has to come
    // before the Publisher, whose work adds and removes files in the server's folder.
    if (!found.faults.empty()) throw std::runtime_error("nothing is published");

    Publisher publisher(server);
    // rows[i] belongs to found.packages[i]; the loop below depends on that order.
    const std::vector<RES_CONFIG> rows = publisher.publish(found.packages);
    // The four languages are entered up front so that each gets its file even if no package has
    // that language; such a catalogue is still none at the end and is written as an empty map.
    std::map<std::string, Value> catalogues{{"English", {}}, {"German", {}}, {"Chinese", {}}, {"Japanese", {}}};
    Value installed = Value::list();
    for (size_t i = 0; i < rows.size(); ++i) {
        const SourcePackage& package = found.packages[i];
        const Value row = catalogueRow(package, rows[i]);
        const std::string language = row["language"].asText("English"), type(getDownType(package.name.type));
        catalogues[language].edit(type).set(package.name.key, row);
        // The catalogue has a row for every package, but only those that come with the install go
        // into res_version.json.
        if (!package.isInstalled) continue;
        Value copy = Value::map({{"download_type", type},
                                 {"download_key", package.name.key},
                                 {"version", row["version"]},
                                 {"latest_version", row["latest_version"]}});
        if (row.has("language")) copy.set("language", language);
        installed.push(std::move(copy));
    }
    // Runs after the real packages have their rows, because a key that already has one must keep
    // it. What is left gets a row that says finished, without sizes or zips.
    for (const Package& package : activityPackages(sources)) {
        Value& rows = catalogues["English"].edit(getDownType(package.type));
        if (!rows.has(package.key))
            rows.set(package.key, Value::map({{"version", DOWNLOAD_TAG_FINISH}, {"tc_mixed", true}}));
    }
    // Each build number gets the same list, as the packages are the same for every platform's
    // configuration.
    Value builds = Value::map();
    for (const std::string& build : installedBuilds(sources)) builds.set(build, installed);
    write(built / "config/res_version.json", builds);
    for (const auto& [language, catalogue] : catalogues)
        write(built / "config/packages" / (language + ".json"), catalogue.isNone() ? Value::map() : catalogue);

    std::string depends = (server / "published.json").string() + ":";
    for (const fs::path& file : found.read) {
        depends += " \\\n ";
        for (const char c : file.string()) depends += c == ' ' ? "\\ " : std::string(1, c);
    }
    if (!writeWhole(server / ".depends", depends + "\n")) throw std::runtime_error(".depends can't be written");
    std::printf("packages: %zu, %d of them new or changed\n", rows.size(), publisher.newVersions());
}

}

// Gives 2 for a wrong call, 1 for a run that failed and 0 for success, so that a build can stop on
// it.
int main(int count, char** arguments) {
    if (count != 4) {
        std::fputs("usage: packres SOURCE BUILT SERVER\n", stderr);
        return 2;
    }
    try {
        run(arguments[1], arguments[2], arguments[3]);
        return 0;
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "packres: %s\n", fault.what());
        return 1;
    }
}
