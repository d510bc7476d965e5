#pragma once
// How the centre treats particular activities. The rows read live state each time they are asked.

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace ravo::ActivityConfig {

/// What a tap on a lobby card does in place of opening the activity's popup.
struct DisplayAction {
    std::function<void()> func;
    std::string_view next_page;  ///< for the tap's record
};
const DisplayAction* lobbyDisplayAction(int activity_type);  ///< null without a row

bool canPlayConfig(std::string_view name);  ///< the other packages that its popup shows are installed
std::string hotPopupKeyByActName(std::string_view name);
bool hotPopupCanShowByActName(std::string_view name);

inline constexpr int advertiseHDownload[] = {14005, 16005};  ///< ad slots whose art is their activity's package
inline constexpr int activityIDInboxRefresh[] = {20053, 50004, 50005, 50006, 50008};

/// The activities of a place and part, from res/config/activity_parts.json; empty when there is none.
const std::vector<std::string>& activityShowConfig(std::string_view place, std::string_view part);
std::vector<int> activityHNew();  ///< the ids of the ad slots that the client places itself

}
