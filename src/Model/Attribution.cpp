#include "src/Model/Attribution.h"

#include "engine/base/Log.h"
#include "engine/platform/Device.h"
#include "engine/storage/Files.h"
#include "src/Absent/Adjust.h"
#include "src/Absent/FirebaseAnalytics.h"
#include "src/Common/GameScene.h"
#include "src/Common/Native.h"
#include "src/Common/RavoState.h"
#include "src/Model/User.h"

namespace ravo {

namespace {

// Accounts made later than this also report the extended list of levels.
constexpr double kExtendedSince = 1619530548;

void trackEvent(const std::string& token) {
    if (!token.empty()) Adjust::getInstance().trackEvent(token);
}

void trackCallback(const std::string& token, const Value& params) {
    if (!token.empty()) Adjust::getInstance().trackCallback(token, params);
}

void logEvent(const std::string& name) { FirebaseAnalytics::getInstance().logEvent(name, Value(), true); }

}

Attribution::Attribution() {
    std::string error = "no such file";
    if (const auto text = app().files().read("config/attribution.json")) _tokens = json::parse(*text, &error);
    if (!_tokens.isMap()) log::error("config/attribution.json: {}; no milestones are reported", error);
}

std::string Attribution::token(std::string_view event) const {
    return _tokens[event][platformName(app().device().platform())].asText();
}

void Attribution::levelReached(const User& user) {
    if (state().appDebugMode) return;
    const auto levelToken = [&](std::string_view event) {
        return _tokens[event][platformName(app().device().platform())][user.level].asText();
    };
    const std::string token = levelToken("level");
    if (isIOS())
        trackCallback(token, Value::map({{"user_id", std::to_string(user.user_id)}}));
    else
        trackEvent(token);
    if (!token.empty() && !isHuawei()) logEvent("Level" + std::to_string(user.level));
    if (user.registerTime > kExtendedSince) trackEvent(levelToken("level_extend"));
}

void Attribution::vipLevelReached(const User& user, int level, std::string_view tierName) {
    if (level == 2 && !token("vip2").empty()) {
        trackEvent(token("vip2"));
        logEvent("VIP2");
        if (user.getRegisterDays() < 3) trackEvent(token("vip2_early"));
    }
    callback("vipup", Value::map({{"level", tierName}}));
}

void Attribution::newUser() { trackEvent(token("new_user")); }

void Attribution::retained2() {
    trackEvent(token("retained2"));
    logEvent("Day2login");
}

void Attribution::login(const User& user) {
    trackCallback(token("login"),
                  Value::map({{"user_id", std::to_string(user.user_id)}, {"register_time", user.registerTime}}));
}

void Attribution::anyLogin() {
    if (!state().appDebugMode) trackEvent(token("any_login"));
}

void Attribution::guestLogin(const User& user) {
    trackCallback(token("login_guest"),
                  Value::map({{"event_name", "login_guest"}, {"user_id", std::to_string(user.user_id)}}));
}

void Attribution::purchase(std::string_view kind, double price) {
    trackCallback(token("purchase"),
                  Value::map({{"event_name", kind}, {"location", inTheme() ? "subgame" : "lobby"}, {"price", price}}));
}

void Attribution::callback(std::string_view event_name, Value fields) {
    trackCallback(token("callback"), fields.set("event_name", event_name));
}

}
