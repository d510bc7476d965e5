// The lucky-star week. The record "lucky_star": {start, all_collected, free_sign_prize, task_info}. Each day is dealt
// from res/config/lucky_star.json when it begins, in the bets that the player has reached by then.

#include "server/Feature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/Owed.h"

#include <algorithm>

namespace ravo::server {

namespace lucky_star {
namespace {

// Deals a player seven days of gifts and tasks into his record, moves the tasks by spins, big wins
// and the daily slot, and pays what he collects. A request reaches the record through
// Week::current, which first settles the days gone by: tasks reached but unclaimed become owed and
// count as claimed. Only then is the current day read or a new week begun. A claimed task pays its
// instant reward at once and leaves its boost to the next day's gift, so the claims of one day
// decide the gift of the next.
constexpr const char* kLuckyStar = "lucky_star";
constexpr int64_t kDay = 86400, kDays = 7, kTasks = 3;
// Positions in the list that dealTask builds. Stored records are read by them, so the order here
// and there must stay the same.
enum TaskField : int64_t { Type, Progress, Target, InstantReward, Claimed, BoostReward };
enum TaskType { Spins = 0, BigWins = 1, BetCoins = 5, DailySlot = 6, WinCoins = 8, FreeGames = 9 };

const Value& field(const Value& task, TaskField which) { return task[static_cast<size_t>(which)]; }

Value dealTask(const Value& row, int64_t bet) {
    const int64_t type = row["type"].asInt();
    // Targets in coins are given in bets: 50 at a bet of 2000 becomes 100000, while 50 spins stay
    // 50.
    const int64_t target = row["target"].asInt() * (type == BetCoins || type == WinCoins ? bet : 1);
    return Value::list({type, 0, target, prizeInBets(row["instant"], bet), 0, prizeInBets(row["boost"], bet)});
}

/// Appends that day's gift and tasks to the lists of a record or block.
void dealDay(const Value& day, int64_t bet, Value& lists) {
    Value tasks = Value::list();
    for (const Value& row : day["tasks"].items()) tasks.push(dealTask(row, bet));
    // Both lists are indexed by day, so days must be appended in order and without a gap.
    lists.edit("free_sign_prize").push(prizeInBets(day["gift"], bet));
    lists.edit("task_info").push(tasks);
}

void addPrize(const Value& more, Value& prize) {
    // Adds up kind by kind; a kind that the prize lacks starts from zero.
    for (const auto& [kind, amount] : more.fields()) prize.set(kind, prize[kind].asInt() + amount.asInt());
}

/// One player's week, for the time of a request.
class Week {
public:
    static Week current(Request& request) {
        endDays(request);
        return Week(request);
    }
    /// A task that was reached on an earlier day counts as claimed, so that the next day's box keeps its boost. Its
    /// reward is owed to him.
    static void endDays(Request& request) {
        // Built directly, because current() calls this method and would never return.
        Week week(request);
        if (!week._record.has("start")) return;
        // Days on which he stayed away are dealt now, and today's too, since the code after this
        // reads its tasks by index.
        week.dealDaysUntil(week.today() + 1, week._record);
        for (int64_t day = 0; day < std::min(week.today(), kDays); ++day)
            for (int64_t index = week.currentTask(day); index < kTasks && isReached(week.task(day, index)); ++index) {
                // The pair of day and index is the key under which claimEarlierTask looks for this
                // reward.
                Owed(request, kLuckyStar).add(week.rewardOf(day, index), Value::list({day, index}));
                // Without this mark the next request would owe the same reward again.
                week.setField(day, index, Claimed, 1);
            }
    }

    /// Begins one for who has had none, or whose pause is over.
    void beginWhenDue() {
        // Days are counted on after the week: with a pause of 3 days, a new one begins once
        // today() reaches 10.
        if (_record.has("start") && today() < kDays + table()["pause_days"].asInt()) return;
        Value collected = Value::list();
        for (int64_t day = 0; day < kDays; ++day) collected.push(0);
        // Replaces the whole record, so the old tasks are gone and dealing starts again at day 0.
        _record = Value::map({{"start", _request.server.today()}, {"all_collected", collected}});
        dealDaysUntil(1, _record);
    }
    bool isRunning() const { return _record.has("start") && today() >= 0 && today() < kDays; }

    Value block() const {
        if (!isRunning()) return Value::map();
        Value block = _record, gifts = Value::list();
        // Fills only the copy. The days to come are shown at the present bet, but are dealt into
        // the record when they begin, perhaps at another.
        dealDaysUntil(kDays, block);
        for (int64_t day = 0; day < kDays; ++day) gifts.push(gift(block, day));
        block.erase("start");
        block.set("sign_prize", gifts);
        block.set("prize_index", today());
        block.set("active_end_ts", _record["start"].asInt() + kDays * kDay);
        return block;
    }

    /// Also yesterday's, until he has heard of the new day.
    Value collectGift() {
        // A missing index becomes -1, which the lower bound below refuses.
        const int64_t day = _request.data["prize_index"].asInt(-1);
        const int64_t shown = dayAt(_request.server.calendar().dayShown(_request));
        // If he was shown day 2 and it is now day 3, both are accepted. On day 7 the week is over,
        // but day 6 can still be collected by who was last shown it.
        if (!_record.has("start") || day < std::max<int64_t>(shown, 0) || day > std::min(today(), kDays - 1))
            return _request.refuse("not today's gift");
        if (_record["all_collected"][static_cast<size_t>(day)] == 1) return _request.refuse("collected already");
        _record.edit("all_collected").set(day, 1);
        return pay(gift(_record, day));
    }

    Value claimTask() {
        if (!isAskedForToday()) return claimEarlierTask();
        const int64_t index = currentTask(today());
        // Tasks are claimed in order; an index equal to kTasks means that none is left today.
        if (index == kTasks || _request.data["index"] != index) return _request.refuse("not the current task");
        if (!isReached(task(today(), index))) return _request.refuse("not reached");
        // Marked before paying, so that the block in the reply already shows the next task and the
        // boost in tomorrow's gift.
        setField(today(), index, Claimed, 1);
        return pay(rewardOf(today(), index));
    }

    /// Returns whether the current task has moved.
    bool countSpin(const Spin& spin, bool wonFreeGames) {
        if (!isRunning() || currentTask(today()) == kTasks) return false;
        // Free spins count neither as spins nor as coins bet, but what they win does count.
        const std::pair<TaskType, int64_t> gains[] = {{Spins, spin.isFree ? 0 : 1},
                                                      {BetCoins, spin.isFree ? 0 : spin.bet},
                                                      {WinCoins, spin.win},
                                                      {FreeGames, wonFreeGames ? 1 : 0}};
        // Only the gain of the current task's type can move it, so stopping at the first success
        // loses nothing.
        return std::ranges::any_of(
            gains, [this](auto gain) { return advance(currentTask(today()), gain.first, gain.second); });
    }

    bool countBigWin() {
        // The comparison with kTasks must come first, as advance would otherwise read past the
        // day's last task.
        return isRunning() && currentTask(today()) < kTasks && advance(currentTask(today()), BigWins, 1);
    }

    /// It can be played once a day, so it also counts for a task whose turn has not come.
    void countDailySlot() {
        if (!isRunning()) return;
        for (int64_t index = 0; index < kTasks; ++index) advance(index, DailySlot, 1);
    }

    void reachCurrentTask() {
        if (!isRunning()) return;
        const int64_t index = currentTask(today());
        // Fills the progress without claiming: the player still collects the reward himself.
        if (index < kTasks) setField(today(), index, Progress, field(task(today(), index), Target).asInt());
    }

private:
    explicit Week(Request& request) : _request(request), _record(request.record(kLuckyStar)) {}

    const Value& table() const { return _request.server.tables().table("lucky_star"); }
    // Whole days since the start: 180000 seconds give day 2.
    int64_t dayAt(int64_t time) const { return (time - _record["start"].asInt()) / kDay; }
    int64_t today() const { return dayAt(_request.server.today()); }
    bool isAskedForToday() const { return isRunning() && _request.data["prize_index"] == today(); }
    const Value& task(int64_t day, int64_t index) const {
        return _record["task_info"][static_cast<size_t>(day)][static_cast<size_t>(index)];
    }

    // A task that is reached but unclaimed stays the current one, so spins count for the next only
    // after the claim. Returns kTasks when all are claimed.
    int64_t currentTask(int64_t day) const {
        int64_t index = 0;
        while (index < kTasks && field(task(day, index), Claimed) == 1) ++index;
        return index;
    }
    static bool isReached(const Value& task) { return field(task, Progress).asInt() >= field(task, Target).asInt(); }

    /// The last day has no next one, whose box would have the boost.
    Value rewardOf(int64_t day, int64_t index) const {
        Value prize = field(task(day, index), InstantReward);
        if (day == kDays - 1) addPrize(field(task(day, index), BoostReward), prize);
        return prize;
    }

    /// To a record or block that lacks them.
    void dealDaysUntil(int64_t end, Value& lists) const {
        // The bet is fixed when a day is dealt; a later change leaves the stored targets and
        // prizes as they are.
        const int64_t bet = lowestBet(_request);
        // Goes on from the days already there: with 3 dealt and an end of 5, days 3 and 4 are
        // added.
        for (int64_t day = std::ssize(lists["task_info"]); day < std::min(end, kDays); ++day)
            dealDay(table()["days"][static_cast<size_t>(day)], bet, lists);
    }

    /// The free gift, and the boosts of the tasks that were claimed the day before.
    static Value gift(const Value& lists, int64_t day) {
        Value prize = lists["free_sign_prize"][static_cast<size_t>(day)];
        // Day 0 has no day before it, hence no boosts.
        for (int64_t index = 0; day > 0 && index < kTasks; ++index) {
            const Value& before = lists["task_info"][static_cast<size_t>(day - 1)][static_cast<size_t>(index)];
            if (field(before, Claimed) == 1) addPrize(field(before, BoostReward), prize);
        }
        return prize;
    }

    void setField(int64_t day, int64_t index, TaskField which, int64_t value) {
        // Task and day are changed as copies and then put back into the record.
        Value changed = task(day, index);
        changed.set(static_cast<int64_t>(which), value);
        Value tasks = _record["task_info"][static_cast<size_t>(day)];
        tasks.set(index, changed);
        _record.edit("task_info").set(day, tasks);
    }

    bool advance(int64_t index, TaskType type, int64_t gain) {
        const Value& entry = task(today(), index);
        const int64_t before = field(entry, Progress).asInt();
        // Stops at the target: 95 and a gain of 20 make 100 of 100. A further gain changes nothing
        // and returns false, so no block is sent for it.
        const int64_t after = std::min(before + gain, field(entry, Target).asInt());
        if (field(entry, Type).asInt() != type || after == before) return false;
        setField(today(), index, Progress, after);
        return true;
    }

    /// Its popup was open at midnight, when the reward went to the inbox.
    Value claimEarlierTask() {
        const Value asked = Value::list({_request.data["prize_index"], _request.data["index"]});
        // Empty when nothing is owed under this key.
        const Value reward = Owed(_request, kLuckyStar).take(asked);
        return reward ? pay(reward) : _request.refuse("not today's task");
    }

    Value pay(const Value& prize) {
        return Value::map({{"lucky_star_prize", _request.grant(prize)}, {"lucky_star", block()}});
    }

    Request& _request;
    Value& _record;
};

void addBlock(Request& request, Value& reply) {
    Week week = Week::current(request);
    // Must follow current(): the old week's reached tasks have to be owed before a new week
    // overwrites them.
    week.beginWhenDue();
    reply.set("lucky_star", week.block());
}

void onSpin(Request& request, const Spin& spin, Value& result) {
    Week week = Week::current(request);
    if (week.countSpin(spin, result.has("free_spins"))) result.set("lucky_star", week.block());
}

void onBigWin(Request& request, const BigWin&, Value& reply) {
    // Registered on the commands and not on the feature, so it asks for itself whether the week is
    // on.
    if (!request.server.isOn(kLuckyStar)) return;
    Week week = Week::current(request);
    if (week.countBigWin()) reply.set("lucky_star", week.block());
}

void onDailySlot(Request& request, Value& reply) {
    if (!isOpenToPlayer(request, kLuckyStar)) return;
    Week::current(request).countDailySlot();
    // Sends the block whether or not a task has moved.
    addBlock(request, reply);
}

void reachTask(GameServer& server, Account& player, const Value&) {
    Visitor visitor{.player = &player};
    const Value noData;
    // An order comes without a player's request, so one is made up here for Week to work on.
    Request request{server, visitor, "order", noData, 0};
    Week week = Week::current(request);
    week.beginWhenDue();
    // Comes after beginWhenDue, so that a player without a week gets one whose first task is
    // reached.
    week.reachCurrentTask();
    request.closeRecords();
}

}
}

void loadLuckyStar(Commands& commands) {
    using lucky_star::kLuckyStar, lucky_star::Week;
    Feature star(commands, kLuckyStar);
    star.add("collect_lucky_star_sign", [](Request& request) { return Week::current(request).collectGift(); });
    star.add("collect_lucky_star_task", [](Request& request) { return Week::current(request).claimTask(); });
    star.join({"login", "keepalive", "enter_lobby"}, lucky_star::addBlock);
    star.onSpin(lucky_star::onSpin);
    commands.onBigWin(lucky_star::onBigWin);
    // The same settling that each request does first; what it has already marked as claimed is not
    // owed twice.
    star.addEnding(Week::endDays);
    star.addOrder("reach", lucky_star::reachTask);
    commands.addHook("daily_slot_played", lucky_star::onDailySlot);
}

}
