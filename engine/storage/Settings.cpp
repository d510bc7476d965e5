/*
 * Keeps settings in one map in memory and writes them as JSON text, with the previous version kept
 * beside it as a backup. Setters only mark the store as changed; flush() writes on the calling
 * thread, flushSoon() hands the same writer to a worker. At most one write runs at a time, since
 * both look at `writing` before they start another, and a failed one marks the store as changed
 * again so that a later call repeats it.
 */
#include "engine/storage/Settings.h"

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/storage/WholeFile.h"

#include <unistd.h>

#include <charconv>
#include <cmath>
#include <functional>
#include <future>
#include <optional>

namespace ravo {

namespace {

/// Value keeps numbers as doubles: what does not fit exactly is stored as its digits.
constexpr int64_t exactInDouble = int64_t{1} << 53;

std::optional<Value> load(const std::string& path) {
    const auto bytes = readWhole(path);
    if (!bytes) return {};
    std::string error;
    Value values = json::parse(*bytes, &error);
    if (values.isMap()) return values;
    setAside(path, error.empty() ? "no JSON map" : error);
    return {};
}

}

struct Settings::Store {
    std::string file;
    Value values = Value::map();
    bool changed = false;
    std::future<bool> writing;

    std::string backup() const { return file + ".bak"; }

    void put(std::string_view key, Value value) {
        const Value& old = values[key];
        if (old.type() == value.type() && old == value) return;
        values.set(key, std::move(value));
        changed = true;
    }

    /// The last version stays as the backup. At every moment one of the two is whole.
    std::function<bool()> writer() {
        // The worker gets copies of the paths and the text, so the map may change while it writes;
        // such a change sets `changed` anew.
        changed = false;
        return [file = file, backup = backup(), text = json::write(values, 1)] {
            // Where the file is gone or was set aside, the backup is all there is: it stays.
            const std::string next = backup + ".part";
            // The link gives the old file a second name, which rename puts over the backup in one
            // step. writeWhole must then put a new file in place: writing into the old one would
            // alter the backup too.
            if (::link(file.c_str(), next.c_str()) == 0) ::rename(next.c_str(), backup.c_str());
            ::unlink(next.c_str());  // two names of one file are left as they are
            return writeWhole(file, text, 0600);
        };
    }

    void awaitWriter() {
        if (writing.valid() && !writing.get()) changed = true;
    }
};

Settings::Settings(std::string file) : _store(std::make_unique<Store>()) {
    _store->file = std::move(file);
    auto found = load(_store->file);
    if (!found && (found = load(_store->backup()))) {
        log::warning("{} is read from its backup", _store->file);
        // Without this nothing would bring the main file back until a setting changes.
        _store->changed = true;
    }
    if (found) _store->values = std::move(*found);
}

Settings::~Settings() { flush(); }

int64_t Settings::integer(std::string_view key, int64_t fallback) const {
    const Value& value = _store->values[key];
    const std::string_view digits = value.text();
    int64_t whole = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), whole);
    // A text counts only when it is a number to its end: "9007199254740993", which a double would
    // round to 9007199254740992, is read back exactly; "12px" goes on to asInt.
    if (!digits.empty() && error == std::errc() && end == digits.data() + digits.size()) return whole;
    return value.asInt(fallback);
}

double Settings::real(std::string_view key, double fallback) const { return _store->values[key].asNumber(fallback); }
bool Settings::flag(std::string_view key, bool fallback) const { return _store->values[key].asBool(fallback); }
std::string Settings::text(std::string_view key, std::string_view fallback) const {
    return _store->values[key].asText(fallback);
}
bool Settings::has(std::string_view key) const { return !_store->values[key].isNone(); }

void Settings::setInteger(std::string_view key, int64_t value) {
    const bool exact = value >= -exactInDouble && value <= exactInDouble;
    _store->put(key, exact ? Value(value) : Value(std::to_string(value)));
}

void Settings::setReal(std::string_view key, double value) {
    // JSON has no form for infinity or NaN.
    if (std::isfinite(value)) return _store->put(key, value);
    log::error("setting {} is not changed: its new value is no number", key);
}

void Settings::setFlag(std::string_view key, bool value) { _store->put(key, value); }

void Settings::setText(std::string_view key, std::string_view value) { _store->put(key, value); }

void Settings::remove(std::string_view key) {
    if (!has(key)) return;
    _store->values.erase(key);
    _store->changed = true;
}

bool Settings::flush() {
    _store->awaitWriter();
    if (!_store->changed) return true;
    if (_store->writer()()) return true;
    _store->changed = true;
    return false;
}

void Settings::flushSoon() {
    if (_store->writing.valid()) {
        // Not ready: nothing is lost, as `changed` stays set for a later call.
        if (_store->writing.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
        _store->awaitWriter();
    }
    if (_store->changed) _store->writing = std::async(std::launch::async, _store->writer());
}

}
