/*
 * Sets up four badge prize families that differ in block, command, rule and skins, and drives them
 * alike. New data goes to each family's take, and a family that got its block may then queue the
 * popup of its next ready prize. Outside of data, entering the badge activity makes the same
 * check.
 */
#include "src/Systems/ActComps/Badge/ActivityComponent_Badge.h"

#include "src/Common/GameScene.h"
#include "src/Systems/ActComps/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Badge() { return activity<ActivityComponent_Badge>(); }

// Each row gives the reply block, the collect command, the readiness rule and the skins. The order
// of skins matters: the reward popup comes from the first one whose activity can play.
ActivityComponent_Badge::ActivityComponent_Badge()
    : _winner({"badge_winner",
               "collect_badge_winner",
               BadgePrizeFamily::Rule::Reached,
               {{"badge_winner", "badge_winner_reward_popup"},
                {"badge_winner_stamp", "badge_winner_stamp_reward_popup"},
                {"badge_winner_byd", "badge_winner_byd_reward_popup"},
                {"badge_winner_atw", "badge_winner_atw_reward_popup"}}}),
      _challenge({"badge_challenge",
                  "collect_badge_challenge",
                  BadgePrizeFamily::Rule::ReachedUncollected,
                  {{"badge_challenge", "badge_challenge_reward_popup"},
                   {"badge_challenge_stamp", "badge_challenge_reward_stamp_popup"},
                   {"badge_challenge_byd", "badge_challenge_reward_byd_popup"},
                   {"badge_challenge_atw", "badge_challenge_reward_atw_popup"}}}),
      _newGame({"new_game_badge_challenge",
                "collect_new_game_badge_challenge",
                BadgePrizeFamily::Rule::Marked,
                {{"badge_challenge_new_game", "badge_challenge_reward_new_game_popup"}}}),
      _newGameExtend({"new_game_badge_challenge_another",
                      "collect_new_game_badge_challenge_another",
                      BadgePrizeFamily::Rule::Marked,
                      {{"badge_challenge_new_game_extend", "badge_challenge_reward_new_game_extend_popup"}}}) {}

void ActivityComponent_Badge::load() {
    for (BadgePrizeFamily* family : families()) family->load();
    // The handler must call next, which passes control on once the popups are queued.
    activities::addEnterHandler("badge_activity", [this](const Value&, Once<> next) {
        refreshBadgeCActivityData();
        next();
    });
}

void ActivityComponent_Badge::reset() {
    for (BadgePrizeFamily* family : families()) family->reset();
}

void ActivityComponent_Badge::setData(const Value& data, std::string_view from) {
    // In a slot the end of the spin shows the new badge first, then what it has won.
    const bool checks = from == FROM::LOGIN || (from == FROM::KEEP_ALIVE && !inTheme());
    // take stands before checks on purpose: it stores the record even when no popup may be queued
    // now. Swapping the two would drop data that arrives during a slot.
    for (BadgePrizeFamily* family : families())
        if (family->take(data) && checks) family->checkPopReward();
}

void ActivityComponent_Badge::refreshBadgeCActivityData() {
    for (BadgePrizeFamily* family : families()) family->checkPopReward();
}

}
