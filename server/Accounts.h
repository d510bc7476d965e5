#pragma once
// All players, and how they are known again: by a credential that their device keeps, or by the device itself.
//
// Each account is written to two files. At the start the newest whole copy counts, and both files get it: one of them
// may be spoilt, or gone.

#include "server/Account.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace ravo {
class Database;
}

namespace ravo::server {

class Accounts {
public:
    explicit Accounts(const std::string& folder);  ///< empty: nothing outlives this object; throws when unusable
    ~Accounts();

    // Found accounts stay where they are for as long as this lives.
    Account* find(int64_t id);
    Account* byCredential(std::string_view credential);
    std::vector<Account*> onDevice(std::string_view device);  ///< the last used first
    std::vector<Account*> all();

    Account& create();
    void use(Account& account, std::string_view device, double now);  ///< the player logs in on it
    bool isLastDevice(const Account& account, std::string_view device) const;
    std::string newCredential(Account& account, double now);  ///< only its digest is kept here

    /// A process that is killed afterwards has lost nothing. The server does it after each request for who sent it; a
    /// feature that gives something to somebody else does it itself.
    bool save(Account& account);                 ///< false: the store refused it
    bool wereLost() const { return _wereLost; }  ///< all that there were, in both files

    // For the orders of tests and journeys.
    using Change = std::function<void(Account& player)>;
    void changeAll(Change change);              ///< and saves them; while there is no player, it waits for the first
    void applyWaitingChanges(Account& player);  ///< at a login

private:
    void load();
    std::map<int64_t, Account> _accounts;
    std::unique_ptr<Database> _store, _backup;
    std::vector<Change> _waitingChanges;
    int64_t _last;
    bool _wereLost = false;
};

}
