// Plays each row of the calendar until nothing is left today, and looks for its card: no card may offer what is taken,
// bought or over.

#include "engine/scene/Button.h"
#include "rig/Journey.h"
#include "rig/PopupSteps.h"
#include "server/GameServer.h"
#include "server/Tables.h"
#include "src/Common/ChallengeTags.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "tests/client/LiveGame.h"

#include <fmt/core.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

namespace ravo {

namespace {

constexpr int kLevel = 30, kSpins = 800, kMostTaken = 30;

/// Their cards stay when all is taken, for what they say then, or because a ranking goes on or big wins bring more.
const std::set<std::string> kStays = {"jackpot_again_wheel", "repeat_win", "repeat_win_plus", "theme_limit_rank",
                                      "valentine_pass"};

const std::map<std::string_view, std::string_view> kGames = {{"ARCHER", ACTIVITY_B::ARCHER},
                                                             {"BINGO", ACTIVITY_B::BINGO},
                                                             {"COOKING", ACTIVITY_B::COOKING},
                                                             {"MOW", ACTIVITY_B::MOW},
                                                             {"TOWER", ACTIVITY_B::TOWER}};

/// Buttons of a page that show more, or lead elsewhere.
const std::set<std::string> kWays = {"btn_ok",    "btn_play",   "btn_store",      "btn_bank", "btn_missions",
                                     "btn_info",  "btn_extras", "btn_milestones", "btn_rank", "btn_code",
                                     "btn_packs", "btn_go",     "btn_week"};

bool isWay(const PlainButton& button) {
    return kWays.contains(button.name) || button.text.string_key == "COMMON_BUTTON.go";
}
bool isUnfinished(const PlainProgress& progress) { return progress.value < progress.target; }

/// What he can take, buy or play on a page: paths of buttons.
std::vector<std::string> offersOf(const PlainPage& page) {
    std::vector<std::string> paths;
    for (size_t i = 0; i < page.lines.size(); ++i) {
        const PlainLine& line = page.lines[i];
        if (line.button && line.button->enabled && !isWay(*line.button) && !line.done && !line.locked)
            paths.push_back(fmt::format("line{}.btn", i + 1));
    }
    for (size_t i = 0; i < page.choices.size(); ++i)
        if (const PlainChoice& choice = page.choices[i]; choice.tap && !choice.done && !choice.locked)
            paths.push_back(fmt::format("choice{}", i + 1));
    for (const PlainButton& button : page.buttons)
        if (button.enabled && !isWay(button)) paths.push_back(button.name);
    return paths;
}

/// All that changes when he takes something, in one text.
std::string stateOf(const PlainPage& page) {
    std::string state = page.headline.text() + page.text.text() + json::write(page.prize);
    state += fmt::format("{}", page.progress.value);
    for (const PlainLine& line : page.lines)
        state += fmt::format("{}{}{}{}", line.text.text(), json::write(line.prize), line.done, line.progress.value);
    for (const PlainChoice& choice : page.choices) state += choice.done ? '1' : '0';
    for (const PlainButton& button : page.buttons) state += button.name + button.text.text();
    return state;
}

bool hasBarToFill(const PlainPage& page) {
    return isUnfinished(page.progress) || std::ranges::any_of(page.lines, [](const PlainLine& line) {
               return !line.done && !line.locked && isUnfinished(line.progress);
           });
}

/// Its parameter is the row's name.
struct EveryRowTest : LiveGame, testing::WithParamInterface<std::string> {
    const std::string name = GetParam();

    void logInOnItsFirstDay() {
        std::string activity = "activity on " + name;
        const Value row = gameServer().tables().calendar()[name];
        for (const auto& [field, value] : row.fields())
            if (field != "days" && field != "level") activity += fmt::format(" {}={}", field, value.asText());
        if (!row.has("tid")) activity += " tid=102";
        for (const char* each : {"on all", "off calendar", "coins 100000000000", "chips 100000"}) order(each);
        logIn({fmt::format("level {}", kLevel), activity});
        chooseItsGame();
        step("close popups");
    }

    /// What belongs to a game of the seasonal challenge is only for who plays it, and may count its levels.
    void chooseItsGame() {
        const std::string& tag = ActivityCenterControl::getEntry(name)->game;
        if (!tag.empty())
            logIn({"challenge guide 6", fmt::format("challenge game {}", kGames.at(tag)), "challenge steps 15"});
    }

    /// In the row as it shows.
    bool hasCard() { return journey().step("card " + name).empty(); }

    PlainPage page() const {
        PlainPage page{.data = Value::map({{"activity_name", name}}), .activity = name};
        if (const PlainRow* row = PlainRows::getInstance().find(name + "_popup"); row && row->fill) row->fill(page);
        return page;
    }

    /// Opens the page, taps, and pays where he buys something.
    void take(const std::string& offer) {
        activityPopups().showActivityDialog(name, 0, {}, true);
        play(0.5);
        press(offer);
        if (offer == "btn_redeem") {  // a coupon is used in the bank or the store, which opens
            play(1);
            press("btn_price");
        }
        if (offer.starts_with("choice")) press("btn_collect");  // where he has to confirm it
        if (shown("btn_pay")) {
            tap("btn_pay");
            play(1.5);
        }
        step("close popups");
    }

    /// Also where the list would have to be scrolled to it.
    void press(const std::string& path) {
        if (auto* button = dynamic_cast<Button*>(shown(path))) button->tap();
        play(1);
    }

    /// On the server, which is quicker than in a slot.
    void spin() {
        server::Visitor visitor{.player = &account()};
        const auto ask = [&](const char* command, const Value& data) {
            server::Request request{gameServer(), visitor, command, data, 0, {}};
            gameServer().commands().find(command)->handler(request);
            request.closeRecords();
        };
        const int slot = activityCenter().getActivityThemeID(name).value_or(102);
        const int64_t bet = gameServer().tables().bets(slot, kLevel).normal;
        ask("enter_theme", Value::map({{"theme_id", slot}}));
        for (int i = 0; i < kSpins; ++i) {
            ask("batch_spin", Value::map({{"bet", bet}}));
            for (const int round : {1, 0}) ask("collect_coins", Value::map({{"type", round}}));
        }
        ask("out_of_theme", Value::map());
        logIn();
        step("close popups");
    }

    /// Until nothing is left that changes the page. Some pages offer the same again and again; on others he chooses
    /// before he buys, so what he has tapped least comes next.
    void takeAll() {
        std::set<std::string> useless;
        std::map<std::string, int> taps;
        while (taken < kMostTaken) {
            const PlainPage before = page();
            std::vector<std::string> offers = offersOf(before);
            if (before.done) EXPECT_THAT(offers, testing::IsEmpty());
            std::erase_if(offers, [&](const auto& offer) { return useless.contains(offer); });
            if (offers.empty()) break;
            const std::string next =
                *std::ranges::min_element(offers, {}, [&](const auto& offer) { return taps[offer]; });
            take(next);
            ++taken;
            ++taps[next];
            if (stateOf(page()) == stateOf(before))
                useless.insert(next);
            else
                useless.clear();
        }
    }

    /// The button of some cards follows their state.
    bool saysMoreThanRedeem() const {
        const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(name);
        return entry->getStrFunc && entry->getStrFunc() != "COMMON_BUTTON.redeem";
    }

    void toMidnight() {
        order(fmt::format("clock {}", std::ceil(gameServer().today() + 86400 - gameServer().now())));
        play(2);
    }

    int taken = 0;
};

std::vector<std::string> rowsOfCalendar() {
    std::vector<std::string> names;
    const server::GameServer server;
    for (const auto& [name, row] : server.tables().calendar().fields()) names.emplace_back(name);
    return names;
}

}

TEST_P(EveryRowTest, HasNoCardWhenNothingIsLeftUntilThereIsSomethingAgain) {
    logInOnItsFirstDay();
    if (!hasCard()) {  // its page is found in the hall, behind another one, or only later
        EXPECT_FALSE(page().done);
        return;
    }
    takeAll();
    spin();
    takeAll();

    const PlainPage last = page();
    const bool isLeft = !offersOf(last).empty() || hasBarToFill(last);
    const bool isOver = last.done || (taken > 0 && !isLeft);
    if (isOver && !kStays.contains(name)) EXPECT_TRUE(!hasCard() || saysMoreThanRedeem());
    if (hasCard()) return;

    toMidnight();
    const bool isBack = hasCard();
    logIn();  // its popups, which may take the day's prize, are still open
    EXPECT_EQ(isBack, hasCard()) << "after a login";
}

INSTANTIATE_TEST_SUITE_P(Calendar, EveryRowTest, testing::ValuesIn(rowsOfCalendar()),
                         [](const auto& row) { return row.param; });

}
