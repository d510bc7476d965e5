#pragma once
// What the badges are called, their icons and their descriptions: the files of res/config/badges/ (docs/badges.md).

#include "engine/scene/Node.h"
#include "src/Systems/Badge/BadgeConfig.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace ravo {

/// One line of a description: a text, then the target in one of the number forms, then more text.
struct BadgeLine {
    enum class Form { Fixed, Plain, Commas, Short, K4, K5, K5d, K8 };
    std::string text;
    Form number = Form::Fixed;
    std::string after;
    bool upper = false;
    bool hidesZero = false;

    std::string build(double target) const;
};

struct BadgeTask {
    std::string name1;
    std::optional<std::string> name2;  ///< absent hides its label; empty shows it
    std::string icon_path;             ///< "#frame", without ".png"
    std::string icon_plist;            ///< empty: the icon is one of the slot's symbols
    float icon_scale = 1;
    std::optional<Vec2> icon_pos, icon_pos_list;
    std::vector<BadgeLine> des;
    std::vector<BadgeLine> desForOne;  ///< empty: a target of 1 reads like any other

    std::string getTaskIcon() const { return icon_path + ".png"; }
    std::optional<Vec2> getTaskIconPos(bool from_list) const;
    std::vector<std::string> describe(double target) const;  ///< one or two lines
    std::string writeTarget(double target) const;            ///< as the description does
};

struct BadgeTheme {
    std::string symbol_plist;
    std::array<BadgeTask, BadgeConfig::totalCount> tasks;
};
using BadgeThemes = std::map<int, BadgeTheme>;

inline constexpr std::string_view kBadgeFolder = "config/badges";
/// Reads one file, named without ".json". What is wrong in it is a fault; a missing file is empty.
BadgeThemes readBadgeThemes(const std::string& path);
BadgeThemes readBadgeGroups();  ///< the files groups_100 to groups_390

class BadgeCatalogue {
public:
    BadgeCatalogue();  ///< reads the groups, then the slots of this game, which replace entries of the same id

    const BadgeThemes& getBadgeTaskConfig() const { return _themes; }
    const BadgeTask* find(int theme, int task) const;  ///< nullptr when the catalogue lacks it

    // Sheets of icons. While the slot's package is missing nothing is loaded, and the prefixes stay.
    void preloadTaskPlist(int theme, int task);
    void preloadTaskSymbolPlist(int theme);
    const std::string& getOtherIconPath() const { return _otherIconPath; }  ///< before a frame's name; may be empty
    const std::string& getSymbolPath() const { return _symbolPath; }
    void resetPaths();

private:
    BadgeThemes _themes;
    std::string _otherIconPath, _symbolPath;
};

}
