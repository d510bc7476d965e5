#pragma once
// What several of the sidebar's own icons need.

#include "engine/scene/Node.h"
#include "src/Event/EventGroup.h"
#include "src/UI/UIComponent/LanguageLabel.h"

namespace ravo {

namespace EVENTNAMES {
EVENTS(ACTIVITY_THEME, C_UPDATE_SPIN_REWARDS)
}

/// Calls `turn` now and at every change of side. Bubbles open towards the middle of the screen.
void followSidebarSide(Node& icon, std::function<void(bool isLeft)> turn);
/// Both bubbles of the layout "entry_tip" say this; one of them shows.
void setEntryTipText(const Node& tip, const LanguageText& text);
void playIconSparkle(Node& icon, float scale = 0.6f);
/// The icon sparkles whenever a popup of that activity has closed.
void sparkleAfterPopup(Node& icon, std::string activityName);

}
