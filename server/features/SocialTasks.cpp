// The share bonus, the daily gifts of the social pages, and the links of the live shows. docs/protocol/operations.md.

#include "server/ActivityFeature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/activities/Rules.h"

namespace ravo::server {

namespace {

// Puts a share reward, two daily link tasks and the live show links into the login and keepalive
// replies. Only the share reward is paid here: its block and its collect command read the same
// timestamp `next`, and collecting moves it on. The daily tasks merely show a link, its worth and
// whether it was used today, which they read from the record "gifts". The live shows send fixed
// links and keep no state.
constexpr int64_t kShareCoins = 200'000;
constexpr int64_t kSharePause = 86400;
constexpr int64_t kDailyTaskCoins = 100'000;

Value shareStatus(ActivityPlay& play) {
    return Value::map(
        {{"coins", atHisBets(play.request, kShareCoins)}, {"next_share_reward_ts", play.state["next"].asInt()}});
}

void addShareBonus(Commands& commands) {
    ActivityFeature share(commands, {"share_bonus"});
    share.addBlock("fb_share", {"login", "keepalive"}, shareStatus);
    share.add("collect_fb_h5_share", [](ActivityPlay& play) {
        // Cut to whole seconds, so `next` is stored as an integer. The pause runs from the claim,
        // not from midnight: one at 1000.7 stores 1000 + 86400 = 87400, and from 87400 on the next
        // is accepted.
        const auto now = static_cast<int64_t>(play.request.server.now());
        if (now < play.state["next"].asInt()) return play.request.refuse("the next share is not rewarded yet");
        // Moved before the reply is built, so that the `fb_share` block in it already shows the
        // new waiting time.
        play.state.set("next", now + kSharePause);
        play.request.did("shares");
        return Value(
            play.request.grant(coinPrize(atHisBets(play.request, kShareCoins))).set("fb_share", shareStatus(play)));
    });
}

/// The gift itself is a daily link of Gifts.cpp, with that code.
void addDailyTask(Commands& commands, const std::string& name, const std::string& block, const std::string& code) {
    ActivityFeature(commands, {name, name + "2"})
        .addBlock(block, {"login", "keepalive", "collect_reward_coin"}, [code](ActivityPlay& play) {
            // Compares the day stored under this code with today, so the task opens again at the
            // change of day without being reset.
            const bool isCollected = play.request.record("gifts")["links"][code] == play.request.server.today();
            return Value::map({{"url", "https://ravo.example/" + code},
                               {"coins", atHisBets(play.request, kDailyTaskCoins)},
                               {"collected", isCollected ? 1 : 0}});
        });
}

void addLiveShows(Commands& commands) {
    ActivityFeature(commands, {"thanks_giving_live_show"})
        .addBlock("url_50009", {"login", "keepalive"},
                  [](ActivityPlay&) { return Value("https://ravo.example/live/thanksgiving"); });
    ActivityFeature(commands, {"live_show"}).addBlock("halloween_watch", {"login", "keepalive"}, [](ActivityPlay&) {
        return Value::list({"https://ravo.example/live/1", "https://ravo.example/live/2"});
    });
}

}

void loadSocialTasks(Commands& commands) {
    addShareBonus(commands);
    addDailyTask(commands, "daily_coins_ins", "daily_ins_activity", "photos");
    addDailyTask(commands, "daily_coins_fb", "daily_fb_activity", "fans");
    addLiveShows(commands);
}

}
