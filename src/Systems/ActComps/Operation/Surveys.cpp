/*
 * Runs the survey for returning players on three flags kept from the server's status.
 * checkShowComebackUserDialog opens the popup, a chosen answer is sent as a command, and the reply
 * returns through the route to onCollectSurveyReward, which updates the flags and tells the inbox.
 */
#include "src/Systems/ActComps/Operation/Surveys.h"

#include "src/Systems/Absent/UserGuideControl.h"
#include "src/Systems/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/SystemController.h"

namespace ravo {

namespace {

// Unlike the shared command of the same name, this one carries the chosen answer, 1 to 3.
void sendCollectSurveyReward(int answer) {
    activities::send("collect_survey_reward", Value::map({{"survey_type", "survey_20231227"}, {"answer", answer}}));
}

}

void ComebackSurvey::load() {
    systems().addRoutes({{"collect_survey_reward", [this](const Value& data) { onCollectSurveyReward(data); }}});
    addPlainPopup({.key = "comeback_user_popup",
                   .fill =
                       [this](PlainPage& page) {
                           // While the reward is open the page lists three answers; afterwards the
                           // loop does not start and the thanks stand alone.
                           page.text = {canRewardComebackUser() ? "OPERATION.survey" : "OPERATION.thanks"};
                           for (int answer = 1; canRewardComebackUser() && answer <= 3; ++answer)
                               page.lines.push_back(
                                   {.text = {"OPERATION.answers", {answer}},
                                    .button = plain::ok().after([answer] { sendCollectSurveyReward(answer); })});
                       },
                   .pays = {{"collect_survey_reward", ""}},
                   .timeLeft = [] { return -1; },
                   .outlasts = true});
}

void ComebackSurvey::setComebackUserData(const Value& status) {
    // Server names are mapped to short ones here, and the other methods read the short ones.
    takeFields(status, _flags,
               {{"lobby_display_flag_20211216", "showStatus"},
                {"reward_collect_flag_20211216", "rewardStatus"},
                {"survey_popup_flag_20211216", "popupStatus"}});
}

bool ComebackSurvey::canShowComebackUserLobby() const {
    return _flags["showStatus"] == 1 && !UserGuideControl::getInstance().isNewUser();
}

void ComebackSurvey::checkShowComebackUserDialog() {
    // Both early returns come before the flag is cleared, so a later call can still open the
    // popup.
    if (_flags["popupStatus"] != 1 || UserGuideControl::getInstance().isNewUser()) return;
    if (!activities::canPlay("comeback_user")) return;
    // Cleared before opening, so that a second call does not open it again unless a new status
    // sets the flag back to 1.
    _flags.set("popupStatus", 0);
    activities::openPopup("comeback_user_popup", false, Value::map({{"delay", 0}}), {}, activities::Queue::Front);
}

void ComebackSurvey::onCollectSurveyReward(const Value& data) {
    // The flags are stored first, so whoever handles the events reads the new state.
    setComebackUserData(data["survey_status"]);
    activities::pushEvent(EVENTNAMES::INBOX::UPDATE_COUPON);
    activities::pushEvent(EVENTNAMES::INBOX::UPDATE_SURVEY);
}

}
