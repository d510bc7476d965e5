/*
 * Sends the two server commands that collect a survey's reward and refresh its status, with the
 * survey's type as parameter.
 */
#include "src/Systems/ActComps/Operation/SurveyCommands.h"

#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo::surveys {

void sendCollectSurveyReward(std::string_view type) {
    activities::send("collect_survey_reward", Value::map({{"survey_type", type}}));
}

void sendRefreshSurveyStatus(std::string_view type) {
    activities::send("refresh_survey_status", Value::map({{"survey_type", type}}));
}

}
