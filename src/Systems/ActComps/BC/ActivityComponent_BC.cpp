/*
 * Runs the flame challenge: it stores the server's record, lists the prizes and collects them. The
 * record is not held in this component but in the activity centre, under the challenge's id, where
 * setRazododUzederezuPVEData writes it and flameRecord reads it. Collecting sends an index; the
 * reply passes through setData again before the reward is credited. A reward that includes a game
 * master deal is also handed to the GameMaster component and gets a popup of its own.
 */
#include "src/Systems/ActComps/BC/ActivityComponent_BC.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActComps/GameMaster/ActivityComponent_GameMaster.h"

namespace ravo {

namespace {

constexpr int kFlameChallengeId = 31005;

Value flameRecord() { return activityCenter().getActivityDataById(kFlameChallengeId, "data"); }

}

ActivityComponent& components::BC() { return activity<ActivityComponent_BC>(); }

void ActivityComponent_BC::load() {
    route("collect_bc_challenge", &ActivityComponent_BC::onCollectBCChallenge);
    addPlainPopup({.key = "razodod_uzederezu_pve_popup", .fill = [this](PlainPage& page) { fillPrizes(page); }});
    addPlainPopup({.key = "bc_pve_gamemaster_popup",
                   .activities = {"razodod_uzederezu_pve"},
                   .fill =
                       [](PlainPage& page) {
                           const int64_t percent = activity<ActivityComponent_GameMaster>().getWinPercent();
                           page.text = {"LINKED_ACTIVITY.game_master_won", {percent}};
                       },
                   .timeLeft = [] { return activity<ActivityComponent_GameMaster>().getAllGameMasterTime(); }});
}

void ActivityComponent_BC::setData(const Value& data, std::string_view) {
    if (const Value& record = data["bc_challenge_31005_status"]) setRazododUzederezuPVEData(record);
}

// Adds two fields of its own to the record, which is why it takes a copy. With 70 flames, needs of
// 30, 60 and 100 and only the first collected, can_collect becomes false, true, false and
// all_collected is false. An empty collected list leaves all_collected true.
void ActivityComponent_BC::setRazododUzederezuPVEData(Value record) {
    bool allCollected = true;
    Value canCollect = Value::list();
    for (size_t i = 0; i < record["collected"].size(); ++i) {
        const bool isOpen = record["collected"][i] == 0;
        if (isOpen) allCollected = false;
        canCollect.push(isOpen && record["current_flame"].asNumber() >= record["need_flame"][i].asNumber());
    }
    record.set("all_collected", allCollected).set("can_collect", canCollect);
    // Stored before the event, so that listeners read the new record.
    activityCenter().setActivityDataById(kFlameChallengeId, "data", record);
    activities::pushEvent(EVENTNAMES::RAZODOD_UZEDEREZU_PVE::UPDATE_DATA);
}

bool ActivityComponent_BC::canCollectRazododUzederezuPVE() const {
    for (const Value& isDue : flameRecord()["can_collect"].items())
        if (isDue) return true;
    return false;
}

void ActivityComponent_BC::sendCollectBCChallenge(int prizeIndex) {
    // Callers count prizes from 1 and the request counts from 0: the first line passes 1 and sends
    // 0.
    activities::send("collect_bc_challenge", Value::map({{"index", prizeIndex - 1}}));
}

void ActivityComponent_BC::onCollectBCChallenge(const Value& data) {
    // Runs even if the reply has no reward, so the list of prizes is brought up to date in either
    // case.
    setData(data, {});
    const Value& reward = data["bc_challenge_31005_reward"];
    if (!reward) return;
    // Kept as a function because its moment varies: right after the reward is collected, or, with
    // a game master deal, as the callback of that deal's popup. It holds its own `win`, as the
    // reply may be gone by then.
    const auto announce = [win = reward["win"]] {
        activities::pushEvent(EVENTNAMES::RAZODOD_UZEDEREZU_PVE::COLLECT_PRIZE, Value::map({{"win", win}}));
        activities::pushEvent(EVENTNAMES::RAZODOD_UZEDEREZU::REFRESH_C_ACTIVITY);
    };
    collectCommonReward(reward, {.update_chips = true}, [data, reward, announce] {
        if (!reward.has("all_theme_game_master_end_ts")) return announce();
        auto& master = activity<ActivityComponent_GameMaster>();
        // The deal's data must be set before the popup opens, because the popup takes its
        // percentage and remaining time from the GameMaster component.
        master.setGameMasterDealData(data);
        master.setAllThemeGameMasterDealData(reward);
        master.updateAllThemeGameMasterDealData(true, false);
        activities::openPopup("bc_pve_gamemaster_popup", true, {}, announce);
    });
}

void ActivityComponent_BC::fillPrizes(PlainPage& page) {
    const Value record = flameRecord();
    for (int i = 0; i < static_cast<int>(record["collected"].size()); ++i) {
        // Progress is capped at the need, so 70 flames against a need of 60 show as 60 of 60.
        const double need = record["need_flame"][i].asNumber();
        page.lines.push_back({.text = {"LINKED_ACTIVITY.x_flames", {record["need_flame"][i]}},
                              .progress = {std::min(need, record["current_flame"].asNumber()), need},
                              .prize = record["prizes"][i],
                              .button = plain::collect([this, i] {
                                            sendCollectBCChallenge(i + 1);
                                        }).onlyIf(record["can_collect"].has(i)),
                              .done = record["collected"][i] != 0});
    }
}

}
