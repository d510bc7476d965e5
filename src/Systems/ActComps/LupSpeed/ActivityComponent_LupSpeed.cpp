/*
 * Runs a race between the player and rivals in turns, with the centre's store holding the one
 * record that the rest reads. Server data replaces that record on login, purchases, spins and
 * status answers, and the popup is filled from whatever it holds at that moment. The race is shown
 * on entering the lobby or after a spin that ends the turn. Ending a turn parks the popup's
 * callback until the answer has been handled, which then brings a prize, a new record or an empty
 * store.
 */
#include "src/Systems/ActComps/LupSpeed/ActivityComponent_LupSpeed.h"

#include "src/Common/libMM.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Network/Requests.h"
#include "src/Systems/ActComps/ActivityComponents.h"

#include <cmath>

namespace ravo {

namespace {

constexpr int kRaceId = 30601;
constexpr int kRacePrizePlaces = 3;
constexpr const char* kRace = "lup_speed_race";

Value raceRecord() { return activityCenter().getActivityDataById(kRaceId, "data"); }
void storeRace(const Value& record) { activityCenter().setActivityDataById(kRaceId, "data", record); }
// The end time is part of the key, so each turn has its own mark: an end_ts of 5000 gives
// "lup_speed_race_trigger_popup5000", and a new turn starts out unannounced.
std::string raceAnnouncedKey() { return "lup_speed_race_trigger_popup" + raceRecord()["end_ts"].asText(); }
bool isOwnRacer(const Value& racer) { return racer["id"].asInt() == User::getInstance().user_id; }

// A running booster comes before the offer, so the player cannot buy another from this page
// meanwhile. With neither, the page is left as it was. Time left is rounded up, so 61 seconds show
// as 2 minutes, while the offer's length is cut down, so 90 seconds show as 1.
void addRaceBooster(PlainPage& page, const Value& offer) {
    PlainLine line{.text = {"LINKED_ACTIVITY.double_xp_offer", {offer["seconds"].asInt() / 60}}};
    if (const double left = StoreControl::getInstance().getXpBoosterLeftTime(); left > 0)
        line.text = {"LINKED_ACTIVITY.double_xp_left", {static_cast<int>(std::ceil(left / 60))}};
    else if (offer)
        line.button = plain::buy(offer, {.stays = true});
    else
        return;
    // Put ahead of the racers' lines, which fillRace has added by then.
    page.lines.insert(page.lines.begin(), std::move(line));
    page.buttons = {plain::ok()};
}

}

ActivityComponent& components::LupSpeed() { return activity<ActivityComponent_LupSpeed>(); }

void ActivityComponent_LupSpeed::load() {
    route("get_knight_race_status", &ActivityComponent_LupSpeed::onKnightRaceStatus);
    route("end_knight_race", &ActivityComponent_LupSpeed::onEndKnightRaceStatus);
    const auto onOpen = [this] {
        // The mark is set on opening and not when the popup is queued, so a turn counts as
        // announced only once its popup has opened. It comes before the request, whose answer may
        // replace the record that the key is built from.
        libMM::setIntegerForKey(raceAnnouncedKey(), 1);
        if (activities::canPlay(kRace)) sendKnightRaceStatu();
    };
    addPlainPopups({"lup_speed_race_popup", "lup_speed_race_main_popup"},
                   {.fill = [this](PlainPage& page) { fillRace(page); },
                    .timeLeft = [this] { return getKnightRaceTurnLeftTime(); },
                    .outlasts = true,
                    .onOpen = onOpen});
    const auto announce = [this](const Value&, Once<> next) {
        // An announced turn that still runs is passed over. One that is over is shown on each
        // entry until it is ended.
        const bool runs = !raceRecord()["rival"].empty();
        if (runs && (isTurnOver() || !isShowTriggerPop())) return showRace(std::move(next));
        next();
    };
    LobbyThemeControl::getInstance().addEnterHandler(kRace, announce, EnterOrder::Offers);
}

void ActivityComponent_LupSpeed::setData(const Value& data, std::string_view from) {
    const Value& race = data["knight_race"];
    if (!race) return;
    storeRace(race);
    // A purchase refreshes the boosters and tells listeners, then leaves before the download check
    // and the enter data.
    if (from == FROM::COLLECT_STORE) {
        StoreControl::getInstance().updateBoosterTypeInfo(race);
        return activityCenter().updateEvent("on_knight_race_collect_store_event");
    }
    const Package package{DOWNLOAD_TYPE::SYSTEM, kRace};
    if (from == FROM::LOGIN && downloads().needDownload(package)) downloads().downloadRes({.package = package});
    activities::addEnterHandleData(kRace);
}

void ActivityComponent_LupSpeed::actionOnFinishSpin(const Value& data) {
    const Value& race = data["knight_race"];
    if (!race || race["end_ts"] != raceRecord()["end_ts"]) return;  // a turn that he has ended stays ended
    storeRace(race);
    // Reads the record stored just above, so the order matters. The turn is over for the player as
    // soon as he finishes among the first three, even if race_end is not yet set.
    if (isTurnOver()) showRace();
    activityCenter().updateEvent("acc_event_action_finish_spin");
}

void ActivityComponent_LupSpeed::showRace(Once<> callback) {
    // Only one race popup waits or is open at a time. A second caller gets its callback run at
    // once instead of a second popup.
    if (std::exchange(_state.popupWaits, true)) return callback();
    auto closed = [this, next = SharedCallback(std::move(callback))]() mutable {
        // Cleared before going on, so that what follows can show the race again.
        _state.popupWaits = false;
        next();
    };
    activities::openPopup("lup_speed_race_main_popup", false, {}, std::move(closed), activities::Queue::Front);
}

int64_t ActivityComponent_LupSpeed::getKnightRaceTurnLeftTime() const {
    return activities::leftUntil(raceRecord()["end_ts"]);
}

bool ActivityComponent_LupSpeed::canCollectKnightRace() const { return raceRecord()["race_end"] == 1; }

bool ActivityComponent_LupSpeed::canICollectKnightRace() const {
    for (const Value& racer : raceRecord()["rival"].items()) {
        // A missing rank reads as 0 and fails the lower bound. An own racer who is complete wins
        // with rank 3 but not with rank 4.
        const int64_t rank = racer["rank"].asInt();
        if (isOwnRacer(racer) && racer["complete"] == 1 && rank >= 1 && rank <= kRacePrizePlaces) return true;
    }
    return false;
}

bool ActivityComponent_LupSpeed::isShowTriggerPop() const { return libMM::getIntegerForKey(raceAnnouncedKey()) == 1; }

void ActivityComponent_LupSpeed::sendKnightRaceStatu() { activities::ask("get_knight_race_status"); }

void ActivityComponent_LupSpeed::onKnightRaceStatus(const Value& data) {
    if (!data.has("knight_race")) return;
    storeRace(data["knight_race"]);
    activityCenter().updateEvent("on_get_knight_race_status_event");
}

void ActivityComponent_LupSpeed::sendEndKnightRaceStatu(Once<> callback) {
    // Parked before sending, so that the failure branch below finds it. On success
    // onEndKnightRaceStatus runs it instead.
    _state.ended.park(std::move(callback));
    sendRequest("end_knight_race", Value::map(), {.resend = true, .modalForTap = true},
                {this, [this](const Answer& answer) {
                     if (!answer) _state.ended.run();
                 }});
}

void ActivityComponent_LupSpeed::onEndKnightRaceStatus(const Value& data) {
    libMM::setStringForKey("lup_speed_race_trigger_popup_progress", "");
    const auto announce = [] { activityCenter().updateEvent("on_end_knight_race_event"); };
    const auto finish = [this, announce] {
        _state.ended.run();
        announce();
    };
    if (const Value& prize = data["prize_result"]) {
        // The new record is stored before the reward is shown, while finish is handed on as the
        // reward's callback, so the parked callback waits for it.
        storeRace(data["knight_race"]);
        collectCommonReward(prize, {}, finish);
    } else if (!data["knight_race"].empty()) {
        // No prize but a new record: listeners hear of it first, then the parked callback runs.
        storeRace(data["knight_race"]);
        announce();
        _state.ended.run();
    } else {
        // With neither prize nor record the race is gone. The emptied store makes fillRace show
        // the ended text and keeps the enter handler silent.
        activityCenter().clearActivityDataById(kRaceId, "data");
        finish();
    }
}

void ActivityComponent_LupSpeed::fillRace(PlainPage& page) {
    const Value race = raceRecord();
    if (race["rival"].empty()) {
        page.text = {"PLAIN_POPUP.ended"};
        return;
    }
    // Ranks count from 1 and prizes from 0, so the racer in second place gets prizes[1].
    for (const Value& racer : race["rival"].items())
        page.lines.push_back(
            {.text = isOwnRacer(racer) ? LanguageText{"LINKED_ACTIVITY.you"} : plain::words(racer["name"].asText()),
             .progress = {racer["progress"].asNumber(), race["target"].asNumber()},
             .prize = race["prizes"][racer["rank"].asInt() - 1],
             .lit = isOwnRacer(racer)});
    // While the turn runs there is no button to end it. That is offered only below.
    if (!isTurnOver()) {
        page.text = {"LINKED_ACTIVITY.race_rules"};
        return addRaceBooster(page, race["booster_item"]);
    }
    // Takes the callback away from the closing popup. What was waiting for the popup, and the
    // reset of popupWaits with it, is thereby put off until the request is answered or fails.
    const auto endTurn = [this](ActivityBaseDialog& popup) { sendEndKnightRaceStatu(popup.takeCallback()); };
    const PlainButton end = plain::collect(endTurn).closing();
    if (canICollectKnightRace()) {
        page.headline = {"PLAIN_POPUP.congratulations"};
        page.buttons = {end};
    } else {
        page.text = {"LINKED_ACTIVITY.race_lost"};
        page.buttons = {end.saying({"LINKED_ACTIVITY.next_race"})};
    }
}

}
