/*
 * Builds path strings for the art of activities and ads by joining folder, kind and name; it opens
 * no files itself. Two helpers carry most of the work: one picks the package's folder, the other
 * appends the fixed tail of a skeleton, "/kind/name/spine". Folders come from three sources: a
 * plain prefix, the slot that the schedule gives for the activity at the time of the call, or the
 * download controller's root for a season's package. A theme path can therefore differ between two
 * calls when the schedule changes.
 */
#include "src/Hosts/Activity/ActivityUtils.h"

#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Download/SeasonKeys.h"
#include "src/Hosts/Activity/ScheduledSlots.h"
#include "src/UI/Language/LanguageController.h"

namespace ravo::ActivityUtils {

namespace {

// A theme's package lies outside "activities/". Where the schedule knows no slot, the number is
// left off: "new_theme/new_theme".
std::string folderOf(const std::string& dir, bool is_theme) {
    if (!is_theme) return "activities/" + dir;
    const std::optional<int> tid = scheduledSlots().getActivityThemeID(dir);
    return dir + "/" + dir + (tid ? std::to_string(*tid) : "");
}

std::string skeletonIn(const std::string& folder, const char* kind, const std::string& name) {
    return folder + "/" + kind + "/" + name + "/spine";
}

}

std::string getSpinePath(bool is_activity, const std::string& dir, const std::string& name) {
    return (is_activity ? "activities/" : "advertise/") + dir + "/" + name;
}

std::string getImage(bool is_activity, const std::string& dir, const std::string& name) {
    return getSpinePath(is_activity, dir, name) + ".png";
}

std::string getFont(bool is_activity, const std::string& dir, const std::string& name) {
    return getSpinePath(is_activity, dir, name) + ".fnt";
}

std::string getCsbPath(const std::string& dir, const std::string& name, bool is_theme) {
    return folderOf(dir, is_theme) + "/" + name + ".csb";
}

std::string getSrcPath(const std::string& dir, const std::string& name) {
    return folderOf(dir, false) + "/src/" + name;
}

std::string getPromotionSpinePath(const std::string& dir, const std::string& name, bool is_theme) {
    return skeletonIn(folderOf(dir, is_theme), "spines", name);
}

std::string getSpinePathH(const std::string& dir, const std::string& name, bool is_theme) {
    return skeletonIn(folderOf(dir, is_theme), "spines_h", name);
}

std::string getSpinePathV(const std::string& dir, const std::string& name, bool is_theme) {
    return skeletonIn(folderOf(dir, is_theme), "spines_v", name);
}

std::string getSpinePathL(const std::string& dir, const std::string& name, bool is_theme) {
    return skeletonIn(folderOf(dir, is_theme), "spines_l", name);
}

std::string getSpinePathLanguage(const std::string& dir, const std::string& name, bool is_theme) {
    const auto& languages = LanguageController::getInstance();
    const std::string language = languages.getResAvailableLanguageKey(dir);
    // English art has no suffix, and an empty key is treated like English. Otherwise the suffix
    // joins the package's name, not the file's: "sale" with the suffix "fr" leads to
    // "activities/sale_fr/spines_l/...".
    const bool isEnglish = language.empty() || language == LANGUAGE::ENGLISH;
    return getSpinePathL(isEnglish ? dir : dir + "_" + languages._getLanguageResKey(language), name, is_theme);
}

std::string getBRootPath(std::string_view tag, const std::string& dir) {
    std::string root = downloads().getResRootPath({DOWNLOAD_TYPE::SYSTEM, dir + seasonKeys().suffixOf(tag)});
    // Callers add their own "/", so one at the end would be doubled.
    if (root.ends_with('/')) root.pop_back();
    return root;
}

std::string getBSpinePathV(std::string_view tag, const std::string& dir, const std::string& name) {
    return skeletonIn(getBRootPath(tag, dir), "spines_v", name);
}

std::string getActiveResPath_Anim(const AdAnimation& animation) {
    const auto& [dir, name, type, id, isH, isV] = animation;
    const std::string base = dir + "/" + dir + id;
    if (type == "csb") return base + name + ".csb";
    // isH wins where both flags are set.
    if (type == "spine") return skeletonIn(base, isH ? "spines_h" : isV ? "spines_v" : "spines", name);
    if (type == "particle") return base + "/particles/" + name + ".plist";
    // The type is also the folder's name: "sale", id "3", "final_png" and "bg" give
    // "sale/sale3/final_png/bg.png".
    if (type == "png" || type == "final_png") return base + "/" + type + "/" + name + ".png";
    return {};
}

}
