/*
 * Holds the club's point booster and chest level, and tells listeners when the booster changes.
 * Server data passes from setData() through the booster record to the end time, which pushes
 * BOOSTER_CHANGE at once and sets a timer to push it again when the booster runs out. The dialog
 * checks remember the day of their last showing in local storage.
 */
#include "src/Systems/ActComps/Club/ActivityComponent_Club.h"

#include "src/Absent/CashClubController.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Common/libMM.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ActivityComponents.h"

namespace ravo {

namespace {

constexpr const char* kClubBoosterTimer = "club_booster_buff";
constexpr int kUsualClubTier = 3;

void announceClubBooster() { activities::pushEvent(EVENTNAMES::CLUB::BOOSTER_CHANGE); }

// Asking uses up the day's showing, so call it when the dialog is about to open. While the
// activity cannot be played, the day is not marked.
bool takeTodaysShowing(const std::string& name) {
    const std::string key = name + "_openday_time";
    const auto today = static_cast<int64_t>(User::getInstance().getLastDayTs());
    if (!activities::canPlay(name) || libMM::getIntegerForKey(key) == today) return false;
    libMM::setIntegerForKey(key, today);
    return true;
}

}

ActivityComponent& components::Club() { return activity<ActivityComponent_Club>(); }

void ActivityComponent_Club::setData(const Value& data, std::string_view) {
    if (const Value& booster = data["cash_club_point_booster"]) setClubBoosterData(booster);
    _state.chestLevel = static_cast<int>(data["cash_club_boosted_chest"].asInt(_state.chestLevel));
}

void ActivityComponent_Club::setClubBoosterData(const Value& record) {
    _state.booster = record;
    // Reset first, or the maximum of an earlier config would survive a smaller one. The tier comes
    // from the record, then the user, then 3; if two rows hold 30 and 60 at that tier, the result
    // is 60.
    _state.maxTime = 0;
    const int64_t tier = record["bc_rlv"].asInt(User::getInstance().getRLevel().asInt(kUsualClubTier));
    for (const Value& group : record["cash_club_point_booster_config"].items())
        for (const Value& row : group.items()) _state.maxTime = std::max(_state.maxTime, row[tier].asNumber());
    if (const Value& end = record["cash_club_point_booster_end_ts"]) setClubBoosterBuffEndTime(end.asInt());
}

void ActivityComponent_Club::setClubBoosterBuffEndTime(int64_t end_ts) {
    _state.buffEnd = end_ts;
    announceClubBooster();
    if (end_ts <= serverSeconds()) return;
    // Without this, an extended booster would also be announced at its old end. An end 60 seconds
    // ahead sets a 60-second timer.
    timers().unscheduleGroup(kClubBoosterTimer);
    timers().addCallFunc("end", static_cast<double>(end_ts - serverSeconds()), announceClubBooster, kClubBoosterTimer);
}

bool ActivityComponent_Club::getIsBoosterBuffWork() const {
    return _state.buffEnd > serverSeconds() && activities::isInstalled("club_booster");
}

bool ActivityComponent_Club::canShowClubBoosterActivity() const {
    return activities::canPlay("club_booster") && CashClubController::getInstance().isSelfInClub();
}

Value ActivityComponent_Club::getClubBoosterCollectData() const {
    return _state.boosterPrize["booster_delta_time"].asNumber() > 0 ? _state.boosterPrize : Value();
}

bool ActivityComponent_Club::canShowBoosterDialogInClubManage() { return takeTodaysShowing("club_booster"); }

bool ActivityComponent_Club::canShowChestDialogInClubManage() { return takeTodaysShowing("club_chest_upgrade"); }

}
