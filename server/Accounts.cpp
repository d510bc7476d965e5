/*
 * Keeps the accounts in memory and answers lookups from there; the two files are read once, at the
 * start, and after that only written. Both files get the same sealed text, and the revision inside
 * it decides which copy is newer. Credentials and devices are stored as digests in the account's
 * own fields, so a lookup digests what it is given and walks through the accounts. create, use and
 * newCredential change memory alone: save has to follow before their changes outlast the process.
 */
#include "server/Accounts.h"

#include "engine/base/Log.h"
#include "engine/storage/Database.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <set>
#include <stdexcept>
#include <utility>

namespace ravo::server {

namespace {

// The last digit of an id puts players into test groups; the first player is in none.
constexpr int64_t kFirstId = 100'002;
constexpr size_t kMostNoted = 16;

std::string hex(const unsigned char* bytes, size_t count) {
    std::string text;
    for (size_t i = 0; i < count; ++i) text += fmt::format("{:02x}", bytes[i]);
    return text;
}

/// What is kept of a secret: enough to know it again.
std::string digestOf(std::string_view secret) {
    std::array<unsigned char, EVP_MAX_MD_SIZE> bytes{};
    unsigned size = 0;
    EVP_Digest(secret.data(), secret.size(), bytes.data(), &size, EVP_sha256(), nullptr);
    return hex(bytes.data(), size);
}

/// With its digest in front, so that a single spoilt letter is noticed.
std::string sealed(std::string_view key, const std::string& account) {
    // The key is digested too, so an account that lies under another player's id does not pass.
    return digestOf(std::string(key) + account) + account;
}

/// The account as it was sealed; empty when it is spoilt. Older versions of the server wrote no digest.
std::string_view unsealed(std::string_view key, std::string_view text) {
    if (text.starts_with('{')) return text;
    // Hex digits contain no brace, so the first one begins the account. Without any, start is the
    // length of the text and the account comes out empty, which counts as spoilt.
    const size_t start = std::min(text.find('{'), text.size());
    const std::string_view account = text.substr(start);
    return text == sealed(key, std::string(account)) ? account : std::string_view();
}

/// The newest last; the oldest is forgotten.
void note(Value& digests, const std::string& digest, double now) {
    // Erased first, so that a digest seen again moves to the end instead of keeping its old place.
    // A call adds one at most, so the single erase below is enough to get back to 16.
    digests.erase(digest);
    digests.set(digest, now);
    if (digests.size() <= kMostNoted) return;
    const std::string oldest((*digests.fields().begin()).key);
    digests.erase(oldest);
}

}

Accounts::Accounts(const std::string& folder) : _last(kFirstId - 1) {
    if (folder.empty()) return;
    _store = std::make_unique<Database>(folder + "/accounts.db", "accounts", Database::Copy::None);
    if (!_store->isOpen()) throw std::runtime_error("The accounts in " + folder + " cannot be opened.");
    _backup = std::make_unique<Database>(folder + "/accounts.db.bak", "accounts", Database::Copy::None);
    load();
}

void Accounts::load() {
    std::map<int64_t, std::string> newest;
    std::set<int64_t> broken;
    /// Returns whether the file holds accounts, and only whole ones.
    const auto read = [&](const Database& store) {
        bool isEmpty = true, isWhole = true;
        store.each([&](std::string_view key, std::string_view text) {
            isEmpty = false;
            int64_t id = 0;
            std::from_chars(key.data(), key.data() + key.size(), id);
            // Broken accounts count here too, so that create does not give their id to a new
            // player.
            _last = std::max(_last, id);
            auto account = Account::read(id, json::parse(unsealed(key, text)));
            if (!account) {
                isWhole = false;
                broken.insert(id);
                return;
            }
            const auto known = _accounts.find(id);
            // At equal revisions the copy that was read first stays, which is the store's. With 7
            // in the store and 8 in the backup, the backup's copy replaces it.
            if (known != _accounts.end() && known->second.revision() >= account->revision()) return;
            _accounts.insert_or_assign(id, std::move(*account));
            newest[id] = text;
        });
        return !isEmpty && isWhole;
    };
    const bool isStoreWhole = read(*_store), isBackupWhole = read(*_backup);
    // An id that is broken in both files has no entry here, so its text is not written over.
    for (const auto& [id, text] : newest)
        for (Database* store : {_store.get(), _backup.get()})
            if (store->get(std::to_string(id)) != text) store->set(std::to_string(id), text);

    // One whole file is enough, as it has filled the gaps of the other. An empty file does not
    // count as whole: a first start gets past this line, but has no broken ids to report.
    if (isStoreWhole || isBackupWhole) return;
    for (const int64_t id : broken)
        if (!_accounts.contains(id))
            log::error("the account {} is broken: it is left as it is, and nobody gets into it", id);
    _wereLost = _accounts.empty() && (!broken.empty() || _store->wasSetAside());
}

// Defined here, where Database is a complete type: unique_ptr needs that to delete it.
Accounts::~Accounts() = default;

Account* Accounts::find(int64_t id) {
    const auto found = _accounts.find(id);
    return found == _accounts.end() ? nullptr : &found->second;
}

Account* Accounts::byCredential(std::string_view credential) {
    if (credential.empty()) return nullptr;
    const std::string digest = digestOf(credential);
    for (auto& [id, account] : _accounts)
        if (account["credentials"].contains(digest)) return &account;
    return nullptr;
}

std::vector<Account*> Accounts::onDevice(std::string_view device) {
    std::vector<Account*> found;
    if (device.empty()) return found;
    const std::string digest = digestOf(device);
    for (auto& [id, account] : _accounts)
        if (account["devices"].contains(digest)) found.push_back(&account);
    // The value noted with a device is the time of its last login. Accounts with equal times stay
    // in the order of their ids.
    std::ranges::stable_sort(found, std::greater(),
                             [&](const Account* account) { return (*account)["devices"][digest].asNumber(); });
    return found;
}

std::vector<Account*> Accounts::all() {
    std::vector<Account*> found;
    for (auto& [id, account] : _accounts) found.push_back(&account);
    return found;
}

Account& Accounts::create() {
    const int64_t id = ++_last;
    return _accounts.emplace(id, Account(id)).first->second;
}

void Accounts::use(Account& account, std::string_view device, double now) {
    const std::string digest = digestOf(device);
    // Set even without a device, so that the one before no longer passes as the last.
    account.set("last_device", digest);
    if (!device.empty()) note(account.edit("devices"), digest, now);
}

bool Accounts::isLastDevice(const Account& account, std::string_view device) const {
    return account["last_device"].text() == digestOf(device);
}

std::string Accounts::newCredential(Account& account, double now) {
    std::array<unsigned char, 32> bytes{};
    if (RAND_bytes(bytes.data(), bytes.size()) != 1) throw std::runtime_error("no random bytes for a credential");
    std::string credential = hex(bytes.data(), bytes.size());
    note(account.edit("credentials"), digestOf(credential), now);
    return credential;
}

void Accounts::changeAll(Change change) {
    if (_accounts.empty()) return _waitingChanges.push_back(std::move(change));
    for (auto& [id, account] : _accounts) {
        change(account);
        save(account);
    }
}

void Accounts::applyWaitingChanges(Account& player) {
    // The list is emptied before the first change runs, so one player gets them and the next login
    // finds none.
    for (const Change& change : std::exchange(_waitingChanges, {})) change(player);
}

bool Accounts::save(Account& account) {
    if (!account.isChanged()) return true;
    if (_store) {
        // The text carries the next revision, and setSaved raises the count to match: at revision
        // 4 it says 5. If the store refuses, the account stays changed at 4, and a later save
        // tries again.
        const std::string key = std::to_string(account.id()), text = sealed(key, json::write(account.stored()));
        if (!_store->set(key, text)) return false;
        _backup->set(key, text);
    }
    account.setSaved();
    return true;
}

}
