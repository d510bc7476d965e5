#pragma once
// Behaviours that a screen gives to the nodes of its layout:
//
//   ctorUIComponent<CommonButton>(root()->item("btn_ok")).label().setStringConfig({"COMMON_BUTTON.ok"});
//
// They live as long as the node. A new one is a class of its own here, derived from Component.

#include "src/UI/UIComponent/CommonButton.h"
#include "src/UI/UIComponent/CommonHead.h"
#include "src/UI/UIComponent/LanguageLabel.h"
#include "src/UI/UIComponent/Scale9ProgressBar.h"
#include "src/UI/UIComponent/ScaleBubble.h"
