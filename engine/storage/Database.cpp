/*
 * Keeps texts by key, each store a table in an SQLite file of its own, with a second file as copy
 * where asked for. Reads and writes go through Handle::run(), which reopens a resting store, sends
 * a write to the copy first and then runs a prepared statement with step(). Damage found by a
 * statement, or when the store is first opened, sets the file aside and starts a new one from the
 * copy. Databases opens stores by name and keeps them as long as it lives.
 */
#include "engine/storage/Database.h"

#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "engine/storage/WholeFile.h"

#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <array>
#include <filesystem>
#include <map>
#include <vector>

namespace ravo {

namespace {

using Row = std::function<void(sqlite3_stmt*)>;

// Doubles each quote within, as SQL asks of a quoted name: a"b becomes "a""b".
std::string quoted(std::string_view name) {
    std::string text = "\"";
    for (const char c : name) text.append(c == '"' ? 2 : 1, c);
    return text + "\"";
}

// The view points into SQLite's memory and ends with the statement's next step or reset, so
// callers copy it or use it at once. NULL comes out empty.
std::string_view column(sqlite3_stmt* statement, int place) {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, place));
    return text ? std::string_view(text, sqlite3_column_bytes(statement, place)) : std::string_view();
}

// Extended codes hold the primary one in their low byte: 267, SQLITE_CORRUPT_VTAB, is 11 + 256 and
// counts as SQLITE_CORRUPT.
bool isBroken(int result) { return (result & 0xff) == SQLITE_CORRUPT || (result & 0xff) == SQLITE_NOTADB; }

}

// Where `db` is null, `rests` tells two cases apart: if true, the next run() opens the file again;
// if false, the store was given up and run() returns false.
struct Database::Handle {
    // In the order of `texts` in open(), which fills `statements` by place.
    enum Statement { Get, Set, Remove, Clear, Each, Count };
    const std::string file, table;
    const Copy copying;
    std::unique_ptr<Handle> copy;  // from the first write on
    sqlite3* db = nullptr;
    bool beganAnew = false, rests = false;
    std::array<sqlite3_stmt*, Count> statements{};

    /// `table` is quoted.
    Handle(std::string file, std::string table, Copy copying)
        : file(std::move(file)), table(std::move(table)), copying(copying) {
        std::error_code ignored;
        // `this->file`, as the parameter of the same name has been moved from.
        std::filesystem::create_directories(std::filesystem::path(this->file).parent_path(), ignored);
        // Asked before open(), which creates the file.
        const bool isNew = !std::filesystem::exists(this->file, ignored);
        // Only damage leads to a new file; after other failures, such as missing rights, the old
        // one keeps its place.
        if (const int result = open(); isBroken(result))
            beginAnew();
        else if (result != SQLITE_OK)
            giveUp();
        else if (isNew)
            fillFromCopy();
    }
    ~Handle() { close(); }

    Handle& openCopy() {
        // The copy is opened without a copy of its own, which ends the chain.
        if (!copy) copy = std::make_unique<Handle>(file + ".bak", table, Copy::None);
        return *copy;
    }

    void fillFromCopy() {
        std::error_code ignored;
        if (copying == Copy::None || !std::filesystem::exists(file + ".bak", ignored)) return;
        size_t count = 0;
        sqlite3_exec(db, "BEGIN", nullptr, nullptr, nullptr);
        openCopy().run(Each, {}, [&](sqlite3_stmt* row) {
            // Uses step(), since run() would write each row back to the copy while it is being
            // read.
            count += step(Set, {column(row, 0), column(row, 1)}) == SQLITE_DONE;
        });
        sqlite3_exec(db, "COMMIT", nullptr, nullptr, nullptr);
        if (count > 0) log::info("the store {} is filled from its copy", file);
    }

    int open() {
        // Even a failed open usually leaves a connection in `db`: giveUp() reads the message from
        // it, and close() must release it.
        if (const int result = sqlite3_open_v2(file.c_str(), &db, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr))
            return result;
        // Their owner's alone. What SQLite makes beside the file gets the file's rights.
        for (const char* part : {"", "-wal", "-shm"}) ::chmod((file + part).c_str(), 0600);
        sqlite3_busy_timeout(db, 2000);
        // With a write-ahead log and "normal", no write waits for the disk and a killed process loses nothing. A power
        // failure may take the last writes, never the file.
        const std::string setUp = "PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL; CREATE TABLE IF NOT EXISTS " +
                                  table + " (key TEXT PRIMARY KEY, text TEXT NOT NULL) WITHOUT ROWID";
        // SQLite hardly reads the file on opening, so one that is no database is first noticed
        // here.
        if (const int result = sqlite3_exec(db, setUp.c_str(), nullptr, nullptr, nullptr)) return result;
        if (const int result = check()) return result;
        const std::array<std::string, Count> texts{
            "SELECT text FROM " + table + " WHERE key = ?",
            "INSERT INTO " + table + " VALUES (?, ?) ON CONFLICT (key) DO UPDATE SET text = excluded.text",
            "DELETE FROM " + table + " WHERE key = ?",
            "DELETE FROM " + table,
            "SELECT key, text FROM " + table + " ORDER BY key",
        };
        for (int i = 0; i < Count; ++i) {
            if (const int result =
                    sqlite3_prepare_v3(db, texts[i].c_str(), -1, SQLITE_PREPARE_PERSISTENT, &statements[i], nullptr))
                return result;
        }
        return SQLITE_OK;
    }

    /// Finds damage before the game relies on what is read.
    int check() {
        const auto seeAnswer = [](void* good, int, char** text, char**) {
            *static_cast<bool*>(good) = text[0] && std::string_view(text[0]) == "ok";
            return 0;
        };
        bool good = false;
        const int result = sqlite3_exec(db, "PRAGMA quick_check(1)", seeAnswer, &good, nullptr);
        // The check reports damage as text while its result stays SQLITE_OK, so this turns it into
        // a code that isBroken() knows.
        return result != SQLITE_OK ? result : good ? SQLITE_OK : SQLITE_CORRUPT;
    }

    void close() {
        // Statements go first, as SQLite refuses to close a connection that still has some. Both
        // calls accept null, so close() may be repeated.
        for (sqlite3_stmt*& statement : statements) sqlite3_finalize(std::exchange(statement, nullptr));
        sqlite3_close(std::exchange(db, nullptr));
    }

    void giveUp() {
        log::error("the store {} cannot be opened, what is written to it is lost: {}", file, sqlite3_errmsg(db));
        close();
    }

    void beginAnew() {
        beganAnew = true;
        close();
        const std::string aside = setAside(file, "no whole database");
        // The log that was not yet merged belongs to the old file, and must not meet the new one.
        for (const char* part : {"-wal", "-shm"}) {
            if (aside.empty() || ::rename((file + part).c_str(), (aside + part).c_str()) != 0)
                ::unlink((file + part).c_str());
        }
        if (open() != SQLITE_OK) return giveUp();
        fillFromCopy();
    }

    int step(Statement which, std::initializer_list<std::string_view> values, const Row& row = {}) {
        sqlite3_stmt* statement = statements[which];
        int place = 0;
        // Bound without copying, so the values must last until the bindings are cleared below. An
        // empty view may hold a null pointer, which would be bound as NULL and refused by the
        // table's NOT NULL.
        for (const std::string_view value : values)
            sqlite3_bind_text64(statement, ++place, value.empty() ? "" : value.data(), value.size(), SQLITE_STATIC,
                                SQLITE_UTF8);
        int result;
        while ((result = sqlite3_step(statement)) == SQLITE_ROW) {
            if (row) row(statement);
        }
        sqlite3_reset(statement);
        sqlite3_clear_bindings(statement);
        return result;
    }

    bool run(Statement which, std::initializer_list<std::string_view> values, const Row& row = {}) {
        if (std::exchange(rests, false) && open() != SQLITE_OK) giveUp();
        const bool writes = which != Get && which != Each;
        // The copy goes first: if the store proves broken below, beginAnew() fills the new one
        // from a copy that was already sent this write, and the second try only repeats it.
        if (db && writes && copying == Copy::Kept) openCopy().run(which, values);
        for (const bool firstTry : {true, false}) {
            if (!db) return false;
            const int result = step(which, values, row);
            if (result == SQLITE_DONE) return true;
            log::error("the store {} fails: {}", file, sqlite3_errmsg(db));
            if (!firstTry || !isBroken(result)) return false;
            beginAnew();
        }
        return false;
    }
};

Database::Database(std::string file, std::string table, Copy copy)
    : _handle(std::make_unique<Handle>(std::move(file), quoted(std::string_view(table)), copy)) {}
Database::~Database() = default;

// A resting store counts as open, since its next use opens the file.
bool Database::isOpen() const { return _handle->db || _handle->rests; }
bool Database::wasSetAside() const { return _handle->beganAnew; }

std::optional<std::string> Database::get(std::string_view key) const {
    std::optional<std::string> text;
    // The result stays without a value both when the key is missing and when the read fails.
    _handle->run(Handle::Get, {key}, [&](sqlite3_stmt* row) { text = column(row, 0); });
    return text;
}

bool Database::set(std::string_view key, std::string_view text) { return _handle->run(Handle::Set, {key, text}); }
bool Database::remove(std::string_view key) { return _handle->run(Handle::Remove, {key}); }
bool Database::clear() { return _handle->run(Handle::Clear, {}); }

void Database::each(const std::function<void(std::string_view key, std::string_view text)>& call) const {
    // Read first: the call may write to the store.
    std::vector<std::pair<std::string, std::string>> entries;
    _handle->run(Handle::Each, {}, [&](sqlite3_stmt* row) { entries.emplace_back(column(row, 0), column(row, 1)); });
    for (const auto& [key, text] : entries) call(key, text);
}

void Database::rest() {
    for (Handle* handle : {_handle.get(), _handle->copy.get()}) {
        // A store that was given up is not marked as resting, so it stays given up.
        if (!handle || !handle->db) continue;
        handle->close();
        handle->rests = true;
    }
}

struct Databases::Open {
    std::string folder;
    // A map does not move its entries, so references returned by open() stay valid while more
    // stores are added.
    std::map<std::string, Database, std::less<>> stores;
};

Databases::Databases(std::string folder) : _open(std::make_unique<Open>(std::move(folder))) {}
Databases::~Databases() = default;

void Databases::rest() {
    for (auto& [name, store] : _open->stores) store.rest();
}

Database& Databases::open(std::string_view name) {
    if (const auto found = _open->stores.find(name); found != _open->stores.end()) return found->second;
    std::string file = isSafePath(name) ? std::string(name) : std::string();
    if (file.empty()) reportFault("Databases::open", "no name of a store: " + std::string(name));
    return _open->stores.try_emplace(std::string(name), _open->folder + "/" + file, std::string(name)).first->second;
}

}
