// The survey for players who came back ("comeback_user"), and those of the inbox ("survey_time").
// docs/protocol/operations.md. The client clears what a `survey_status` lacks, so each one describes them all.

#include "server/ActivityFeature.h"
#include "server/GameServer.h"
#include "server/LowestBet.h"
#include "server/activities/Rules.h"
#include "server/features/comeback/Returning.h"

namespace ravo::server {

namespace {

constexpr std::string_view kComebackSurvey = "survey_20231227", kInboxSurvey = "survey_20240117";
constexpr const char* kWebSurveyDates[] = {"20240204", "20240217"};
/// The player has been offered the comeback survey. He may answer it after its end too: the page may still be open.
constexpr const char* kUnanswered = "unanswered";

/// Without the survey for who came back: it neither shows nor pays.
const Value kNoComebackSurvey = Value::map({{"lobby_display_flag_20211216", 0}, {"reward_collect_flag_20211216", 1}});

Value surveyPrize(Request& request) { return coinPrize(atHisBets(request, 1'000'000)); }

/// Who has been offered it may still answer it after its end.
void offerComebackSurvey(Request& request) {
    const auto comeback = ActivityFeature::open(request, {"comeback_user"});
    if (comeback && !comeback->state["paid"].has(kComebackSurvey)) comeback->state.set(kUnanswered, true);
}

Value surveyStatus(Request& request) {
    Value status;
    const ActivityPlay comeback = ActivityFeature::openAnyTime(request, {"comeback_user"});
    const bool isDue = comeback.state.has(kUnanswered);
    if (comeback.isOn() || isDue) {
        status.set("lobby_display_flag_20211216", comeback.isOn() && isDue ? 1 : 0);
        status.set("reward_collect_flag_20211216", isDue ? 0 : 1).set("survey_20231227_prize", surveyPrize(request));
    }
    if (const auto inbox = ActivityFeature::open(request, {"survey_time"})) {
        if (!status) status = kNoComebackSurvey;
        const Value& paid = inbox->state["paid"];
        status.set("survey_collect_flag_20240117", paid.has(kInboxSurvey) ? 1 : 0);
        status.set("survey_20240117_end_ts", inbox->run.end).set("survey_20240117_prize", surveyPrize(request));
        for (const std::string date : kWebSurveyDates) {
            if (paid.has("survey_" + date)) continue;
            status.set("survey_collect_flag_" + date, 0).set("survey_" + date + "_end_ts", inbox->run.end);
            if (inbox->state["visited"].has("survey_" + date)) status.set("survey_visit_flag_" + date, 1);
        }
        if (inbox->run.fields.has("app")) status.set("survey_20240204_uid", request.player().id());
    }
    return status;
}

void addSurveyStatus(Request& request, Value& reply) {
    offerComebackSurvey(request);
    tellBlock(request, reply, "surveys", "survey_status", surveyStatus(request), kNoComebackSurvey);
}

Value paySurvey(ActivityPlay& play, std::string_view type) {
    if (play.state["paid"].has(type)) return play.request.refuse("this survey is paid");
    play.state.edit("paid").set(type, true);
    Value reply = play.request.grant(surveyPrize(play.request));
    addSurveyStatus(play.request, reply);
    return reply;
}

bool isWebSurvey(std::string_view type) {
    return std::ranges::any_of(kWebSurveyDates, [type](const std::string& date) { return type == "survey_" + date; });
}

/// Its popup comes once, with a spin.
void addComebackSurvey(Commands& commands) {
    ActivityFeature survey(commands, {"comeback_user"});
    survey.admits(admitsReturning);
    survey.onPaidSpin([](ActivityPlay& play, const Spin&, Value& result) {
        if (play.state.has("asked") || play.state.has("paid")) return;
        play.state.set("asked", true);
        offerComebackSurvey(play.request);
        result.set("survey_status", surveyStatus(play.request).set("survey_popup_flag_20211216", 1));
    });
    survey.keeps({kUnanswered});
    survey.addAnyTime("collect_survey_reward", [](ActivityPlay& play) {
        if (play.request.data["survey_type"] != kComebackSurvey) return Value();
        if (!play.isOn() && !play.state.has(kUnanswered)) return play.request.refuse("no survey is open");
        play.state.erase(kUnanswered);
        return paySurvey(play, kComebackSurvey);
    });
}

/// A survey on the web counts as answered once the player has gone to its page.
void addInboxSurveys(Commands& commands) {
    ActivityFeature surveys(commands, {"survey_time"});
    surveys.owes([](ActivityPlay& play) {
        Sale sum;
        for (const auto& [type, visited] : play.state["visited"].fields())
            if (!play.state["paid"].has(type)) sum.addBonus(surveyPrize(play.request));
        return sum.bonus;
    });
    surveys.add("refresh_survey_status", [](ActivityPlay& play) {
        const std::string type = play.request.data["survey_type"].asText();
        if (isWebSurvey(type)) play.state.edit("visited").set(type, true);
        return Value::map();
    });
    surveys.add("collect_survey_reward", [](ActivityPlay& play) {
        const std::string type = play.request.data["survey_type"].asText();
        return type == kInboxSurvey || play.state["visited"].has(type) ? paySurvey(play, type) : Value();
    });
}

}

void loadSurveys(Commands& commands) {
    commands.join("login", addSurveyStatus);
    commands.join("keepalive", addSurveyStatus);
    addComebackSurvey(commands);
    addInboxSurveys(commands);
}

}
