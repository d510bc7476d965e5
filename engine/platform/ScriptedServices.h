/*
 * These classes keep their state in public members that a test sets before a call and reads after
 * it. Requests with a callback answer through the Post given at construction, while queries such
 * as price, ready and token read the members directly. Scripts and data can be exchanged between
 * calls, since they are looked up anew at each one.
 */
#pragma once
// Stand-ins for the native services. A test or a journey sets how they answer; until then they answer as a device
// without the service. A script that gives none lets its caller wait for ever.

#include "engine/platform/Services.h"

#include <functional>
#include <map>
#include <set>

namespace ravo {

// The services come back under their interfaces: to set a script, keep or cast to the scripted
// type.
Services scriptedServices(const Post& post);

class ScriptedBilling : public Billing {
public:
    explicit ScriptedBilling(Post post) : _post(std::move(post)) {}
    std::function<std::optional<Outcome>(const std::string& product)> script;
    // A purchase put in by hand is reported by unfinished like one left from an earlier run.
    std::vector<Purchase> open;  ///< paid and not yet finished
    std::map<std::string, std::string> prices;

    void buy(const std::string& product, Function<void(Outcome, const Purchase&)> done) override;
    void unfinished(Function<void(const std::vector<Purchase>&)> found) override;
    void finish(const Purchase& purchase) override;
    std::string price(const std::string& product) const override;

private:
    Post _post;
    // Counts paid purchases and never goes back, so finish can tell them apart by order.
    int _orders = 0;
};

class ScriptedAds : public Ads {
public:
    explicit ScriptedAds(Post post) : _post(std::move(post)) {}
    std::function<std::optional<Outcome>(Kind kind, const std::string& placement)>
        script;  ///< unset: nothing ever loads
    // Handed over with Done alone; other outcomes get a default Shown, with rewarded false.
    Shown shown{true, "scripted", "US", "0", "auction"};

    void load(Kind kind) override;
    bool ready(Kind kind) const override { return _loaded.count(kind); }
    void show(Kind kind, const std::string& placement, Function<void(Outcome, const Shown&)> closed) override;
    // There is no form to wait for, yet the callback still goes through _post and not straight
    // from this call.
    void showConsentForm(Function<void()> closed) override { _post(std::move(closed)); }

private:
    Post _post;
    // A set: loading a kind twice still allows one show.
    std::set<Kind> _loaded;
};

class ScriptedPush : public Push {
public:
    std::string deviceToken;
    std::set<std::string> topics;

    std::string token() const override { return deviceToken; }
    void subscribe(const std::string& topic) override { topics.insert(topic); }
    void unsubscribe(const std::string& topic) override { topics.erase(topic); }
};

class ScriptedSignIn : public SignIn {
public:
    explicit ScriptedSignIn(Post post) : _post(std::move(post)) {}
    std::function<std::optional<Outcome>(Provider provider)> script;
    // Read at every query, so a change here also shows for somebody already signed in.
    std::map<Provider, Account> accounts;  ///< whom a sign-in that succeeds finds

    bool isAvailable() const override { return script != nullptr; }
    void signIn(Provider provider, Function<void(Outcome, const Account&)> done) override;
    void signOut(Provider provider) override { _signedIn.erase(provider); }
    std::optional<Account> account(Provider provider) const override;

private:
    Post _post;
    // Kept apart from accounts: signing out leaves the account in place for the next sign-in.
    std::set<Provider> _signedIn;
};

class ScriptedAudioSession : public AudioSession {
public:
    // It starts as a session free to play; resume restores the first two and leaves clearsAudio as
    // it was.
    bool isInterrupted = false, isCurrent = true, clearsAudio = false;

    bool interrupted() const override { return isInterrupted; }
    bool hasContext() const override { return isCurrent; }
    void resume() override { isInterrupted = false, isCurrent = true; }
    void setClearAudio(bool clear) override { clearsAudio = clear; }
};

}
