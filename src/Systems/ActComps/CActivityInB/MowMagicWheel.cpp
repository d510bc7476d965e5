/*
 * Keeps the mow wheel's record and applies the replies of its two collects to it. A full record
 * comes in through take, and later fields are merged by update, which does nothing until a record
 * is there. Each collect handler merges the reply first, then hands out the prizes, then clears
 * the entry that marked them as waiting, and at last tells the mow game. The popup page reads the
 * same record, so those entries decide which button it offers.
 */
#include "src/Systems/ActComps/CActivityInB/MowMagicWheel.h"

#include "src/Absent/MowController.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActivityB/ActivityBController.h"

namespace ravo {

namespace {

// Exclusive bound: season 258 still gets the events, 259 gets none. The record itself is kept up
// in either case.
constexpr int kFirstSeasonWithoutWheel = 259;

void tellMowGame(std::string_view event, const Value& data = {}) {
    if (challengeHub().getCurrentSeason() < kFirstSeasonWithoutWheel) activities::pushEvent(event, data);
}

}

void MowMagicWheel::take(const Value& record) {
    if (keepBlock(record, _record)) tellMowGame(EVENTNAMES::MOW::UPDATE_MAGIC_WHEEL);
}

void MowMagicWheel::update(const Value& fields) {
    if (_record && mergeBlock(fields, _record)) tellMowGame(EVENTNAMES::MOW::UPDATE_MAGIC_WHEEL);
}

bool MowMagicWheel::isMowMagicWheelEnable() const { return !_record.empty() && activities::canPlay("mow_spin"); }

void MowMagicWheel::sendMowWheelCollect() { activities::send("mow_wheel_collect"); }

void MowMagicWheel::sendMowWheelExtraCollect() { activities::send("mow_wheel_extra_collect"); }

void MowMagicWheel::onMowWheelCollect(const Value& data) {
    update(data);
    const Value& prize = data["collected_wheel_prize"];
    if (prize.has("b_store")) MowController::getInstance().setNeedDiffStorePoint(true);
    collectCommonReward(prize);
    // The points are added to curr_point as it stands after the merge above. With targets 10, 25,
    // 60, a curr_point of 50 and a delta of 10 make 60, which reaches the last target and sets
    // finished_all to 1. Without targets the wheel never counts as finished here.
    if (prize.has("delta_points")) {
        const Value targets = _record["targets"];
        const double points = _record["curr_point"].asNumber() + prize["delta_points"].asNumber();
        const bool finished = !targets.empty() && points >= targets[targets.size() - 1].asNumber();
        update(Value::map({{"curr_point", points}, {"finished_all", finished ? 1 : 0}}));
    }
    // Erasing wheel_prize takes the spin button off the page. The check keeps an empty record
    // empty, since isMowMagicWheelEnable takes any content as a sign that the wheel exists.
    if (!_record.empty()) _record.set("wheel_disconnection", Value::map()).erase("wheel_prize");
    tellMowGame(EVENTNAMES::MOW::MOW_WHEEL_COLLECT, data);
}

void MowMagicWheel::onMowWheelExtraCollect(const Value& data) {
    update(data);
    auto& game = MowController::getInstance();
    // The extra prizes sit under text keys, and any of the four may be missing. Each one found is
    // handed out by itself.
    for (const char* key : {"0", "1", "2", "3"}) {
        const Value& prize = data["collected_extra_prize"][key];
        if (!prize) continue;
        if (prize.has("b_store")) game.setNeedDiffStorePoint(true);
        if (prize.has("token")) game.updateToken(prize["token"]);
        if (prize.has("boosters")) game.setBoosters(prize["boosters"]);
        collectCommonReward(prize);
    }
    // An emptied extra_disconnection lets the page move on from the extra prizes to the wheel or
    // its end.
    if (!_record.empty()) _record.set("extra_disconnection", Value::map());
    tellMowGame(EVENTNAMES::MOW::MOW_WHEEL_EXTRA_COLLECT);
}

}
