// The Christmas tree: tokens for the player's own tree and for one that he shares. The other players are fixed rows,
// and a partner always does as much as he.

#include "server/features/holidays/Holidays.h"

#include <algorithm>
#include <span>

namespace ravo::server {

namespace {
namespace xmas_tree {

constexpr char kName[] = "xmas_tree";
constexpr char kBlock[] = "christmas_tree_status";
// At these rates the last target of the own tree takes 20 tokens, which is 100 paid spins.
// ownTree() and endlessGoal() share kLastTarget, so the endless steps start exactly where the tree
// ends.
constexpr int64_t kSpinsForToken = 5, kPointsForToken = 10, kEndlessStep = 100, kLastTarget = 200;
constexpr size_t kDailyInvitations = 3;
// These numbers are sent to the client as "error_code", so they must not shift when an entry is
// added.
enum Error { HasPartner = 1, OtherHasPartner = 2, InvitationLimit = 5 };
// Requests carry these numbers in "type", which takePrize() switches on: Shared is 2, Endless 3
// and Final 4. A new entry belongs at the end.
enum PrizeType { Own = 1, Shared, Endless, Final };

// The flag decides the outcome of a request. An unwilling candidate is listed as invited but never
// becomes the partner, and an unwilling inviter turns out to have one already.
struct Player {
    int id;
    const char* name;
    bool isWilling;
};
constexpr Player kCandidates[] = {
    {9001, "Holly", true}, {9002, "Nick", false}, {9003, "Ivy", false}, {9004, "Rudy", false}, {9005, "Noel", false}};
constexpr Player kInviters[] = {{9101, "Carol", true}, {9102, "Gabe", false}};

// The own tree keeps its progress in the record itself and the shared one in a nested record, so
// the two tracks can use the same field names. The shared targets count the points of both
// partners together.
Track ownTree(ActivityPlay& play) { return holidays::track(play, play.state, {10, 40, 100, kLastTarget}); }
Track sharedTree(ActivityPlay& play) { return holidays::track(play, play.state.edit("shared"), {20, 100, 240, 400}); }
// 0 stands for no partner, so no player in the tables may have that id.
int64_t partner(const ActivityPlay& play) { return play.state["partner"].asInt(); }

/// The own tree's points beyond its last target.
Value endlessGoal(ActivityPlay& play) {
    // Each prize taken moves the start by another 100. With 350 points and one prize taken, 300
    // are spent and the progress is 50. Below 200 points it is held at 0.
    const int64_t spent = kLastTarget + kEndlessStep * play.state["endless_collected"].asInt();
    return Value::map({{"progress", std::max<int64_t>(play.state["points"].asInt() - spent, 0)},
                       {"target", kEndlessStep},
                       {"prize", holidays::worth(play, 0.3)}});
}

/// Both trees are finished.
Value finalGoal(ActivityPlay& play) {
    // The two finished flags are added as numbers, so the progress is 0, 1 or 2 against a target
    // of 2.
    const bool isOwnFinished = ownTree(play).isFinished();
    return Value::map({{"progress", isOwnFinished + sharedTree(play).isFinished()},
                       {"target", 2},
                       {"prize", holidays::worth(play, 5)},
                       {"collected", play.state["final_collected"].asInt()}});
}

// The prefix keeps the fields of the two trees apart in one block: it is empty for the own tree
// and "cooperate_" for the shared one.
void describeTree(Value& status, const std::string& prefix, const Track& tree) {
    status.set(prefix + "target_list", holidays::targets(tree));
    status.set(prefix + "prize_list", holidays::prizes(tree));
    status.set(prefix + "collected", holidays::collected(tree));
}

Value status(ActivityPlay& play) {
    // spinTree() adds points to the shared tree for both partners at once, so each one's part is
    // exactly half of the total.
    const int64_t half = sharedTree(play).points() / 2;
    Value block = Value::map({{"token", Tokens(play.state).count()},
                              {"progress", play.state["points"].asInt()},
                              {"cooperate_user_id", partner(play)},
                              {"cooperate_progress", half},
                              {"another_progress", half},
                              {"endless", endlessGoal(play)},
                              {"final", finalGoal(play)}});
    describeTree(block, "", ownTree(play));
    describeTree(block, "cooperate_", sharedTree(play));
    return block;
}

// ---- Playing ----

void earnToken(ActivityPlay& play, const Spin&, Value&) {
    const int64_t spins = play.state["spins"].asInt() + 1;
    play.state.set("spins", spins);
    // The spin count is never reset. The remainder gives a token at the 5th, 10th and 15th spin,
    // and so on.
    if (spins % kSpinsForToken == 0) Tokens(play.state).add(1);
}

Value spinTree(ActivityPlay& play) {
    const int64_t multi = play.request.data["multi"].asInt();
    const std::string_view type = play.request.data["spin_type"].text();
    // A request for the shared tree without a partner leaves this false. As its type is not
    // "single" either, the next line refuses it.
    const bool isShared = type == "cooperate" && partner(play) != 0;
    if (!isShared && type != "single") return play.request.refuse("no such tree");
    // This has to come before the tokens are spent, or a finished tree would swallow them. The own
    // tree needs no such check, because points beyond its last target count for the endless goal.
    if (isShared && sharedTree(play).isFinished()) return play.request.refuse("that tree is finished");
    // Spending is the last check because it changes the record. The test of "multi" runs first, so
    // spend() never gets zero or a negative number.
    if (multi < 1 || !Tokens(play.state).spend(multi)) return play.request.refuse("too few tokens");
    // The points are doubled for the partner's equal part. Three tokens add 60 to the shared tree,
    // shown as 30 for each, while in the own tree they add 30.
    if (isShared)
        sharedTree(play).add(2 * multi * kPointsForToken);
    else
        play.state.set("points", play.state["points"].asInt() + multi * kPointsForToken);
    return Value::map({{kBlock, status(play)}});
}

/// None when the prize is not due.
Value takeGoal(ActivityPlay& play, const Value& goal, std::string_view counter) {
    // Only the final goal has a "collected" field, which limits it to one prize. The endless goal
    // has none and can be taken again, as its progress falls by 100 each time the counter rises.
    if (goal["progress"].asInt() < goal["target"].asInt() || goal["collected"] == 1) return {};
    play.state.set(counter, play.state[counter].asInt() + 1);
    return goal["prize"];
}

Value collectGoal(ActivityPlay& play, const Value& goal, std::string_view counter) {
    const Value prize = takeGoal(play, goal, counter);
    return prize ? play.request.grant(prize) : play.request.refuse("that prize is not due");
}

Value takePrize(ActivityPlay& play) {
    // The default of -1 keeps a request without an index from being read as one for the first
    // prize, at index 0.
    const int64_t index = play.request.data["index"].asInt(-1);
    switch (play.request.data["type"].asInt()) {
        case Own:
            return ownTree(play).collect(play.request, index);
        case Shared:
            return sharedTree(play).collect(play.request, index);
        case Endless:
            return collectGoal(play, endlessGoal(play), "endless_collected");
        case Final:
            return collectGoal(play, finalGoal(play), "final_collected");
    }
    return play.request.refuse("no such prize");
}

Value takeAll(ActivityPlay& play) {
    Sale sum;
    // The take functions return prizes without granting them, so this yields a single sum of what
    // is due. The goals are built anew for each call, which ends the loop over the endless one:
    // 450 points give progress of 250, 150 and 50, so two prizes.
    sum.addBonus(ownTree(play).takeAll());
    sum.addBonus(sharedTree(play).takeAll());
    while (const Value prize = takeGoal(play, endlessGoal(play), "endless_collected")) sum.addBonus(prize);
    sum.addBonus(takeGoal(play, finalGoal(play), "final_collected"));
    return sum.bonus;
}

/// As much as the first ones bring in his own tree.
Value worthOfTokens(ActivityPlay& play) {
    // Each token counts for 0.1, so 15 tokens are worth 1.5.
    return holidays::worth(play, 0.1 * static_cast<double>(Tokens(play.state).count()));
}

// ---- Partners ----

Value describePlayer(const Player& player) { return Value::map({{"user_id", player.id}, {"name", player.name}}); }
Value failure(Error error) { return Value::map({{"error_code", error}}); }

// The result points into the table that was passed in. The tables here are constants of the file,
// so it stays valid after the call. An unknown id gives a null pointer.
const Player* findPlayer(std::span<const Player> players, const Value& id) {
    const auto found = std::ranges::find(players, id.asInt(), &Player::id);
    return found == players.end() ? nullptr : &*found;
}

Value listCandidates(ActivityPlay& play) {
    // The invitations are kept in the record of the day under the player's id. Someone not invited
    // today has no entry and is listed with 0.
    const Value invited = holidays::today(play)["invited"];
    Value list = Value::list();
    for (const Player& player : kCandidates)
        list.push(describePlayer(player).set("invited", invited[player.id].asInt()));
    return Value::map({{"christmas_activity_list", list}});
}

/// A willing player accepts at once: the status that follows names him.
Value invite(ActivityPlay& play) {
    const Player* player = findPlayer(kCandidates, play.request.data["invited_id"]);
    if (!player) return play.request.refuse("no such player");
    if (partner(play) != 0) return failure(HasPartner);
    // The entries are keyed by id, so inviting the same player twice uses up one invitation. Once
    // three are noted, a repeat also gets the limit error.
    if (holidays::today(play)["invited"].size() >= kDailyInvitations) return failure(InvitationLimit);
    // set() is called on the day's whole list, so the reply names the players invited earlier
    // today as well as this one.
    const Value invited = holidays::today(play).edit("invited").set(std::to_string(player->id), 1);
    if (player->isWilling) play.state.set("partner", player->id);
    Value ids = Value::list();
    for (const auto& [id, flag] : invited.fields()) ids.push(Value(id).asInt());
    return Value::map({{"invited_user_list", ids}});
}

Value listInvitations(ActivityPlay& play) {
    Value list = Value::list();
    // Invitations that he refused are left out, so the list in the reply to a refusal is already
    // without that player.
    for (const Player& player : kInviters)
        if (!play.state["refused"].has(player.id)) list.push(describePlayer(player));
    return Value::map({{"christmas_invitation_data", list}});
}

Value answerInvitation(ActivityPlay& play) {
    const Player* player = findPlayer(kInviters, play.request.data["user_id"]);
    if (!player || play.state["refused"].has(player->id)) return play.request.refuse("no such invitation");
    // Refusing comes before the partner checks, so a player who has a partner can still turn an
    // invitation down. A request without "agree" counts as a refusal.
    if (play.request.data["agree"] != 1) {
        play.state.edit("refused").set(std::to_string(player->id), true);
        return listInvitations(play);
    }
    if (partner(play) != 0) return failure(HasPartner);
    if (!player->isWilling) return failure(OtherHasPartner);
    play.state.set("partner", player->id);
    return Value::map({{kBlock, status(play)}});
}

void bookTokens(Request& request, const Value& amount, Value&) {
    // Other features give these tokens too, among them the countdown, the missions and the raffle.
    // The record is opened at any time, so their prizes are booked even while the tree is not
    // running.
    Tokens(ActivityFeature::openAnyTime(request, {kName}).state).add(amount.asInt());
}

}
}

void loadChristmasTree(Commands& commands) {
    ActivityFeature tree(commands, {xmas_tree::kName});
    tree.onPaidSpin(xmas_tree::earnToken);
    tree.owes(xmas_tree::takeAll);
    tree.keeps({"tokens"}, xmas_tree::worthOfTokens);
    tree.addBlock(xmas_tree::kBlock, {"login", "keepalive", "status_sync"}, xmas_tree::status);
    tree.add("christmas_tree_spin", xmas_tree::spinTree);
    // takePrize() is evaluated before prizeReply() starts, while the status is handed over as a
    // function. The status can therefore be built after the prize has changed the record.
    tree.add("christmas_collect_progress_prize", [](ActivityPlay& play) {
        return holidays::prizeReply(play, xmas_tree::takePrize(play), xmas_tree::kBlock, xmas_tree::status);
    });
    // The ranking goes by the points of the own tree alone. Those of the shared tree do not count.
    tree.add("christmas_get_ranking_list", [](ActivityPlay& play) {
        return Value::map({{"ranking", holidays::ranking(play.state["points"].asInt())}});
    });
    tree.add("christmas_get_activity_list", xmas_tree::listCandidates);
    tree.add("christmas_invite_companions", xmas_tree::invite);
    tree.add("christmas_get_all_invitation_data", xmas_tree::listInvitations);
    tree.add("christmas_reply_invitation", xmas_tree::answerInvitation);
    tree.add("cash_club_activity_invite", [](ActivityPlay& play) { return play.request.refuse("he is in no club"); });
    commands.addPrizeKind("christmas_tree_token", xmas_tree::bookTokens);
}

}
