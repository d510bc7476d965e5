/*
 * Runs the configured challenge games with a single class, told apart by tag. loadPlainChallenges
 * registers a factory for each tag and routes the server's replies to whichever game is running.
 * recvMessage copies a reply's record into _progress, and report then passes the state to the hub,
 * the sidebar's ball and the listening screens. play sends a move whose callback waits in
 * _afterPlay until onPlay has the result, and provideChallengeIcon keeps the game's entry in the
 * sidebar.
 */
#include "src/Systems/ActivityB/PlainChallenge.h"

#include "src/Common/Flights.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"
#include "src/Hosts/ActivityTheme/SidebarGeometry.h"
#include "src/Model/ReplyFields.h"
#include "src/Network/Requests.h"
#include "src/Systems/ActivityB/ActivityBConfig.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/BallFaces.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/Systems/ActivityB/ChallengeGames.h"
#include "src/Systems/ActivityB/ChallengeLeague.h"
#include "src/Systems/ActivityB/ChallengeTip.h"
#include "src/Systems/ActivityB/PowerBarState.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

// The play command serves as the request's name, as the key of the waiting check and as the route
// to onPlay, so these have to stay the same.
constexpr std::string_view kPlayCommand = "challenge_play", kTokenPicture = "b_system_common/nopack/token.png";

/// The portrait sidebar's ball counts the tokens; its ring shows how far the level is.
void showOnBall(const PlainChallenge& game, bool quiet) {
    const std::string_view event = ballProgressEvent(game.tag());
    if (event.empty()) return;
    const ChallengeProgress& progress = game.progress();
    // The cast avoids integer division: step 3 of 12 gives 0.25 and not 0. recvMessage asks for at
    // least 1 step per level, which keeps the divisor from becoming 0.
    const double ring = static_cast<double>(progress.step) / progress.stepsPerLevel;
    EventCenter::getInstance().pushEvent(
        event, Value::map({{"count", progress.token}, {"diffCount", 0}, {"progress", ring}, {"quiet", quiet}}));
}

/// What a spin has earned flies from the slot's footer to the game's entry, or to the ball that stands for it.
void flyTokenToSidebar(const std::string& tag) {
    const auto from = getHitAnimationStartWorldPos();
    const Node* entry = sidebar().getThemeBNodeByName(tag);
    // Without a starting point or an entry in the sidebar there is no flight; the count itself
    // doesn't depend on it.
    if (!from || !entry) return;
    const bool toBall = sidebar().getBShowType() == BShowType::icon;
    // If the ball's place isn't known, the token ends where it starts.
    const Vec2 to = toBall ? sidebar().getBIconPos().value_or(*from) : entry->worldPoint();
    Node& footer = *sidebar().footer();
    Node* token = libUI::createNode(footer, {.z = 1});
    addPlainPicture(*token, kTokenPicture, 70);
    // Both points are turned into the footer's coordinates because the token is its child. The
    // returned duration tells when the token may remove itself.
    const float seconds = ANIMATE::bezierAction(token, footer.localPoint(*from), footer.localPoint(to));
    token->run(action::sequence(action::wait(seconds), action::removeSelf()));
}

// Can run again and again: an entry that exists is left alone, and one whose game can't be played
// any more is taken away.
void provideChallengeIcon() {
    // Its packages may have come while he plays.
    if (const std::string open = challengeHub().getOpenBTag(); challengeHub().canPlay(open))
        challengeHub().games().onResourceDownloaded(open);
    const PlainChallenge* game = PlainChallenge::running();
    if (!game) return;
    const std::string tag = game->tag();
    if (!challengeHub().canPlay(tag)) return sidebar().removeFromB(tag);
    if (sidebar().getThemeBNodeByName(tag)) return;
    // The callbacks hold the tag by value and ask the hub, not the game object, so the icon keeps
    // no pointer to a game that may be gone.
    PlainIconSettings icon{
        .id = tag,
        .picture = std::string(kTokenPicture),
        .count = [tag] { return challengeHub().getToken(tag).value_or(0); },
        .timeLeft = [] { return challengeHub().getOpenBLeftTime(); },
        .onTimeUp = [tag] { sidebar().removeFromB(tag); },
        .onTap =
            [tag] {
                challengeHub().showActivityDialog(tag, Value::map({{"from", "theme"}}));
            },
        .title = LanguageText{"ACTIVITY_B." + challengeHub().getBZoneStdKey(tag)}.text(),
        .events = {EVENTNAMES::ACTIVITY_B::UPDATE_GAME},
    };
    sidebar().addToBList(tag, std::make_unique<PlainSidebarIcon>(std::move(icon)));
    sidebar().addToBIcon(tag);
    // Quiet, because the ball is only being filled in here and nothing has been earned.
    showOnBall(*game, true);
}

/// A prize is credited also when its game has stopped meanwhile, as after a login with the request still unanswered.
ReplyHandler toRunningGame(void (PlainChallenge::*handler)(const Value&)) {
    // The game is looked up when the reply comes, not when the route is made, so a route stays
    // valid while games come and go.
    return [handler](const Value& reply) {
        if (PlainChallenge* game = PlainChallenge::running()) return (game->*handler)(reply);
        if (reply.has("prize")) collectCommonReward(reply["prize"], {.update_chips = true});
    };
}

}

void loadPlainChallenges() {
    for (const auto& [tag, game] : challengeConfig().bTags) {
        // The factory keeps its own copy of the tag, as it can be called after the loop has ended.
        challengeHub().games().add(game.ctl, [own = tag] { return std::make_unique<PlainChallenge>(own); });
        systems().addRoutes({{game.messageKey + "_dash_collect", toRunningGame(&PlainChallenge::onDashCollect)}});
    }
    systems().addRoutes({{std::string(kPlayCommand), toRunningGame(&PlainChallenge::onPlay)}});
    // These replies belong to other features and may carry the game's record as well; recvMessage
    // ignores those that don't.
    for (const char* command : {"keepalive", "collect_store", "batch_spin", "collect_gift_coin"}) {
        const auto hear = [command](const Value& reply) {
            if (PlainChallenge* game = PlainChallenge::running()) game->recvMessage(command, reply);
        };
        systems().addRoutes({{command, hear}});
    }
    sidebar().addProvider(provideChallengeIcon);
    addChallengeTips();
}

// Null when no game is adopted, and also when the adopted one is of another class, so callers have
// to test it.
PlainChallenge* PlainChallenge::running() { return dynamic_cast<PlainChallenge*>(challengeHub().games().adopted()); }

void PlainChallenge::reset() {
    _progress = {};
    // With the reported count back at 0, the first tokens reported afterwards count as a rise.
    _reportedToken = 0;
    _whenClosed = {};
}

// The command plays no part: the record is found by the game's key, and a reply without it changes
// nothing and reports nothing.
void PlainChallenge::recvMessage(std::string_view /*cmd*/, const Value& message) {
    const std::string key = challengeHub().getBZoneStdKey(_tag);
    const Value& record = message[key];
    if (!record.isMap()) return;
    const auto update = [&](int& number, std::string_view field, int least = 0) {
        // The current number is the fallback, so a record that brings only a token leaves step,
        // level and round as they were.
        number = smallNumber(record[field], number, least);
    };
    update(_progress.token, "token");
    update(_progress.step, "step");
    update(_progress.level, "level");
    update(_progress.round, "round");
    update(_progress.stepsPerLevel, "steps_per_level", 1);
    update(_progress.levelsPerRound, "levels_per_round", 1);
    if (record.has("rank")) challengeHub().setRank(_tag, smallNumber(record["rank"]));
    challengeHub().setBooster(_tag, record["boosters"]);
    if (const Value& treasure = record["treasure_task_info"]) setTreasureData(treasure, false);
    // The dash lies beside the record in the message, not inside it.
    if (const Value& dash = message[key + "_dash"]) challengeHub().refreshDashData(_tag, dash);
    // Comes last, so that rank, boosters and dash are already in the hub when the screens hear of
    // the update.
    report();
}

void PlainChallenge::setTreasureData(const Value& info, bool /*fromPowerBar*/) {
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_B::TOWER_TREASURE, info);
}

void PlainChallenge::report() {
    // Compares with the last reported count and replaces it in one step. After 5, a report of 8 is
    // a rise; a following 6 isn't, but it becomes the new mark, so 7 is a rise again.
    const bool tokensRose = _progress.token > std::exchange(_reportedToken, _progress.token);
    // The hub gets the count before the events go out, so a listener that asks it for the tokens
    // finds the new number.
    challengeHub().setToken(_tag, _progress.token);
    showOnBall(*this, !tokensRose);
    if (tokensRose) flyTokenToSidebar(_tag);
    EventCenter& events = EventCenter::getInstance();
    events.pushEvent(EVENTNAMES::ACTIVITY_B::UPDATE_ROUND, Value::map({{"bTag", _tag}, {"round", getCurrentRound()}}));
    events.pushEvent(EVENTNAMES::ACTIVITY_B::UPDATE_GAME, Value::map({{"bTag", _tag}}));
}

void PlainChallenge::onActivityStart() { report(); }

void PlainChallenge::onActivityEnd() {
    hideActivityDialog({}, {});
    sidebar().removeFromB(_tag);
}

void PlainChallenge::updateToken(const Value& token, SharedCallback callback) {
    // A value that is no number keeps the old count, yet the report and the callback still follow.
    _progress.token = smallNumber(token, _progress.token);
    report();
    callback();
}

// Null also when another game is the open one, so that a page on screen isn't taken for this
// game's.
Node* PlainChallenge::getUI() const { return challengeHub().isOpen(_tag) ? popups().getDialog(kPage) : nullptr; }

void PlainChallenge::showActivityDialog(const Value& data, SharedCallback callback) {
    // With the page already up, the callback runs at once and the new data isn't used.
    if (getUI()) return callback();
    const auto onClosed = [this, callback] {
        callback();
        // The field is emptied before its callback runs, so that callback runs once and may set a
        // new one for the next closing.
        std::exchange(_whenClosed, {})();
    };
    popups().popupDialogDirectly(kPage, Value(data).set("bTag", _tag), {this, onClosed});
}

void PlainChallenge::hideActivityDialog(const Value& /*data*/, SharedCallback callback) {
    if (Dialog* page = popups().getDialog(kPage)) page->hide();
    // Runs whether or not a page was there to hide.
    callback();
}

void PlainChallenge::showRankDialog(const Value& data, SharedCallback callback) {
    challengeHub().league().showBRankDialog(data, std::move(callback));
}

void PlainChallenge::showBlastPickDialog(bool /*overlap*/, const Value& data, SharedCallback callback) {
    showActivityDialog(data, std::move(callback));
}

void PlainChallenge::showBlastInfoDialog(SharedCallback callback) {
    const Value data = Value::map({{"b_tag", _tag}, {"reward_type", ActivityBController::getBPrizeType()}});
    popups().popupDialogDirectly("b_system_info", data, std::move(callback));
}

void PlainChallenge::play(Once<const PlayOutcome&> done) {
    // _afterPlay has room for one callback, so a move during an open request is refused; it would
    // overwrite the first. A refused caller gets a default PlayOutcome at once.
    if (_progress.token == 0 || requests().isWaiting(kPlayCommand)) return done({});
    _afterPlay = std::move(done);
    const auto answered = [this](const Answer& answer) {
        // Only a failed answer is settled here. On success the callback stays in place for onPlay,
        // which has the outcome.
        if (!answer) std::exchange(_afterPlay, {})({});
    };
    sendRequest(kPlayCommand, Value::map(), {.resend = true, .modalForTap = true}, {this, answered});
}

void PlainChallenge::onPlay(const Value& reply) {
    // Progress and power bar are brought up to date before the caller hears of the outcome, so it
    // can read both.
    recvMessage(kPlayCommand, reply);
    const Value& powerBar = reply["power_bar_normal_status"];
    if (powerBar.isMap()) challengeHub().powerBar().setPowerBarData(powerBar);

    const PlayOutcome outcome{true, amount(reply["prize"]["b_store"]), powerBar.isMap()};
    // The callback is moved out of the field here, which leaves room for the next move while a
    // reward is still on screen. With a prize it is handed to the reward; without one it runs
    // right away.
    Once<> finish = [outcome, done = std::exchange(_afterPlay, {})] { done(outcome); };
    if (!reply.has("prize")) return finish();
    collectCommonReward(reply["prize"], {.update_chips = true}, std::move(finish));
}

void PlainChallenge::onDashCollect(const Value& reply) {
    // The progress is taken before the prize is handed over.
    recvMessage("dash_collect", reply);
    collectCommonReward(reply["prize"], {.update_chips = true});
}

}
