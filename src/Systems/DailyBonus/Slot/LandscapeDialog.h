#pragma once
// A screen that is only drawn for a device held sideways, and turns it.

#include "src/UI/CreatorNode.h"

namespace ravo {

class LandscapeDialog : public CreatorNode {
public:
    explicit LandscapeDialog(std::string_view layout);
    void place() override;

protected:
    void turnToLandscape();
    void turnBack() const;
    void coverWindowWith(std::string path);  ///< that picture, whatever size the window takes

    bool _wasUpright;  ///< when the player set out for this screen

private:
    std::vector<std::string> _backgrounds;
};

void setButtonTouchable(Node& button, bool touchable);  ///< it looks the same either way

}
