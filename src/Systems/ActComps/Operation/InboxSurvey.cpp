/*
 * Runs a three-question survey from an inbox line and claims its prize at the end. setStatus
 * builds _record, which decides through isInboxSurveyCanShow whether the line and the questions
 * appear. The progress lives in device settings: the answers so far and the number of the next
 * question. fillPage shows that question, answer stores the choice and advances the number, and
 * after the third question handIn reports the answers, claims the prize and resets the settings.
 */
#include "src/Systems/ActComps/Operation/InboxSurvey.h"

#include "src/Common/Reports.h"
#include "src/Common/ServerClock.h"
#include "src/Common/libMM.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/Gift/Inbox.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Operation/SurveyCommands.h"

#include <fmt/core.h>

#include <algorithm>

namespace ravo {

namespace {

constexpr std::string_view kInboxSurveyType = "survey_20240117";
constexpr int kInboxSurveyLevel = 20;
constexpr int kInboxSurveyQuestions = 3;
constexpr int kInboxSurveyChoices = 3;

/// The players of a device answer on their own.
std::string inboxSurveySetting(std::string_view field) {
    return fmt::format("inbox_survey_{}_20240117_{}", field, User::getInstance().getUserId());
}

}

void InboxSurvey::load() {
    addPlainPopup({.key = "survey_time_popup",
                   .fill = [this](PlainPage& page) { fillPage(page); },
                   .refreshOn = {std::string(EVENTNAMES::INBOX::UPDATE_SURVEY)}});
    addPlainPopup({.key = "inbox_survey",
                   .look = ActivityLook{"INBOX.title_survey", "blue", "stripes", "mission"},
                   .fill = [this](PlainPage& page) { fillPage(page); },
                   .timeLeft = [this] { return activities::leftUntil(_record["end_ts"]); }});
    inbox().addSource({.lines = [this] {
        Value news = Value::list();
        mergeInboxSurveyDataToNews(news);
        std::vector<PlainLine> lines;
        for (const Value& entry : news.items())
            lines.push_back({.text = {entry["title_key"].asText()},
                             .prize = _record["prize"],
                             .button = inboxButton([] { activities::openPopup("inbox_survey", true); })});
        return lines;
    }});
}

void InboxSurvey::setStatus(const Value& survey_status) {
    if (!survey_status) return;
    _record = Value::map({{"collect_flg", survey_status["survey_collect_flag_20240117"]},
                          {"end_ts", survey_status["survey_20240117_end_ts"]},
                          {"prize", survey_status["survey_20240117_prize"]}});
}

bool InboxSurvey::isInboxSurveyCanShow() const {
    // The server clock is divided by 1000 to compare it with end_ts, and the survey is already
    // over in the very second of end_ts. Level 20 itself is enough.
    return _record["collect_flg"] != 1 && _record["end_ts"].asNumber() > getServerTime() / 1000 &&
           User::getInstance().getLevel() >= kInboxSurveyLevel;
}

void InboxSurvey::mergeInboxSurveyDataToNews(Value& list) const {
    if (!isInboxSurveyCanShow()) return;
    list.push(Value::map({{"end_ts", _record["end_ts"]},
                          {"title", "SURVEY & REWARDS"},
                          {"is_survey", true},
                          {"mul_language_title", true},
                          {"title_key", "INBOX.title_survey"}}));
}

// ---- What the device keeps ----

void InboxSurvey::saveInboxSurveyRecord(const Value& record) {
    libMM::setStringForKey(inboxSurveySetting("record"), record ? json::write(record) : "[]");
}

Value InboxSurvey::getInboxSurveyRecord() {
    // Stored text that gives no value counts as no answers yet, so that answer has a list to write
    // into.
    const Value record = json::parse(libMM::getStringForKey(inboxSurveySetting("record"), "[]"));
    return record ? record : Value::list();
}

void InboxSurvey::saveInboxSurveyState(int64_t state) { libMM::setIntegerForKey(inboxSurveySetting("state"), state); }
int64_t InboxSurvey::getInboxSurveyState() { return libMM::getIntegerForKey(inboxSurveySetting("state"), 1); }

// ---- Its page ----

void InboxSurvey::fillPage(PlainPage& page) {
    if (!isInboxSurveyCanShow())
        return page.finish({_record["collect_flg"] == 1 ? "OPERATION.thanks" : "INBOX.no_survey"});
    page.prize = _record["prize"];
    const int64_t question = std::max<int64_t>(getInboxSurveyState(), 1);
    // answer stores 4 before it calls handIn. If the app stops in between, the next visit lands
    // here, and the button hands in the answers that are still stored.
    if (question > kInboxSurveyQuestions) {
        page.text = {"OPERATION.thanks"};
        page.buttons = {plain::collect([this] { handIn(); }).closing()};
        return;
    }
    page.text = {"INBOX.questions", {question}};
    // Counts the answered questions: on question 2 the bar stands at 1 of 3.
    page.progress = {static_cast<double>(question - 1), kInboxSurveyQuestions, "PLAIN_POPUP.bar_questions"};
    for (int choice = 1; choice <= kInboxSurveyChoices; ++choice) {
        const PlainButton choose =
            plain::button("btn", {"CATALOGUE.choose"}, [this, question, choice] { answer(question, choice); });
        // Only the last question's button closes the popup; the earlier ones leave it open for the
        // next question.
        page.lines.push_back({.text = {"INBOX.choices_" + std::to_string(question), {choice}},
                              .button = question == kInboxSurveyQuestions ? choose.closing() : choose});
    }
}

void InboxSurvey::answer(int64_t question, int choice) {
    // The list counts from 0 and the questions from 1: choice 2 for question 1 goes to index 0,
    // and the state becomes 2. Writing by index means that a question answered twice keeps the
    // later choice.
    saveInboxSurveyRecord(getInboxSurveyRecord().set(question - 1, choice));
    saveInboxSurveyState(question + 1);
    if (question == kInboxSurveyQuestions) handIn();  // the survey may end before he takes its prize
}

void InboxSurvey::handIn() {
    // The report reads the stored answers, so it has to come before they are cleared. Marking the
    // survey as collected then makes isInboxSurveyCanShow false without waiting for a new status.
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"msg", kInboxSurveyType}, {"answer", getInboxSurveyRecord()}}));
    surveys::sendCollectSurveyReward(kInboxSurveyType);
    setInboxSurveyCollected();
    saveInboxSurveyRecord({});
    saveInboxSurveyState();
}

}
