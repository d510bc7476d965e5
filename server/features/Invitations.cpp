// Prizes for invited friends. docs/protocol/catalogue.md.
// The record "invitations" outlasts the runs: {from: the inviter, guests: [levels], prizes: a track, paid: {mission:
// n}}. `guests` are friends without an account here; tests set them.

#include "server/GameServer.h"
#include "server/features/catalogue/Packs.h"

#include <algorithm>

namespace ravo::server {

namespace invitations {
namespace {

// Pays for friends who came by invitation in two ways: a track over the number of friends, and
// missions that pay chips for each friend who has reached a level. Friends are not counted as they
// come: friendLevels() works them out from the stored guests and the accounts, and the track and
// the missions compare that with what the record says was paid. The handlers collect one prize at
// a time and answer with the whole block, while takeAll() gathers what is still open into one sum.
constexpr struct {
    int level, chips;
} kMissions[] = {{10, 20}, {30, 60}};

Value& book(ActivityPlay& play) { return play.request.record("invitations"); }

// Goes through all the accounts on each call, and one record() calls it four times: for the track,
// for both missions and for the number.
std::vector<int64_t> friendLevels(ActivityPlay& play) {
    GameServer& server = play.request.server;
    std::vector<int64_t> levels;
    for (const Value& level : book(play)["guests"].items()) levels.push_back(level.asInt());
    for (const Account* other : server.accounts().all())
        if ((*other)["invitations"]["from"] == play.request.player().id())
            levels.push_back(server.tables().levelAt((*other)["experience"].asNumber()));
    return levels;
}

Track countPrizes(ActivityPlay& play) {
    const int64_t friends = std::ssize(friendLevels(play));
    Track track(book(play).edit("prizes"), {{1, coinPrize(plainCoins(play.request, 2))},
                                            {3, coinPrize(plainCoins(play.request, 5))},
                                            {10, coinPrize(plainCoins(play.request, 20))}});
    // Only the difference is added, so repeated calls do not count a friend twice: with 2 points
    // and 5 friends it adds 3.
    track.add(friends - track.points());
    return track;
}

/// The friends for whom a mission has not paid yet.
int64_t dueCount(ActivityPlay& play, int64_t mission) {
    // A friend counts for each mission whose level he has: one at level 35 brings 20 chips from
    // the first and 60 from the second.
    const auto hasReached = [&](int64_t level) { return level >= kMissions[mission].level; };
    return std::ranges::count_if(friendLevels(play), hasReached) - book(play)["paid"][mission].asInt();
}

Value record(ActivityPlay& play) {
    Value steps = Value::list();
    const Track track = countPrizes(play);
    for (int64_t i = 0; i < std::ssize(track.steps()); ++i)
        steps.push(Value::map({{"target", track.steps()[i].target},
                               {"prize", track.steps()[i].free},
                               {"collected", track.status(i) == Track::Status::Collected ? 1 : 0}}));
    Value missions = Value::list();
    for (int64_t i = 0; i < std::ssize(kMissions); ++i)
        missions.push(Value::map(
            {{"level", kMissions[i].level}, {"prize", packs::chips(kMissions[i].chips)}, {"due", dueCount(play, i)}}));
    return Value::map({{"test_player", play.name == "multi_share_invite2" ? 1 : 0},
                       {"invite_num", friendLevels(play).size()},
                       {"num_prizes", steps},
                       {"missions", missions},
                       {"can_set_inviter", book(play).has("from") ? 0 : 1}});
}

/// A collect's reply has the prize's fields in the record itself.
Value replyWith(ActivityPlay& play, const Value& prize) {
    // The prize was collected before this call, so the block already shows it as taken. With an
    // empty prize the reply is the plain block.
    Value block = record(play);
    for (const auto& [name, field] : prize.fields()) block.set(name, field);
    return Value::map({{"invite_friends", block}});
}

Value collectCountPrize(ActivityPlay& play) {
    const Value prize = countPrizes(play).collect(play.request, play.request.data["index"].asInt(-1));
    return prize ? replyWith(play, prize) : prize;
}

Value collectMissionPrize(ActivityPlay& play) {
    const int64_t mission = play.request.data["index"].asInt(-1);
    const int64_t friends = play.request.data["num"].asInt();
    // The range is checked first because dueCount() uses the mission as an index into kMissions.
    if (mission < 0 || mission >= std::ssize(kMissions) || friends <= 0 || friends > dueCount(play, mission))
        return play.request.refuse("that prize is not due");
    // Written down before the reply is built, so that its `due` is already lower. Two friends for
    // mission 1 bring 60 * 2 = 120 chips.
    packs::count(book(play).edit("paid"), std::to_string(mission), friends);
    return replyWith(play,
                     play.request.grant(packs::chips(kMissions[mission].chips * friends)).set("mission_id", mission));
}

/// Once, and only another player. A code that is none changes nothing.
Value setInviter(ActivityPlay& play) {
    const int64_t inviter = play.request.data["from"].asInt();
    const bool isAnother = inviter != play.request.player().id() && play.request.server.accounts().find(inviter);
    // The reply is the same empty map whether or not the inviter was stored.
    if (isAnother && !book(play).has("from")) book(play).set("from", inviter);
    return Value::map();
}

Value takeAll(ActivityPlay& play) {
    Sale sum;
    sum.addBonus(countPrizes(play).takeAll());
    for (int64_t mission = 0; mission < std::ssize(kMissions); ++mission) {
        const int64_t friends = dueCount(play, mission);
        if (friends <= 0) continue;
        // Marks these friends as paid, so that a second call finds none of them due.
        packs::count(book(play).edit("paid"), std::to_string(mission), friends);
        sum.addBonus(packs::chips(kMissions[mission].chips * friends));
    }
    return sum.bonus;
}

}
}

void loadInvitations(Commands& commands) {
    ActivityFeature invite(commands, {"multi_share_invite", "multi_share_invite2"});
    invite.owes(invitations::takeAll);
    invite.addBlock("invite_friends", {"login", "keepalive", "collect_store"}, invitations::record);
    invite.add("update_invite_prize", [](ActivityPlay& play) { return invitations::replyWith(play, {}); });
    invite.add("collect_invite_num_prize", invitations::collectCountPrize);
    invite.add("collect_invite_mission_prize", invitations::collectMissionPrize);
    invite.add("set_invited_from", invitations::setInviter);
}

}
