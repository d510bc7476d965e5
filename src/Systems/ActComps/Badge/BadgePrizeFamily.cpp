/*
 * Runs one family of badge prizes from record to payout. take stores the server's lists, isReady
 * judges one step by the family's rule, and checkPopReward queues a popup for the lowest ready
 * step. Collecting sends a command, whose reply updates the record, shows the prize and then looks
 * for the next one. Two flags and the pending request keep a second popup from being queued
 * meanwhile. Prizes count from 1, while list positions and the wire count from 0.
 */
#include "src/Systems/ActComps/Badge/BadgePrizeFamily.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Network/Requests.h"

namespace ravo {

void BadgePrizeFamily::load() {
    systems().addRoutes({{_row.command, [this](const Value& data) { onCollect(data); }}});
    for (const Skin& skin : _row.skins) {
        // The key is derived from the skin: badge_winner opens as badge_winner_popup. All skins
        // share the same record and fill functions.
        addPlainPopup({.key = skin.activity + "_popup", .fill = [this](PlainPage& page) { fillPrizes(page); }});
        addPlainPopup({.key = skin.rewardPopup, .activities = {skin.activity}, .fill = [this](PlainPage& page) {
                           fillReward(page);
                       }});
    }
}

void BadgePrizeFamily::reset() {
    _record = Value::map();
    _popupWaits = false;
    _prizeShows = false;
}

bool BadgePrizeFamily::take(const Value& data) {
    const Value& block = data[_row.block];
    // The result of this call is dropped, so club points have no say in whether the block counts
    // as received.
    if (_row.rule == Rule::Marked) takeFields(block, _record, {"club_points_list"});
    return takeFields(block, _record, {"collected_list", "current_list", "target_list", "prize_list"});
}

bool BadgePrizeFamily::isReady(int index) const {
    const Value& collected = _record["collected_list"][index];
    // A marked family trusts the server's mark alone and ignores progress and target.
    if (_row.rule == Rule::Marked) return collected == 1;
    const Value& current = _record["current_list"][index];
    const Value& target = _record["target_list"][index];
    if (!current || !target || current.asNumber() < target.asNumber()) return false;
    return _row.rule == Rule::Reached || collected == 0;
}

int BadgePrizeFamily::readyPrize() const {
    // The list that decides readiness also sets the range. For a marked family, a collected_list
    // of 2, 1, 1 gives prize 2.
    const int count = static_cast<int>(_record[_row.rule == Rule::Marked ? "collected_list" : "current_list"].size());
    for (int index = 0; index < count; ++index)
        if (isReady(index)) return index + 1;
    return 0;
}

void BadgePrizeFamily::checkPopReward() {
    const int prize = readyPrize();
    if (prize == 0 || _popupWaits || _prizeShows || requests().isWaiting(_row.command)) return;
    // Must be set before the call: when no skin can play, showRewardPop runs the callback at once,
    // and setting the flag afterwards would block later popups.
    _popupWaits = true;
    showRewardPop(
        Value::map({{"prize", prize}}), [this] { _popupWaits = false; }, false);
}

void BadgePrizeFamily::showRewardPop(const Value& data, Once<> callback, bool overlap) const {
    for (const Skin& skin : _row.skins)
        if (activities::canPlay(skin.activity))
            return activities::openPopup(skin.rewardPopup, overlap, data, std::move(callback),
                                         activities::Queue::Front);
    // With no playable skin the callback still runs, so the caller isn't left waiting for a popup
    // that never opens.
    callback();
}

void BadgePrizeFamily::sendCollect(int prize) const {
    activities::send(_row.command, Value::map({{"index", prize - 1}}));
}

void BadgePrizeFamily::onCollect(const Value& data) {
    // A marked family stops when the reply lacks its block; the other rules go on, as the prize
    // may still be in the reply.
    if (!take(data) && _row.rule == Rule::Marked) return;
    if (!data.has("prize_info")) return checkPopReward();
    // Holds back the next popup until the player is through with this prize; the callback clears
    // it before checking again.
    _prizeShows = true;
    collectCommonReward(data["prize_info"], {}, [this] {
        _prizeShows = false;
        checkPopReward();
        if (_row.rule == Rule::Marked) activities::pushEvent(EVENTNAMES::BADGE::COLLECT_CHALLENGE);
    });
}

void BadgePrizeFamily::fillPrizes(PlainPage& page) const {
    page.text = {"LINKED_ACTIVITY.earn_badges"};
    for (int i = 0; i < static_cast<int>(_record["prize_list"].size()); ++i) {
        const double target = _record["target_list"][i].asNumber();
        // A mark of -1 is not above 0, so a step out of reach stays undone, with its button off.
        const bool isDone = !isReady(i) && _record["collected_list"][i].asInt() > 0;
        // The winner's count of a collected step is 0: that is how it knows that nothing is ready.
        const double current = isDone ? target : std::min(target, _record["current_list"][i].asNumber());
        page.lines.push_back({.text = {"LINKED_ACTIVITY.earn_x_badges", {target}},
                              .progress = {current, target},
                              .prize = _record["prize_list"][i],
                              .button = plain::collect([this, i] { sendCollect(i + 1); }).onlyIf(isReady(i)),
                              .done = isDone});
    }
    if (page.hasAllDone()) page.finish();
}

void BadgePrizeFamily::fillReward(PlainPage& page) const {
    const int prize = static_cast<int>(page.data["prize"].asInt());
    page.closed = prize > 0 && !isReady(prize - 1);  // collected while this popup waited
    page.headline = {"PLAIN_POPUP.you_won"};
    page.text = {"LINKED_ACTIVITY.earn_x_badges", {_record["target_list"][prize - 1].asNumber()}};
    page.prize = _record["prize_list"][prize - 1];
    page.buttons = {plain::collect([this, prize] { sendCollect(prize); }).closing()};
}

}
