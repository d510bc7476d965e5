#pragma once
// The player's settings on this device, by key. Written soon after a change and at the end; a kill while it writes
// loses at most the last changes, never the file.

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace ravo {

class Settings {
public:
    explicit Settings(
        std::string file);  ///< a broken file is set aside with a line in the log, its backup read instead
    ~Settings();            ///< writes what changed

    int64_t integer(std::string_view key, int64_t fallback = 0) const;
    double real(std::string_view key, double fallback = 0) const;
    bool flag(std::string_view key, bool fallback = false) const;
    std::string text(std::string_view key, std::string_view fallback = {}) const;
    bool has(std::string_view key) const;

    void setInteger(std::string_view key, int64_t value);
    void setReal(std::string_view key, double value);
    void setFlag(std::string_view key, bool value);
    void setText(std::string_view key, std::string_view value);
    void remove(std::string_view key);

    bool flush();      ///< writes what changed and waits for the disk; false when it could not be written
    void flushSoon();  ///< the App's call, once a second: the same on a worker, so that no frame waits for the disk

private:
    struct Store;
    std::unique_ptr<Store> _store;
};

}
