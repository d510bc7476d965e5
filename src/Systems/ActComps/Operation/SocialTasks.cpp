/*
 * Fills the popups for sharing the game, for two daily gifts and for live shows out of blocks of
 * server data. setData stores the blocks, and the fill callbacks that load registers read them
 * when a page is filled. A later reply updates a block and pushes an event, which the popups
 * concerned name in refreshOn. The callbacks capture `this`, so the object has to outlive their
 * registration.
 */
#include "src/Systems/ActComps/Operation/SocialTasks.h"

#include "engine/platform/Device.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/Operation/Links.h"
#include "src/UI/CountDown.h"

namespace ravo {

namespace {

// Shared by both daily gifts. A task with `collected` at 1 ends in the early return, with neither
// prize nor button. Otherwise the button leads to the task's own link, and the claim comes back
// through onCollectRewardCoins.
void fillDailyTask(PlainPage& page, const Value& task) {
    if (task["collected"] == 1) {
        page.text = plain::moreTomorrow(page.activity);
        return;
    }
    page.text = {"OPERATION.daily_task"};
    if (task.has("coins")) page.prize = Value::map({{"coins", task["coins"]}});
    page.buttons = {linkButton({"COMMON_BUTTON.go_now"}, linkInText(task["url"].text()))};
}

}

void SocialTasks::load() {
    namespace events = EVENTNAMES::ACTIVITY_C_SPECIAL;
    systems().addRoutes({{"collect_fb_h5_share", [this](const Value& data) { onCollectFbShareReward(data); }}});
    // Both keys share one page. The command named in `pays` is the one that
    // sendCollectFbShareReward sends and the route above answers, so a rename has to reach all
    // three.
    addPlainPopups({"share_bonus_popup", "share_bonus_levelup"}, {.fill = [this](PlainPage& page) { fillShare(page); },
                                                                  .refreshOn = {std::string(events::SHARE_BONUS)},
                                                                  .pays = {{"collect_fb_h5_share", ""}}});
    addPlainPopups({"daily_coins_ins_popup", "daily_coins_ins2_popup"},
                   {.fill = [this](PlainPage& page) { fillDailyTask(page, _dailyIns); },
                    .refreshOn = {std::string(events::DAILY_INS)}});
    addPlainPopups({"daily_coins_fb_popup", "daily_coins_fb2_popup"},
                   {.fill = [this](PlainPage& page) { fillDailyTask(page, _dailyFb); },
                    .refreshOn = {std::string(events::DAILY_FB)}});
    addPlainPopup({.key = "live_show_popup", .fill = [this](PlainPage& page) { fillLiveShows(page); }});
    // The link is read when the page is filled, not when it is registered, so a url from a later
    // setData is used. Without one the page has its text but no button.
    addPlainPopup({.key = "thanks_giving_live_show_popup", .fill = [this](PlainPage& page) {
                       page.text = {"OPERATION.live_show"};
                       if (const std::string url = getActivity50009Url(); !url.empty())
                           page.buttons = {linkButton({"OPERATION.watch"}, url)};
                   }});
}

void SocialTasks::setData(const Value& data) {
    keepBlocks(data, {{"fb_share", _share},
                      {"daily_ins_activity", _dailyIns},
                      {"daily_fb_activity", _dailyFb},
                      {"url_50009", _url50009}});
    // The shows arrive as a list: entry 0 is the first link, entry 1 the second.
    keepBlock(data["halloween_watch"][0], _liveShowU1);
    keepBlock(data["halloween_watch"][1], _liveShowU2);
}

// The two blocks are checked separately, so news about one gift does not refresh the popups of the
// other.
void SocialTasks::onCollectRewardCoins(const Value& data) {
    if (keepBlock(data["daily_ins_activity"], _dailyIns))
        activities::pushEvent(EVENTNAMES::ACTIVITY_C_SPECIAL::DAILY_INS);
    if (keepBlock(data["daily_fb_activity"], _dailyFb)) activities::pushEvent(EVENTNAMES::ACTIVITY_C_SPECIAL::DAILY_FB);
}

// ---- Sharing ----

int64_t SocialTasks::getFbShareLeftTime() const { return _share["next_share_reward_ts"].asInt() - serverSeconds(); }

void SocialTasks::sendCollectFbShareReward() { activities::send("collect_fb_h5_share"); }

void SocialTasks::onCollectFbShareReward(const Value& data) {
    if (keepBlock(data["fb_share"], _share)) activities::pushEvent(EVENTNAMES::ACTIVITY_C_SPECIAL::SHARE_BONUS);
}

void SocialTasks::fillShare(PlainPage& page) {
    if (_share.has("coins")) page.prize = Value::map({{"coins", _share["coins"]}});
    // With the next reward at 1000 and the server's clock at 940, 60 seconds are left: the page
    // shows them and returns before it gets a button. At 1000 nothing is left and the button
    // appears. The prize is set earlier, so both states show it.
    if (const int64_t left = getFbShareLeftTime(); left > 0) {
        page.text =
            plain::moreTomorrow(page.activity, {"OPERATION.next_share", {clockText(static_cast<double>(left))}});
        return;
    }
    const auto share = [this] {
        app().device().openLink(eventPageLink());
        sendCollectFbShareReward();
    };
    page.text = {"OPERATION.share_text"};
    page.buttons = {plain::button("btn_share", {"OPERATION.share"}, share)};
}

// ---- Live shows ----

void SocialTasks::fillLiveShows(PlainPage& page) const {
    page.text = {"OPERATION.live_show"};
    // The number comes from the lines added so far, not from the show's place: if the first link
    // is missing, the second show is listed as number 1.
    for (const Value& show : {getLiveShowU1(), getLiveShowU2()})
        if (show)
            page.lines.push_back({.text = {"OPERATION.show_x", {page.lines.size() + 1}},
                                  .button = linkButton({"OPERATION.watch"}, linkInText(show.text()))});
}

}
