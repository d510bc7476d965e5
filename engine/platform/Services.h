#pragma once
// Native services that a desktop lacks: the store, ads, push messages, accounts, calls. Every answer comes between
// frames, never inside the call that asks for it.

#include "engine/base/Function.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace ravo {

enum class Outcome { Done, Cancelled, Failed };  ///< Cancelled: by the player

class Billing {
public:
    struct Purchase {
        std::string product, order;
        std::string receipt;  ///< what the game server verifies
    };
    virtual ~Billing() = default;
    virtual void buy(const std::string& product, Function<void(Outcome, const Purchase&)> done) = 0;
    /// Paid and not yet finished, also in an earlier run.
    virtual void unfinished(Function<void(const std::vector<Purchase>&)> found) = 0;
    virtual void finish(const Purchase& purchase) = 0;  ///< the server has taken it: the product can be bought again
    virtual std::string price(
        const std::string& product) const = 0;  ///< as the player's store writes it; empty: not known
    /// Some stores need a token from the game server first. The settings are secrets.
    virtual void initSDK(const std::map<std::string, std::string>& /*settings*/) {}
};

class Ads {
public:
    enum class Kind { Rewarded, Interstitial };
    struct Shown {
        bool rewarded = false;  ///< watched to the end
        std::string network, country, revenue, auctionId;
    };
    virtual ~Ads() = default;
    virtual void load(Kind kind) = 0;
    virtual bool ready(Kind kind) const = 0;
    virtual void show(Kind kind, const std::string& placement, Function<void(Outcome, const Shown&)> closed) = 0;
    virtual std::string webViewVersion() const { return {}; }  ///< of the system's, in which ads are drawn
    // Consent. A service without a form never needs one.
    virtual bool needsConsentOptions() const { return false; }  ///< the player must be able to reopen the form
    virtual void showConsentForm(Function<void()> closed) = 0;
    virtual void resetConsent() {}
};

class Push {
public:
    virtual ~Push() = default;
    virtual std::string token() const = 0;  ///< empty: the device has none
    virtual void subscribe(const std::string& topic) = 0;
    virtual void unsubscribe(const std::string& topic) = 0;
};

class SignIn {
public:
    enum class Provider { Facebook, Google, Apple, Huawei };
    struct Account {
        std::string id, name;
        std::string token;  ///< proves the account to the game server; a secret
    };
    virtual ~SignIn() = default;
    virtual bool isAvailable() const = 0;  ///< false: every sign-in would fail
    virtual void signIn(Provider provider, Function<void(Outcome, const Account&)> done) = 0;
    virtual void signOut(Provider provider) = 0;
    virtual std::optional<Account> account(Provider provider) const = 0;  ///< who is signed in
};

/// A phone's leave to make sounds. A call, or another app, takes it away.
class AudioSession {
public:
    virtual ~AudioSession() = default;
    virtual bool interrupted() const = 0;
    virtual bool hasContext() const = 0;  ///< the sound engine's own is the current one
    virtual void resume() = 0;
    virtual void setClearAudio(bool clear) = 0;  ///< told before a track is stopped to start another
};

struct Services {
    std::unique_ptr<Billing> billing;
    std::unique_ptr<Ads> ads;
    std::unique_ptr<Push> push;
    std::unique_ptr<SignIn> signIn;
    std::unique_ptr<AudioSession> audioSession;
};

}
