/*
 * Ties sidebar icons to EventCenter events and dresses them with bubble texts and a sparkle
 * animation. The two event registrations are made under the icon itself, so they belong to it and
 * not to the caller.
 */
#include "src/Hosts/ActivityTheme/IconTools.h"

#include "src/Common/Spine.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/UI/UIComponent.h"

namespace ravo {

void followSidebarSide(Node& icon, std::function<void(bool isLeft)> turn) {
    const auto ball = sidebar().getBIconPos();
    // Without a ball the side counts as left. With a ball at x 40 and the footer at x 360, 40 <
    // 360 gives left too; a ball at x 600 gives right.
    turn(!ball || ball->x < sidebar().footer()->worldPoint().x);
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::ACTIVITY_THEME::CHANGE_SIDE, [turn](const Value& isLeft) { turn(isLeft.asBool()); }, &icon);
}

void setEntryTipText(const Node& tip, const LanguageText& text) {
    for (const char* label : {"left_tip.label", "right_tip.label"})
        ctorUIComponent<LanguageLabel>(tip.item(label)).setStringConfig(text);
}

void playIconSparkle(Node& icon, float scale) {
    if (Node* sparkle = addSpineAnimation(&icon, "kit/spines/sparkle/spine")) sparkle->setScale(scale);
}

void sparkleAfterPopup(Node& icon, std::string activityName) {
    const auto closed = [&icon, activityName](const Value& popup) {
        if (popup["acName"].asText() == activityName) playIconSparkle(icon);
    };
    EventCenter::getInstance().registerObjectEvent(EVENTNAMES::AFTER_POPUP_CLOSE, closed, &icon);
}

}
