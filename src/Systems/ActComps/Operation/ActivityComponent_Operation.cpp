#include "src/Systems/ActComps/Operation/ActivityComponent_Operation.h"

#include "src/Model/User.h"
#include "src/Systems/ActComps/Operation/TextField.h"
#include "src/Systems/ActivityCenter/ActivityComponents.h"
#include "src/Systems/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/Reward/CommonReward.h"

namespace ravo {

ActivityComponent& components::Operation() { return activity<ActivityComponent_Operation>(); }

void ActivityComponent_Operation::load() {
    loadTextField();
    email.load();
    phone.load();
    survey.load();
    route("is_sure_verification_code", &ActivityComponent_Operation::setLuckyDrawData);
    route("lucky_draw_ticket_see", &ActivityComponent_Operation::setLuckyDrawData);
    route("lucky_draw_spin", &ActivityComponent_Operation::onLuckyDrawSpin);
    route("collect_lucky_draw", &ActivityComponent_Operation::onCollectLuckyDraw);
    route("collect_spinup_close_reward", &ActivityComponent_Operation::onCollectSpinupCloseReward);

    addPlainPopup({.key = "live_lottery_tickets_popup",
                   .fill = [this](PlainPage& page) { fillLuckyDraw(page); },
                   .refreshOn = {std::string(EVENTNAMES::LIVE_LOTTERY_TICKETS::SPIN_ANIMATION)},
                   .onOpen =
                       [this] {
                           if (isShowWheel()) activities::send("lucky_draw_ticket_see");
                       }});
    activities::addEnterHandler("lucky_draw_collect", [this](const Value&, Once<> next) {
        if (getWhellDisconnect() > 0) activities::send("collect_lucky_draw");
        next();
    });
    addPlainPopup({.key = "spinup_close_popup", .fill = [this](PlainPage& page) {
                       if (!_spinupClose || isSpinupCloseCollected()) return;
                       page.prize = Value::map({{"coins", _spinupClose["coins"]}});
                       page.buttons = {
                           plain::collect([] { activities::send("collect_spinup_close_reward"); }).closing()};
                   }});
}

void ActivityComponent_Operation::reset() {
    email = {};
    phone = {};
    survey = {};
    _luckyDraw = _spinupClose = {};
}

void ActivityComponent_Operation::setData(const Value& data, std::string_view from) {
    email.setData(data["user_info"]);
    survey.setComebackUserData(data["survey_status"]);
    phone.setData(data);
    if (keepBlock(data["lucky_draw"], _luckyDraw)) {
        if (from == FROM::LOGIN && getWhellDisconnect() > 0) activities::addEnterHandleData("lucky_draw_collect", true);
        if (from == FROM::COLLECT_STORE) activities::pushEvent(EVENTNAMES::LIVE_LOTTERY_TICKETS::UPDATE_SPIN);
    }
    keepBlock(data["spinup_close_prize"], _spinupClose);
}

void ActivityComponent_Operation::onBatchSpin(const Value& data) {
    if (!data.has("survey_status")) return;
    survey.setComebackUserData(data["survey_status"]);
    survey.checkShowComebackUserDialog();
}

// ---- The lucky draw ----

int64_t ActivityComponent_Operation::getWhellDisconnect() const {
    return _luckyDraw["disconnect"]["win_index"].asInt(-1) + 1;
}

void ActivityComponent_Operation::onLuckyDrawSpin(const Value& data) {
    setLuckyDrawData(data);
    activities::pushEvent(EVENTNAMES::LIVE_LOTTERY_TICKETS::SPIN_ANIMATION);
}

void ActivityComponent_Operation::onCollectLuckyDraw(const Value& data) {
    setLuckyDrawData(data);
    collectCommonReward(data, {.update_chips = true},
                        [] { activities::pushEvent(EVENTNAMES::LIVE_LOTTERY_TICKETS::HIDE_REWARD_POP); });
}

void ActivityComponent_Operation::fillLuckyDraw(PlainPage& page) const {
    const int64_t spins = _luckyDraw["spin_num"].asInt() + (_luckyDraw["first_spin"] == 0 ? 1 : 0);
    page.text = {"OPERATION.spins_left", {spins}};
    for (const Value& prize : _luckyDraw["reward"].items())
        page.choices.push_back({.prize = prize, .lit = std::ssize(page.choices) + 1 == getWhellDisconnect()});
    if (getWhellDisconnect() > 0)
        page.buttons = {plain::collect([] { activities::send("collect_lucky_draw"); })};
    else
        page.buttons = {plain::button("btn_spin", {"PLAIN_POPUP.spin"}, [] {
                            activities::send("lucky_draw_spin");
                        }).onlyIf(spins > 0)};
}

// ---- The spin-up's farewell ----

void ActivityComponent_Operation::onCollectSpinupCloseReward(const Value& data) {
    if (keepBlock(data["spinup_close_prize"], _spinupClose))
        activities::pushEvent(EVENTNAMES::ACTIVITY_C_SPECIAL::SPINUP_CLOSE_COLLECT);
    User::getInstance().addCoins(data["prize_result"]["win"].asNumber(), 1);
    User::getInstance().refreshHeaderCoins();
}

}
