/*
 * Books what a spin's experience brings at the stop, and shows it later in steps. refreshExp() and
 * handleUnlockData() change the account, the bets and the lobby first, then leave "level_up",
 * "vip_level_up" and "theme_unlock" in the result for the methods of these names. _unlockQueue
 * carries unlocked slots from the stop to the tip in the header, and _levelupDialog waits for the
 * end of the show. The coins are booked before the show, so the header has to count up to a sum
 * that the user already has.
 */
#include "src/Hosts/Theme/SlotLevelUp.h"

#include "engine/base/Steps.h"
#include "src/Absent/LoungeControl.h"
#include "src/Common/HeaderWidget.h"
#include "src/Common/Rooms.h"
#include "src/Common/Tables.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityFacts.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/Theme/Theme.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/Model/Attribution.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/Themes.h"
#include "src/Model/User.h"

#include <cmath>

namespace ravo {

// ---- At the stop: what counts from now on ----

void SlotLevelUp::refreshExp(Value& result) {
    User& user = User::getInstance();
    // The server sends the new sum, not the gain: 1250 against a stored 1200 gives 50.
    const double gained = amount(take(result, "experience"), user.exp) - user.exp;
    // Without a change the rest of the method is skipped, levels and store fields included.
    if (gained == 0) return;

    if (const Value levels = result["levelup"]; !levels.empty()) reachLevels(result, levels);
    if (result.has("store_info")) StoreControl::getInstance().updatePurchaseItems(result["store_info"]);
    if (result.has("endless_deal_status")) StoreControl::getInstance().updateEndlessDeal(result["endless_deal_status"]);
    user.addExp(gained, true, _theme->isPortrait);
    activityFacts().setSpecialLvCoefRatio(result);
}

void SlotLevelUp::reachLevels(Value& result, const Value& levels) {
    // A spin may bring several levels, and the bets follow the last of the list.
    _bets.reachLevel(table::last(levels));
    // The server has booked them. They count from here on, whatever becomes of the show; the header rolls with it.
    User& user = User::getInstance();
    user.addCoins(user.levelUpCoins(levels), 1);
    _theme->sounds().lockThemeVoices(5);
    // Arms the two steps; both show the same list of levels.
    result.set("vip_level_up", levels);
    result.set("level_up", levels);
    if (_header) _header->setLevelUpData(levels);
    // Limits the reports for one result to 50: of 60 levels the first 50 are told.
    int64_t told = 0;
    for (const Value& each : levels.items())
        if (++told <= 50) Attribution::getInstance().callback("levelup", Value::map({{"level", each["level"]}}));
    // What offers and events bring follows his bets, and a heartbeat tells what that is now.
    JackpotControl::getInstance().keepAliveFunc();
}

void SlotLevelUp::handleUnlockData(Value& result) {
    const Value unlock = result["unlock"];
    for (const Value& each : unlock.items()) {
        const int id = smallNumber(each);
        const Package package{DOWNLOAD_TYPE::THEMELOADING, themeRow(id).resourceId};
        // Such a slot can be told of at once. One that still needs its package enters the queue
        // when the download succeeds, and stays out of it if that fails.
        if (!isBaseThemeId(id) || !downloads().needDownload(package)) {
            _unlockQueue.push_back(id);
            continue;
        }
        // The download may outlive this object, so it holds a handle and checks it before touching
        // the queue.
        downloads().downloadRes({.package = package,
                                 .onSuccess =
                                     [self = Handle(this), id] {
                                         if (self) self->_unlockQueue.push_back(id);
                                     },
                                 .cbKey = "ThemeControl"});
    }
    // The lobby learns of the whole list, whether or not a package is still on its way.
    LobbyThemeControl::getInstance().updateThemeUnlockData(unlock);
    result.set("theme_unlock", true);
}

// ---- Steps: what the player sees of it ----

void SlotLevelUp::save_level_up(Value& result, Once<> next) {
    const Value levels = take(result, "level_up");
    _isLevelUp = true;
    // Kept in a member because the show ends long after this step; the callback below takes it out
    // and leaves it empty.
    if (result.has("levelup_dialog")) _levelupDialog = result["levelup_dialog"];
    if (result.has("lounge_min_bet"))
        LoungeControl::getInstance().updateLoungeSpinBet(amount(result["lounge_min_bet"]));
    if (result["bet_reward"]["total_win"].asNumber() > 0) result.set("bet_compensate", true);
    next();  // the show runs beside the other steps
    playLevelUp(levels, Once<int>(this, [this](int level) {
                    systems().actionAfterLevelUpShow(std::exchange(_levelupDialog, {}), level);
                }));
    LobbyThemeControl::getInstance().updateThemeData();
}

void SlotLevelUp::playLevelUp(const Value& levels, Once<int> onEnd) {
    // A bar that is not full yet gets 1.5 seconds; without a header there is no wait.
    const bool fills = _header && _header->getExpCurPercent() != 100;
    steps(this, "level-up").wait(fills ? 1.5 : 0).then([this, levels, onEnd = std::move(onEnd)]() mutable {
        const User& user = User::getInstance();
        const double coins = user.levelUpCoins(levels);
        // The user has these coins since reachLevels(), so the header starts below them: with
        // 10000 now and 3000 from the levels it starts at 7000 and adds 3000.
        if (_header) _header->addCoins(user.coins - coins, coins);
        // A show that is already running is not started again. The header has its data since
        // reachLevels().
        if (_header && !_header->getLevelUpDoing())
            _header->playLevelUp(_header->getLevelUpData(), std::move(onEnd));
        else
            onEnd.drop();
        checkDownNextThemeRes(levels);
    });
}

void SlotLevelUp::checkDownNextThemeRes(const Value& levels) {
    LobbyThemeControl::getInstance().checkDownNextThemeResByLevel(levels);
}

void SlotLevelUp::vip_level_up(Value& result, Once<> next) {
    playVipLevelUp(take(result, "vip_level_up"), std::move(next));
}

void SlotLevelUp::playVipLevelUp(const Value& levels, Once<> next) {
    VipDetailControl::getInstance().playVipLevelUp(levels, std::move(next), true);
}

void SlotLevelUp::theme_unlock(Value& result, Once<> next) {
    result.erase("theme_unlock");
    // The tip waits for the event that ends the level-up show and then a second more, while the
    // result's other steps go on at once.
    EventCenter::getInstance().registerEvent(
        EVENTNAMES::THEMECONTROL::THEMECONTROL_LEVELUP_ENDED, "theme_control",
        [this] { steps(this, "unlocked slots").wait(1).then([this] { tellUnlocked(); }); }, this);
    next();
}

void SlotLevelUp::tellUnlocked() {
    Value ids = Value::list();
    // Empties the queue, so no slot is told twice. One whose download ends later waits for the
    // next event.
    for (const int id : std::exchange(_unlockQueue, {})) ids.push(id);
    if (ids.size())
        HeaderFooterControl::getInstance().pushHeaderTipData("new_theme", Value::map({{"theme_list_tip", ids}}));
}

// Gives the smaller of the bet and a share of the current level's span, both rounded down. The
// share is the span divided by a number of spins that grows with the level: 20 at level 1, about
// 38.8 at level 100. At level 1 a span of 10000 gives 500, so a bet of 800 yields 500 and one of
// 300.7 yields 300.
double SlotLevelUp::spinExpLimit(double totalBet) const {
    constexpr double SPIN_EXP_LIMIT_PARAM = 20;  // as res/config/bets.json tells the server
    const User& user = User::getInstance();
    const double step = user.getDiamondLevel(user.level + 1) - user.getDiamondLevel(user.level);
    const double spins = std::pow(user.level, 0.7) - std::pow(user.level, 0.4) + SPIN_EXP_LIMIT_PARAM;
    return std::min(std::floor(totalBet), std::floor(step / spins));
}

}
