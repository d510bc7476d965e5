/*
 * Turns a task's kind, target and progress into the text a player reads and into the screen where
 * the task is done. The server's type number is first mapped to a LuckyStarMission, which then
 * picks the text key and the destination. Descriptions, progress text and highlighting format
 * their amounts through one helper, so the highlighter can find the target again inside a label's
 * finished text. Nothing is kept between calls.
 */
#include "src/Systems/LuckyStar/LuckyStarTasks.h"

#include "src/Common/Fonts.h"
#include "src/Common/GameScene.h"
#include "src/Common/Rooms.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"

#include <algorithm>

namespace ravo {

namespace {

/// In the order of LuckyStarMission.
constexpr const char* kMissionTextKeys[] = {
    "LUCKY_STAR.spin_x_times",        "LUCKY_STAR.get_x_big_win",      "LUCKY_STAR.complete_bc_x_times",
    "LUCKY_STAR.complete_dm_x_times", "LUCKY_STAR.use_x_tokens_in_b",  "LUCKY_STAR.bet_x_coins",
    "LUCKY_STAR.play_soc_x_times",    "LUCKY_STAR.play_genie_x_times", "LUCKY_STAR.win_x_coins",
    "LUCKY_STAR.get_x_free_game",     "LUCKY_STAR.use_x_chips",        "LUCKY_STAR.level_up_x_times_in_mp"};

bool countsCoins(LuckyStarMission kind) {
    return kind == LuckyStarMission::BetCoins || kind == LuckyStarMission::WinCoins;
}

/// An abbreviated text for coins, else the whole number.
Value taskAmount(LuckyStarMission kind, double amount) {
    if (countsCoins(kind)) return FONTS::formatByCount4(amount, 5, true);
    return Value(amount).asInt();
}

/// As a label counts them: blanks are no letters.
size_t lettersIn(std::string_view text) {
    // In UTF-8 the bytes after a character's first have the form 10xxxxxx, so the mask yields 0x80
    // and they are skipped. "é 5" has four bytes but counts as 2.
    const auto startsLetter = [](unsigned char byte) { return byte > ' ' && (byte & 0xC0) != 0x80; };
    return static_cast<size_t>(std::ranges::count_if(text, startsLetter));
}

std::optional<int> getCurLobbyNewThemeID() {
    constexpr int kNewAttribute = 1;
    const auto& themes = LobbyThemeControl::getInstance().getThemeInfo();
    const auto found = std::ranges::find(themes, kNewAttribute, &LobbyTheme::attribute);
    return found == themes.end() ? std::nullopt : std::optional(found->theme_id);
}

/// The new slot, unless it has to be bought first; else the default one, or the first where the lobby lacks that.
int slotForTasks() {
    constexpr int kDefaultTheme = 122;
    const auto newTheme = getCurLobbyNewThemeID();
    // The optional is tested before it is dereferenced, so a lobby without a new theme goes
    // straight to the default.
    if (newTheme && !activity<ActivityComponent_Theme>().preSale().cannotPlayPreSaleTheme(getNormalThemeId(*newTheme)))
        return *newTheme;
    const auto& lobby = LobbyThemeControl::getInstance();
    return lobby.canPlayByID(kDefaultTheme) ? kDefaultTheme : lobby.getThemeId(1);
}

}

LuckyStarMission getLuckyStarMissionType(int type) {
    // The table has 12 keys, so types 0 to 11 are known, and type 2 becomes value 3, Razodod. The
    // check also keeps later lookups inside the table.
    const bool isKnown = type >= 0 && type < static_cast<int>(std::size(kMissionTextKeys));
    return isKnown ? static_cast<LuckyStarMission>(type + 1) : LuckyStarMission::Spin;
}

std::vector<LanguageText> getTaskDescriptionList(LuckyStarMission kind, double target, int lines) {
    std::vector<LanguageText> list;
    for (int line = 1; line <= lines; ++line) {
        // Enum values start at 1 and the table at 0, hence the minus one. With two lines asked
        // for, the arguments begin {2, 1} and then {2, 2}.
        LanguageText text{kMissionTextKeys[static_cast<int>(kind) - 1], {lines, line, taskAmount(kind, target)}};
        // Empty lines are dropped, so the list can be shorter than asked for, or empty: check it
        // before taking front().
        if (!text.text().empty()) list.push_back(std::move(text));
    }
    return list;
}

std::string getTaskProgressText(LuckyStarMission kind, double current, double target) {
    return taskAmount(kind, current).asText() + "/" + taskAmount(kind, target).asText();
}

void highLightCurrenLetter(std::span<Label* const> lines, LuckyStarMission kind, double target) {
    constexpr Color kHighlight{253, 241, 87, 255}, kPlain{255, 255, 255, 255};
    const std::string number = taskAmount(kind, target).asText();
    for (Label* line : lines) {
        const std::string_view text = line->text();
        const size_t place = text.find(number);
        // Letter positions leave out blanks. In "Spin 50 times" the number is found at byte 5, but
        // its first letter has index 4, so letters 4 and 5 are coloured. If the number is missing,
        // the start lies past the last letter and the whole label turns plain.
        const size_t first = place == text.npos ? line->letterCount() : lettersIn(text.substr(0, place));
        for (size_t letter = 0; letter < line->letterCount(); ++letter)
            line->setLetterColor(letter, letter >= first && letter < first + number.size() ? kHighlight : kPlain);
    }
}

std::function<void()> getTaskGoFunc(LuckyStarMission kind) {
    // The lambdas capture this by copy, so the returned function stays usable after the call has
    // ended.
    const Value options = Value::map({{"from", "lucky_star"}});
    switch (kind) {
        case LuckyStarMission::DailySlot:
            return [] { dailyBonus().showBonusDialog(); };
        case LuckyStarMission::Razodod:
            return [options] { DashboardNewController::getInstance().showRazododUzederezu(options); };
        case LuckyStarMission::DailyMission:
            return [options] { DashboardNewController::getInstance().showDashboardDialog(options); };
        case LuckyStarMission::PassLevel:
            return [options] { DashboardNewController::getInstance().showMissionPass(options); };
        default:
            return {};
    }
}

void goToLuckyStarTask(LuckyStarMission kind) {
    // An empty function tests false, which sends kinds without a screen of their own to the second
    // branch. A player who is already in a slot stays there.
    if (const auto go = getTaskGoFunc(kind))
        go();
    else if (!inTheme())
        LobbyThemeControl::getInstance().clickLobbyTheme(slotForTasks(), "lucky_star");
}

}
