#pragma once
// The images that the packages' data name: layouts, per-language override tables and manifests.

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

struct NamedImage {
    int width = 0, height = 0;  ///< of the node that shows it
    int trust = -1;             ///< a stretched image's own size is only guessed: a plain sprite's counts more
    std::string sheet;          ///< the one that an override table names with it, else empty
    std::string standIn;        ///< another language's picture may take this one's place, when that is drawn
};

struct NamedImages {
    std::map<std::string, NamedImage> frames;  ///< by full name, ".png" included
    std::map<std::string, NamedImage> files;
    std::set<std::string> sheets;             ///< without ".plist"
    std::vector<std::filesystem::path> read;  ///< the data files that say so
    std::vector<std::string> faults;          ///< one line each
};

NamedImages readNamedImages(const std::filesystem::path& res);
