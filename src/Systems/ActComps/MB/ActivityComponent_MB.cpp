/*
 * Tracks how many money banks the player has broken and offers prizes at fixed counts. Server data
 * fills the stored challenge and its prizes, from which the progress popup and the prize popup are
 * both filled. The challenge comes in several looks that share this logic, and the playable one
 * picks the popup's name. A collect request goes out with the threshold, and its answer updates
 * the stored data before listeners and the reward use it.
 */
#include "src/Systems/ActComps/MB/ActivityComponent_MB.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Network/Requests.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

// The first playable name wins. An empty result means that no challenge runs, which
// getMbChallengeConfig relies on.
std::string playingBankLook() {
    return std::string(activities::firstPlayable(
        {"mb_challenge_normal", "mb_challenge_stamp", "mb_challenge_byd", "mb_challenge_atw"}));
}

}

ActivityComponent& components::MB() { return activity<ActivityComponent_MB>(); }

void ActivityComponent_MB::load() {
    route("money_bank_challenge_collect", &ActivityComponent_MB::onCollectMbChallenge);
    addPlainPopups(
        {"mb_challenge_normal_popup", "mb_challenge_stamp_popup", "mb_challenge_byd_popup", "mb_challenge_atw_popup"},
        {.fill = [this](PlainPage& page) { fillChallenge(page); }});
    addPlainPopups({"mb_challenge_normal_collect", "mb_challenge_stamp_collect", "mb_challenge_byd_collect",
                    "mb_challenge_atw_collect"},
                   {.fill = [this](PlainPage& page) { fillPrize(page); }});
    activities::addEnterHandler("mb_challenge",
                                [this](const Value&, Once<> next) { showMbChallengePrize(std::move(next)); });
}

void ActivityComponent_MB::setData(const Value& data, std::string_view) {
    setMbChallengeData(data);
    setMoneybankCarnivalData(data);
}

void ActivityComponent_MB::setMbChallengeData(const Value& data) {
    // The prizes are taken from the challenge just stored, so the outer call has to come first.
    if (keepBlock(data["money_bank_challenge"], _state.challenge)) keepBlock(_state.challenge["prizes"], _state.prizes);
}

std::vector<int> ActivityComponent_MB::getMbChallengeConfig() const {
    // The empty list switches off the rest: the total becomes 0, no prize is found due and the
    // popup gets no lines.
    if (playingBankLook().empty()) return {};
    // Must stay ascending, since the last entry is used as the total.
    return {2, 4, 6, 8};
}

int ActivityComponent_MB::getMbProgressTotalCount() const {
    const std::vector<int> thresholds = getMbChallengeConfig();
    return thresholds.empty() ? 0 : thresholds.back();
}

int ActivityComponent_MB::getMbChallengeCount() const {
    // Keeps the shown count within the total: a stored 9 gives 8. With no challenge running the
    // total is 0, and so is any positive count.
    return hadMbChallengeOver() ? getMbProgressTotalCount() : static_cast<int>(_state.challenge["count"].asInt());
}

bool ActivityComponent_MB::hadMbChallengeOver() const {
    // Strictly greater, so a count of exactly 8 is not yet over.
    return _state.challenge["count"].asInt() > getMbProgressTotalCount();
}

std::optional<ActivityComponent_MB::DuePrize> ActivityComponent_MB::canShowMbChallengePrize() const {
    for (const int threshold : getMbChallengeConfig()) {
        const Value& prize = getMbChallengePrizeData(threshold);
        // The first entry of prize_collected names the due threshold as text: "4" matches 4 and
        // gives the coins of that prize. A threshold without prize data is never due.
        if (prize && _state.challenge["prize_collected"][0] == std::to_string(threshold))
            return DuePrize{prize["coins"].asNumber(), threshold};
    }
    return {};
}

void ActivityComponent_MB::showMbChallengePrize(Once<> callback) {
    const std::optional<DuePrize> due = canShowMbChallengePrize();
    // Nothing to show, so the enter sequence goes on at once.
    if (!due) return callback();
    // The name must match one registered in load, such as "mb_challenge_stamp_collect". The index
    // passed along is the threshold itself, not a position in the list.
    popups().popupDialogInTurn(playingBankLook() + "_collect",
                               Value::map({{"coins", due->coins}, {"index", due->threshold}}), std::move(callback));
}

void ActivityComponent_MB::collectMbChallengePrize(int index) {
    sendRequest("money_bank_challenge_collect", Value::map({{"index", index}}), {.resend = true, .modalForTap = true},
                {this, [this](const Answer& answer) {
                     // Only a failure is handled here. After a success the routed
                     // onCollectMbChallenge passes the callback on to the reward.
                     if (!answer) _collected.run();
                 }});
}

void ActivityComponent_MB::onCollectMbChallenge(const Value& data) {
    if (!data) return;
    // Stored before the event, so that listeners read the new state.
    setMbChallengeData(data);
    activities::pushEvent(EVENTNAMES::MBCHALLENGE::AFTER_COLLECT);
    // The callback is taken out of its place and given to the reward, so it runs once and only
    // after that.
    collectCommonReward(data, {.update_chips = true}, [collected = _collected.take()]() mutable { collected(); });
}

void ActivityComponent_MB::fillChallenge(PlainPage& page) {
    const std::optional<DuePrize> due = canShowMbChallengePrize();
    const int count = getMbChallengeCount();
    for (const int threshold : getMbChallengeConfig()) {
        PlainLine line{.text = {"LINKED_ACTIVITY.break_x_banks", {threshold}},
                       .progress = {double(std::min(count, threshold)), double(threshold)},
                       .prize = getMbChallengePrizeData(threshold)};
        // Thresholds below the due one count as done, the due one gets the button, and later ones
        // stay open even if reached. With a count of 5 and 4 due, 2 is done, 4 can be collected
        // and 6 shows 5 of 6.
        if (due && due->threshold == threshold)
            line.button = plain::collect([this, threshold] { collectMbChallengePrize(threshold); });
        else
            line.done = count >= threshold && (!due || threshold < due->threshold);
        page.lines.push_back(std::move(line));
    }
    // A due prize keeps its own line from being done, so reaching 8 is not enough while one still
    // waits.
    if (page.hasAllDone()) page.finish();
    page.buttons = {plain::bank()};
}

void ActivityComponent_MB::fillPrize(PlainPage& page) {
    // Taken from the data the popup was opened with and not searched for again, so the button
    // collects the prize that was announced.
    const int threshold = static_cast<int>(page.data["index"].asInt());
    page.headline = {"PLAIN_POPUP.you_won"};
    page.prize = getMbChallengePrizeData(threshold);
    const auto collect = [this, threshold](ActivityBaseDialog& popup) {
        setCollectMBCallback(popup.takeCallback());  // what comes next waits until the prize has been shown
        collectMbChallengePrize(threshold);
    };
    page.buttons = {plain::collect(collect).closing()};
}

}
