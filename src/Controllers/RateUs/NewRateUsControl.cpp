/*
 * Keeps whether the rating reward is still due, and decides when the prompt may be queued. The
 * login reply sets the status and entering a slot sets bTheme; showRateUsDialog() needs both.
 * Collecting is a request whose reply closes the reward and shows the coins.
 */
#include "src/Controllers/RateUs/NewRateUsControl.h"

#include "engine/platform/Device.h"
#include "engine/storage/Settings.h"
#include "src/Common/Config.h"
#include "src/Common/SettingControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/UI/PopupController.h"

namespace ravo {

constexpr std::string_view kRateLastLevelKey = "KEY_RATE_LAST_LEVEL";

void NewRateUsControl::reset() {
    lastLevel = app().settings().integer(kRateLastLevelKey, 0);
    // Not due until a reply says `has_rated` 0, so nothing is asked before the login.
    rewardStatus = 1;
    bTheme = false;
}

void NewRateUsControl::setRewardStatus(const Value& data) {
    if (data.has("has_rated")) rewardStatus = data["has_rated"].asInt(1);
}

void NewRateUsControl::showRateUsDialog(std::string_view from) {
    const int level = User::getInstance().level;
    // With lastLevel 12, a call at level 12 does nothing and one at level 13 queues the prompt and
    // stores 13.
    if (!bTheme || !isRewardDue() || level == lastLevel) return;
    saveLastLevel(level);
    popups().addDialogToPopupTail("rate_us", Value::map({{"from", from}}));
}

void NewRateUsControl::saveLastLevel(int level) {
    lastLevel = level;
    app().settings().setInteger(kRateLastLevelKey, level);
}

void NewRateUsControl::rateUs() {
    app().settings().setInteger("rateus", 0);
    const std::string GAME_STORE_LINK = Config::getInstance().text("store_link");
    app().device().openLink(GAME_STORE_LINK);
}

void NewRateUsControl::contactUs() { SettingControl::getInstance().sendMail(); }

std::pair<int, int> NewRateUsControl::getCompareThemeId() const {
    const LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    return {lobby.getThemeId(4), lobby.getThemeId(3)};
}

void NewRateUsControl::collectRewardCoins() { potp().send("collect_rate_coins", Value::map(), true); }

void NewRateUsControl::onCollectRateCoins(const Value& data) {
    if (!data) return;
    // Closed before the coins are shown, so isRewardDue() is already false by then.
    rewardStatus = 1;
    collectCommonReward(Value::map({{"win", data["reward_coins"]}}));
}

}
