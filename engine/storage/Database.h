#pragma once
// Key-to-text tables on sqlite. A table is one store; keys may hold any text. A write that was answered with true
// survives the end of the process. Each is made in a second file too, "slots.db.bak", from which a file that is broken
// or gone is filled again.

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace ravo {

class Database {
public:
    enum class Copy { Kept, None };
    /// A broken file is set aside with a line in the log.
    Database(std::string file, std::string table, Copy copy = Copy::Kept);
    ~Database();
    bool isOpen() const;       ///< false: nothing can be read or written
    bool wasSetAside() const;  ///< the file was broken, and the store began anew
    std::optional<std::string> get(std::string_view key) const;
    bool set(std::string_view key, std::string_view text);
    bool remove(std::string_view key);  ///< true when it is gone, also when it never was
    bool clear();
    void each(const std::function<void(std::string_view key, std::string_view text)>& call) const;  ///< by key
    void rest();  ///< closes the file until the next use

private:
    struct Handle;
    std::unique_ptr<Handle> _handle;
};

/// The app's open stores by name ("slots.db"): each a file of its own in the folder.
class Databases {
public:
    explicit Databases(std::string folder);
    ~Databases();
    Database& open(std::string_view name);
    void rest();  ///< all of them: the files, and this process, may be copied now

private:
    struct Open;
    std::unique_ptr<Open> _open;
};

}
