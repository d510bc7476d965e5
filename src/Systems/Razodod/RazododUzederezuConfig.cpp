/*
 * Builds the mission catalogue and gives texts, progress and GO actions for its entries. Each
 * group of missions fills its own range of type codes, kind * 1000 + id, and makeCatalogue then
 * derives the text keys for all of them together. Views look an entry up with missionConfig and
 * pass it a mission's state, from which desc_func and progress_func take their numbers. The
 * mini-games' names and popups come from a separate small table.
 */
#include "src/Systems/Razodod/RazododUzederezuConfig.h"

#include "src/Common/ChallengeTags.h"
#include "src/Common/Fonts.h"
#include "src/Systems/Razodod/MissionGo.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

namespace ravo {

namespace {

using Catalogue = std::map<int, BCMissionConfigEntry>;  // by type code

// kTimes and kCoins read the same field; they differ only in that coins are shortened when
// written.
constexpr BCMissionConfigEntry::Placeholder kTimes{&BCMissionState::target};
constexpr BCMissionConfigEntry::Placeholder kCoins{&BCMissionState::target, true};
constexpr BCMissionConfigEntry::Placeholder kMinBet{&BCMissionState::min_bet, true};

void addSlotMissions(Catalogue& all) {
    all[1] = {.values = {kTimes}, .progressLines = {"spin_time"}};
    // The order counts: desc_func fills the text's placeholders in the order of this list.
    all[2] = {.values = {kTimes, kMinBet}, .progressLines = {"spin_time", "min_bet"}};
    all[3] = {.values = {kCoins}, .progressLines = {"bet_coins"}};
    all[4] = {.values = {kCoins, kMinBet}, .progressLines = {"bet_coins", "min_bet"}};
}

void addSystemMissions(Catalogue& all) {
    struct Row {
        int id;
        bool counts, plural;
        const char *progressLine, *icon;
        void (*go)();  // nullptr: the coin store
    };
    // Row 15 has an empty function and not nullptr. Its GO does nothing, whereas nullptr would be
    // turned into the coin store below.
    static constexpr Row kRows[] = {
        {1, true, true, "collect_stamp", "icon1", nullptr},
        {2, true, true, "collect_stamp_diamond", "icon7", nullptr},
        {3, true, true, "win_depot", "icon6", nullptr},
        {4, true, true, "play_zorlex_spin", "icon5", missionGo::stampAlbum},
        {5, false, false, "play_infinity", "icon2", missionGo::infinityMachine},
        {6, true, true, "play_spin_up", "icon3", nullptr},
        {7, true, false, "collect_vip_points", "icon4", nullptr},
        {8, true, false, "collect_lounge_points", "icon8", nullptr},
        {9, true, true, "play_blue_scratch", "icon10", missionGo::scratchCards},
        {10, true, true, "play_red_scratch", "icon9", missionGo::scratchCards},
        {11, true, true, "collect_star_mansion", "icon11", missionGo::mansion},
        {12, true, true, "use_star_mansion", "icon11", missionGo::mansion},
        {13, true, true, "collect_stamp_pack", "icon12", nullptr},
        {14, true, true, "watch_video", "icon13", missionGo::video},
        {15, false, true, "login_today", "icon14", [] {}},
        {16, false, true, "change_name", "icon15", missionGo::vault},
    };
    for (const Row& row : kRows) {
        BCMissionConfigEntry& entry = all[2000 + row.id];
        // This assigns the whole entry, so the values, the store fallback and the special flags
        // must be set after it.
        entry = {.plural = row.plural, .progressLines = {row.progressLine}, .icon = row.icon, .go_func = row.go};
        if (row.counts) entry.values = {kTimes};
        // The store is told which mission sent the player: row 7 opens it with "bc_7".
        if (!row.go) entry.go_func = [id = row.id] { missionGo::coinStore(fmt::format("bc_{}", id)); };
    }
    for (const int type : {2014, 2015, 2016}) all[type].reserve_dialog = true;
    all[2014].is_video = true;
    all[2014].mp_go_func = missionGo::videoFromMissionPass;
    all[2015].icon_scale = 1.5f;
}

void addQuestMissions(Catalogue& all) {
    // The function that does nothing is needed: an empty go_func would mean that GO enters the
    // mission's slot.
    for (int id = 1; id <= 13; ++id) all[3000 + id] = {.values = {kTimes}, .icon = "b_logo7", .go_func = [] {}};
    for (const int type : {3002, 3003}) all[type].plural = true;
    for (const int type : {3008, 3009, 3010, 3011}) all[type].values = {kCoins};
    // Must follow the line above, which replaces the whole list. Types 3009 and 3011 end with
    // coins and the minimum bet, 3007 and 3013 with a count and the minimum bet.
    for (const int type : {3007, 3009, 3011, 3013}) all[type].values.push_back(kMinBet);
}

void addSeasonalMissions(Catalogue& all) {
    struct Game {
        int kind;
        std::string_view tag;
        int ids;
        const char* icon;
        std::vector<int> plurals;
    };
    const Game games[] = {
        {4, ACTIVITY_B::BLAST, 4, "b_logo3", {1}},
        {5, ACTIVITY_B::ARCHER, 5, "b_logo1", {}},
        {6, ACTIVITY_B::COOKING, 5, "b_logo5", {2, 3, 4, 5}},
        {7, ACTIVITY_B::BINGO, 4, "b_logo2", {2, 4}},
        {8, ACTIVITY_B::ROCKET, 3, "b_logo6", {3}},
        {9, ACTIVITY_B::JOURNEY, 4, "b_logo4", {4}},
    };
    for (const Game& game : games) {
        for (int id = 1; id <= game.ids; ++id) {
            const int type = game.kind * 1000 + id;
            // The tag is captured as a view, so the text behind ACTIVITY_B must outlive the
            // catalogue; the games table itself is gone after this function.
            all[type] = {.values = {kTimes},
                         .plural = std::ranges::count(game.plurals, id) > 0,
                         .icon = game.icon,
                         .go_func = [tag = game.tag, type] { missionGo::seasonalGame(tag, type); }};
        }
    }
}

Catalogue makeCatalogue() {
    Catalogue all;
    addSlotMissions(all);
    addSystemMissions(all);
    addQuestMissions(all);
    addSeasonalMissions(all);
    // Shares kind 9 with the last seasonal game, whose ids end at 4, so the two do not collide.
    all[9005] = {.values = {kCoins}, .go_func = missionGo::unlockPremium, .reserve_dialog = true};
    // Runs last so that it reaches each entry added above. Type 2004 gets "mission_task_desc2_4"
    // and type 3 gets "mission_task_desc0_3".
    for (auto& [type, entry] : all) entry.desc = fmt::format("mission_task_desc{}_{}", type / 1000, type % 1000);
    return all;
}

}

LanguageText BCMissionConfigEntry::desc_func(const BCMissionState& state) const {
    // Type 2001 with a target of 3 takes "RAZODOD_UZEDEREZU.mission_task_desc2_1_1"; with a target
    // of 1 the last "_1" is left out.
    LanguageText text{"RAZODOD_UZEDEREZU." + desc + (plural && state.target > 1 ? "_1" : "")};
    for (const Placeholder& each : values) {
        const double number = state.*each.field;
        text.string_value.push_back(each.shortened ? FONTS::formatByCount4(number, 5, true) : Value(number).asText());
    }
    return text;
}

BCMissionConfigEntry::Progress BCMissionConfigEntry::progress_func(const BCMissionState& state) {
    // Without a target there is nothing to divide by, so the text stays empty and the value 0.
    if (state.target <= 0) return {};
    // The value is not capped: 12 of 10 gives 1.2, so a bar has to clamp it itself.
    return {Value(state.progress).asText() + "/" + Value(state.target).asText(), state.progress / state.target};
}

namespace RazododUzederezuConfig {

const BCMissionConfigEntry* missionConfig(int kind, int id) {
    // Built on the first call and kept unchanged until the program ends, so the returned pointers
    // stay valid.
    static const Catalogue catalogue = makeCatalogue();
    const auto found = catalogue.find(kind * 1000 + id);
    return found == catalogue.end() ? nullptr : &found->second;
}

std::vector<std::string> Bonus::desc(int count) const {
    if (one.empty()) return {};
    // The plural starts at 2; 0 and 1 take the singular.
    return {"WITH", std::to_string(count), std::string(count > 1 ? several : one)};
}

const Bonus& bonusConfig(BCGameType type) {
    // The rows must stand in the order of BCGameType, whose number picks the row. There is no
    // range check here, so callers must keep other types out, as isGameDue does for types above 2.
    static constexpr Bonus kGames[] = {
        {"PICK BONUS", "CHANCE", "CHANCES", "bc_pick_bonus", "razodod_uzederezu_pick_bonus"},
        {"GIFT BOX BONUS", "PICK", "PICKS", "bc_chest_bonus", "razodod_uzederezu_gift_box_bonus"},
        {"REACH THE TOP", "", "", "bc_top_bonus", "razodod_uzederezu_reach_the_top_bonus"},
    };
    return kGames[static_cast<size_t>(type)];
}

}

}
