/*
 * Looks up missions by type and turns them into popup lines, reading a record's daily list before
 * its weekly one.
 */
#include "src/Systems/ActComps/Birthday/BirthdayMissions.h"

#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"

namespace ravo {

namespace {

constexpr std::string_view kBirthdayMissionLists[] = {"daily_mission", "week_mission"};

}

// The first mission of the type decides, so a daily one hides a weekly one; 3 of 5 is not
// completed, 5 of 5 is.
bool isBirthdayMissionCompleted(const Value& record, const Value& type) {
    for (const std::string_view list : kBirthdayMissionLists)
        for (const Value& mission : record[list].items())
            if (mission["mission_type"] == type.asText())
                return mission["current"].asNumber() >= mission["target"].asNumber();
    return true;
}

void addBirthdayMissionLines(const Value& record, PlainPage& page) {
    for (const std::string_view list : kBirthdayMissionLists)
        for (const Value& mission : record[list].items())
            page.lines.push_back(festival::missionLine(mission["mission_type"], mission["current"], mission["target"]));
}

}
