#pragma once
// Paths of the art in activity and advertise packages. None of them says that the file exists. With `is_theme`, `dir`
// is the name of a slot's activity and the path leads into the package of its slot: "new_theme/new_theme102".

#include <string>

namespace ravo::ActivityUtils {

std::string getImage(bool is_activity, const std::string& dir, const std::string& name);
std::string getFont(bool is_activity, const std::string& dir, const std::string& name);
std::string getSpinePath(bool is_activity, const std::string& dir, const std::string& name);  ///< adds nothing to name
std::string getCsbPath(const std::string& dir, const std::string& name, bool is_theme = false);
std::string getSrcPath(const std::string& dir, const std::string& name);

// Skeletons: of promotions, and of ad slots.
std::string getPromotionSpinePath(const std::string& dir, const std::string& name, bool is_theme = false);
std::string getSpinePathH(const std::string& dir, const std::string& name, bool is_theme = false);
std::string getSpinePathV(const std::string& dir, const std::string& name, bool is_theme = false);
std::string getSpinePathL(const std::string& dir, const std::string& name, bool is_theme = false);
std::string getSpinePathLanguage(const std::string& dir, const std::string& name, bool is_theme = false);

// In the package of a seasonal game's current season. The root has no "/" at its end; empty for an unknown package.
std::string getBRootPath(std::string_view tag, const std::string& dir);
std::string getBSpinePathV(std::string_view tag, const std::string& dir, const std::string& name);

struct AdAnimation {
    std::string dir, name;
    std::string type;  ///< "csb", "spine", "particle", "png" or "final_png"
    std::string id;
    bool isH = false, isV = false;
};
std::string getActiveResPath_Anim(const AdAnimation& animation);  ///< empty for another type

}
