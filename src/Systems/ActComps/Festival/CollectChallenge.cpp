/*
 * Lets the player pick prizes from tiers that open as hearts are collected. take stores the
 * record, and picksLeft derives from it how many picks each tier still allows; the icon count, the
 * tiers popup and the confirmation all rely on that. A tap stores the pick on the device and asks
 * for confirmation, and only then is it sent. The reply replaces the record, pays the reward, and
 * then runs the parked callback and refreshes the popup and icon.
 */
#include "src/Systems/ActComps/Festival/CollectChallenge.h"

#include "src/Common/ServerClock.h"
#include "src/Common/Tables.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr const char* kCollectChallenge = "collect_challenge";
constexpr const char* kTiersPopup = "collect_challenge_popup";
constexpr const char* kConfirmPickPopup = "collect_challenge_sure3";
constexpr std::string_view kCollectPicks = "collect_hearty_party_challenge";

// The user id is part of the key, so accounts on one device do not see each other's pending pick.
std::string pendingPickSetting() {
    return "collect_challenge_prize_data" + std::to_string(User::getInstance().getUserId());
}

/// The pick is stored until it is confirmed or given up, so that it survives a restart.
void askToConfirmPick(int64_t tier, int64_t option) {
    // The pick has the shape of a table of flags: tier 2, option 1 sets picks[2][1] to 1.
    // positionsOfPicks turns that back into [[2, 1]], the form that the server request uses.
    Value picks = Value::list();
    picks.set(tier, Value::list().set(option, 1));
    const Value data = Value::map({{"picks", picks}});
    libMM::setStringForKey(pendingPickSetting(), json::write(data));
    activities::openPopup(kConfirmPickPopup, true, data);
}

/// [tier, option] of each, from 0.
Value positionsOfPicks(const Value& picks) {
    Value positions = Value::list();
    // Only entries equal to 1 count, so unset tiers and options are passed over.
    for (size_t tier = 0; tier < picks.size(); ++tier)
        for (size_t option = 0; option < picks[tier].size(); ++option)
            if (picks[tier][option] == 1) positions.push(Value::list({tier, option}));
    return positions;
}

/// The hearts that open each row: "30/100/250".
std::string heartsOfRows(const Value& targets) {
    std::string all;
    for (const Value& target : targets.items()) all += (all.empty() ? "" : "/") + target.asText();
    return all;
}

}

void CollectChallenge::load() {
    festival::route(kCollectPicks, [this](const Value& reply) { onCollectCollectChallenge(reply); });
    activities::addEnterHandler(kCollectChallenge,
                                [this](const Value&, Once<> next) { showCollectChallengePop3(std::move(next)); });
    sideIcons().add({.activity = kCollectChallenge,
                     .count = [this] { return countPicks(); },
                     .events = {EVENTNAMES::COLLECT_CHALLENGE::FEFRESH}});

    const auto onOpen = [this] {
        setCollectChallengeNeedShow();
        // The gain has to be worked out before the last count is overwritten: 50 hearts now
        // against 20 at the last opening gives 30. The other way round it would be 0.
        setCollectChallengeAdd(getCollectChallengeCurrent() - getCollectChallengeLastToken());
        setCollectChallengeLastToken(getCollectChallengeCurrent());
    };
    addPlainPopup({.key = kTiersPopup,
                   .fill = [this](PlainPage& page) { fillTiers(page); },
                   .refreshOn = festival::events({EVENTNAMES::COLLECT_CHALLENGE::FEFRESH}),
                   .onOpen = onOpen});
    // Closing clears the stored pick for both answers, since the collect button closes the popup
    // too.
    addPlainPopup({.key = kConfirmPickPopup,
                   .fill = [this](PlainPage& page) { fillConfirmation(page); },
                   .onClose = [] { libMM::setStringForKey(pendingPickSetting(), ""); },
                   .extra = [this](ActivityBaseDialog&) { return getCollectChallengeTipHeartNode(); }});
}

// ---- The record ----

void CollectChallenge::take(const Value& record, std::string_view from) {
    if (!record) return;
    setCollectChallengeData(record);
    // At a login the popup waits for the lobby queue, while a status sync below tries to open it
    // at once.
    if (from == FROM::LOGIN && isCanCollectChallenge()) activities::addEnterHandleData(kCollectChallenge);
    if (from == FROM::STATUS_SYNC) checkShowCollectChallenge();
}

void CollectChallenge::setCollectChallengeData(const Value& record) {
    if (!keepBlock(record, _record)) return;
    const int64_t tokens = getCollectChallengeCurrent();
    // The first record sets the last count to the current one, so nothing counts as gained. Later,
    // 50 before and 70 now keeps 50, and the popup can show 20; 50 before and 5 now drops to 5, so
    // the gain never turns negative.
    _lastToken = std::min(_lastToken.value_or(tokens), tokens);  // a new run begins with none
    setCollectChallengeTargetList(record["target_list"]);
    setCollectChallengeTaskInfoList(record["task_info_list"]);
    setCollectChallengePrizeList(record["prize_list"]);
    festival::updateSideIcon(kCollectChallenge);
}

// The last target is the full length of the bar. Without a usable value it is 1, which keeps the
// bar from having a target of zero.
int64_t CollectChallenge::getCollectChallengeTarget() const { return table::last(_targets).asInt(1); }

// A reached tier allows one pick plus the record's unlock value, less those taken, and never more
// than the options left. With unlock 1 and flags 1, 0, 0 that is 1 + 1 - 1 = 1; with unlock 0 it
// is 0. A tier whose target is not reached gives 0.
int CollectChallenge::picksLeft(size_t tier) const {
    if (getCollectChallengeCurrent() < _targets[tier].asInt()) return 0;
    int taken = 0, options = 0;
    for (const Value& flag : _record["collected_list"][tier].items()) {
        taken += flag == 1;
        options += flag == 0;
    }
    return static_cast<int>(std::clamp<double>(1 + _record["unlock"].asNumber() - taken, 0, options));
}

// Adds up the tiers for the side icon: two open tiers with one pick each show 2.
int CollectChallenge::countPicks() const {
    int picks = 0;
    for (size_t tier = 0; tier < _targets.size(); ++tier) picks += picksLeft(tier);
    return picks;
}

bool CollectChallenge::isCollectChallengeNeedShow() const {
    return activities::canPlay(kCollectChallenge) && _needShow;
}

bool CollectChallenge::isCollectChallengeTipEnable() const {
    return activities::canPlay(kCollectChallenge) && activities::isInstalled(kCollectChallenge) &&
           getCollectChallengeCurrent() < getCollectChallengeTarget();
}

// Returns null once the last target is reached or the challenge cannot be played, so callers must
// expect no node.
Own<Node> CollectChallenge::getCollectChallengeTipHeartNode() const {
    return isCollectChallengeTipEnable() ? festival::makeTipNode("heart") : nullptr;
}

// ---- Picking ----

void CollectChallenge::sendCollectChallengePrize(const Value& picks, Once<> callback) {
    // Parked before sending, so that it is in place when the reply arrives.
    _collected.park(std::move(callback));
    activities::send(kCollectPicks, Value::map({{"pos_list", positionsOfPicks(picks)}}));
}

void CollectChallenge::onCollectCollectChallenge(const Value& reply) {
    // The new flags are stored before the reward is shown, so the refresh at its end already draws
    // the prize as taken.
    setCollectChallengeData(reply["hearty_party_challenge_status"]);
    if (!reply.has("prize_info")) return;
    collectCommonReward(reply["prize_info"], {.update_chips = true}, [this] {
        _collected.run();
        activities::pushEvent(EVENTNAMES::COLLECT_CHALLENGE::FEFRESH);
    });
}

// ---- Popups ----

void CollectChallenge::checkShowCollectChallenge(const Value& data, Once<> callback, bool overlap) {
    // The callback still runs when nothing opens, because whoever passed it may be waiting to go
    // on.
    if (!activities::canPlay(kCollectChallenge) || !canDisturbTheme()) return callback();
    activities::openPopup(kTiersPopup, overlap, data, std::move(callback), activities::Queue::Front);
}

void CollectChallenge::showCollectChallengePop3(Once<> callback) const {
    if (!isCanCollectChallenge() || !activities::canPlay(kCollectChallenge)) return callback();
    const Value atOnce = Value::map({{"delay", 0}});
    const std::string pending = libMM::getStringForKey(pendingPickSetting());
    if (pending.empty()) return activities::openPopup(kTiersPopup, true, atOnce, std::move(callback));
    // With a pick pending, the tiers popup opens without the callback and the confirmation carries
    // it. The lobby queue therefore goes on after the question is answered, not when the tiers
    // popup closes.
    activities::openPopup(kTiersPopup, true, atOnce);
    activities::openPopup(kConfirmPickPopup, true, json::parse(pending), std::move(callback));
}

void CollectChallenge::fillTiers(PlainPage& page) {
    if (!_record) return;
    const int64_t tokens = getCollectChallengeCurrent();
    const std::string rows = heartsOfRows(_targets);
    // Text for a gain since the last opening comes first; otherwise the popup explains how many
    // hearts the first task gives, taken as 1 if the record does not say.
    page.text = _gained > 0 ? LanguageText{"FESTIVAL.hearts_gained", {_gained, rows}}
                            : LanguageText{"FESTIVAL.hearts_about", {_tasks[0]["token"].asInt(1), rows}};
    page.progress = {static_cast<double>(tokens), static_cast<double>(getCollectChallengeTarget()),
                     "PLAIN_POPUP.bar_hearts"};
    for (size_t tier = 0; tier < _targets.size(); ++tier) {
        // Being open is a matter of the whole tier: once its picks are used up, its remaining
        // options are locked as well.
        const bool isOpen = picksLeft(tier) > 0;
        for (size_t option = 0; option < _prizes[tier].size(); ++option) {
            const bool isTaken = _record["collected_list"][tier][option] == 1;
            const auto pick = [=] { askToConfirmPick(static_cast<int64_t>(tier), static_cast<int64_t>(option)); };
            page.choices.push_back({.prize = _prizes[tier][option],
                                    .tap = pick,
                                    .done = isTaken,
                                    .locked = !isOpen,
                                    .lit = isOpen && !isTaken});
        }
    }
    const bool isUpgraded = _record["unlock"].asInt() > 0;
    const bool isUpgradeOffered = _upgrade && !isUpgraded;
    // Reads the choices added above, so it has to follow the loop.
    const bool hasPick = std::ranges::any_of(page.choices, &PlainChoice::lit);
    // The challenge is over only when the last target is reached, no pick is left and no upgrade
    // is on sale. An upgrade still on offer keeps it going, as buying one can allow further picks.
    if (!isUpgradeOffered && !hasPick && tokens >= getCollectChallengeTarget()) page.finish();
    PlainLine upgrade{.text = {"FESTIVAL.hearts_upgrade"}, .done = isUpgraded, .lit = true};
    if (isUpgradeOffered) {
        upgrade.prize = _upgrade.info()["benefit"];
        upgrade.button = _upgrade.button([this] { buyCollectChalllengePurchase(); });
    }
    // The line also stays after the purchase, marked as done; it is left out when there is neither
    // an offer nor an upgrade.
    if (isUpgradeOffered || isUpgraded) page.lines = {upgrade};
}

void CollectChallenge::fillConfirmation(PlainPage& page) {
    // The button's handler takes its own copy of the picks, as it runs after this function has
    // returned.
    const Value picks = page.data["picks"];
    page.prize = Value::map();
    for (const Value& position : positionsOfPicks(picks).items()) {
        const auto tier = static_cast<size_t>(position[0].asInt());
        const int64_t option = position[1].asInt();
        // Checked again here, because a pick restored from the device may have been collected
        // since, or its tier may be closed.
        if (picksLeft(tier) > 0 && _record["collected_list"][tier][option] == 0)
            mergeCommonReward(_prizes[tier][option], page.prize);
    }
    // If no pick passed the check there is nothing to confirm, and the popup closes, which also
    // clears the stored pick.
    page.closed = page.prize.empty();
    page.asks = true;
    page.text = {"FESTIVAL.confirm_pick"};
    page.buttons = {plain::collect([this, picks] { sendCollectChallengePrize(picks); }).closing()};
}

}
