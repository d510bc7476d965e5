/*
 * Finds the package that holds an activity's views and makes a view from it by its dialog key.
 * Most creators first make sure that the package is on the device, and createObjectOf then asks
 * the registry of views. A null result means that the package is not ready or that it has no view
 * of that key.
 */
#include "src/Hosts/ActivityCenter/ActivityViews.h"

#include "src/Common/Views.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"

namespace ravo::activityViews {

namespace {

bool isOnDevice(const Package& package) {
    // Files that exist but are due for another download count as not on the device.
    return downloads().isResExist(package) && !downloads().needDownload(package);
}

}

std::optional<std::string> packageOfDialogs(std::string_view activity_name) {
    const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(activity_name);
    // The common package is returned without a look at the device. The second condition can hold
    // even for a name that has no entry.
    if ((entry && entry->client_dialog) ||
        activityCenter().canShowPartByActivityName("activity_c", "common_pop", activity_name))
        return std::string(kCommonPopups);

    // Without a resource key, the activity's own name serves as the package.
    if (!entry || entry->resource_key.empty())
        return isOnDevice({DOWNLOAD_TYPE::SYSTEM, activity_name}) ? std::optional(std::string(activity_name))
                                                                  : std::nullopt;
    const ActivityPackage package = activityDownloads().getDownKeyAndDownTypeEnumByAcName(activity_name);
    // The device is asked by download type and key, but the views are registered under the plain
    // key returned below.
    if (!isOnDevice({package.type, package.key})) return std::nullopt;
    return activityDownloads().getPlainKey(activity_name);
}

Own<Node> createObjectOf(std::string_view package, std::string_view dialog_key, const Value& data) {
    const Views& views = Views::getInstance();
    return views.has(package, dialog_key) ? views.make(package, dialog_key, data) : nullptr;
}

Own<Node> createActivityView(std::string_view activity_name, std::string_view dialog_key, const Value& data) {
    const std::optional<std::string> package = packageOfDialogs(activity_name);
    return package ? createObjectOf(*package, dialog_key, data) : nullptr;
}

Own<Node> createObject(std::string_view activity_name, std::string_view dialog_key, const Value& data) {
    if (!isOnDevice({DOWNLOAD_TYPE::SYSTEM, activityCenter().getResourceKeyByName(activity_name)})) return nullptr;
    return createObjectOf(activityDownloads().getPlainKey(activity_name), dialog_key, data);
}

Own<Node> createObjectByResourceKey(std::string_view resource_key, std::string_view dialog_key, const Value& data) {
    return isOnDevice({DOWNLOAD_TYPE::SYSTEM, resource_key}) ? createObjectOf(resource_key, dialog_key, data) : nullptr;
}

bool is20402ShowTheme() {
    return activityCenter().getActivityDataById(20402, "mission_unlock_new_theme").asInt() == 1 &&
           activityCenter().hadDownloaded("theme_pre_sale");
}

const std::vector<std::string>& getChallengeActivityName() {
    return activityCenter().getPartActivityList("challenge", "activity_name");
}

}
