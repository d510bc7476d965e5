#pragma once
// The player's milestones, told to the attribution service. Which event has a token on which platform is data
// (res/config/attribution.json); one without a token is not sent.

#include "engine/App.h"
#include "engine/base/Value.h"

#include <string>

namespace ravo {

class User;

class Attribution : public Single<Attribution> {
public:
    Attribution();
    void levelReached(const User& user);
    void vipLevelReached(const User& user, int level, std::string_view tierName);
    void newUser();
    void retained2();
    void login(const User& user);
    void anyLogin();                    ///< where each one counts
    void guestLogin(const User& user);  ///< he has chosen to play without an account elsewhere
    void purchase(std::string_view kind, double price);
    void callback(std::string_view event_name, Value fields = {});  ///< all that has no token of its own

private:
    std::string token(std::string_view event) const;
    Value _tokens;
};

}
