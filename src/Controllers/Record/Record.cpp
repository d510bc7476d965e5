/*
 * Routes the dashboard and first-quest replies to RecordControl, which turns the flags they carry
 * into analytics events.
 */
#include "src/Controllers/Record/Record.h"

#include "src/Controllers/Record/RecordControl.h"
#include "src/Controllers/SystemController.h"

namespace ravo {

void loadRecord() {
    systems().addRoutes({{"collect_dashboard", reply(&RecordControl::onCollectDashboard)},
                         {"first_quest_collect", reply(&RecordControl::onFirstQuestCollect)}});
    systems().markAbsentRoutes({"first_quest_collect"});
}

}
