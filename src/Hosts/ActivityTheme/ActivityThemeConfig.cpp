/*
 * Answers where an entry stands in the sidebar's list and ball, which tip it has and how tips are
 * ranked. The free functions search fixed tables by id, and an id without a row gets a default
 * instead of an error. The methods of ActivityThemeConfig search what has been registered at run
 * time: tip classes, ball faces and side icons. The two meet in the tip names, which the table
 * holds as text and the registry turns into classes.
 */
#include "src/Hosts/ActivityTheme/ActivityThemeConfig.h"

#include "src/Absent/TournCashController.h"
#include "src/Common/ChallengeTags.h"

#include <algorithm>

namespace ravo {

namespace {

namespace sidebar_registry {

/// The priorities of the list, from the top.
enum LIST_ORDER {
    // The values follow from the position: UNLISTED is 0, GUIDE 1 and B_ACTIVITY 14. A name put in
    // between moves all later ones down by one, so the order of these lines is the order of the
    // list.
    UNLISTED,
    GUIDE,
    GAME_MASTER,
    ROAD_TO_RICHES,
    WELCOME_HOME,
    VETERAN_FUND,
    RUB_THE_LAMP,
    MANSION_QUEST,
    USER_GUIDE_QUEST,
    WEEK_TOUR,
    HALLOWEEN_SPIN_CHALLENGE,
    LOVE_TASK,
    HALLOWEEN_COLLECTION,
    INDEPENDENCE_DAY_PUSH,
    B_ACTIVITY,
    TOURN_CASH,
    ENDLESS_SALE_21096,
    ENDLESS_DELUXE_COMMON,
    ENDLESS_SALE_21099,
    ENDLESS_SALE_20019,
    ENDLESS_SALE_20020,
    ENDLESS_SALE_21106,
    ENDLESS_SALE_20097,
    SUPER_SAVER,
    GOLD_DEFENSE,
    B_SPIN,
    B_CHALLENGE,
    BALLOON_CHALLENGE,
    GAME_MASTER_DAY,
    BYD_SPIN_RESTAURANT,
    MINI_GAME_MANIA,
    FIVE_THREE_CHALLENGE,
    SUMMER_FIVE_THREE,
    REPEAT_WIN,
    REPEAT_WIN_PLUS,
    ROCKET_UP,
    SPOOKY_CHALLENGE,
    HALLOWEEN_STORE,
    MISSION_STORE,
    C_ACTIVITY,
    MEGA77,
    BADGE,
    SPIN_REWARD,
    CASH_CLUB,
    A_SET_NODE,
    MISSION_PASS,
};

// The defaults are also the answer for an unknown id: not listed, icon order 0, no tips and no
// rectangle. The texts are views, so they have to refer to literals or other constants that
// outlive the table.
struct Row {
    std::string_view id;
    // Independent of iconOrder: "userguide" has an icon order but stays UNLISTED, while
    // "game_master" has a place in the list and icon order 0.
    int listOrder = UNLISTED;
    int iconOrder = 0;
    // Names under which the tip classes are registered, for the list and for the ball.
    std::string_view listTip, iconTip;
    std::optional<Rect> itemRect;
};

// The search stops at the first row with the id, so a second row for the same id would have no
// effect. Different ids may share a priority, as the B activities do; the table itself does not
// say which of them comes first. The order of the rows does not matter for the priority.
constexpr Row b_config[] = {
    {.id = "userguide", .iconOrder = GUIDE, .itemRect = Rect{0, 30, 146, 424}},
    {"game_master", GAME_MASTER},
    {"road_to_riches", ROAD_TO_RICHES},
    {"welcome_home", WELCOME_HOME},
    {"veteran_fund", VETERAN_FUND},
    {.id = "rub_the_new_lamp", .listOrder = RUB_THE_LAMP, .listTip = "RubTheLampThemeIconTip"},
    {"rub_the_lamp", RUB_THE_LAMP},
    {.id = "mansion_quest", .listOrder = MANSION_QUEST, .iconOrder = 2, .itemRect = Rect{-66, -275, 133, 549}},
    {.id = "userguide_quest", .listOrder = USER_GUIDE_QUEST, .iconOrder = 1, .itemRect = Rect{15, 18, 126, 508}},
    {"halloween_spin_challenge", HALLOWEEN_SPIN_CHALLENGE},
    {"thanksgiving_lottery", HALLOWEEN_SPIN_CHALLENGE},
    {"love_task", LOVE_TASK},
    {"independence_day_collection", HALLOWEEN_COLLECTION},
    {"halloween_collection", HALLOWEEN_COLLECTION},
    {"thanksgiving_pass", HALLOWEEN_COLLECTION},
    {"christmas_mission", HALLOWEEN_COLLECTION},
    {"christmas_jolly", HALLOWEEN_COLLECTION},
    {"independence_day_push", INDEPENDENCE_DAY_PUSH},
    {ACTIVITY_B::ARCHER, B_ACTIVITY, 1, "ArcherHeroThemeIconTip", "ArcherHeroThemeIconTip"},
    {ACTIVITY_B::BINGO, B_ACTIVITY, 1, "BingoThemeIconTip", "BingoThemeIconTip"},
    {ACTIVITY_B::MOW, B_ACTIVITY, 1, "MowThemeIconTip", "MowThemeIconTip"},
    {ACTIVITY_B::TOWER, B_ACTIVITY, 1, "TowerThemeIconTip", "TowerThemeIconTip"},
    {ACTIVITY_B::BLAST, B_ACTIVITY, 1},
    {ACTIVITY_B::JOURNEY, B_ACTIVITY, 1},
    {ACTIVITY_B::COOKING, B_ACTIVITY, 1},
    {ACTIVITY_B::GOF, B_ACTIVITY, 1},
    {ACTIVITY_B::MAKEOVER, B_ACTIVITY, 1},
    {ACTIVITY_B::ROCKET, B_ACTIVITY, 1},
    {ACTIVITY_B::COIN_MANIA, B_ACTIVITY, 1},
    {"sailer_dream", B_ACTIVITY, 1},
    {"quest", B_ACTIVITY},
    {"tourn_cash", TOURN_CASH},
    {"c_21096", ENDLESS_SALE_21096},
    {"endless_deluxe_common", ENDLESS_DELUXE_COMMON},
    {"c_21099", ENDLESS_SALE_21099},
    {"endless_deal_deluxe", ENDLESS_SALE_20019},
    {"endless_train", ENDLESS_SALE_20020},
    {"c_21106", ENDLESS_SALE_21106},
    {"endless_deal", ENDLESS_SALE_20097},
    {"super_saver", SUPER_SAVER},
    {"c_32002", SUPER_SAVER},
    {"gold_defense", GOLD_DEFENSE},
    {"archer_spin", B_SPIN},
    {"bingo_olivia_challenge", B_CHALLENGE},
    {"balloon_challenge", BALLOON_CHALLENGE},
    {"game_master_day", GAME_MASTER_DAY},
    {"byd_spin_restaurant", BYD_SPIN_RESTAURANT},
    {"mini_game_mania", MINI_GAME_MANIA},
    {"five_three_challenge", FIVE_THREE_CHALLENGE},
    {"summer_five_three", SUMMER_FIVE_THREE},
    {"repeat_win", REPEAT_WIN},
    {"repeat_win_plus", REPEAT_WIN_PLUS},
    {"rocket_up", ROCKET_UP},
    {"new_year_challenge", SPOOKY_CHALLENGE},
    {"spooky_challenge", SPOOKY_CHALLENGE},
    {"birthday_challenge", SPOOKY_CHALLENGE},
    {"halloween_store", HALLOWEEN_STORE},
    {"mission_store", MISSION_STORE},
    {"birthday_cake", C_ACTIVITY},
    {"theme_limit_rank", C_ACTIVITY},
    {"collect_challenge", C_ACTIVITY},
    {"boosted_wins", C_ACTIVITY},
    {"cash_back", C_ACTIVITY},
    {"mega77", MEGA77},
    {"badge", BADGE},
    {"spin_reward", SPIN_REWARD},
    {"cash_club", CASH_CLUB},
    {"a_set_node", A_SET_NODE},
    {"mission_pass", MISSION_PASS},
};

// Numbers may be shared and may have gaps: TOWER, MAKEOVER and COIN_MANIA all have 14, and 3 and 5
// are not used.
constexpr std::pair<std::string_view, int> pop_config[] = {
    {"rub_the_new_lamp", 1},     {"badge", 2},
    {"week_tour_in_WKTheme", 4}, {ACTIVITY_B::ARCHER, 6},
    {ACTIVITY_B::BINGO, 7},      {ACTIVITY_B::BLAST, 8},
    {ACTIVITY_B::MOW, 9},        {ACTIVITY_B::JOURNEY, 10},
    {ACTIVITY_B::COOKING, 11},   {ACTIVITY_B::GOF, 12},
    {ACTIVITY_B::ROCKET, 13},    {ACTIVITY_B::TOWER, 14},
    {ACTIVITY_B::MAKEOVER, 14},  {ACTIVITY_B::COIN_MANIA, 14},
    {"gold_defense_lock", 15},   {"gold_defense_unlock", 16},
};

// Here the position is the rank, counted from 1: "welcome_home" has 1 and "rub_the_new_lamp" 4.
// Moving a line changes the rank of all lines between its old and new place.
constexpr std::string_view theme_first_tip_priority[] = {
    "welcome_home",         "halloween_collection", "halloween_spin_challenge",
    "rub_the_new_lamp",     "game_master",          "archer_spin",
    "balloon_challenge",    "game_master_day",      "five_three_challenge",
    "summer_five_three",    "super_saver",          "c_32002",
    ACTIVITY_B::ARCHER,     ACTIVITY_B::BINGO,      ACTIVITY_B::BLAST,
    ACTIVITY_B::COOKING,    ACTIVITY_B::ROCKET,     ACTIVITY_B::JOURNEY,
    ACTIVITY_B::MOW,        ACTIVITY_B::TOWER,      ACTIVITY_B::MAKEOVER,
    ACTIVITY_B::COIN_MANIA,
};

// Both must hold: the player is enrolled in the next game, and the time left is at most 60, with
// 60 included. It is read anew at every call.
bool cashTournamentIsNear() {
    const auto& tournament = TournCashController::getInstance();
    return tournament.isNextGameEnroll() && tournament.getNextGameEnrollLeftTimeByLobbyType() <= 60;
}

// Returns a copy, so an unknown id can get a fresh default row and callers need no test for a
// missing one.
Row row(std::string_view id) {
    const auto found = std::ranges::find(b_config, id, &Row::id);
    return found == std::end(b_config) ? Row{} : *found;
}

}

}

int getBListOrder(std::string_view id) {
    // Lifts the tournament from its usual 15 to 1 while it is near. The answer for this id can
    // therefore change between two calls, and a list sorted earlier does not follow by itself.
    if (id == "tourn_cash" && sidebar_registry::cashTournamentIsNear()) return sidebar_registry::GUIDE;
    return sidebar_registry::row(id).listOrder;
}

int getBIconOrder(std::string_view id) { return sidebar_registry::row(id).iconOrder; }

int getTipPopOrder(std::string_view id) {
    for (const auto& [each, order] : sidebar_registry::pop_config)
        if (each == id) return order;
    // An id without an entry shares the order 1 with "rub_the_new_lamp", so it does not go behind
    // the listed ones.
    return 1;
}

int getFirstTipRank(std::string_view key) {
    const auto& ranked = sidebar_registry::theme_first_tip_priority;
    // For an unknown key the search ends behind the last entry, which gives the number of entries
    // plus one: 23 with the present 22.
    return static_cast<int>(std::ranges::find(ranked, key) - ranked) + 1;
}

bool hasFirstTipRank(std::string_view key) {
    // Relies on that value: only a key that was not found gets a rank above the size of the table.
    return getFirstTipRank(key) <= static_cast<int>(std::size(sidebar_registry::theme_first_tip_priority));
}

std::optional<Rect> getBItemRect(std::string_view id) { return sidebar_registry::row(id).itemRect; }

// Every item so far stands where its rectangle puts it.
std::optional<Vec2> getBItemDiff(std::string_view id) {
    // The offset is zero for an item with a rectangle, such as "userguide", and absent for one
    // without, such as "badge". A caller can thus tell "no shift" from "no place given".
    return getBItemRect(id) ? std::optional(Vec2{}) : std::nullopt;
}

// A name that nobody has registered gives nullptr, so callers have to be ready for an entry
// without a tip.
SidebarTipClass ActivityThemeConfig::findTipClass(std::string_view name) const {
    const auto found = _tipClasses.find(name);
    return found == _tipClasses.end() ? nullptr : found->second;
}

// Goes in two steps, from the id to the tip's name in the table and from there to the registered
// class. "mansion_quest" has a row but names no tip. A misspelt name in the table shows up only as
// a missing class.
SidebarTipClass ActivityThemeConfig::getBListTipClass(std::string_view id) const {
    return findTipClass(sidebar_registry::row(id).listTip);
}

SidebarTipClass ActivityThemeConfig::getBIconTipClass(std::string_view id) const {
    return findTipClass(sidebar_registry::row(id).iconTip);
}

// An id without a registered face gets a default BallFace, not an error.
BallFace ActivityThemeConfig::getBallFace(std::string_view id) const {
    const auto found = _faces.find(id);
    return found == _faces.end() ? BallFace{} : found->second;
}

// The pointer leads into _sideIcons, so it should be used at once and not kept across a change of
// that container. Of several entries with one name the first is found.
const SideIconEntry* ActivityThemeConfig::getCConfigByName(std::string_view name) const {
    const auto found = std::ranges::find(_sideIcons, name, &SideIconEntry::name);
    return found == _sideIcons.end() ? nullptr : &*found;
}

SideIconTipClass ActivityThemeConfig::getCTipClass(std::string_view iconName) const {
    const SideIconEntry* entry = getCConfigByName(iconName);
    // A missing entry is turned into the end iterator, so the one test below covers both an
    // unknown icon and an unregistered tip class.
    const auto found = entry ? _cTips.find(entry->tipClass) : _cTips.end();
    return found == _cTips.end() ? nullptr : found->second;
}

float ActivityThemeConfig::getCTipBgScale(std::string_view iconName) const {
    const SideIconEntry* entry = getCConfigByName(iconName);
    // The scale is 1 both for an unknown icon and for an entry that sets none.
    return entry ? entry->tipNodeBgScale.value_or(1) : 1;
}

}
