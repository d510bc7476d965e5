#pragma once
// What the badge popup, the slot's page and the sidebar's icon draw alike.

#include "src/UI/UIComponent/LanguageLabel.h"

namespace ravo::badgeLook {

constexpr float ticks(float sixtieths) { return sixtieths / 60; }

void showOnlyChild(Node& parent, int position);  ///< from 1
void showTier(Node& frames, int tier);           ///< of its "frame<k>" and "bg<k>"
/// Gives the sprite the task's icon. Returns false, and leaves it alone, when no loaded sheet has the frame.
bool showTaskIcon(Node& sprite, int theme, int task);
void showProgress(Node& bar, Node& label, int earned);  ///< of a slot's six badges
LanguageText pickCount(double picks);

}
