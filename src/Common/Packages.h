#pragma once
// How packages are named, and where things lie inside an installed one.

#include <string>
#include <string_view>

namespace ravo {

inline std::string getUIPath(std::string_view package, std::string_view layout) {
    return std::string(package) + "/ui/" + std::string(layout);
}
inline std::string getCreatorUIPath(std::string_view package, std::string_view layout) {
    return getUIPath(package, layout);
}
/// Packages of activities share a folder.
inline std::string getActivityUIPath(std::string_view package, std::string_view layout) {
    return "activities/" + getUIPath(package, layout);
}
/// Of data files: "LanguageConfig/lobby_node".
inline std::string getActivitySrcPath(std::string_view package, std::string_view path) {
    return "activities/" + std::string(package) + "/src/" + std::string(path);
}

}
