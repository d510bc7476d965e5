#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Theme() { return activity<ActivityComponent_Theme>(); }

void ActivityComponent_Theme::setThemeACData(const Value&, std::string_view) {}

Value ActivityComponent_Theme::getPreUnlockThemeData() const { return Value::map(); }

bool ActivityComponent_Theme::getMissionStoreABTest() const { return true; }

std::optional<int64_t> ActivityComponent_Theme::getMissionStoreProgressEndTs() const { return std::nullopt; }

bool ActivityComponent_Theme::isShowThemePreSaleMbType() const {
    return activityCenter().getActivityDataByName("theme_pre_sale")["prize_type"].text() == "piggy";
}

}
