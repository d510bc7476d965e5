/*
 * Sends bytes as a login reply to the one User and aborts when a balance ends up infinite, NaN or
 * below zero. App and User last through all rounds, so a round starts from what earlier ones left,
 * and a failure may need those rounds to show again.
 */
#include "engine/App.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "src/Entrance/FeatureLists.h"
#include "src/Model/User.h"
#include "tests/fuzz/Fuzz.h"

#include <cmath>

const std::vector<std::string> seeds{
    R"({"user_id":20,"coins":1000,"chips":5,"level":7,"experience":52000,"vip_level":2,"vip_points":10,"server_time":1800000000,"register_time":1790000000,"today_date_ts":1799971200,"policy_status":1})",
    R"({"user_id":21,"new_user":1,"login_reward":{"coins":5,"p_identify":"a"},"new_abtest":{"abtest_ooc_pop":1,"abtest_piggy_double":2},"store_info":[{"price":4.99}],"daily_config":{"1":{"id":3}},"rtag":1})",
    R"({"user_id":"x","coins":-1e308,"level":1e300,"experience":null,"vip_points":"12","server_time":1e18})",
};

/// Whatever a login reply holds, the player's balances stay numbers that are finite and never negative.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    using namespace ravo;
    static App app({.draws = false});
    log::setLevel(log::Level::Off);
    // Broken JSON is not turned away here: the user gets whatever parse returns for it.
    const Value reply = json::parse({reinterpret_cast<const char*>(data), size});
    User& user = User::getInstance();
    if (user.replySteps.login.empty()) loadPlayerReplies();
    if (!guard("login", [&] { user.oncmd("login", reply); })) std::abort();
    // NaN is not below zero, so it takes isfinite to catch it.
    for (const double number : {double(user.coins), double(user.chips), double(user.exp), double(user.level)})
        if (!std::isfinite(number) || number < 0) std::abort();
    return 0;
}
