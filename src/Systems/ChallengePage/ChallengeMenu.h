#pragma once
// The menu of a challenge game's page: a small button that unfolds a column of large ones, which the game chooses.

#include "engine/scene/Node.h"

#include <optional>

namespace ravo {

class Button;
class ScaleBubble;

struct ChallengeMenuEntry {
    enum class Type { Rules, LevelMenu, ChallengeZone, Custom } button_type = Type::Custom;
    std::function<void()> touch_func;
    std::string icon_path;  ///< a frame, in place of the type's icon
    std::string btn_label;  ///< a language key, in place of the type's
    int btn_color = 0;      ///< 1 to 6: green, blue, pink, yellow, red, purple; any other: blue
};
using ChallengeMenuConfig = std::vector<ChallengeMenuEntry>;

class BSystemCommon_MenuButtonNode : public Node {
public:
    explicit BSystemCommon_MenuButtonNode(const ChallengeMenuEntry& entry);
    Button& button() const;

private:
    void setBtnColor(std::string_view color) const;
    void setBtnLabel(std::string key, Color outline) const;
};

/// Its origin is the middle of the menu button.
class BSystemCommon_MenuNode : public Node {
public:
    explicit BSystemCommon_MenuNode(const ChallengeMenuConfig& config = {});
    Button& getBtnNode() const;

    /// Replaces the buttons, when others are given. Then the panel folds at once, unless `retainMenu`.
    void updateMenuBoxNode(const std::optional<ChallengeMenuConfig>& config, bool retainMenu = false);
    /// `opposite` toggles, whatever `show` says; `quiet`: without the motion. It folds again by itself.
    void updateMenuDisplayState(bool opposite, bool show = false, bool quiet = false);

    // The menu button and the column alike.
    void setTouchEnabled(bool enabled);
    void setBright(bool bright);

    // A frame that is not loaded changes nothing.
    void updateBtnSprite(std::string_view frame);
    void updateBtnBgSprite(std::string_view frame);

private:
    void buildColumn(const ChallengeMenuConfig& config);
    ScaleBubble& panel() const;
    std::vector<Button*> allButtons() const;
    bool _bright = true;
};

BSystemCommon_MenuNode& addCommonMenuButton(Node& parent, const ChallengeMenuConfig& config);

}
