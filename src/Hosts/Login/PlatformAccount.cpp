/*
 * Links one outside account to the game through two partners: the device's sign-in service, which
 * holds who is signed in, and the game server, which binds the account. An object keeps nothing
 * but its platform; names, id fields, commands and providers come from the table. Both login() and
 * connectGame() return without a result, and the outcome arrives as an event.
 */
#include "src/Hosts/Login/PlatformAccount.h"

#include "engine/App.h"
#include "engine/platform/Device.h"
#include "src/Common/RavoState.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Network/Socket.h"

#include <algorithm>

namespace ravo {

namespace {

struct Row {
    std::string_view name, idField, connect;
    SignIn::Provider provider;
};
/// By ACCOUNT_PLATFORM.
constexpr Row kRows[] = {{"google", "playerId", PROTOCOLS::GoogleLogin, SignIn::Provider::Google},
                         {"apple", "playerId", PROTOCOLS::AppleCheckLogin, SignIn::Provider::Apple},
                         {"fb", "facebook_id", PROTOCOLS::FacebookCheckLogin, SignIn::Provider::Facebook},
                         {"hms", "playerId", PROTOCOLS::HMSCheckLogin, SignIn::Provider::Huawei}};

// The enum's value is the index, so the rows must stand in the order of ACCOUNT_PLATFORM, and a
// new platform needs a row as well as an entry in kAccountPlatforms.
const Row& row(ACCOUNT_PLATFORM platform) { return kRows[static_cast<size_t>(platform)]; }
SignIn& signIn() { return *app().device().services().signIn; }

}

std::string_view platformName(ACCOUNT_PLATFORM platform) { return row(platform).name; }

std::optional<ACCOUNT_PLATFORM> accountPlatformNamed(std::string_view name) {
    const auto found = std::ranges::find(kAccountPlatforms, name, [](ACCOUNT_PLATFORM each) { return row(each).name; });
    return found == std::end(kAccountPlatforms) ? std::nullopt : std::optional(*found);
}

// The field that holds the id depends on the platform: id "42" goes as facebook_id for "fb" and as
// playerId for the others.
Value platformLogin(ACCOUNT_PLATFORM platform, const std::string& id) {
    return Value::map({{"thirdparty_plat", row(platform).name},
                       {"thirdparty_other_info", Value::map({{row(platform).idField, id}})}});
}

PlatformAccount::PlatformAccount(ACCOUNT_PLATFORM platform) : _platform(platform) {
    potp().registerCmd(
        row(platform).connect,
        [this](const Value& reply) {
            const std::string credential = reply["credential"].asText();
            // Stored before the event is told, because a listener may log in again at once and
            // loginPayload reads the cache. A reply without a credential leaves the stored one
            // alone and counts as a failure.
            if (!credential.empty()) saveCredentialToCache(credential);
            tell(credential.empty() ? EVENTNAMES::ACCOUNT_PLATFORM::CONNECT_FAILED
                                    : EVENTNAMES::ACCOUNT_PLATFORM::CONNECT_SUCCESS);
        },
        this);
}

void PlatformAccount::tell(std::string_view event) const {
    EventCenter::getInstance().pushEvent(event, row(_platform).name);
}

void PlatformAccount::login() {
    // The handle guards against an answer that comes after this object is gone. Any outcome but
    // Done, a cancelled sign-in included, is told as LOGIN_FAILED.
    signIn().signIn(row(_platform).provider, [self = Handle(this)](Outcome outcome, const SignIn::Account&) {
        if (!self) return;
        self->tell(outcome == Outcome::Done ? EVENTNAMES::ACCOUNT_PLATFORM::LOGIN_SUCCESS
                                            : EVENTNAMES::ACCOUNT_PLATFORM::LOGIN_FAILED);
    });
}

void PlatformAccount::connectGame() {
    // Nothing is sent without both a signed-in account and a connection; the failure is told
    // directly, so callers must be ready for it before this returns.
    if (!isLoggedIn() || !potp().isConnected()) return tell(EVENTNAMES::ACCOUNT_PLATFORM::CONNECT_FAILED);
    potp().send(row(_platform).connect,
                Value::map({{"uuid", state().UUID}, {"thirdparty_other_info", getConnectGameData()}}));
}

Value PlatformAccount::getConnectGameData() const {
    // With nobody signed in the fields are still there, filled from a default account.
    const SignIn::Account account = signIn().account(row(_platform).provider).value_or(SignIn::Account());
    return Value::map({{row(_platform).idField, account.id}, {"name", account.name}, {"token", account.token}});
}

bool PlatformAccount::isLoggedIn() const { return signIn().account(row(_platform).provider).has_value(); }

std::string PlatformAccount::getPlayerId() const {
    const auto account = signIn().account(row(_platform).provider);
    return account ? account->id : std::string();
}

void PlatformAccount::backgroundLogout() { signIn().signOut(row(_platform).provider); }

}
