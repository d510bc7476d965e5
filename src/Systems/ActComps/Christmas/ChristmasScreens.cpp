// Christmas's popups, sidebar icons and notices.

#include "src/Common/Tables.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/ActComps/Christmas/ActivityComponent_Christmas.h"
#include "src/Systems/ActComps/Holidays/HolidayPages.h"

namespace ravo {

namespace {

ActivityComponent_Christmas& christmas() { return activity<ActivityComponent_Christmas>(); }

/// `count` boxes are not collected yet; `unsold` of them are not bought.
bool deliveryWaits() {
    const Value& record = christmas().getChristmasDeliveryData();
    // With count 3 and unsold 2, one box is bought and waits; with 2 and 2 none does.
    return record["count"].asInt() > record["unsold"].asInt();
}

int treeNews() {
    const ChristmasTree& tree = christmas().tree;
    // Tokens add one however many there are: 7 tokens count the same as 1.
    return tree.CanCollect60037CooperatePrize() + (tree.get60037TokenCount() > 0);
}

void fillJolly(PlainPage& page) {
    page.text = {"PLAIN_POPUP.about_holiday"};
    holidays::addLink(page, "christmas_countdown", christmas().canPopupChristmasCountDown());
    holidays::addLink(page, "christmas_mission", false, [] { christmas().showChristmasMission(); });
    holidays::addLink(page, "xmas_tree", treeNews() > 0, [] { christmas().tree.show60037MainDialog({}, true); });
    holidays::addLink(page, "christmas_raffle");
    // Linked while boxes are left, whether bought or not; the sold-out page is not linked from
    // here.
    if (christmas().getChristmasDeliveryData()["count"].asInt() > 0)
        holidays::addLink(page, "christmas_delivery", deliveryWaits());
}

/// Shows the days of this week.
void fillCountDown(PlainPage& page) {
    constexpr int kWeek = 7;
    const Value& record = christmas().getChristmasCountDownData();
    const int today = smallNumber(record["index"]);
    // Integer division finds the week's first day: for index 9 it is 9 / 7 * 7 = 7, so places 7 to
    // 13 are shown as days 8 to 14. The loop ends sooner if sign_record does.
    const int first = today / kWeek * kWeek;
    for (int day = first; day < first + kWeek && record["sign_record"].has(day); ++day)
        page.choices.push_back(
            holidays::dayChoice(day + 1, record["prize_config"][day], record["sign_record"][day] != 0, day == today));
    if (!christmas().canPopupChristmasCountDown()) return page.finish(plain::moreTomorrow(page.activity));
    page.text = {"HOLIDAYS.sign_in"};
    const auto sign = [](ActivityBaseDialog& popup) {
        // The button is looked up at the press and handed on, so that a money reward can fly from
        // it when the reply arrives.
        christmas().collectChristmasCountDownReward(deepFind(popup, "btn_collect"));
    };
    // Not closing(): the popup stays for the reply, and SIGN_SUCCESS then refills it, now without
    // this button.
    page.buttons = {plain::collect(sign)};
}

void fillDelivery(PlainPage& page) {
    const Value& record = christmas().getChristmasDeliveryData();
    // Bought boxes come before the sale: while one waits, the page shows its prize and offers no
    // purchase.
    if (deliveryWaits())
        return holidays::showDrawn(page, record["prize"], [] { christmas().sendCollectChristmasDelievry(); });
    if (record["count"].asInt() <= 0) {
        page.text = {"HOLIDAYS.sold_out"};
        return;
    }
    // Here count is above 0 and not above unsold, so the boxes left are all still for sale.
    page.headline = {"PLAIN_POPUP.x_left", {record["count"].asInt()}};
    page.text = {"HOLIDAYS.about_delivery"};
    page.sell(record["pay_item"], {.stays = true});
}

void fillChristmasMission(PlainPage& page) {
    const Value& task = christmas().getChristmasMissionData();
    // The list is empty until a mission arrives, and also when a status has no task_info; the page
    // then stays blank instead of asking for zero spins.
    if (task.empty()) return;
    page.text = {"PLAIN_POPUP.spin_x_times", {task[2].asInt()}};
    page.prize = task[3];
    page.progress = {task[1].asNumber(), task[2].asNumber(), "PLAIN_POPUP.bar_spins"};
    // The line appears only if the last collect's reply held a prize; that reply is kept until the
    // next one.
    if (const Value& last = christmas().getChristmasMissionPrize()["prize_info"])
        page.lines.push_back({.text = {"HOLIDAYS.previous_mission"}, .prize = last, .done = true});
}

// SHOW_TIP carries true for a mission that has just followed another, and no value when progress
// nears the target.
void showMissionTip(const Value& isNew) {
    holidays::showSlotNotice("christmas_mission", "missions", isNew ? "HOLIDAYS.new_mission" : "HOLIDAYS.almost_done");
}

}

void loadChristmasScreens() {
    using festival::events;
    constexpr std::string_view kSigned = EVENTNAMES::CHRISTMAS_COUNTDOWN::SIGN_SUCCESS;
    addPlainPopups({"christmas_jolly_popup", "christmas_jolly_levelup"}, {.fill = fillJolly});
    // Signing changes what fillCountDown draws: the day turns to done and the collect button gives
    // way to the note about tomorrow.
    addPlainPopup({.key = "christmas_countdown_popup", .fill = fillCountDown, .refreshOn = events({kSigned})});
    addPlainPopup({.key = "christmas_delivery_popup", .fill = fillDelivery});
    // Pushed whenever a running mission's record is stored, so an open page follows the progress
    // from spin to spin.
    addPlainPopups({"christmas_mission_popup", "christmas_mission_levelup"},
                   {.fill = fillChristmasMission, .refreshOn = events({EVENTNAMES::ChristmasMission::RELOAD_DATA})});
    EventCenter::getInstance().registerEvent(EVENTNAMES::ChristmasMission::SHOW_TIP, "Christmas", showMissionTip);

    // The count is one for an unsigned day plus the tree's news: an unsigned day with tokens in
    // hand makes 2. The events are those after which this sum may have changed.
    sideIcons().add({.activity = "christmas_jolly",
                     .open = [] { christmas().showChristmasMain(); },
                     .count = [] { return christmas().canPopupChristmasCountDown() + treeNews(); },
                     .events = {kSigned, EVENTNAMES::XMAS_TREE::UPDATE_OUT_RED, EVENTNAMES::XMAS_TREE::COLLECT_PRIZE}});
    sideIcons().add({.activity = "christmas_mission", .open = [] { christmas().showChristmasMission(); }});
}

}
