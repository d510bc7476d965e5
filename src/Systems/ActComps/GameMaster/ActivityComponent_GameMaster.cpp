/*
 * Keeps the ends of timed deals per slot and one end for all slots, and turns them into timers,
 * events, popups and lobby redraws. Server data enters through setData, the chip purchase reply
 * and the video reply; each passes setGameMasterDealData, which stores the ends before startDeal
 * arms a timer and announces the start. The all-theme end is stored apart and reaches the slots
 * when updateAllThemeGameMasterDealData runs. Time left is computed from the stored end and the
 * server clock at each question, so no counter has to be kept in step. The day's mission has its
 * own block of data, which fills its popup, side icon and loading banner.
 */
#include "src/Systems/ActComps/GameMaster/ActivityComponent_GameMaster.h"

#include "src/Common/GameScene.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Common/Rooms.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/SideIconList.h"
#include "src/Hosts/ActivityTheme/ThemeATip.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/Themes.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActComps/GameMaster/GameMasterIcon.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr int kBigMoneySlot = 122;

ActivityComponent_GameMaster& master() { return activity<ActivityComponent_GameMaster>(); }

/// The server marks those where he can get time. All are, while he has time for all.
bool isGameMasterSlot(int themeId) {
    return master().getAllGameMasterTime() > 0 ||
           LobbyThemeControl::getInstance().getIsGameMasterThemeId(getNormalThemeId(themeId));
}

const Value& masterTimeOffer() { return StoreControl::getInstance().getStoreInfo()["game_master_deal_item"]; }

void redrawLobbyFor(std::string_view tag) {
    LobbyThemeControl::getInstance().setLobbyViewRefreshTag(tag);
    LobbyThemeControl::getInstance().refreshLobbyThemeView();
}

// The group is emptied first, so an extended deal has one timer. Otherwise the timer of the
// earlier end would still fire and close the deal too soon.
void restartTimer(const std::string& group, int64_t seconds, std::function<void()> call) {
    timers().unscheduleGroup(group);
    timers().addCallFunc("end", static_cast<double>(seconds), std::move(call), group);
}

// Needs the player to be in that very slot, and its theme to derive from MasterGameStart; for
// another theme the cast gives null and nothing is shown.
void showBigMoneyMasterGameStartPopup(int theme_id) {
    const ThemeControl* slot = themeCtl();
    if (theme_id != kBigMoneySlot || !slot || getNormalThemeId(slot->getThemeId()) != theme_id) return;
    if (auto* theme = dynamic_cast<MasterGameStart*>(slot->getCurTheme())) theme->showMasterGameStartPopup();
}

/// The time that is left in the popup's slot; none: he is not its master now.
Own<Node> makeMasterTimeLeft(ActivityBaseDialog& popup) {
    // A popup opened without a slot in its data is taken to be about the slot in the sidebar.
    const auto themeId = static_cast<int>(popup.data["theme_id"].asInt(sidebar().getThemeId()));
    if (!sidebar().hasDownloaded() || !master().isGameMasterDealTheme(themeId)) return nullptr;
    Own<Node> holder = Node::create();
    holder->setScale(1.6f);
    attachGameMasterCountDown(*holder, {.themeId = themeId, .pos = Vec2{}}).setName("time_left");
    return holder;
}

void fillGameMasterDeal(PlainPage& page) {
    const Value& offer = masterTimeOffer();
    // The rules are the text to fall back on. The offer replaces them only when the store has one
    // and no deal runs in the popup's slot, so nobody is sold time in this popup while he still
    // has some.
    const int64_t percent = master().getWinPercent();
    page.text = {"SLOT_ACTIVITY.game_master_rules", {percent}};
    if (!offer || master().isGameMasterDealTheme(static_cast<int>(page.data["theme_id"].asInt()))) return;
    page.text = {"SLOT_ACTIVITY.game_master_time", {master().getDealMinutes(), percent}};
    page.sell(offer);
}

Own<Node> makeMasterTimeNotice(const Value& show) {
    const auto tid = static_cast<int>(show["tid"].asInt());
    return std::make_unique<ThemeATip>(
        PlainNoticeSettings{.picture = "crown",
                            .title = {"SLOT_ACTIVITY.game_master_title"},
                            .text = {"SLOT_ACTIVITY.game_master_elsewhere", {themeRow(tid).name}}});
}

/// The sidebar drops the notice when it is about the slot that is being played.
void announceMasterTime(int tid) {
    if (!inTheme()) return;
    sidebar().pushThemeATipData(
        {.from = "gm_time_notif", .show = Value::map({{"tid", tid}}), .cls = makeMasterTimeNotice});
}

}

ActivityComponent& components::GameMaster() { return master(); }

void ActivityComponent_GameMaster::load() {
    route("collect_gm_prize", &ActivityComponent_GameMaster::onCollectGmPrize);
    // Timers and slot ends are brought up to date on the way into the lobby, without notices
    // (activate is false) and without a further lobby redraw (is_init is true).
    addRoute("enter_lobby", [this](const Value&) { updateAllThemeGameMasterDealData(false, true); });
    addRewardKinds({{.name = "game_master",
                     .field = "all_theme_game_master",
                     .amount = RewardKind::Amount::Time,
                     .info = "COMMON_REWARD.content_game_master_bundle_reward"}});
    // Both keys share one fill, which decides by itself between rules and offer.
    addPlainPopups(
        {"game_master_info_popup", "game_master_deal_popup"},
        {.activities = {"game_master_deal", "game_master"}, .fill = fillGameMasterDeal, .extra = makeMasterTimeLeft});
    addPlainPopup({.key = "game_master_day_popup", .fill = [this](PlainPage& page) { fillDay(page); }});
    route("consume_chips", &ActivityComponent_GameMaster::onConsumeChips);
    // The popup closes on the event that onConsumeChips pushes after the new ends are stored.
    addPlainPopup({.key = "game_master_add_time_popup",
                   .activities = {"game_master_deal", "game_master"},
                   .fill = [this](PlainPage& page) { fillAddTime(page); },
                   .closeOn = {std::string(EVENTNAMES::LOBBY::GAME_MASTER_CHIPS_BUY)},
                   .outlasts = true,
                   .extra = makeMasterTimeLeft});
    // The badge shows 1 while the mission's status is 1, the same status at which fillDay offers
    // the collect button.
    sideIcons().add(
        {.activity = "game_master_day",
         .shows = [] { return activities::canPlay("game_master_day") && isGameMasterSlot(sidebar().getThemeId()); },
         .downloadsFirst = true,
         .count = [this] { return getGMDay41005Info()["mission"]["status"] == 1 ? 1 : 0; },
         .events = {EVENTNAMES::GAME_MASTER_DAY::UPDATE_THEME_ICON}});
    const auto recordUnfinished = [] {
        send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::send_ad_gm}, {"msg", "no_completed_closed"}}));
    };
    setAdReceiver(ADSource::ThemeSendGM,
                  {.failure = recordUnfinished, .success = [this](const Value& reply) { onVideoPaid(reply); }});
}

void ActivityComponent_GameMaster::onVideoPaid(const Value& reply) {
    if (!reply.has("theme_ad_game_master_prize")) return;
    // The reply's prize is handled like any other deal data, so it gets its timer and start event
    // before the icons are refreshed and the last event goes out.
    adControl().setADGameMasterInfo(reply);
    setGameMasterDealData(reply["theme_ad_game_master_prize"]);
    refreshThemeIcons("game_master");
    activities::pushEvent(EVENTNAMES::THEME::HIDE_GM_AFTER_AD);
}

// ---- Hooks ----

/// A purchase does not store the all-theme end; it applies the stored one.
void ActivityComponent_GameMaster::setData(const Value& data, std::string_view from) {
    // The slots' own ends go in first, because the all-theme update in the store branch compares
    // against them and raises those that are shorter.
    setGameMasterDealData(data);
    const Value& allEnd = data["all_theme_game_master_end_ts"];
    if (from == FROM::COLLECT_STORE) {
        if (data.has("game_master_times") || allEnd) redrawLobbyFor("cs_game_master");
        updateAllThemeGameMasterDealData(false, true);
    } else {
        setAllThemeGameMasterDealData(data);
    }
    keepBlock(data["GM_day_41005_info"], _state.GM_day_41005_info);
    keepBlock(data["game_master_chips_info"], game_master_chips_data);
    // The present percentage is the fallback, so data without a ratio doesn't reset it.
    _state.winPercent = data["game_master_ratio"].asInt(_state.winPercent);
}

void ActivityComponent_GameMaster::setActivityDataGameMaster(const Value& daily_config) {
    keepBlock(daily_config["game_master"], _state.masterGames);
}

void ActivityComponent_GameMaster::onStatusSync(const Value& data) {
    // The sync brings the mission alone. It is put into the day's block, which keeps its prize,
    // and is ignored while there is no block to hold it.
    if (!data.has("GM_mission_41005_info") || !_state.GM_day_41005_info) return;
    _state.GM_day_41005_info.set("mission", data["GM_mission_41005_info"]);
    activities::pushEvent(EVENTNAMES::GAME_MASTER_DAY::UPDATE_THEME_ICON);
}

void ActivityComponent_GameMaster::actionOnEnterTheme(int themeId) {
    const int theme = getNormalThemeId(themeId);
    if (!isGameMasterSlot(theme)) return;
    const ActivityCenterControl& center = activityCenter();
    // On the second entry exactly, a running mission store for this slot takes the greeting, and
    // the popups below wait for another entry.
    const bool missionStoreGreets = center.getEnterThemeCounts(theme) == 2 &&
                                    center.getActivityThemeID("mission_store") == theme &&
                                    center.getActivityLeftTime("mission_store") > 0;
    if (missionStoreGreets) return;
    if (!activityPopups().isDone("game_master_day")) activityPopups().showActivityDialog("game_master_day");
    // The mark is used up by any entry that gets this far. Say slot 7 was told elsewhere: entering
    // 7 with its deal running shows no popup, but the next entry does. Entering slot 8 first also
    // clears the mark, and 7 is then told again.
    const bool isTold = std::exchange(_state.slotTold, 0) == theme;
    // With a deal running, the popup is skipped if he was already told; without one, it is skipped
    // if there is nothing to offer.
    if (isGameMasterDealTheme(theme) ? isTold : !masterTimeOffer()) return;
    activities::openPopup("game_master_info_popup", false,
                          Value::map({{"theme_id", theme}, {"from", "auto_popop_in_theme"}}));
}

// ---- Deals ----

int64_t ActivityComponent_GameMaster::getGameMasterTime(int themeId) const {
    // A slot's own end goes before the all-theme end, even if it is the earlier one;
    // updateAllThemeGameMasterDealData is what lifts it. With an own end of 1000 and a server time
    // of 940 this gives 60. A slot without an own end gets the all-theme time, which is itself
    // negative once past, and a slot outside the game gets -1.
    const auto own = _state.gameMasterDealTime.find(getNormalThemeId(themeId));
    if (own != _state.gameMasterDealTime.end()) return own->second - serverSeconds();
    return isGameMasterSlot(themeId) ? getAllGameMasterTime() : -1;
}

bool ActivityComponent_GameMaster::isMasterTheme(int themeId) const {
    for (const Value& id : _state.masterGames.items())
        if (id == getNormalThemeId(themeId)) return true;
    return isGameMasterDealTheme(themeId);
}

// Whole minutes, with the rest dropped: 5400 seconds give 90, and 5430 give 90 too.
int64_t ActivityComponent_GameMaster::getDealMinutes() const { return masterTimeOffer()["seconds"].asInt() / 60; }

void ActivityComponent_GameMaster::setGameMasterDealData(const Value& data) {
    for (const Value& times : {data["birthday_activity"]["game_master_times"], data["game_master_times"]}) {
        for (const Value& deal : times.items()) {
            if (!deal.has("tid") || !deal.has("end_ts")) continue;
            const auto tid = static_cast<int>(deal["tid"].asInt());
            const int64_t end = deal["end_ts"].asInt();
            // The new end is stored in any case, and the exchange hands back the old one, 0 for a
            // slot not seen before. Only an end later than both the old one and now is news. At
            // time 1000, going from 900 to 1300 is announced; receiving 1300 again is not, and
            // neither is a cut to 1200, though it is stored.
            if (end > std::max(std::exchange(_state.gameMasterDealTime[tid], end), serverSeconds()))
                announceMasterTime(tid);
        }
        // A second pass, so that every end of this list is stored before the first start event
        // goes out and a listener asks about another slot. An entry with a tid but no end_ts
        // restarts its timer from the end already known.
        for (const Value& deal : times.items())
            if (deal.has("tid")) startDeal(static_cast<int>(deal["tid"].asInt()));
        // One redraw for the whole list, and none for an empty one.
        if (!times.empty()) redrawLobbyFor("game_master2");
    }
}

void ActivityComponent_GameMaster::setAllThemeGameMasterDealData(const Value& data) {
    _state.allGameMasterDealTime = data["all_theme_game_master_end_ts"].asInt(_state.allGameMasterDealTime);
}

void ActivityComponent_GameMaster::startDeal(int tid) {
    // The time comes from getGameMasterTime, so this also works for a slot that has no own end and
    // lives on the all-theme time. A deal that is over gets neither timer nor event.
    const int64_t left = getGameMasterTime(tid);
    if (left <= 0) return;
    const Value slot = Value::map({{"theme_id", tid}});
    restartTimer("theme_game_master_tid" + std::to_string(tid), left, [this, tid, slot] {
        // Erased before the event goes out: a listener that asks for the time then gets the
        // all-theme time or -1, not the old end.
        _state.gameMasterDealTime.erase(tid);
        activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::C_GAME_MASTER_END, slot);
    });
    activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::C_GAME_MASTER_START, slot);
    showBigMoneyMasterGameStartPopup(tid);
}

// With activate, the new time is announced and the icons are told; is_init only holds back the
// lobby redraw. An all-theme end of 2000 leaves a slot that runs to 2500 alone, lifts one at 1500
// to 2000, and starts one without an own end without adding it to the map. An end of 0 means there
// was no all-theme deal, and nothing happens.
void ActivityComponent_GameMaster::updateAllThemeGameMasterDealData(bool activate, bool is_init) {
    const int64_t end = _state.allGameMasterDealTime;
    if (end <= 0) return;
    bool listed = false;
    for (const int tid : LobbyThemeControl::getInstance().getThemeIds()) {
        if (!isGameMasterSlot(tid)) continue;
        if (const auto own = _state.gameMasterDealTime.find(tid); own != _state.gameMasterDealTime.end()) {
            if (own->second >= end) continue;
            own->second = end;
        }
        startDeal(tid);
        if (activate) announceMasterTime(tid);
        listed = true;
    }
    if (listed && !is_init) redrawLobbyFor("game_master2");
    if (activate) {
        refreshThemeIcons("game_master");
        activities::pushEvent(EVENTNAMES::LOBBY::ALL_THEME_GAME_MASTER_ACTIVATE);
    }
    // The slots have their own timers; this one redraws the lobby when the all-theme time runs
    // out.
    if (const int64_t left = getAllGameMasterTime(); left >= 0)
        restartTimer("all_theme_game_master_end", left, [] { redrawLobbyFor("game_master"); });
}

void ActivityComponent_GameMaster::showBoughtTime(Once<> next) {
    const int slot = activityCenter().getActivityThemeID("game_master_deal").value_or(0);
    const bool isThere = themeCtl() && getNormalThemeId(themeCtl()->getThemeId()) == slot;
    // Every way out has to pass next on, or whatever waits behind this step would stall: here it
    // runs at once, below it is handed to the popup.
    if (isThere || !activities::canPlay("game_master_deal")) return next();
    // Set before the popup opens, so that an entry made from the popup already finds the mark.
    setSlotTold(slot);
    activities::openPopup("game_master_info_popup", true, Value::map({{"theme_id", slot}}), std::move(next));
}

std::pair<double, double> ActivityComponent_GameMaster::getGameChipBuyDataBuyIndex(int index) const {
    // Callers count from 1 and the lists from 0, hence the -1. A missing price or time gives {0,
    // 0}.
    const Value& price = game_master_chips_data["chips_cost"][index - 1];
    const Value& time = game_master_chips_data["chips_benefit"][index - 1];
    if (!price || !time) return {0, 0};
    return {price.asNumber(), time.asNumber()};
}

void ActivityComponent_GameMaster::fillAddTime(PlainPage& page) const {
    page.text = {"SIDE_ICON.add_time", {getWinPercent()}};
    for (int index = 1; index <= std::ssize(game_master_chips_data["chips_cost"]); ++index) {
        const auto [chips, seconds] = getGameChipBuyDataBuyIndex(index);
        // Built for each line and captured by value, since the button is pressed long after this
        // loop has ended. The index stays 1-based in what is sent.
        const Value spend =
            Value::map({{"type", "game_master"}, {"index", index}, {"theme_id", page.data["theme_id"]}});
        const auto buy = [spend] { PurchaseControl::getInstance().sendConsumeChips(spend); };
        // Seconds become whole minutes for the text: 1800 is shown as 30.
        page.lines.push_back(
            {.text = {"SIDE_ICON.minutes_for_chips", {static_cast<int>(seconds / 60), static_cast<int>(chips)}},
             .button = plain::button("btn", {"COMMON_BUTTON.extend"}, plain::spendEmeralds(chips, buy))});
    }
}

void ActivityComponent_GameMaster::onConsumeChips(const Value& data) {
    if (!data.has("game_master_times")) return;
    // The ends are stored before the event, because the icons that listen to it read the time left
    // at once.
    setGameMasterDealData(data);
    activities::pushEvent(EVENTNAMES::LOBBY::GAME_MASTER_CHIPS_BUY);
}

// ---- The day ----

void ActivityComponent_GameMaster::configGMDayThemeLoading(Node& parent, int themeId) const {
    if (!activities::canPlay("game_master_day") || !activities::isInstalled("game_master_day")) return;
    // The banner is hung under the root item, and a slot outside the game or a view without that
    // item simply gets none.
    Node* root = isGameMasterSlot(themeId) ? parent.item("root") : nullptr;
    Node* banner = root ? libUI::createCreatorNode(*root, "poster/ui/game_master_day_loading") : nullptr;
    if (!banner) return;
    const Value& mission = getGMDay41005Info()["mission"];
    const LanguageText progress{"SLOT_ACTIVITY.game_master_day_mission",
                                {mission["current"].asInt(), mission["target"].asInt()}};
    nodeAt<Label>(*banner, "game_master_day.mission").setText(progress.text());
}

void ActivityComponent_GameMaster::fillDay(PlainPage& page) const {
    const Value& mission = getGMDay41005Info()["mission"];
    page.text = plain::spinRules(page.activity, {"PLAIN_POPUP.spin_to_fill"});
    // Status 2 closes the page until tomorrow, yet the bar and the prize below are still filled
    // in.
    if (mission["status"] == 2) page.finish(plain::moreTomorrow(page.activity));
    page.progress = {mission["current"].asNumber(), mission["target"].asNumber(), "PLAIN_POPUP.bar_spins"};
    page.prize = getGMDay41005Info()["prize"];
    // Status 1 means that the prize can be collected: the spin rules give way to a headline and
    // the collect button.
    if (mission["status"] != 1) return;
    page.text = {};
    page.headline = {"PLAIN_POPUP.congratulations"};
    page.buttons = {plain::collect(sendCollectGmPrize)};
}

void ActivityComponent_GameMaster::onCollectGmPrize(const Value& data) {
    // Replaced before the rewards are shown, so that a redraw meanwhile no longer finds the
    // collected mission. The icon's event is left to the callback given to the reward, while
    // COLLECT_GM_PRIZE goes out at once.
    _state.GM_day_41005_info = data["GM_day_41005_info"];
    collectCommonReward(data["rewards"], {}, [] {
        activities::pushEvent(EVENTNAMES::GAME_MASTER_DAY::UPDATE_THEME_ICON, Value::map({{"after_collect", true}}));
    });
    activities::pushEvent(EVENTNAMES::GAME_MASTER_DAY::COLLECT_GM_PRIZE, data);
}

}
