// A game that a watched video brings, and the reward for sharing the day's first jackpot.

#include "src/Common/ThemePause.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Theme/ThemeControl.h"
#include "src/Event/EventCenter.h"
#include "src/Model/Neighbours.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"

namespace ravo {

namespace {

constexpr double kLongestWait = 10;  // seconds that the slot stands still for the server
constexpr int kJackpotShare = 6;     // among the kinds of daily shares

Value jackpotShare() { return neighbours().ask("DailyShareController.getShareData", {kJackpotShare}); }
bool isCollected(const Value& share) { return share["collected"].asInt() == 1; }
std::string shareTag(int themeId) { return "shareThemeJp_" + std::to_string(themeId); }

}

// ---- A video's game ----

void ThemeControl::setThemeADFeatureTag(const Value& result) {
    if (!neighbours().ask("LobbyThemeControl.isADSendFeatureTheme", {getThemeId()})) return;
    _canReqADFeature = result;
    if (canTriggerADFeature()) requestADFeature();
}

bool ThemeControl::canTriggerADFeature() const {
    return noFeatureLeft() && _canReqADFeature && _theme->canTriggerADFeatureSpecial();
}

void ThemeControl::requestADFeature() {
    _canReqADFeature = {};
    potp().send(COLLECT_AD_THEME_GAME, Value::map(), true);
    pauseTheme({getThemeId()});
    timers().addCallFunc(
        "video's game", kLongestWait, [this] { endADPause(false); }, this);
}

void ThemeControl::playADSendFeature(const Value& reply) {
    // Later than the slot could wait: the server resumes the game on the next visit.
    if (!pauseFromTheme && inSpinOrFeature()) return;
    isProcessing = true;
    setTotalWin();
    isProcessing = _theme->playADSendFeatureTheme(reply);
    endADPause(isProcessing);
}

void ThemeControl::endADPause(bool plays) {
    timers().unscheduleFunc("video's game", this);
    resumeTheme({getThemeId()});
    if (!plays && std::exchange(_isDealADFeature, false)) dealEnterProcessAndEnterTheme();
}

/// The last of what was left unfinished. While its game is asked for, the entry waits; the game then takes over.
void ThemeControl::dealADFeatureData() {
    const Value granted = enterThemeDealList["has_ad_feature"];
    enterThemeDealList.erase("has_ad_feature");
    _isDealADFeature = true;
    setThemeADFeatureTag(granted);
    if (!pauseFromTheme) dealEnterProcessAndEnterTheme();
}

void ThemeControl::dealADFeatureResumeRet(const Value& reply) {
    if (reply["bonus_game"].has("ad_feature") || reply["free_game"].has("ad_feature")) setADFeatureState(true);
}

void ThemeControl::setTotalWin(double coins, bool isAdd) {
    totalWin = isAdd ? totalWin + coins : coins;
    if (!isAdd) creditedWin = 0;
}

// ---- The day's first shared jackpot ----

Value ThemeControl::getFbShareJpData() const { return jackpotShare(); }
bool ThemeControl::checkDailyShareJpCollected() const { return isCollected(jackpotShare()); }
void ThemeControl::sendCollectDailyShareJpReward() {
    neighbours().ask("DailyShareController.sendCollectSoliaire", {kJackpotShare, 1});
}

void ThemeControl::collectDailyShareJpReward(Vec2 position, const Value& record) {
    User& user = User::getInstance();
    const double coins = record["coins"].asNumber();
    if (user.header) user.header->flyCoins(position, user.coins, coins, curScene());
    user.addCoins(coins, 1);
    if (isCollected(record)) neighbours().ask("DailyShareController.sendCollectSoliaire", {kJackpotShare, 2});
}

void ThemeControl::listenShareJpEvent(Node& dialog, std::function<void()> flyShareJpRewardToHeader) {
    if (!getThemeId()) return;
    EventCenter::getInstance().registerEvent(
        EVENTNAMES::DAILY_SHARE::COLLECT_SOLITAIRE, shareTag(getThemeId()),
        [fly = std::move(flyShareJpRewardToHeader)] {
            if (fly && isCollected(jackpotShare())) fly();
        },
        &dialog);
}

void ThemeControl::cancelShareJpEvent(Node& /*dialog*/) {
    if (getThemeId())
        EventCenter::getInstance().removeEvent(EVENTNAMES::DAILY_SHARE::COLLECT_SOLITAIRE, shareTag(getThemeId()));
}

double ThemeControl::beforeFlyShareJpReward() {
    setHeaderEnable(true);
    return 0.5;
}

void ThemeControl::afterFlyShareJpReward() { setHeaderEnable(false); }

}
