/*
 * Supplies the inbox with lines for two web surveys. setStatus rebuilds both adverts from the
 * server's status, lines() picks those that show, and line() builds the text and button.
 * `_visited` joins the steps: a type enters it by a server flag or a press of the button, and from
 * then on its line offers the reward instead of the link.
 */
#include "src/Systems/ActComps/Operation/SurveyAdverts.h"

#include "engine/net/Http.h"
#include "engine/platform/Device.h"
#include "src/Common/Config.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/Gift/Inbox.h"
#include "src/Systems/ActComps/Operation/SurveyCommands.h"
#include "src/UI/CountDown.h"

namespace ravo {

namespace {

constexpr const char* kPlainAdvertType = "survey_20240204";
constexpr const char* kFestivalAdvertType = "survey_20240217";

}

// Zero and below become -1, so callers test for above 0. shows() accepts a missing end before it
// asks here, which is why an advert without an end can still show.
int64_t SurveyAdverts::Advert::leftTime() const {
    const int64_t left = activities::leftUntil(endTS);
    return left > 0 ? left : -1;
}

void SurveyAdverts::load() {
    inbox().addSource({.lines = [this] { return lines(); }});
}

void SurveyAdverts::setStatus(const Value& survey_status) {
    _plain = {survey_status.has("survey_collect_flag_20240204"), survey_status["survey_20240204_end_ts"]};
    _festival = {survey_status.has("survey_collect_flag_20240217"), survey_status["survey_20240217_end_ts"]};
    // A visit flag adds a type, but its absence removes nothing. A visit noted by the button thus
    // survives a status that does not know of it yet.
    if (survey_status.has("survey_visit_flag_20240204")) _visited.insert(kPlainAdvertType);
    if (survey_status.has("survey_visit_flag_20240217")) _visited.insert(kFestivalAdvertType);
    if (survey_status) _uid = survey_status["survey_20240204_uid"];
}

/// A player whom the survey knows by an id gets the app variant in place of the plain one.
std::vector<PlainLine> SurveyAdverts::lines() {
    std::vector<PlainLine> lines;
    // An id of -1 means that there is none. Both variants test the same advert, so if the app line
    // is hidden the `else` branch hides the plain one too, and one line at most comes out.
    if (const Value uid = inboxAdvertisementAppDataUid(); uid != -1 && !inboxAdvertisementAppDataNotShow())
        lines.push_back(line(kPlainAdvertType, "&uid=" + Http::percentEncode(uid.asText()),
                             showAppSurveyCountDown() ? inboxAdvertisementAppDataLeftTime() : -1));
    else if (!inboxAdvertisementDataNotShow())
        lines.push_back(line(kPlainAdvertType, "", showSurveyCountDown() ? inboxAdvertisementDataLeftTime() : -1));
    if (!inboxAdvertisementFestivalDataNotShow()) lines.push_back(line(kFestivalAdvertType, "", -1));
    return lines;
}

/// Its button leads to the survey's page, and afterwards collects the reward.
PlainLine SurveyAdverts::line(const std::string& type, const std::string& query, int64_t countDown) {
    // Type and query are captured by value because the button is pressed after this call has
    // ended. Noting the visit here lets the next lines() offer the reward without waiting for the
    // server.
    const auto visit = [this, type, query] {
        app().device().openLink(Config::getInstance().text("survey_link") + "?survey=" + type + query);
        _visited.insert(type);
        surveys::sendRefreshSurveyStatus(type);
    };
    LanguageText text{type == kFestivalAdvertType ? "INBOX.festival_advert" : "INBOX.advert"};
    if (countDown > 0)
        text = {"INBOX.advert_ends_in",
                {CountDown{.dayHourKey = "COMMON.time_d_h", .shortClock = true}.text(static_cast<double>(countDown))}};
    return {.text = std::move(text),
            .button = _visited.contains(type) ? plain::collect([type] { surveys::sendCollectSurveyReward(type); })
                                              : inboxButton(visit)};
}

}
