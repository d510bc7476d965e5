#pragma once
// The menu of a challenge game's page: a small button that unfolds a column of large ones, which the game chooses.

#include "src/UI/CreatorUI/CreatorNode.h"

namespace ravo {

struct ChallengeMenuEntry {
    enum class Type { Rules, LevelMenu, ChallengeZone, Custom } button_type = Type::Custom;
    std::function<void()> touch_func;
    std::string btn_label;  ///< a language key, in place of the type's
};

class BSystemCommon_MenuNode : public CreatorNode {
public:
    explicit BSystemCommon_MenuNode(std::vector<ChallengeMenuEntry> config);
    void loadControls() override;
    void onBackKey() override;
    /// It folds again by itself. `quiet`: without the motion.
    void updateMenuDisplayState(bool show, bool quiet = false);

private:
    void addButton(const ChallengeMenuEntry& entry, int row);

    std::vector<ChallengeMenuEntry> _config;
    bool _unfolded = false;
};

}
