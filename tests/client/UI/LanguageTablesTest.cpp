// The lookup, on the tables that the game ships.

#include "engine/base/Utf8.h"
#include "engine/render/View.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/Systems/ActivityConfigs/ActivityConfigs.h"
#include "src/UI/CountDown.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/UIComponent/LanguageLabel.h"
#include "tests/client/LiveGame.h"
#include "tests/client/UI/PackageFixture.h"

#include <cmath>

namespace ravo {
namespace {

// The language controller is a singleton and keeps the language of the test before, so the
// constructor sets Chinese each time; a test that wants another calls speak itself. PackageFixture
// is built first, so app and the log capture already exist when the configs load.
struct LanguageTablesTest : PackageFixture {
    LanguageTablesTest() {
        loadActivityConfigs();
        speak(LANGUAGE::CHINESE);
    }
    static void speak(std::string_view language) { LanguageController::getInstance().setLanguageKey(language); }
    // The key is "GROUP.name". The arguments go in by position, and the answer is in the language
    // set at the time of the call.
    static std::string text(std::string key, std::vector<Value> arguments = {}) {
        return LanguageText{std::move(key), std::move(arguments)}.text();
    }
    // Reads the table by its path, so the result stays Chinese whatever speak was last given.
    static Value chineseTable(std::string_view group) {
        return LanguageController::loadTable(LanguageStrings::tablePath(group, LANGUAGE::CHINESE));
    }
};

TEST_F(LanguageTablesTest, EachShapeAnswersItsArgumentsAndNothingForAMiss) {
    // A surplus argument is ignored, as "spare" shows, while a placeholder without a value stays
    // in the text as %s. A choice that matches no piece, such as 0, 1.5 or none at all, expects
    // "".
    const struct {
        const char* key;
        std::vector<Value> arguments;
        const char* expected;
    } kCases[] = {
        // Texts
        {"COMMON.time_d_h", {1, 5, "spare"}, "1天 5小時"},
        {"ACTIVITY_C.boosted_wins_extra", {50}, "50%額外"},
        {"COMMON.ends_in", {}, "剩餘時間：%s"},
        // Pieces
        {"COMMON_POP.content_gm_buy_1", {2, 3}, "3小時的遊戲大師時間"},
        {"COMMON_POP.content_delete_account_2", {3}, " "},
        {"COMMON_REWARD.content_user_model", {3}, ""},
        {"COMMON_REWARD.content_user_model", {4}, "頭像也會隨之更換。"},
        {"COMMON_REWARD.content_2020_bonus", {2, 7}, "最高可獲得1000%額外金幣。"},
        {"COMMON_REWARD.content_coin", {0}, ""},
        {"COMMON_REWARD.content_coin", {2}, ""},
        {"COMMON_REWARD.content_chip", {1.5}, ""},
        {"COMMON_REWARD.content_coin", {}, ""},
        {"SETTING.bottom_tip_email_subs", {2}, "%s"},
        {"WT_SHORT_GAME.top_x_enter_super_cup", {2, false}, "前%d名進入"},
        {"EAO.c_24032", {1}, "BRAND NEW\nPROFILE PAGE"},
        {"EAO.c_24032", {2}, ""},
        // Pieces that name their values
        {"FIVE_THREE_CHALLENGE.mission_title_17", {1, 20, 5000}, "下注20次"},
        {"FIVE_THREE_CHALLENGE.mission_title_17", {2, 20, 5000}, "（最低下注：5000）"},
        {"FIVE_THREE_CHALLENGE.mission_title_17", {2, 20}, "（最低下注：%s）"},
        // The first piece in place of a missing one
        {"ACTIVITY_C.c_23016_tip_2", {2, "$5"}, "購買$5或以上的商品，一局即可\n獲得多種獎勵。"},
        {"ACTIVITY_C.c_23016_tip_2", {3, "$5"}, "購買$5或以上的商品，\n一局即可獲得多種獎勵。"},
        // By line count
        {"DAILY_MISSION.gain_x_coins_in_x_spin", {2, 1, "1M", 10, 3}, "在10次旋轉內獲得"},
        {"DAILY_MISSION.gain_x_coins_in_x_spin", {2, 2, "1M", 10, 3}, "1M贏分(剩餘3次)"},
        {"DAILY_MISSION.gain_x_coins_in_x_spin", {2, 3, "1M", 10, 3}, ""},
        {"DAILY_MISSION.gain_x_coins_in_x_spin", {1, 1, "1M", 10, 3}, ""},
        // By task
        {"MISSION_STORE.task_383", {"base_2", 3}, "在免費遊戲中"},
        {"MISSION_STORE.task_383", {"base_4", 3}, ""},
        {"MISSION_STORE.task_389", {"383_1", 1}, ""},
        // By field
        {"THEME_PUR_CONFIRM_TEXT.theme_pur_confirm_text", {"title"}, "額外免費旋轉"},
        {"THEME_PUR_CONFIRM_TEXT.theme_pur_confirm_text", {"content", 1, 3}, "使用綠寶石獲得 3 次額外免費旋轉"},
        {"THEME_PUR_CONFIRM_TEXT.theme_pur_confirm_text", {"content"}, ""},
        {"THEME_PUR_CONFIRM_TEXT.theme_pur_confirm_text", {"title", 1}, ""},
        // By variant
        {"COMMON_REWARD.content_store_blast_deluxe_atw", {1, 2}, "藍色炸彈可炸開藍色和綠色磚塊。"},
        {"COMMON_REWARD.content_store_blast_deluxe_atw", {2, 1}, ""},
        {"COMMON_REWARD.content_store_blast_deluxe_atw", {1}, ""},
        // Days and hours
        {"COMMON.x_day_x_hour", {3, 0}, "3天"},
        {"COMMON.x_day_x_hour", {3, 4}, "3天4小時"},
    };
    // The key is added to the message because all rows share this one check.
    for (const auto& [key, arguments, expected] : kCases) EXPECT_EQ(text(key, arguments), expected) << key;
    // A miss is an ordinary answer, so none of the rows may leave a line in the log.
    EXPECT_EQ(log.lines(), std::vector<std::string>{});
}

// The same key and arguments are asked again after the surroundings change. A text kept from the
// first call, or a choice made while the table loads, would fail here.
TEST_F(LanguageTablesTest, OrientationAndTimeZoneAreReadAtEachCall) {
    EXPECT_EQ(text("MISSION_STORE.task_383", {"383_1", 4}), "");
    // Only the view turns; the language is not set again, so nothing prompts a reload.
    app.view().setPortrait(true);
    EXPECT_EQ(text("MISSION_STORE.task_383", {"383_1", 4}), "透過盤面消除");
    EXPECT_EQ(text("MISSION_STORE.task_388", {"base_4", 2}), "頭獎贏分。") << "one list serves both ways up";

    constexpr int kJustAfterMidnight = 1709251500;  // 1 March 2024, 00:05 UTC
    ::setenv("TZ", "CST-8", 1);
    // POSIX counts the offset westwards, so CST-8 is eight hours ahead of UTC: 00:05 becomes
    // 08:05, still 1 March.
    EXPECT_EQ(text("ACTIVITY_C.bonus_winner_end_time", {kJustAfterMidnight}), "結果將於2024年3月1日在活動中心公布。");
    ::setenv("TZ", "EST5", 1);
    // EST5 is five hours behind, so the same instant is 19:05 on the day before, and 2024 is a
    // leap year: 29 February.
    EXPECT_EQ(text("ACTIVITY_C.bonus_winner_end_time", {kJustAfterMidnight}), "結果將於2024年2月29日在活動中心公布。");
    ::unsetenv("TZ");
}

// Ten values in the first place, ten in the other two and nine keys make 900 calls. What the text
// says is not checked, only that a text comes back without an exception or a log line.
TEST_F(LanguageTablesTest, NonsenseArgumentsGiveAText) {
    // 1e300 and NaN fit no integer, -1 lies before any list, and "%s%n" would be read as
    // placeholders if an argument were ever used as a format. The list and the map stand where a
    // number or a text is expected.
    const Value nonsense[] = {{}, true, -1, 1, 2, 1e300, std::nan(""), "%s%n", Value::list({1}), Value::map()};
    // These keys select by number, name, line or variant, or turn a number into days, hours or a
    // date, so each handles its arguments in its own way.
    for (const char* key : {"COMMON.x_day", "COMMON.x_day_x_hour", "ACTIVITY_C.c_23016_tip_2", "MISSION_STORE.task_383",
                            "ACTIVITY_C.bonus_winner_end_time", "DAILY_MISSION.gain_x_coins_in_x_spin",
                            "THEME_PUR_CONFIRM_TEXT.theme_pur_confirm_text", "FIVE_THREE_CHALLENGE.mission_title_17",
                            "COMMON_REWARD.content_store_blast_deluxe_atw"})
        for (const Value& first : nonsense)
            for (const Value& rest : nonsense) EXPECT_NO_THROW(text(key, {first, rest, rest})) << key;
    EXPECT_EQ(log.lines(), std::vector<std::string>{});
}

// The first two arguments are the line count and the line, the third is the amount that decides
// between singular and plural.
TEST_F(LanguageTablesTest, GermanChoosesOneOrSeveral) {
    speak(LANGUAGE::GERMAN);
    EXPECT_EQ(text("COMMON.days"), "TAGE");
    EXPECT_EQ(text("LUCKY_STAR.use_x_chips", {2, 2, 1}), "1 Smaragd");
    // 11 ends in 1 and still takes the plural, so the whole number has to be compared, not its
    // last digit.
    EXPECT_EQ(text("LUCKY_STAR.use_x_chips", {2, 2, 11}), "11 Smaragde");
    // The question is put to the language now set, so a key from the Chinese table alone does not
    // count.
    EXPECT_FALSE(LanguageController::getInstance().hasLanguageString("ROCKET.steps")) << "only Chinese has it";
}

TEST_F(LanguageTablesTest, AValueMayBeAKeyAndCountDownsSpeakTheLanguage) {
    // The flags run parallel to the values. The first is false, so "COMMON.days" goes in as it
    // stands; the second is true, so "COMMON.coins" is looked up and becomes 金幣.
    const LanguageText nested{.string_key = "GENIE.pick_game_skill1",
                              .string_value = {"COMMON.days", "COMMON.coins"},
                              .string_value_language = {false, true}};
    EXPECT_EQ(nested.text(), "立即獲得COMMON.days 金幣");

    const auto label = Label::system("");
    // The callback gives the seconds left: 53 hours are 2 days and 5 hours. The text is there at
    // once, before a frame has run.
    libUI::configLanguageCountDownLabel(label.get(), "COMMON.expires_in", [] { return 53 * 3600.0; });
    EXPECT_EQ(label->text(), "剩餘時間：2天 5小時");
    // The same label is set up a second time and the new text replaces the old one. 48 hours are 2
    // days and 0 hours, and the zero part is left out.
    libUI::configLanguageCountDownInfinite(label.get(), [] { return 48 * 3600.0; });
    EXPECT_EQ(label->text(), "2天");
}

TEST_F(LanguageTablesTest, ActivitiesAreNamedInThePlayersLanguage) {
    // The result of find is used unchecked, so a name given here must be among the configs that
    // the fixture's constructor loads.
    const auto title = [](std::string_view name) { return ActivityRegistry::getInstance().find(name)->title(); };
    EXPECT_EQ(title("emerald_coupon"), "優惠券 綠寶石");
    EXPECT_EQ(title("cyber_monday"), "網路星期一") << "EAO has no name for it";
    EXPECT_EQ(title("christmas_delivery"), "聖誕快遞") << "EAO has that of another festival";
    // The activities are not loaded again: title has to look up the language on each call, or the
    // Chinese names would stay.
    speak(LANGUAGE::GERMAN);
    EXPECT_EQ(title("emerald_coupon"), "SMARAGD-GUTSCHEIN");
    EXPECT_EQ(title("cyber_monday"), "CYBER MONDAY");
}

// Features add keys of their own to some groups; none may lose any.
TEST_F(LanguageTablesTest, EachChineseGroupIsComplete) {
    // The numbers are lower bounds for the size of each group's table. New keys pass without a
    // change here; a group that falls below its number fails under its own name.
    const std::pair<const char*, size_t> kLeastKeys[] = {{"ACTIVITY_C", 88},
                                                         {"BYD", 302},
                                                         {"CASH_CLUB", 157},
                                                         {"COMMON", 42},
                                                         {"COMMON_POP", 105},
                                                         {"COMMON_REWARD", 229},
                                                         {"COOKING", 236},
                                                         {"DAILY_MISSION", 61},
                                                         {"DEDA_VE_REWARD", 12},
                                                         {"EAO", 652},
                                                         {"FIVE_THREE_CHALLENGE", 41},
                                                         {"GENIE", 77},
                                                         {"HAUNT_THE_HOUSE", 6},
                                                         {"LOUNGE", 26},
                                                         {"LUCKY_STAR", 27},
                                                         {"MISSION_PASS", 50},
                                                         {"MISSION_STORE", 4},
                                                         {"ROCKET", 32},
                                                         {"SETTING", 73},
                                                         {"STAMP_CHALLENGE", 14},
                                                         {"THEME_PUR_CONFIRM_TEXT", 3},
                                                         {"THEME_TIP", 18},
                                                         {"UGQ", 16},
                                                         {"VIP", 51},
                                                         {"WELCOME", 47},
                                                         {"WT_SHORT_GAME", 5},
                                                         {"ZORLEX_VAULT", 54}};
    for (const auto& [group, count] : kLeastKeys) EXPECT_GE(chineseTable(group).size(), count) << group;
}

TEST_F(LanguageTablesTest, TheEventsHallNamesActivitiesAsTheirPostersDo) {
    // Loaded by path in English, because the fixture has set Chinese and the posters' titles are
    // compared in English capitals.
    const Value names = LanguageController::loadTable(LanguageStrings::tablePath("EAO", LANGUAGE::ENGLISH));
    for (const ActivityConfigEntry& entry : ActivityRegistry::getInstance().entries()) {
        // A negative id is written with an "a" and without its sign: -7 is looked up as "c_a7", 7
        // as "c_7".
        const Value& lines = names[(entry.id() < 0 ? "c_a" : "c_") + std::to_string(std::abs(entry.id()))];
        std::string name;
        // The hall breaks a name into lines and the poster has it in one, so the lines are joined
        // by single spaces: "BRAND NEW" and "PROFILE PAGE" would give "BRAND NEW PROFILE PAGE".
        for (const Value& line : lines.items()) name += (name.empty() ? "" : " ") + line.asText();
        // An activity without an entry in the table is passed over; only a name that is there has
        // to agree.
        if (lines) EXPECT_EQ(name, poster::inCapitals(entry.look.title));
    }
}

// The lucky star dialogs colour the target where it stands.
TEST_F(LanguageTablesTest, LuckyStarTargetsStandWhereTheyAreColoured) {
    // Where the target stands, in characters before it: first with the text in one line, then with
    // the text in two, where line says which of them holds it, counted from 1. {20, 2, 0} means 20
    // characters precede it in one line, and in two it opens the second.
    struct Place {
        int inOneLine, line, inThatLine;
    };
    // A translation that moves the number has to change its row here together with the place that
    // the dialog colours.
    const struct {
        std::string key;
        Place english, chinese;
    } kTasks[] = {
        {"spin_x_times", {5, 1, 5}, {8, 2, 2}},        {"get_x_big_win", {4, 1, 4}, {2, 1, 2}},
        {"complete_bc_x_times", {9, 1, 9}, {2, 1, 2}}, {"complete_dm_x_times", {7, 1, 7}, {2, 1, 2}},
        {"use_x_tokens_in_b", {4, 1, 4}, {12, 2, 2}},  {"bet_x_coins", {4, 1, 4}, {8, 2, 2}},
        {"play_soc_x_times", {20, 2, 0}, {1, 1, 1}},   {"play_genie_x_times", {22, 2, 0}, {1, 1, 1}},
        {"win_x_coins", {4, 1, 4}, {8, 2, 2}},         {"get_x_free_game", {19, 2, 0}, {2, 1, 2}},
        {"use_x_chips", {4, 2, 0}, {2, 2, 0}},         {"level_up_x_times_in_mp", {9, 1, 9}, {8, 2, 2}},
    };
    // Counts characters, not bytes: a Chinese character takes three bytes in UTF-8, so an index
    // into the string would be too high. A 7 at the very start gives 0, and a text without one
    // gives -1, which no row expects.
    const auto charactersBeforeSeven = [](const std::string& line) {
        int count = 0;
        // utf8::next moves at forward by a whole character, so the loop itself only has to count.
        for (size_t at = 0; at < line.size(); ++count)
            if (utf8::next(line, at) == '7') return count;
        return -1;
    };
    for (const std::string_view language : {LANGUAGE::ENGLISH, LANGUAGE::CHINESE}) {
        speak(language);
        for (const auto& [key, english, chinese] : kTasks) {
            const Place place = language == LANGUAGE::ENGLISH ? english : chinese;
            // The arguments are one line, the first of it, and 7 as the target. 7 is the digit
            // that the counting above looks for, so the two must change together.
            EXPECT_EQ(charactersBeforeSeven(text("LUCKY_STAR." + key, {1, 1, 7})), place.inOneLine) << key;
            // Now two lines are asked for, and only the one that should hold the target. If the
            // target has moved to the other line, the count is -1.
            EXPECT_EQ(charactersBeforeSeven(text("LUCKY_STAR." + key, {2, place.line, 7})), place.inThatLine) << key;
        }
    }
}

struct LanguageTablesInGameTest : LiveGame {};

// Goes through the kinds that a running game knows after login, so a feature's new reward is
// covered without a row here.
TEST_F(LanguageTablesInGameTest, EveryRewardKindOfEveryFeatureHasItsDescription) {
    logIn();
    for (const RewardKind& kind : rewardKinds()) {
        const std::string key = getCommonRewardInfoConfig(kind.name)["string_key"].asText();
        // A kind may go without a description, which shows as an empty key. One that names a key
        // must find it in the language in use.
        EXPECT_TRUE(key.empty() || LanguageController::getInstance().hasLanguageString(key)) << key;
    }
}

}
}
