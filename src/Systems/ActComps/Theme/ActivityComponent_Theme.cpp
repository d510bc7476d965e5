/*
 * Spreads server data over the ranking, pre-sale, raffles, quests and mission store, which share
 * one `_state` that `reset` replaces as a whole. `load` comes first: it sets the lobby gate and
 * the reply routes. The data hooks then fill the records, and the spin and coin hooks take what
 * was won and show it. Raffle, quest and mega 77 come in pairs, and the hooks serve the two halves
 * at different moments, so the order of calls inside a hook matters.
 */
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"

#include "src/Common/Rooms.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActComps/Theme/ThemeRankIconNode.h"

namespace ravo {

namespace {

/// The second mega 77's win opens under the first one's name too.
void showMega77Win(const Value& win) {
    // The prize is booked before the dialog opens and credited in its callback. The lambda keeps a
    // copy, because `prize` ends with this function.
    if (!win) return;
    const BookedPrize prize(win, {.update_chips = true});
    activityPopups().showActivityThemeDialog("mega77", win, [prize] { prize.credit(); });
}

void showADThemeTip(const Value& tip) {
    // Lets callers pass a block that may be absent. An empty one that only received
    // `from_game_master` has no `theme_id` and is dropped here too.
    if (tip.has("theme_id")) sidebar().pushThemeATipData({.from = "theme_ad_tip", .show = tip});
}

}

ActivityComponent& components::Theme() { return activity<ActivityComponent_Theme>(); }

void ActivityComponent_Theme::load() {
    // True means the gate has held the player back and shown the pre-sale popup instead; false
    // leaves the slot open. The id is normalised first, since the pre-sale is asked by the normal
    // slot id.
    LobbyThemeControl::getInstance().addGate([this](int themeId) {
        if (!preSale().cannotPlayPreSaleTheme(getNormalThemeId(themeId))) return false;
        activityPopups().showActivityDialog("theme_pre_sale", 0, {}, true);
        return true;
    });
    addRoute("get_theme_limit_rank_info",
             [this](const Value& data) { ranking().onCollectGetThemeLimitRankInfo(data); });
    // One gift and all gifts are answered alike, so both commands share a handler.
    for (const char* command : {"collect_theme_limit_rank_gift", "collect_theme_limit_rank_gift_all"})
        addRoute(command, [this](const Value& data) { ranking().onCollectThemeLimitRankGift(data); });
    addRoute("collect_theme_limit_ranking_prize",
             [this](const Value& data) { ranking().onCollectThemeLimitRankPrize(data); });
    addRoute("collect_theme_challenge_store",
             [this](const Value& data) { missionStore().onCollectMissionStoreChallenge(data); });
    route("collect_jp_raffle_store_prize", &ActivityComponent_Theme::onCollectJpRaffleStorePrize);
    route("collect_theme_ultimate_challenge", &ActivityComponent_Theme::onCollectThemeUltimateChallenge);
    loadThemeActivityPopups();
    addThemeRankIcon();
}

// ---- Hooks ----

void ActivityComponent_Theme::setData(const Value& data, std::string_view from) {
    if (const Value& unlock = data["unlock_theme"])
        _state.preSale.setThemePreSaleUnlockThemeData(unlock, from == FROM::COLLECT_STORE);
    missionStore().setMissionStoreData(data);
    for (const bool extend : {false, true}) {
        raffle(extend).setRaffleWinnerNewData(data);
        // The quest's setter stands left of `&&` so that it runs for every source; the source only
        // decides whether the reward popup is queued for the lobby entry.
        if (quest(extend).setUltimateQuestData(data) && from == FROM::LOGIN)
            activities::addEnterHandleData(quest(extend).twin().rewardPopup);
    }
}

void ActivityComponent_Theme::setThemeACData(const Value& data, std::string_view from) {
    // Only a change to the first mega 77 is announced; the second one's record is merged without
    // an event.
    if (mergeBlock(data["mega77_info"], _state.mega77Info))
        activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::MEGA77_CHANGE, Value::map({{"show_actions", true}}));
    mergeBlock(data["mega77_info_another"], _state.mega77InfoExtend);
    _state.preSale.setExtraData(data);
    ranking().setThemeLimitRankData(data, from);
    ranking().setThemeLimitRankDisconnection(data, from);
}

// The quest is asked to show itself only when its setter reports that it took something from
// `data`.
void ActivityComponent_Theme::takeQuestProgress(const Value& data, bool extend) {
    if (quest(extend).setUltimateQuestData(data)) quest(extend).checkShowUltimateQuest();
}

/// The second quest takes a spin as it arrives, the first when its show has ended.
void ActivityComponent_Theme::onBatchSpin(const Value& data) { takeQuestProgress(data, true); }

// Only the first quest is taken here, because `onBatchSpin` has handled the second. Each raffle's
// tickets precede the quest, and the first mega 77's win is shown before the second's.
void ActivityComponent_Theme::actionOnFinishSpin(const Value& data) {
    raffle().takeWonTickets(data);
    missionStore().takeWonTokens(data);
    showMega77Win(data["mega77_win"]);
    showMega77Win(data["mega77_win_another"]);
    raffle(true).takeWonTickets(data);
    takeQuestProgress(data, false);
}

// Coins collected outside a spin update both quests in this one hook, the first at the start and
// the second at the end.
void ActivityComponent_Theme::onCollectCoins(const Value& data) {
    takeQuestProgress(data, false);
    raffle().takeWonTickets(data);
    missionStore().takeWonTokens(data);
    showMega77Win(data["mega77_win"]);
    raffle(true).takeWonTickets(data);
    takeQuestProgress(data, true);
}

void ActivityComponent_Theme::onStatusSync(const Value& data) {
    showADThemeTip(data["ad_spin_prize"]);
    // The block is copied before it is marked, as `data` is read-only.
    showADThemeTip(Value(data["ad_spin_gm_prize"]).set("from_game_master", true));
}

// ---- Replies ----

void ActivityComponent_Theme::onCollectJpRaffleStorePrize(const Value& data) {
    for (const bool extend : {false, true}) raffle(extend).setRaffleWinnerNewData(data);
    // Winners are stored in any case, but the event needs both the result and the prize list, so a
    // reply with just one of them stays silent.
    if (data.has("prize_result") && data.has("prize_config"))
        activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::COLLECT_RAFFLE_WINNER_NEW, data);
}

void ActivityComponent_Theme::onCollectThemeUltimateChallenge(const Value& data) {
    // Both quests are brought up to date before the reward shows, and even when the reply has no
    // prize. The event waits for the reward's callback, so its listeners find the new state.
    for (const bool extend : {false, true}) quest(extend).setUltimateQuestData(data);
    if (!data.has("prize_result")) return;
    collectCommonReward(data["prize_result"], {},
                        [] { activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::COLLECT_ULTIMATE_CHALLENGE); });
}

// ---- Queries ----

Value ActivityComponent_Theme::getMega77InfoData(std::optional<int> themeid, bool extend) const {
    const Value& record = extend ? _state.mega77InfoExtend : _state.mega77Info;
    // Callers must expect two shapes: asked for slot 12, a record with an entry 12 returns that
    // entry, and one without it returns the whole record.
    return themeid && record.has(*themeid) ? record[*themeid] : record;
}

void ActivityComponent_Theme::showMega77Dialog(Value data, Once<> callback, bool overlap) {
    // Overrides any delay that the caller's data brings.
    showThemeActivityPopup("mega77", "mega77_popup", data.set("delay", 0), std::move(callback), overlap);
}

bool ActivityComponent_Theme::getMissionStoreABTest() const {
    const Value& record = _state.missionStore.getMissionStoreData();
    return !record || record.has("locked");
}

std::optional<int64_t> ActivityComponent_Theme::getMissionStoreProgressEndTs() const {
    const Value& end = _state.missionStore.getMissionStoreData()["progress_end_ts"];
    // An absent end gives nullopt, so that callers can tell it from a time stamp.
    return end ? std::optional(end.asInt()) : std::nullopt;
}

}
