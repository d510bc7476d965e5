/*
 * Passes each server reply on to the parts that need it and keeps only the spin-up's farewell
 * prize itself. load() registers popups, routes and handlers; afterwards setData feeds the parts,
 * with the source of the reply deciding on extras for login and purchases. Survey status can come
 * with many replies, so it runs through takeSurveyStatus, which updates three parts together.
 */
#include "src/Systems/ActComps/Operation/ActivityComponent_Operation.h"

#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActComps/Operation/Links.h"
#include "src/Systems/ActComps/Operation/NewInboxNotice.h"
#include "src/Systems/ActComps/Operation/PCDeal.h"
#include "src/Systems/ActComps/Operation/TextField.h"

namespace ravo {

ActivityComponent& components::Operation() { return activity<ActivityComponent_Operation>(); }

void ActivityComponent_Operation::load() {
    loadTextField();
    loadPagePopups();
    luckyDraw.load();
    inboxSurvey.load();
    adverts.load();
    email.load();
    phone.load();
    survey.load();
    social.load();
    newInbox::load();
    pcDeal::load();

    route("collect_survey_reward", &ActivityComponent_Operation::onCollectSurveyReward);
    route("refresh_survey_status", &ActivityComponent_Operation::onCollectSurveyStatus);
    addPlainPayment({"collect_survey_reward", ""});

    route("collect_spinup_close_reward", &ActivityComponent_Operation::onCollectSpinupCloseReward);
    // The popup closes on the event that onCollectSpinupCloseReward sends, not on the tap of its
    // button.
    addPlainPopup({.key = "spinup_close_popup",
                   .fill = [this](PlainPage& page) { fillSpinupClose(page); },
                   .closeOn = {std::string(EVENTNAMES::ACTIVITY_C_SPECIAL::SPINUP_CLOSE_COLLECT)}});
}

// The parts are overwritten in place and not created anew, so their addresses stay the same for
// handlers that hold a pointer to them. load() is not run again here.
void ActivityComponent_Operation::reset() {
    email = {};
    phone = {};
    survey = {};
    inboxSurvey = {};
    adverts = {};
    social = {};
    luckyDraw = {};
    _spinupClose = {};
}

void ActivityComponent_Operation::setData(const Value& data, std::string_view from) {
    email.setData(data["user_info"]);
    takeSurveyStatus(data);
    social.setData(data);
    phone.setData(data);
    luckyDraw.setLuckyDrawData(data, from == FROM::LOGIN);
    // Sent after the draw has taken the data, so that listeners read the new state, and only for a
    // purchase that brought draw data.
    if (from == FROM::COLLECT_STORE && data.has("lucky_draw"))
        activities::pushEvent(EVENTNAMES::LIVE_LOTTERY_TICKETS::UPDATE_SPIN);
    keepBlock(data["spinup_close_prize"], _spinupClose);
    if (from == FROM::LOGIN) pcDeal::onLogin(data);
    if (from == FROM::COLLECT_STORE) pcDeal::onCollectStore(data);
}

void ActivityComponent_Operation::afterLoginSchedule(const Value&) { newInbox::onLoginCheckNewInboxJumpup(); }

void ActivityComponent_Operation::onBatchSpin(const Value& data) {
    // The dialog is considered only when this reply brought a survey status; an old status does
    // not trigger it.
    if (takeSurveyStatus(data)) survey.checkShowComebackUserDialog();
}

// ---- Surveys ----

bool ActivityComponent_Operation::takeSurveyStatus(const Value& data) {
    if (!data.has("survey_status")) return false;
    setComebackUserData(data["survey_status"]);
    return true;
}

void ActivityComponent_Operation::setComebackUserData(const Value& survey_status) {
    // These three each take the status for themselves, so they must be updated together or they
    // would disagree.
    survey.setStatus(survey_status);
    inboxSurvey.setStatus(survey_status);
    adverts.setStatus(survey_status);
}

void ActivityComponent_Operation::onCollectSurveyReward(const Value& data) {
    setComebackUserData(data["survey_status"]);
    // Both events follow the new status, so the inbox redraws with it.
    activities::pushEvent(EVENTNAMES::INBOX::UPDATE_COUPON);
    activities::pushEvent(EVENTNAMES::INBOX::UPDATE_SURVEY);
}

void ActivityComponent_Operation::onCollectSurveyStatus(const Value& data) {
    if (data && !data.has("survey_status")) activities::pushEvent(EVENTNAMES::INBOX::UPDATE_SURVEY);
}

// ---- The spin-up's farewell ----

void ActivityComponent_Operation::fillSpinupClose(PlainPage& page) const {
    page.text = {"OPERATION.spinup_close"};
    // Without a prize block, or once it is collected, the page keeps its text but offers neither
    // prize nor button.
    if (!_spinupClose || isSpinupCloseCollected()) return;
    page.prize = Value::map({{"coins", getSpinupCloseCoinData()}});
    page.buttons = {plain::collect([] { activities::send("collect_spinup_close_reward"); })};
}

void ActivityComponent_Operation::onCollectSpinupCloseReward(const Value& data) {
    // Stores the collected mark before the event, so that isSpinupCloseCollected() is already
    // right for its listeners.
    if (keepBlock(data["spinup_close_prize"], _spinupClose))
        activities::pushEvent(EVENTNAMES::ACTIVITY_C_SPECIAL::SPINUP_CLOSE_COLLECT);
    const double win = amount(data["prize_result"]["win"]);
    // A reply without a win leaves both the balance and the header as they are. The block above is
    // handled either way.
    if (win <= 0) return;
    User::getInstance().addCoins(win, 1);
    User::getInstance().refreshHeaderCoins();
}

}
