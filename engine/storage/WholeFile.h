#pragma once
// Files that appear whole or not at all, also when the process is killed while it writes.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace ravo {

/// Written under a name of its own beside `path`, which it takes with `keep`. Makes the folders it needs.
class WholeFile {
public:
    explicit WholeFile(std::string path, unsigned mode = 0644);
    ~WholeFile();  ///< what was not kept is removed
    WholeFile(const WholeFile&) = delete;

    bool write(std::string_view bytes);
    bool keep();  ///< true once it is on the disk under its name; a failure on the way is one line in the log

private:
    bool good(bool result);
    void open(unsigned mode);
    std::string _path, _part;
    int _file = -1;
    int _fault = 0;
};

bool writeWhole(const std::string& path, std::string_view bytes, unsigned mode = 0644);
std::optional<std::string> readWhole(const std::string& path);  ///< none: no such file, or not readable
/// How many bytes from outside may still be written into this folder: some room stays for what the game itself saves.
int64_t roomLeft(const std::string& folder);
/// A broken file is kept for whoever wants to look at it: renamed, with a line in the log. Gives its new name.
std::string setAside(const std::string& path, std::string_view why);

}
