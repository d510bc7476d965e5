/*
 * Builds the parts of plain popup pages: lines with a progress bar, links to other activities,
 * ranking rows and the levels of a token pass. The free functions return a piece or write into the
 * page they are handed, and what a tap does waits in a callback behind a button. PassPage turns
 * the levels worked out by a PassWalk into lines, then adds its own buttons according to what is
 * waiting and whether the pass is bought.
 */
#include "src/Systems/ActComps/Holidays/HolidayPages.h"

#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"

namespace ravo::holidays {

// The button depends on the bar alone: 10 of 10 offers it, 9 of 10 does not. That the prize was
// taken is told separately, through `done`.
PlainLine prizeLine(LanguageText text, PlainProgress progress, Value prize, bool isCollected, PlainCall collect) {
    return {.text = std::move(text),
            .progress = progress,
            .prize = std::move(prize),
            .button = plain::collect(std::move(collect)).onlyIf(progress.value >= progress.target),
            .done = isCollected};
}

void addLink(PlainPage& page, std::string_view name, bool hasNews, PlainCall open) {
    if (!activityCenter().hadDownloaded(name)) return;
    // The default action keeps its own copy of the name, because the view may be gone by the time
    // the button is tapped.
    if (!open) open = [name = std::string(name)] { activityPopups().showActivityDialog(name, 0, {}, true); };
    page.lines.push_back({.text = plain::words(poster::inCapitals(ActivityCenterControl::getEntry(name)->title())),
                          .button = plain::button("btn", {"COMMON_BUTTON.go"}, std::move(open)),
                          .lit = hasNews});
}

// Ranks are counted from 1 in the order of the rows; nothing is sorted here, so the rows must come
// best first. The mere presence of `is_myself` marks the player's row, whatever its value.
void addRanking(PlainPage& page, const Value& rows) {
    page.title = {"HOLIDAYS.ranking"};
    int rank = 0;
    for (const Value& row : rows.items()) {
        const bool isOwn = row.has("is_myself");
        const std::string name = isOwn ? LanguageText{"HOLIDAYS.you"}.text() : row["name"].asText();
        page.lines.push_back(plain::rank(++rank, name, row["score"].asNumber(), isOwn));
    }
    if (rows.empty()) page.text = {"HOLIDAYS.no_ranking"};
}

PlainChoice dayChoice(int day, Value prize, bool isSigned, bool isToday) {
    return {.text = {"PLAIN_POPUP.day_x", {day}}, .prize = std::move(prize), .done = isSigned, .lit = isToday};
}

// Replaces the page's buttons instead of adding to them, so that collecting is the one thing left
// to do.
void showDrawn(PlainPage& page, Value prize, PlainCall collect) {
    page.headline = {"PLAIN_POPUP.you_won"};
    page.prize = std::move(prize);
    page.buttons = {plain::collect(std::move(collect))};
}

// ---- Passes ----

LanguageText towardsLevel(int level, bool isReached) {
    return isReached ? LanguageText{} : LanguageText{"HOLIDAYS.next_level", {level}};
}

// Level 1 not reached gives the hint about spins, level 2 not reached names level 2, and a reached
// level gives an empty text.
LanguageText spinTowardsLevel(int level, bool isReached) {
    return level <= 1 && !isReached ? LanguageText{"HOLIDAYS.spin_earns_token"} : towardsLevel(level, isReached);
}

void PassPage::addLevel(PlainPage& page, int level, PlainProgress progress, const PassPrize& free,
                        const PassPrize& paid) const {
    // Used only within this call, so it may capture by reference. The button inside outlives the
    // call and therefore copies the callback, the level and the lane.
    const auto lineOf = [&](const PassPrize& prize, PassLane lane) {
        const bool isPaid = lane == PassLane::Paid;
        return PlainLine{.text = {isPaid ? "HOLIDAYS.pass_level" : "HOLIDAYS.free_level", {level}},
                         .progress = progress,
                         .prize = prize.reward,
                         .button = plain::collect([collect = collect, level, lane] {
                                       collect(level, lane);
                                   }).onlyIf(prize.state == PassPrizeState::Ready),
                         .done = prize.state == PassPrizeState::Collected,
                         .locked = isPaid && !isBought,
                         .lit = isPaid};
    };
    // A level without a free reward gets one line, the paid one.
    if (!free.reward.empty()) page.lines.push_back(lineOf(free, PassLane::Free));
    page.lines.push_back(lineOf(paid, PassLane::Paid));
}

void PassPage::addLevels(PlainPage& page, const PassWalk& walk) const {
    for (size_t i = 0; i < walk.passData.size(); ++i) {
        const PassLevel& level = walk.passData[i];
        // With 3 to show first, levels 1 and 2 are left out; with 0 all are listed. The three
        // lists share the index.
        if (level.target < walk.show_pass_number) continue;
        addLevel(page, level.target, {level.cur_token, level.need_token}, walk.freePrizeData[i], walk.highPrizeData[i]);
    }
}

void PassPage::addButtons(PlainPage& page) const {
    if (waiting > 0) page.buttons.push_back(plain::collect(collectAll).saying({"HOLIDAYS.collect_all"}));
    if (!isBought) {
        const std::string price = convertPriceNew(offer["price"].asNumber());
        page.buttons.push_back(plain::buy(offer, {.stays = true}).saying({"HOLIDAYS.pass_for", {price}}));
    }
    // Reached only with a bought pass and no prize waiting. Buttons that the caller has already
    // put on the page also keep it from finishing.
    if (isFull && page.buttons.empty()) page.finish();
}

}
