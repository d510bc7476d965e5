// The reward for sharing the day's first jackpot.

#include "src/Event/EventCenter.h"
#include "src/Hosts/Theme/JackpotShares.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/User.h"

namespace ravo {

namespace {

// Asks the current hook each time, so a change in the record is seen at the next call.
Value jackpotShare() { return JackpotShares::current().record(); }
bool isCollected(const Value& share) { return share["collected"].asInt() == 1; }
// The listener is registered and removed under this tag: slot 12 has "shareThemeJp_12".
std::string shareTag(int themeId) { return "shareThemeJp_" + std::to_string(themeId); }

}

Value ThemeControl::getFbShareJpData() const { return jackpotShare(); }
bool ThemeControl::checkDailyShareJpCollected() const { return isCollected(jackpotShare()); }
void ThemeControl::sendCollectDailyShareJpReward() { JackpotShares::current().sendCollect(1); }

void ThemeControl::collectDailyShareJpReward(Vec2 position, const Value& record) {
    User& user = User::getInstance();
    const double coins = record["coins"].asNumber();
    // The flight is given the balance before the win, so it has to start before addCoins() changes
    // it.
    if (user.header) user.header->flyCoins(position, user.coins, coins, curScene());
    user.addCoins(coins, 1);
    // Step 2 is sent only for a record that is marked as collected, after the coins are added.
    if (isCollected(record)) JackpotShares::current().sendCollect(2);
}

void ThemeControl::listenShareJpEvent(Node& dialog, std::function<void()> flyShareJpRewardToHeader) {
    if (!getThemeId()) return;
    EventCenter::getInstance().registerEvent(
        EVENTNAMES::DAILY_SHARE::COLLECT_SOLITAIRE, shareTag(getThemeId()),
        [fly = std::move(flyShareJpRewardToHeader)] {
            // The record is read when the event comes, not when the dialog starts to listen.
            if (fly && isCollected(jackpotShare())) fly();
        },
        &dialog);
}

// The tag alone finds the listener, so the dialog is not needed. Without a slot id none was
// registered.
void ThemeControl::cancelShareJpEvent(Node& /*dialog*/) {
    if (getThemeId())
        EventCenter::getInstance().removeEvent(EVENTNAMES::DAILY_SHARE::COLLECT_SOLITAIRE, shareTag(getThemeId()));
}

// Pairs with afterFlyShareJpReward(), which disables the header again.
double ThemeControl::beforeFlyShareJpReward() {
    setHeaderEnable(true);
    return 0.5;
}

void ThemeControl::afterFlyShareJpReward() { setHeaderEnable(false); }

}
