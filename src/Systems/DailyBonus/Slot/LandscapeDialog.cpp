#include "src/Systems/DailyBonus/Slot/LandscapeDialog.h"

#include "engine/render/View.h"
#include "src/Include/Screen.h"
#include "src/UI/Adapt.h"
#include "src/UI/ScreenControl.h"
#include "src/UI/UIComponent.h"

namespace ravo {

LandscapeDialog::LandscapeDialog(std::string_view layout)
    : CreatorNode(layout), _wasUpright(ScreenControl::getInstance().isPortrait) {}

void LandscapeDialog::place() {
    setPosition(app().view().size().center());
    node().setScale(app().view().portrait() ? SHRINKSCALE_V() : SHRINKSCALE_H());
    for (const std::string& path : _backgrounds) adaptBackground(&at(path));
}

void LandscapeDialog::turnToLandscape() {
    ScreenControl& screen = ScreenControl::getInstance();
    if (screen.isPortrait) screen.setScreenOrientation(false);
    place();
}

void LandscapeDialog::turnBack() const {
    if (_wasUpright) ScreenControl::getInstance().setScreenOrientation(true);
}

void LandscapeDialog::coverWindowWith(std::string path) { _backgrounds.push_back(std::move(path)); }

void setButtonTouchable(Node& button, bool touchable) {
    ctorUIComponent<CommonButton>(&button).setTouchEnableWithoutGray(touchable);
}

}
