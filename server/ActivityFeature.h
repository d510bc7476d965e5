#pragma once
// The server's side of an activity. Its switch is the calendar: "activity on lounge_publicity".
//
//   void loadLoungePublicity(Commands& commands) {
//       ActivityFeature lounge(commands, {"lounge_publicity"});
//       lounge.addBlock("lounge_upgrade_status", {"login"}, loungeStatus);
//       lounge.add("collect_lounge_upgrade_free_prize", collectFreePrize);
//   }
//
// Everything is silent or refused while it is off. server/activities/Rules.h has the rules that activities share.
//
// When a run is found to be over, its record is emptied. What it still owed goes to the player's inbox (server/Owed.h):
// results that wait, by themselves, and what the feature names:
//
//       lounge.owes(loungeGift);  // a Track
//       lounge.keeps({"tokens"}, worthOfTokens);

#include "server/Calendar.h"
#include "server/Request.h"

namespace ravo::server {

class Track;  // server/activities/Rules.h

/// A request of a player, within an activity that is on.
struct ActivityPlay {
    Request& request;
    Value& state;           ///< his record, named after the first skin
    std::string_view name;  ///< of the skin that runs
    ActivityRun run;
    bool isOn() const { return run.id != 0; }
    /// The end of what begins now and lasts so long: that of the run at the latest.
    int64_t endAfter(int64_t seconds) const;
    /// For a list with an entry a day: how many of `wanted` days the run has.
    int days(int wanted) const;
};

class ActivityFeature {
public:
    /// Of several skins the first that is on runs. An unknown name is a fault.
    ActivityFeature(Commands& commands, std::vector<std::string> skins);

    /// Activities may share a command: one that returns none, and has not refused, leaves it to the next. A request
    /// that the run's end has overtaken is still handled.
    void add(const std::string& command, std::function<Value(ActivityPlay&)> handler);
    /// The same, and also after the run has ended, for a result that waits. `play.run` is empty then, and the record
    /// too but for the results.
    void addAnyTime(const std::string& command, std::function<Value(ActivityPlay&)> handler);

    using View = std::function<Value(ActivityPlay&)>;  ///< none: the block is left out
    /// Puts the block into these replies. "batch_spin" is a spin's result, "store_info" that block, and "status_sync"
    /// pushes it whenever a request has changed it. One that else only the login has also comes with the keep-alive in
    /// which the activity begins. When it has ended, the block is sent once more, as `ended`: see tellBlock.
    void addBlock(const std::string& key, std::initializer_list<std::string_view> replies, const View& view,
                  const Value& ended = {});
    void join(const std::string& command, std::function<void(ActivityPlay&, Value& reply)> part);

    /// Register these before the blocks that show their effect in the same reply.
    void onSpin(std::function<void(ActivityPlay&, const Spin&, Value& result)> listener);
    void onPaidSpin(std::function<void(ActivityPlay&, const Spin&, Value& result)> listener);
    void onBigWin(std::function<void(ActivityPlay&, const BigWin&, Value& reply)> listener);
    // An order belongs to the runs that were on when it was paid. Collected later, it finds the record as its run has
    // left it, and what it adds there is owed at once.
    void onPurchase(std::function<void(ActivityPlay&, Sale&, Value& reply)> listener);
    /// An order that arrives when the offer has ended belongs to its last run. Without a seller it gives plain coins.
    void sell(int offer, std::function<void(ActivityPlay&, Sale&)> seller = {});
    void addChipSpend(const std::string& type, std::function<Value(ActivityPlay&)> handler);

    // The end of a run.
    using Debt = std::function<Value(ActivityPlay&)>;
    /// Takes what is due out of the record of a run that is over: a prize, or none. `play.run` is the run that has
    /// ended. It is asked again when an order of that run comes late.
    void owes(Debt debt) { _activity.debts.push_back(std::move(debt)); }
    void owes(std::function<Track(ActivityPlay&)> track);  ///< the prizes that he has reached
    /// Fields with which the next run goes on: tokens, chests, spins that he has earned. Where the rotation has no
    /// other run they become that prize, if one is given.
    void keeps(const std::vector<std::string>& fields, Debt worth = {});
    /// The feature tells the player of its results at each login, and pays them itself: they stay in its record.
    void showsResults();
    /// For activities that are not for everybody: returns whether the player takes part in this run of the calendar,
    /// and may give it a start and an end of his own.
    void admits(std::function<bool(Request&, ActivityRun&)> admission) { _activity.admits = std::move(admission); }

    /// For code of another feature: nothing while it is off.
    static std::optional<ActivityPlay> open(Request& request, const std::vector<std::string>& skins);
    /// Also while it is off, for what the next run keeps. `run` is empty then, but not before the player has been told
    /// of the end.
    static ActivityPlay openAnyTime(Request& request, const std::vector<std::string>& skins);
    /// Moves what the runs owe that are over.
    static void endRuns(Request& request);
    static Value runsAt(Request& request, double time);  ///< for Sale::runs

private:
    Commands& _commands;
    std::vector<std::string> _skins;
    Commands::Activity& _activity;
};

}
