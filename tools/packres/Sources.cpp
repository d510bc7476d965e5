/*
 * Sorts the files under the roots into packages. All roots are scanned first, because folderOf()
 * can place a file only when every package.json is known. Each file then joins the package of its
 * folder, which describe() names and checks when its first file arrives; refuseOverlaps() looks at
 * the finished set. Faults don't stop the search but are collected for the caller, who has to look
 * at them before using the packages.
 */
#include "tools/packres/Sources.h"

#include "engine/storage/WholeFile.h"
#include "src/Controllers/Download/ZipNames.h"

#include <algorithm>

namespace fs = std::filesystem;
using namespace ravo;

namespace {

constexpr std::string_view kPackageFile = "package.json";
constexpr std::string_view kOfTheAppItself[] = {"config/", "fonts/", "sounds/"};
constexpr std::string_view kNotServed[] = {".svg", ".font.json", ".sheet.json", ".sound", ".cpp", ".h"};

class Finder {
public:
    Sources run(const std::vector<fs::path>& roots) {
        // In order: where two roots have a file at the same path, _files keeps the one of the
        // later root.
        for (const fs::path& root : roots) scan(root);
        for (const auto& [path, file] : _files) {
            // Only a served file brings a package into being; a folder with nothing but a
            // package.json gives none.
            const std::string folder = folderOf(path);
            SourcePackage& package = _packages[folder];
            if (package.folder.empty()) describe(package, folder);
            package.files.emplace(path.substr(folder.size()), file);
        }
        refuseOverlaps();
        for (auto& [folder, package] : _packages) _found.packages.push_back(std::move(package));
        return std::move(_found);
    }

private:
    void scan(const fs::path& root) {
        _found.read.push_back(root);
        for (const auto& entry : fs::recursive_directory_iterator(root)) {
            const bool isFolder = entry.is_directory();
            // The slash lets a folder match prefixes such as "config/", and lets a folder directly
            // in the root pass the next test, which drops loose files there.
            const std::string path = entry.path().lexically_relative(root).string() + (isFolder ? "/" : "");
            const auto begins = [&](std::string_view start) { return path.starts_with(start); };
            const auto ends = [&](std::string_view end) { return path.ends_with(end); };
            if (path.find('/') == path.npos) continue;
            if (std::ranges::any_of(kOfTheAppItself, begins)) continue;
            // Noted before the filter below: drawings, sheets and descriptions aren't served
            // themselves, yet count as looked at.
            _found.read.push_back(entry.path());
            if (isFolder || std::ranges::any_of(kNotServed, ends)) continue;
            if (entry.path().filename() == kPackageFile)
                _described.emplace(path.substr(0, path.size() - kPackageFile.size()), entry.path());
            else
                _files[path] = entry.path();
        }
    }

    /// Itself, or its twin of another language.
    bool isDescribed(std::string folder) const {
        if (_described.contains(folder)) return true;
        // The language is asked for without the slash; the suffix is then cut off and the slash
        // put back to look up the twin.
        folder.pop_back();
        const std::string_view language = getKeyLanguage(folder);
        return !language.empty() &&
               _described.contains(folder.substr(0, folder.size() - getLanguageSuffix(language).size()) + "/");
    }

    /// The innermost folder that says it is a package, else the one that a type's rule names, else the outermost.
    std::string folderOf(const std::string& path) const {
        // Goes from the inside out: for "a/b/c.png" it tries "a/b/", then "a/". If neither is
        // described and no type's rule fits, the package is "a/".
        for (size_t end = path.rfind('/'); end != path.npos && end > 0; end = path.rfind('/', end - 1))
            if (std::string folder = path.substr(0, end + 1); isDescribed(folder)) return folder;
        if (const Package ruled = byRule(path); ruled.type) return getDownloadPath(ruled);
        return path.substr(0, path.find('/') + 1);
    }

    // The first type whose prefix fits and whose key is valid wins, in the order of
    // allDownloadTypes(). With a prefix "maps/", the path "maps/x1/a.png" has the key "x1". A
    // result with type 0 means that no rule fits.
    static Package byRule(std::string_view path) {
        for (const int type : allDownloadTypes()) {
            const std::string prefix = getFolderPrefix(type);
            if (prefix.empty() || !path.starts_with(prefix)) continue;
            const std::string_view key = path.substr(prefix.size(), path.find('/', prefix.size()) - prefix.size());
            if (isPackageKey(key)) return {type, key};
        }
        return {};
    }

    void describe(SourcePackage& package, const std::string& folder) {
        package.folder = folder;
        package.name = byRule(folder);
        if (!package.name.type) {
            // Searching from before the final slash finds the parent: "a/b/" gives the key "b",
            // and "a/" gives "a".
            const size_t parent = folder.rfind('/', folder.size() - 2) + 1;  // npos + 1 is 0
            package.name = {DOWNLOAD_TYPE::SYSTEM, folder.substr(parent, folder.size() - parent - 1)};
        }
        if (const auto file = _described.find(folder); file != _described.end()) {
            std::string wrong;
            const Value description = json::parse(readWhole(file->second).value_or(""), &wrong);
            if (!wrong.empty()) fault(folder, wrong);
            // What the package.json says replaces what the path implied. An unknown name is a
            // fault, so that a misspelt one doesn't pass unnoticed.
            for (const auto& [key, value] : description.fields()) {
                if (key == "type")
                    package.name.type = getDownTypeEnum(value.text());
                else if (key == "key")
                    package.name.key = value.asText();
                else if (key == "install")
                    package.isInstalled = value.asBool();
                else if (key == "force")
                    package.isForced = value.asBool();
                else
                    fault(folder, "nothing is called " + std::string(key));
            }
        }
        // Checked only now, since the description may have set a type that doesn't exist or a bad
        // key.
        if (!package.name.type) fault(folder, "no such type of packages");
        if (!isPackageKey(package.name.key)) fault(folder, "a key has letters, digits, _ and -");
        const std::string published = getResFolderPath(package.name, {});
        // The first folder keeps the name; each later one with the same name gets the fault.
        if (const auto [other, isNew] = _published.emplace(published, folder); !isNew)
            fault(folder, "would be published under the same name as " + other->second);
    }

    /// One would be deleted with the other, or change its files.
    void refuseOverlaps() {
        // The map is sorted, so everything inside a folder follows right after it, and one
        // remembered folder is enough: after "a/" come "a/b/" and "a/c/", both refused, then "b/"
        // becomes the outer one. The final slash keeps "ab/" from counting as part of "a/".
        const std::string* outer = nullptr;
        for (const auto& [folder, package] : _packages) {
            if (outer && folder.starts_with(*outer))
                fault(folder, "lies in " + *outer + ", which is a package too");
            else
                outer = &folder;
        }
    }

    void fault(const std::string& folder, const std::string& what) { _found.faults.push_back(folder + ": " + what); }

    std::map<std::string, fs::path> _files;          // by path
    std::map<std::string, fs::path> _described;      // folder -> its package.json
    std::map<std::string, SourcePackage> _packages;  // by folder
    std::map<std::string, std::string> _published;   // name on the server -> folder
    Sources _found;
};

}

Sources findPackages(const std::vector<fs::path>& roots) { return Finder().run(roots); }
