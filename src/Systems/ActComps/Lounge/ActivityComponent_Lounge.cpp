/*
 * Feeds the lounge's popups from server data. The upgrade status kept at login decides what the
 * publicity popup offers, and the answer to a collect marks that stored status before the reward
 * is shown and listeners are told to refresh. A season's end reaches its dialog by two ways, an
 * enter handler that passes on its continuation and a keep-alive push that has none. The
 * high-roller popup stands apart: it depends on its activity and the player's level, not on the
 * stored status.
 */
#include "src/Systems/ActComps/Lounge/ActivityComponent_Lounge.h"

#include "src/Absent/LoungeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

constexpr std::string_view kCollectFreePrize = "collect_lounge_upgrade_free_prize";
constexpr int kHighRollerLevel = 500;

}

ActivityComponent& components::Lounge() { return activity<ActivityComponent_Lounge>(); }

void ActivityComponent_Lounge::load() {
    route(kCollectFreePrize, &ActivityComponent_Lounge::onCollectLoungeUpgradeFreePrize);
    addPlainPopup({.key = "lounge_publicity_popup", .fill = [this](PlainPage& page) { fillPublicity(page); }});
    popups().addAbsentPopups({"lounge"});
    activities::addEnterHandler("lounge_end", [](const Value& pass, Once<> next) {
        LoungeControl::getInstance().showLoungeEndDialog(pass, std::move(next));
    });
}

void ActivityComponent_Lounge::setData(const Value& data, std::string_view from) {
    // Data from other sources leaves the stored status alone, so the collected mark set after a
    // collect is not overwritten by them.
    if (from == FROM::LOGIN) keepBlock(data["lounge_upgrade_status"], _state.lounge_upgrade_status);
    const Value& pass = data["byd_end_season_send_lounge_pass"]["lounge"];
    if (from == FROM::KEEP_ALIVE && pass) LoungeControl::getInstance().showLoungeEndDialog(pass);
}

// ---- The publicity ----

void ActivityComponent_Lounge::fillPublicity(PlainPage& page) {
    const Value& status = _state.lounge_upgrade_status;
    // Without a status, or once it is collected, the page gets neither prize nor button.
    if (!status || status["collected"].asInt() == 1) return;
    page.prize = status["prize"];
    page.buttons = {plain::collect([this] { collectLoungeUpgradeFreePrize(); }).closing()};
}

void ActivityComponent_Lounge::collectLoungeUpgradeFreePrize() { activities::send(kCollectFreePrize); }

void ActivityComponent_Lounge::onCollectLoungeUpgradeFreePrize(const Value& data) {
    // Marked here because the answer is not read for a new status. It has to come before the
    // event, so that a listener reading the status already finds it collected.
    _state.lounge_upgrade_status.set("collected", 1);
    collectCommonReward(data);
    activities::pushEvent(EVENTNAMES::LOUNGE_PUBLICITY::REFRESH_DATA);
}

// ---- High-roller time ----

bool ActivityComponent_Lounge::canHighRollerTimeShow() const {
    return activities::canPlay("high_roller_time") && User::getInstance().getLevel() >= kHighRollerLevel;
}

void ActivityComponent_Lounge::showHighRollerTimeDialog(const Value& config, const Value& data, Once<> callback) {
    // The callback still runs when nothing is shown, so whatever the caller has waiting goes on.
    if (!canHighRollerTimeShow() || !activities::isInstalled("high_roller_time")) return callback();
    // Either key makes the popup wait its turn. With both present, is_front decides the end of the
    // queue.
    const bool waits = config.has("is_front") || config.has("is_tail");
    activities::openPopup("high_roller_time_popup", !waits, data, std::move(callback),
                          config.has("is_front") ? activities::Queue::Front : activities::Queue::Tail);
}

}
