/*
 * Offers a one-question survey as a popup with three possible answers and claims a reward for
 * whichever is chosen. setStatus copies the status flags into _flags, and the checks and fillPage
 * read them from there. showComebackUserDialog opens the popup that fillPage builds; choosing an
 * answer reports it and then asks for the reward.
 */
#include "src/Systems/ActComps/Operation/ComebackSurvey.h"

#include "src/Absent/UserGuideControl.h"
#include "src/Common/Reports.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/ActComps/Operation/SurveyCommands.h"

namespace ravo {

namespace {

constexpr int kComebackAnswers = 3;

// The answer, 1 to 3, goes into the report only; the reward request doesn't carry it.
void answerComebackSurvey(int answer) {
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"msg", surveys::kDefaultType}, {"answer", answer}}));
    surveys::sendCollectSurveyReward();
}

}

void ComebackSurvey::load() {
    addPlainPopup({.key = "comeback_user_popup",
                   .fill = [this](PlainPage& page) { fillPage(page); },
                   .timeLeft = [] { return -1; },
                   .outlasts = true});
}

void ComebackSurvey::setStatus(const Value& survey_status) {
    takeFields(survey_status, _flags,
               {{"lobby_display_flag_20211216", "showStatus"},
                {"reward_collect_flag_20211216", "rewardStatus"},
                {"survey_popup_flag_20211216", "popupStatus"},
                {"survey_20231227_prize", "prize"}});
}

bool ComebackSurvey::canShowComebackUserLobby() const {
    return _flags["showStatus"] == 1 && !UserGuideControl::getInstance().isNewUser();
}

bool ComebackSurvey::canShowComebackUserPopup() const {
    return _flags["popupStatus"] == 1 && !UserGuideControl::getInstance().isNewUser();
}

void ComebackSurvey::checkShowComebackUserDialog(Once<> callback) {
    // The callback also runs when nothing is shown, so that whatever waits for it moves on.
    if (!canShowComebackUserPopup()) return callback();
    showComebackUserDialog({}, std::move(callback));
}

void ComebackSurvey::showComebackUserDialog(Value data, Once<> callback, bool overlap) {
    if (!activities::canPlay("comeback_user")) return callback();
    // Cleared before opening, so canShowComebackUserPopup stays false until a later setStatus
    // brings the flag as 1 again.
    _flags.set("popupStatus", 0);
    activities::openPopup("comeback_user_popup", overlap, data.set("delay", 0), std::move(callback),
                          activities::Queue::Front);
}

void ComebackSurvey::fillPage(PlainPage& page) const {
    page.text = {canRewardComebackUser() ? "OPERATION.survey" : "OPERATION.thanks"};
    // Without a reward to give, the page stays a plain thank-you with no prize and no answers.
    if (!canRewardComebackUser()) return;
    page.prize = _flags["prize"];
    for (int answer = 1; answer <= kComebackAnswers; ++answer)
        page.lines.push_back(
            {.text = {"OPERATION.answers", {answer}},
             .button = plain::ok().after([answer] { answerComebackSurvey(answer); }).saying({"CATALOGUE.choose"})});
}

}
