/*
 * Sets up the Christmas raffle's reward kinds and popups. The machine has a dialog of its own; the
 * other screens are plain pages, filled from fixed texts and the controller's data. Prizes are
 * collected when their popup closes, so a full jigsaw goes from its collect button to the prize
 * screen, which carries the puzzle_type, and from there to the request. loadChristmasRaffle loads
 * the controller before it adds the rest.
 */
#include "src/Systems/ChristmasRaffle/ChristmasRaffle.h"

#include "src/Common/Fonts.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/ChristmasRaffle/RaffleMachineDialog.h"
#include "src/Systems/ChristmasRaffle/c60036Controller.h"
#include "src/UI/PopupController.h"

#include <set>

namespace ravo {

namespace {

struct RuleReward {
    Value reward;
    std::string amount;
    const char* icon = "";  // for a kind that no feature draws
};

/// The least and the most that a draw gives of that kind, "10-30". Empty when none does.
std::string drawnCount(std::string_view kind) {
    // The set sorts the counts and drops repeats, so its two ends are the range: 30, 10, 10 gives
    // "10-30", while 10, 10 gives just "10".
    std::set<int64_t> counts;
    for (const Value& reward : christmasRaffle().getAllReward().items())
        if (reward.has(kind)) counts.insert(reward[kind].asInt());
    if (counts.empty()) return "";
    const std::string least = std::to_string(*counts.begin());
    return counts.size() == 1 ? least : least + "-" + std::to_string(*counts.rbegin());
}

std::vector<RuleReward> getRewardConfigInRule() {
    const double dollar = christmasRaffle().getOneDollarCoins();
    const auto coins = [](double amount) { return FONTS::formatByCount4(amount, 5, true, true); };
    // The reward serves for the picture, while the text shown is amount. Coins range from a tenth
    // of getOneDollarCoins() to all of it: 1000 gives 100 to 1000, each then formatted.
    std::vector<RuleReward> rewards = {
        {Value::map({{"gold_christmas_puzzle", 1}}), "1"},
        {Value::map({{"silver_christmas_puzzle", 1}}), "1"},
        {Value::map({{"christmas_tree_token", 1}}), drawnCount("christmas_tree_token"), "star"},
        {Value::map({{"coins", 1}}), coins(dollar / 10) + "-" + coins(dollar), "coins"},
        {Value::map({{"chips", 1}}), drawnCount("chips"), "chip"},
        {Value::map({{"atw", Value::list({0, 1, 0, 0, 0})}}), drawnCount("bag_rare"), "bag"}};
    // drawnCount leaves the amount empty for a kind that no draw gives, and such a kind isn't
    // listed.
    std::erase_if(rewards, [](const RuleReward& reward) { return reward.amount.empty(); });
    return rewards;
}

void fillRafflePromotion(PlainPage& page) {
    page.text = {"CHRISTMAS_RAFFLE.about"};
    page.prize = Value::map({{"gold_christmas_puzzle", 1}, {"silver_christmas_puzzle", 1}});
    const auto open = [](ActivityBaseDialog& popup) {
        // The popup's callback is handed on, so that it goes with the machine's screen and not
        // with this popup.
        christmasRaffle().showScreen(RAFFLE_SCREEN::MACHINE, {}, popup.takeCallback());
    };
    page.buttons = {plain::button("btn_play", {"COMMON_BUTTON.theme_play_now"}, open).closing()};
}

void fillRaffleRules(PlainPage& page) {
    page.text = {"CHRISTMAS_RAFFLE.rules"};
    // A reward that yields no items gets an empty prize, and its icon stands in. The two puzzle
    // pieces name no icon and rely on the kinds that addRaffleRewardKinds adds.
    for (const auto& [reward, amount, icon] : getRewardConfigInRule())
        page.choices.push_back({.text = plain::words(amount),
                                .prize = rewardItems(reward).empty() ? Value() : reward,
                                .icon = icon,
                                .textIsAmount = true});
}

void fillRaffleOffers(PlainPage& page) {
    const Value offers = christmasRaffle().record()["christmas_lottery_pay_item"];
    page.text = {"CHRISTMAS_RAFFLE.offer"};
    // Shows the offers there are, up to getLotteryPayMaxCount(). With an empty list the page has
    // its text alone.
    for (size_t i = 0; i < std::min(offers.size(), c60036Controller::getLotteryPayMaxCount()); ++i)
        page.lines.push_back({.text = {"CHRISTMAS_RAFFLE.x_draws", {offers[i]["christmas_token"].asInt()}},
                              .prize = offers[i],
                              .button = plain::buy(offers[i])});
}

void fillJigsaws(PlainPage& page) {
    const c60036Controller& raffle = christmasRaffle();
    const Value status = raffle.record();
    page.title = {"CHRISTMAS_RAFFLE.jigsaw"};
    for (const std::string jigsaw : {"gold", "silver"}) {
        const Value prize = status[jigsaw + "_prize"];
        // Captures by value, as the button is pressed after this loop's variables are gone. The
        // prize screen's close handler reads puzzle_type to tell which jigsaw to collect.
        const auto showPrize = [=] {
            christmasRaffle().showScreen(RAFFLE_SCREEN::JIGSAW_PRIZE,
                                         Value::map({{"puzzle_type", jigsaw}, {"prize", prize}, {"delay", 0}}));
        };
        // The goal is the length of the jigsaw's list in the record: 4 counted pieces with a list
        // of 9 make 4 of 9.
        page.lines.push_back(
            {.text = {"CHRISTMAS_RAFFLE.jigsaw_" + jigsaw},
             .progress = {static_cast<double>(raffle.countPieces(jigsaw)), static_cast<double>(status[jigsaw].size())},
             .prize = prize,
             .button = plain::collect(showPrize).onlyIf(raffle.isJigsawComplete(jigsaw)),
             .lit = jigsaw == "gold"});
    }
    page.buttons = {plain::button("btn_jigsaw_rules", {"CHRISTMAS_RAFFLE.how_to_play"},
                                  [] { christmasRaffle().showScreen(RAFFLE_SCREEN::JIGSAW_RULES); })};
}

void fillJigsawRules(PlainPage& page) {
    page.title = {"CHRISTMAS_RAFFLE.jigsaw"};
    page.text = {"CHRISTMAS_RAFFLE.jigsaw_rules"};
}

/// It collects however it is closed.
PlainRow rafflePrizeRow(PlainCall collect) {
    // showPrize gets an empty call, because the collecting is left to onClose; doing it in both
    // would send the request twice.
    return {.activities = {c60036Controller::kName},
            .fill = plain::showPrize("prize", [] {}),
            .outlasts = true,
            .onClose = std::move(collect)};
}

void addRafflePopups() {
    popups().mergePopupConfig(
        {{RAFFLE_SCREEN::MACHINE, {popup<RaffleMachineDialog>, {DOWNLOAD_TYPE::SYSTEM, c60036Controller::kName}}}});
    // The first entry spells out its pair, and the braced ones after it take their type from it.
    // Both promotion keys share one page.
    for (const auto& [key, fill] : {std::pair{"christmas_raffle_popup", &fillRafflePromotion},
                                    {"christmas_raffle_levelup", fillRafflePromotion},
                                    {RAFFLE_SCREEN::OFFER, fillRaffleOffers},
                                    {RAFFLE_SCREEN::RULES, fillRaffleRules},
                                    {RAFFLE_SCREEN::JIGSAW, fillJigsaws},
                                    {RAFFLE_SCREEN::JIGSAW_RULES, fillJigsawRules}})
        addPlainPopup({.key = key, .activities = {c60036Controller::kName}, .fill = fill});
    // Whether to collect is asked at closing time: without a getDisconnectSpin() the popup closes
    // and sends nothing.
    addPlainPopups({RAFFLE_SCREEN::PRIZE, RAFFLE_SCREEN::PRIZES}, rafflePrizeRow([] {
                       if (christmasRaffle().getDisconnectSpin()) christmasRaffle().sendChristmasLotteryCollect();
                   }));
    addPlainPopups({RAFFLE_SCREEN::JIGSAW_PRIZE}, rafflePrizeRow([](ActivityBaseDialog& popup) {
                       christmasRaffle().sendChristmasPuzzleCollect(popup.data["puzzle_type"].text());
                   }));
}

void addRaffleRewardKinds() {
    // Tokens are credited by handing over the status that comes with the prize, not by adding up
    // its count here.
    const auto takeTokens = [](const Value&, const Value& prize) {
        christmasRaffle().collectToken(prize["christmas_lottery_status"]);
    };
    addRewardKinds(
        {{.name = "gold_christmas_puzzle",
          .icon = "activities/christmas_raffle/nopack/golden_puzzle.png",
          .info = "CHRISTMAS_RAFFLE.piece_info"},
         {.name = "silver_christmas_puzzle",
          .icon = "activities/christmas_raffle/nopack/silver_puzzle.png",
          .info = "CHRISTMAS_RAFFLE.piece_info"},
         {.name = "christmas_token", .icon = "activities/christmas_raffle/nopack/token.png", .credit = takeTokens}});
}

}

void loadChristmasRaffle() {
    christmasRaffle().load();
    addRaffleRewardKinds();
    addRafflePopups();
}

}
