#include "src/Model/User.h"

#include "engine/storage/Settings.h"
#include "src/Common/GameScene.h"
#include "src/Common/RavoState.h"
#include "src/Common/ServerClock.h"
#include "src/Network/Socket.h"

namespace ravo {

namespace {
constexpr const char* SETTING = "setting_db_key";
}

User::User() : isPerformanceRecorded(!app().settings().text("PerformanceRecorded").empty()) {
    signIn();
    getSetting();
}

User::~User() = default;

void User::reset() {
    const Account fresh;
    spinCount = fresh.spinCount;
    facebook_id = apple_id = hms_id = android_id = {};
    isRecalled = false;
    deeplink_data = loading_anime_id = daily_login_count = login_load_type = frozen_end_ts = player_return_type = {};
    clearTests();
    isKickOff = isRestrict = false;
    _logCoinCnt = 9;
}

double User::getRegisterDays() const {
    return serverTime2 && registerTime ? (serverTime2 / 1000 - registerTime) / 86400 : 365;
}

double User::getUserFrozenLeftTime() const { return getTsLeftTime(frozen_end_ts); }
bool User::isSpining() const { return inTheme() && is_Spining; }

void User::sendABTestV2Feedback(std::string_view name, int type, const Value& params) {
    Value feedback = Value::map({{"env_name", name}, {"user_response_type", type}});
    for (const auto& [key, value] : params.fields()) feedback.set(key, value);
    potp().send("abtest_v2_feedback", feedback);
}

Value& User::getSetting() {
    if (!setting.isList() || setting.empty()) setting = database.get(SETTING, Value::map());
    return setting;
}

void User::saveSetting() {
    database.set(SETTING, setting);
    sendSettingToServer();
}

}
