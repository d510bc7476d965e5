#pragma once
#include "engine/platform/Services.h"

namespace ravo {

/// The accounts elsewhere of a game that is played against the local server. It asks no platform: a question says so,
/// and the player agrees or not. Who has signed in stays so over a restart.
class PracticeSignIn : public SignIn {
public:
    bool isAvailable() const override { return true; }
    void signIn(Provider provider, Function<void(Outcome, const Account&)> done) override;
    void signOut(Provider provider) override;
    std::optional<Account> account(Provider provider) const override;
};

}
