#pragma once
// What the holidays' rules share. docs/protocol/holidays.md.

#include "server/ActivityFeature.h"
#include "server/activities/Rules.h"

namespace ravo::server::holidays {

using View = ActivityFeature::View;

Value worth(ActivityPlay& play, double dollars);        ///< a prize of coins that play has earned
Value dailyWorth(ActivityPlay& play, double dollars);   ///< one of a daily sign-in
Value boughtWorth(ActivityPlay& play, double dollars);  ///< one that he has paid for
Value& today(ActivityPlay& play);                       ///< a part of the record that each day empties; for use at once
bool hasDayEnded(const ActivityPlay& play);             ///< that part is an earlier day's
int64_t lastDay(const ActivityPlay& play);              ///< when the run's last day begins
int64_t daysRun(const ActivityPlay& play);              ///< 0 on the run's first day

/// {block, prize_info}. None when the prize is none: the request has been refused.
Value prizeReply(ActivityPlay& play, const Value& prize, std::string_view block, const View& view);
/// Lets a result that waits reach the login also when its activity has ended.
void addBlockAfterEnd(Commands& commands, const std::string& name, const std::string& block, const View& view);
Value offer(ActivityPlay& play, int offer, double price, int slot = 0);  ///< {item_id, price, coins}
/// Fixed rivals and the player, best first: [{name, score, is_myself}]. The rivals' best has that score.
Value ranking(int64_t score, int64_t best = 420);

// Tracks. Lists have an entry for each step.
/// Prizes of coins and chips that rise with the steps, in both lanes.
Track track(ActivityPlay& play, Value& state, const std::vector<int64_t>& targets);
Value targets(const Track& track);
Value prizes(const Track& track, Track::Lane lane = Track::Lane::Free);
Value collected(const Track& track, Track::Lane lane = Track::Lane::Free);  ///< 1 or 0
Track::Lane laneOf(const Value& prize_type);                                ///< 1 is the paid one
/// {target_list, free_reward, <paidField>, free_collected, haunt_collected, pay}
Value passStatus(const Track& track, std::string_view paidField);
/// `command` {idx, prize_type}, and `command`_all.
void addPassCommands(ActivityFeature& feature, const std::string& command, const std::string& block, const View& view,
                     const std::function<Track(ActivityPlay&)>& pass);

// Sign-ins.
int dayOf(const DailySignIn& signIn, const Request& request);  ///< today's, from 0
/// How many of these days he can sign before the run ends. Each day that he missed makes it one less.
int daysInReach(const ActivityPlay& play, const DailySignIn& signIn, int days);
Value signRecord(const ActivityPlay& play, const DailySignIn& signIn, int days);  ///< 1 or 0 for each day in reach
Value listOf(const std::vector<Value>& items);

}
