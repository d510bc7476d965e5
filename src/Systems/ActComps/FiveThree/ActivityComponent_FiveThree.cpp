/*
 * Feeds two variants of one challenge from the same data block and routes their shared collect
 * reply to the right one. Each variant differs only in the settings given to it here: its name,
 * events and targets for its cells. Bets go to the summer variant alone.
 */
#include "src/Systems/ActComps/FiveThree/ActivityComponent_FiveThree.h"

#include "src/Systems/ActComps/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::FiveThree() { return activity<ActivityComponent_FiveThree>(); }

// `goKinds` has one entry for each of the 15 cells, in order. FiveThreeChallenge::goToMission()
// looks them up by cell - 1, so both lists must keep that length.
ActivityComponent_FiveThree::ActivityComponent_FiveThree()
    : _challenge({.name = "five_three_challenge",
                  .from = "20076",
                  .isSummer = false,
                  .statusEvent = EVENTNAMES::FIVE_THREE_CHALLENGE::REFRESH_STATUS,
                  .prizeEvent = EVENTNAMES::FIVE_THREE_CHALLENGE::AFTER_COLLECT_PRIZE,
                  .finalPrizeEvent = EVENTNAMES::FIVE_THREE_CHALLENGE::AFTER_COLLECT_FINAL_PRIZE,
                  .goKinds = {2, 3, 8, 2, 3, 3, 3, 9, 4, 1, 5, 6, 7, 10, 7}}),
      _summer({.name = "summer_five_three",
               .from = "21103",
               .isSummer = true,
               .statusEvent = EVENTNAMES::SUMMER_FIVE_THREE::REFRESH_STATUS,
               .prizeEvent = EVENTNAMES::SUMMER_FIVE_THREE::AFTER_COLLECT_PRIZE,
               .finalPrizeEvent = EVENTNAMES::SUMMER_FIVE_THREE::AFTER_COLLECT_FINAL_PRIZE,
               .goKinds = {2, 3, 8, 2, 3, 5, 7, 9, 4, 7, 3, 6, 3, 10, 3}}) {}

void ActivityComponent_FiveThree::load() {
    route("collect_five_times_three", &ActivityComponent_FiveThree::onFiveThreeCollectPrize);
    _challenge.load();
    _summer.load();
    loadFiveThreePopups();
}

void ActivityComponent_FiveThree::reset() {
    _challenge.reset();
    _summer.reset();
}

void ActivityComponent_FiveThree::setData(const Value& data, std::string_view from) {
    if (const Value& block = data["five_times_three_challenge_status"]) {
        _challenge.setFiveThreeChallengeData(block, from == FROM::LOGIN);
        _summer.setFiveThreeChallengeData(block, from == FROM::LOGIN);
        // The skip events are for data that comes from spent chips. Other sources stop once both
        // variants have the block.
        if (from != FROM::CONSUME_CHIPS) return;
        activityCenter().updateEvent("five_three_challenge_skip");
        activityCenter().updateEvent("summer_five_three_skip");
    } else if (from == FROM::LOGIN) {
        // A login without the block means there is no challenge to continue, so the stored marks
        // of the missions are cleared for the next one.
        _challenge.resetFiveThreeChallengeMissionMarkByIndex();
        _summer.resetSummerFiveThreeMissionClickByIndex();
        _summer.resetFiveThreeChallengeMissionMarkByIndex();
    }
}

void ActivityComponent_FiveThree::updateBet(double bet, double base_bet) {
    if (!activities::canPlay(_summer.name())) return;
    _summer.grid().setSummerFTCurBet(bet);
    activities::pushEvent(EVENTNAMES::SUMMER_FIVE_THREE::THEME_BET_CHANGE,
                          Value::map({{"bet", bet}, {"base_bet", base_bet}}));
}

/// The variant that asked gets the reply, also when it has just ended. Play state decides when none or both did.
void ActivityComponent_FiveThree::onFiveThreeCollectPrize(const Value& data) {
    // Both variants send the same command, and the reply does not say which one asked. If exactly
    // one is collecting, the reply is its own.
    if (_challenge.isCollecting() != _summer.isCollecting())
        return (_summer.isCollecting() ? _summer : _challenge).onFiveThreeCollectPrize(data);
    // The first playable variant takes the reply, the plain one before the summer one. If neither
    // can be played, the reply is dropped.
    for (FiveThreeChallenge* variant : {&_challenge, &_summer})
        if (activities::canPlay(variant->name())) return variant->onFiveThreeCollectPrize(data);
}

}
