/*
 * Keeps the server's blocks for the build-your-dream activities and runs the spin restaurant,
 * where spins fill a bar that pays a prize. Server data enters through setData, the batch spin
 * hook and the two routed replies, and lands in _state, from which the popup is filled. Between
 * records, spins are counted locally: a pushed spin event reaches updateActivity22227Data, which
 * raises add_info in the stored record. Taps on the popup send commands, and the replies, not the
 * taps, change the record.
 */
#include "src/Systems/ActComps/BYD/ActivityComponent_BYD.h"

#include "src/Absent/BuildYourDreamController.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ActivityComponents.h"

namespace ravo {

namespace {

constexpr const char* kRestaurant = "byd_spin_restaurant";

}

ActivityComponent& components::BYD() { return activity<ActivityComponent_BYD>(); }

void ActivityComponent_BYD::load() {
    route("change_building_idx", &ActivityComponent_BYD::onCollectChangeBuildingIdx);
    route("collect_byd_spin_mission", &ActivityComponent_BYD::onCollectBydSpinMission);
    // The pays entry names the command and the field of its reply that holds the prize.
    addPlainPopup({.key = "byd_spin_restaurant_popup",
                   .fill = [this](PlainPage& page) { fillRestaurant(page); },
                   .pays = {{"collect_byd_spin_mission", "prize"}}});
    addPlainPopup({.key = "byd_zorlex_mission_pop", .activities = {"byd_zorlex_mission"}});
    // Being playable is not enough for the icon: the build-your-dream controller must be available
    // as well.
    const auto shows = [] {
        return activities::canPlay(kRestaurant) && BuildYourDreamController::getInstance().isAvailable();
    };
    sideIcons().add({.activity = kRestaurant, .shows = shows, .needsBuild = true});
    // This listener turns a spin event into a count, so load must run before onBatchSpin pushes
    // one, or that spin is missed.
    EventCenter::getInstance().registerEvent(EVENTNAMES::BYDSPINRESTAURANT::BYDSPINRESTAURANT_SPIN_ADD, kRestaurant,
                                             [this] { updateActivity22227Data(); });
}

void ActivityComponent_BYD::setData(const Value& data, std::string_view) {
    keepBlocks(data, {{"byd_final_moneybank", _state.finalMoneyBank},
                      {"byd_final_spinup", _state.finalSpinup},
                      {"byd_final_ratio", _state.finalSetRatio},
                      {"byd_carnival", _state.carnival},
                      {"byd_carnival_moneybank", _state.carnivalII},
                      {"activity22006_post", _state.upgrade},
                      {"byd_spin_22227_info", _state.restaurant}});
}

void ActivityComponent_BYD::onBatchSpin(const Value& data) {
    keepBlock(data["byd_final_moneybank"], _state.finalMoneyBank);
    if (activities::canPlay(kRestaurant))
        activities::pushEvent(EVENTNAMES::BYDSPINRESTAURANT::BYDSPINRESTAURANT_SPIN_ADD);
}

// Splits players by id: the remainder of 311 must be even. Id 313 leaves 2 and is in, id 312
// leaves 1 and is out, and id 622 leaves 0 and is in.
bool ActivityComponent_BYD::getSpinUpABTest() const {
    return activities::canPlay("spinup_byd") && User::getInstance().user_id % 311 % 2 == 0;
}

// ---- The spin restaurant ----

void ActivityComponent_BYD::fillRestaurant(PlainPage& page) {
    const Value& record = _state.restaurant;
    page.text = {"PLAIN_POPUP.spin_to_fill"};
    // Without a record, or once the prize is collected, the page keeps just its text: no bar,
    // choices or button.
    if (!record || record["collected"] == 1) return;
    const double target = record["target"].asNumber();
    // Adds the local count to the server's progress and caps the sum, so the bar can't overrun.
    // With target 50, progress 48 and add_info 5, it shows 50 and the button works.
    const double spins = std::min(target, record["progress"].asNumber() + record["add_info"].asNumber());
    page.progress = {spins, target, "PLAIN_POPUP.bar_spins"};
    page.prize = record["prize"];
    // Buildings count from 1, and the same number goes out as index and is compared with
    // target_idx.
    for (int building = 1; building <= record["buildings"].asInt(); ++building)
        page.choices.push_back({.text = {"LINKED_ACTIVITY.building_x", {building}},
                                .tap = [this, building] { sendChangeBuildingIdx(building); },
                                .lit = record["target_idx"] == building});
    page.buttons = {plain::collect([this] { sendCollectBydSpinMission(); }).onlyIf(spins >= target).closing()};
}

void ActivityComponent_BYD::updateActivity22227Data() {
    if (_state.restaurant) _state.restaurant.set("add_info", _state.restaurant["add_info"].asInt() + 1);
}

void ActivityComponent_BYD::sendChangeBuildingIdx(int index) {
    activities::send("change_building_idx", Value::map({{"index", index}}));
}

void ActivityComponent_BYD::sendCollectBydSpinMission() { activities::send("collect_byd_spin_mission", {}); }

void ActivityComponent_BYD::onCollectChangeBuildingIdx(const Value& data) {
    if (!data.has("current_idx") || !_state.restaurant) return;
    // The highlighted building follows the server's answer. It is stored before the event, so that
    // listeners read the new choice.
    _state.restaurant.set("target_idx", data["current_idx"]);
    activities::pushEvent(EVENTNAMES::BYDSPINRESTAURANT::BYDSPINRESTAURANT_CHANGE_IDX);
}

}
