/*
 * Drives a prize wheel whose result comes from the server. _record is the last lucky_draw block
 * that was kept, and both replies pass through setLuckyDrawData before an event refreshes the
 * page, so the page follows the new record. While a spin's prize waits in the record, fillPage
 * offers only collecting, which collectLuckyDraw asks for. A prize left over at login is collected
 * through the lobby's enter handler instead.
 */
#include "src/Systems/ActComps/Operation/LuckyDraw.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/WheelBoard.h"
#include "src/Network/Requests.h"

namespace ravo {

void LuckyDraw::load() {
    namespace events = EVENTNAMES::LIVE_LOTTERY_TICKETS;
    systems().addRoutes({{"lucky_draw_spin", [this](const Value& data) { onLuckyDrawSpin(data); }},
                         {"collect_lucky_draw", [this](const Value& data) { onCollectLuckyDraw(data); }}});
    addPlainPopup({.key = "live_lottery_tickets_popup",
                   .fill = [this](PlainPage& page) { fillPage(page); },
                   .refreshOn = {std::string(events::SPIN_ANIMATION), std::string(events::HIDE_REWARD_POP),
                                 std::string(events::UPDATE_SPIN)},
                   .board = [] { return std::make_unique<WheelBoard>(); }});
    activities::addEnterHandler("lucky_draw_collect", [this](const Value&, Once<> next) {
        // The prize may have been collected since login queued this; the lobby then just goes on.
        if (getWhellDisconnect() == 0) return next();
        collectLuckyDraw(std::move(next));
    });
}

void LuckyDraw::setLuckyDrawData(const Value& data, bool is_login) {
    if (!keepBlock(data["lucky_draw"], _record)) return;
    if (is_login && getWhellDisconnect() > 0) activities::addEnterHandleData("lucky_draw_collect", true);
}

int64_t LuckyDraw::getShowWheelTime() const { return _record["end_ts"].asInt() - serverSeconds(); }
bool LuckyDraw::isShowStorLotterySpin() const { return activities::canPlay("live_lottery_tickets") && isShowWheel(); }

int64_t LuckyDraw::getWhellDisconnect() const {
    const Value& index = _record["disconnect"]["win_index"];
    // win_index counts from 0, so the first wedge and no prize could look alike. Adding 1 keeps
    // them apart: index 0 gives 1, index 4 gives 5, and no index gives 0.
    return index ? static_cast<int>(index.asInt()) + int64_t{1} : 0;
}

// ---- Commands ----

void LuckyDraw::luckyDrawSpin() { activities::send("lucky_draw_spin"); }

void LuckyDraw::collectLuckyDraw(Once<> answered) {
    sendRequest("collect_lucky_draw", Value::map(), {.resend = true, .modalForTap = true},
                [answered = SharedCallback(std::move(answered))](const Answer&) { answered(); });
}

void LuckyDraw::onLuckyDrawSpin(const Value& data) {
    setLuckyDrawData(data);
    activities::pushEvent(EVENTNAMES::LIVE_LOTTERY_TICKETS::SPIN_ANIMATION);
}

void LuckyDraw::onCollectLuckyDraw(const Value& data) {
    setLuckyDrawData(data);
    // After a login he hasn't tapped for it, and has to be told what it is.
    const std::string title = poster::inCapitals(ActivityCenterControl::getEntry("live_lottery_tickets")->title());
    collectCommonReward(data, {.update_chips = true, .title = {.string_base = title}},
                        [] { activities::pushEvent(EVENTNAMES::LIVE_LOTTERY_TICKETS::HIDE_REWARD_POP); });
}

// ---- Its page ----

void LuckyDraw::fillPage(PlainPage& page) {
    // The free first spin isn't part of spin_num: with spin_num 2 and first_spin 0 the page shows
    // 3.
    const int64_t spins = getWhellSpinNum() + (isWhellSpinFirst() ? 1 : 0);
    const int64_t won = getWhellDisconnect();
    if (won > 0) page.headline = {"PLAIN_POPUP.you_won"};
    page.text = {"OPERATION.spins_left", {spins}};
    // The size before the push plus 1 is the number of the prize being added, so with won at 3 the
    // third is marked; won at 0 marks none.
    for (const Value& prize : getWhellReward().items())
        page.choices.push_back({.prize = prize, .won = std::ssize(page.choices) + 1 == won});

    // A waiting prize comes first, so no new spin is offered before it is collected. The store
    // takes the place of the spin button when the spins run out while the wheel is still on.
    if (won > 0)
        page.buttons = {plain::collect([this] { collectLuckyDraw(); })};
    else if (spins == 0 && isShowStorLotterySpin())
        page.buttons = {plain::store()};
    else
        page.buttons = {plain::button("btn_spin", {"PLAIN_POPUP.spin"}, [this] { luckyDrawSpin(); }).onlyIf(spins > 0)};
}

}
