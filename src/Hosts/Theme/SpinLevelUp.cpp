// A spin brings experience, and sometimes a level: its bets, its coins, its slots, and the show that tells of them.

#include "engine/base/Steps.h"
#include "src/Absent/LoungeControl.h"
#include "src/Common/Rooms.h"
#include "src/Common/Tables.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityFacts.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/Model/Attribution.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/Themes.h"
#include "src/Model/User.h"

#include <algorithm>
#include <cmath>

namespace ravo {

// ---- At the stop: what counts from now on ----

void ThemeControl::refreshExp(Value& result) {
    User& user = User::getInstance();
    // The reply carries the new total and not the gain: 1250 against a stored 1200 gives 50.
    const double gained = amount(take(result, "experience"), user.exp) - user.exp;
    // Without a change in experience nothing below is read, neither the levels nor the store data.
    if (gained == 0) return;

    if (const Value levels = result["levelup"]; !levels.empty()) reachLevels(result, levels);
    if (result.has("store_info")) StoreControl::getInstance().updatePurchaseItems(result["store_info"]);
    if (result.has("endless_deal_status")) StoreControl::getInstance().updateEndlessDeal(result["endless_deal_status"]);
    user.addExp(gained, true, _theme->isPortrait);
    activityFacts().setSpecialLvCoefRatio(result);
}

// Takes the bets from the last level in the list and books the coins at once. The level_up and
// vip_level_up keys that it sets are what makes the step loop play the two shows later.
void ThemeControl::reachLevels(Value& result, const Value& levels) {
    const Value& last = table::last(levels);
    defaultBet = amount(last["default_bet"], defaultBet);
    if (!last["bet_per_line"].empty()) {
        nowBetList = amounts(last["bet_per_line"]);
        // The default becomes the first listed bet that is not below the current one: with 100,
        // 250 and 500 and a current bet of 200 it is 250. If every bet in the list is smaller, the
        // value read from default_bet stays.
        const auto next = std::ranges::find_if(nowBetList, [&](double bet) { return bet >= getCurBet(); });
        if (next != nowBetList.end()) defaultBet = *next;
    }
    // The server has booked them. They count from here on, whatever becomes of the show; the header rolls with it.
    User& user = User::getInstance();
    user.addCoins(user.levelUpCoins(levels), 1);
    _theme->lockThemeVoices(5);
    result.set("vip_level_up", levels);
    result.set("level_up", levels);
    if (_header) _header->setLevelUpData(levels);
    // Counts the levels reported, so that a long jump sends at most 50 callbacks.
    int64_t told = 0;
    for (const Value& each : levels.items())
        if (++told <= 50) Attribution::getInstance().callback("levelup", Value::map({{"level", each["level"]}}));
}

void ThemeControl::handleUnlockData(const Value& unlock) {
    for (const Value& each : unlock.items()) {
        const int id = smallNumber(each);
        const Package package{DOWNLOAD_TYPE::THEMELOADING, themeRow(id).resourceId};
        // A slot that needs no download is queued now. One that does is queued only by onSuccess,
        // so tellUnlocked does not name it before it can be opened.
        if (!isBaseThemeId(id) || !downloads().needDownload(package)) {
            unlockQueue.push_back(id);
            continue;
        }
        downloads().downloadRes({.package = package,
                                 .onSuccess =
                                     [self = Handle(this), id] {
                                         // The download may end after this control is gone, so the
                                         // handle is tested before the queue is touched.
                                         if (self) self->unlockQueue.push_back(id);
                                     },
                                 .cbKey = "ThemeControl"});
    }
    LobbyThemeControl::getInstance().updateThemeUnlockData(unlock);
}

// ---- Steps: what the player sees of it ----

void ThemeControl::save_level_up(Value& result, Once<> next) {
    const Value levels = take(result, "level_up");
    isLevelUp = true;
    // Kept in the member until the show has ended; the callback below empties it, so the next
    // level does not get an old dialog.
    if (result.has("levelup_dialog")) levelupDialog = result["levelup_dialog"];
    if (result.has("lounge_min_bet"))
        LoungeControl::getInstance().updateLoungeSpinBet(amount(result["lounge_min_bet"]));
    // The bet_compensate row stands below level_up in the step table, so a key set here is still
    // played within the same spin. Until then noFeatureLeft counts it as something to come.
    if (isLevelUpCompensateReward(result)) result.set("bet_compensate", true);
    next();  // the show runs beside the other steps
    playLevelUp(levels, Once<int>(this, [this](int level) {
                    systems().actionAfterLevelUpShow(std::exchange(levelupDialog, {}), level);
                }));
    LobbyThemeControl::getInstance().updateThemeData();
}

void ThemeControl::playLevelUp(const Value& levels, Once<int> onEnd) {
    // A header bar that is not at 100 percent gets 1.5 seconds before the show. A full bar, or no
    // header at all, means no wait.
    const bool fills = _header && _header->getExpCurPercent() != 100;
    steps(this, "level-up").wait(fills ? 1.5 : 0).then([this, levels, onEnd = std::move(onEnd)]() mutable {
        const User& user = User::getInstance();
        const double coins = user.levelUpCoins(levels);
        // reachLevels has already booked these coins, so the header is given the balance without
        // them and the amount on top: 5000 now with 1000 from the levels gives 4000 and 1000.
        if (_header) _header->addCoins(user.coins - coins, coins);
        // Without a header, or with a show already running, onEnd is dropped and
        // actionAfterLevelUpShow is not called for these levels.
        if (_header && !_header->getLevelUpDoing())
            _header->playLevelUp(_header->getLevelUpData(), std::move(onEnd));
        else
            onEnd.drop();
        checkDownNextThemeRes(levels);
    });
}

void ThemeControl::checkDownNextThemeRes(const Value& levels) {
    LobbyThemeControl::getInstance().checkDownNextThemeResByLevel(levels);
}

void ThemeControl::vip_level_up(Value& result, Once<> next) {
    playVipLevelUp(take(result, "vip_level_up"), std::move(next));
}

void ThemeControl::playVipLevelUp(const Value& levels, Once<> next) {
    VipDetailControl::getInstance().playVipLevelUp(levels, std::move(next), true);
}

void ThemeControl::theme_unlock(Value& result, Once<> next) {
    result.erase("theme_unlock");
    // Only registers for the end of the show and hands on, so the other steps do not wait for it.
    // The queue is read one second after the event, and downloads that end before then are still
    // included.
    EventCenter::getInstance().registerEvent(
        EVENTNAMES::THEMECONTROL::THEMECONTROL_LEVELUP_ENDED, "theme_control",
        [this] { steps(this, "unlocked slots").wait(1).then([this] { tellUnlocked(); }); }, this);
    next();
}

void ThemeControl::tellUnlocked() {
    Value ids = Value::list();
    // The exchange empties the queue, so a slot is told once; with nothing queued no tip is
    // pushed.
    for (const int id : std::exchange(unlockQueue, {})) ids.push(id);
    if (ids.size())
        HeaderFooterControl::getInstance().pushHeaderTipData("new_theme", Value::map({{"theme_list_tip", ids}}));
}

double ThemeControl::spinExpLimit(double totalBet) const {
    constexpr double SPIN_EXP_LIMIT_PARAM = 20;  // as res/config/bets.json tells the server
    const User& user = User::getInstance();
    const double step = user.getDiamondLevel(user.level + 1) - user.getDiamondLevel(user.level);
    // The number of spins that a level should take at least. At level 1 the two powers cancel out
    // and 20 is left; at level 100 it is about 38.8.
    const double spins = std::pow(user.level, 0.7) - std::pow(user.level, 0.4) + SPIN_EXP_LIMIT_PARAM;
    // With a step of 1000 and 20 spins the limit is 50: a total bet of 80 is cut to 50, while one
    // of 30.5 gives 30.
    return std::min(std::floor(totalBet), std::floor(step / spins));
}

}
