/*
 * Paths are plain strings that begin with the folder's name and a slash, so joining is appending;
 * mkdtemp replaces the X letters to make the name unique.
 */
#pragma once
// A fresh folder for one test, removed at its end.

#include <stdlib.h>

#include <filesystem>
#include <string>

namespace ravo {

class TempFolder {
public:
    TempFolder() {
        std::string name = std::filesystem::temp_directory_path() / "ravo-test-XXXXXX";
        if (!::mkdtemp(name.data())) throw std::runtime_error("no temporary folder");
        _path = name + "/";
    }
    ~TempFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(_path, ignored);
    }
    // A copy's end would delete the folder under the other.
    TempFolder(const TempFolder&) = delete;
    std::string operator/(std::string_view name) const { return _path + std::string(name); }
    const std::string& path() const { return _path; }

private:
    std::string _path;
};

}
