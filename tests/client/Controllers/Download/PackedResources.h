/*
 * Each object owns a fresh temporary folder, runs the packing tool on it as a child process and
 * reads back what the tool wrote. Call write() first, then pack(), then catalogue() or zip();
 * pack() may run again on the changed tree, which is how versions grow.
 */
#pragma once
// A small tree of packages, and what the packing tool makes of it: "res" and "built", which a client reads, and
// "server".

#include "engine/base/Value.h"
#include "engine/storage/WholeFile.h"

#include <gtest/gtest.h>
#include <zip.h>

#include <array>
#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

namespace ravo {

class PackedResources {
public:
    PackedResources() {
        path = testing::TempDir() + "packedXXXXXX";
        // mkdtemp() writes the real name over the six X in place. They must be the end of the
        // text, so the slash is added afterwards.
        if (!::mkdtemp(path.data())) ADD_FAILURE() << "no folder";
        path += '/';
        std::filesystem::create_directories(path + "built");
        write("config.plist", "<plist><dict><key>versionCode</key><integer>400</integer></dict></plist>");
    }
    ~PackedResources() { std::filesystem::remove_all(path); }

    void write(const std::string& file, std::string_view text) const { writeWhole(path + "res/" + file, text); }
    std::string read(const std::string& file) const { return readWhole(path + file).value_or(""); }

    /// Gives what the tool complains about.
    std::string pack() const {
        // The tool is looked for beside the running test program, so the working directory does
        // not matter.
        const std::string tool = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "packres";
        // The order of the redirections counts: errors go to the pipe first, then normal output is
        // dropped. Swapped, both would be lost.
        std::FILE* out =
            ::popen((tool + " " + path + "res " + path + "built " + path + "server 2>&1 >/dev/null").c_str(), "r");
        std::string complaints;
        std::array<char, 1024> room;
        while (const size_t got = std::fread(room.data(), 1, room.size(), out)) complaints.append(room.data(), got);
        const int code = ::pclose(out);
        // Holds the tool to its contract in every run: it fails exactly when it complains.
        EXPECT_EQ(code == 0, complaints.empty());
        return complaints;
    }
    Value catalogue(const std::string& language = "English") const {
        return json::parse(read("built/config/packages/" + language + ".json"));
    }
    // With start "HotUpdate/shop", id "ab" and version 2 this gives "HotUpdate/shop_ab_2".
    static std::string fileName(const std::string& start, const Value& package) {
        return start + "_" + package["latest_version"].asText() + "_" + package["version"].asText();
    }
    /// What is in it.
    std::vector<std::string> zip(const std::string& start, const Value& package) const {
        std::vector<std::string> names;
        zip_t* zip = zip_open((path + "server/" + fileName(start, package) + ".zip").c_str(), ZIP_RDONLY, nullptr);
        if (!zip) return {"no zip"};
        for (zip_int64_t i = 0; i < zip_get_num_entries(zip, 0); ++i)
            names.emplace_back(zip_get_name(zip, static_cast<zip_uint64_t>(i), 0));
        zip_discard(zip);
        return names;
    }

    std::string path;  ///< ends in "/"
};

}
