#pragma once
// Labels and skeletons of the mini-games' packages.

#include "engine/scene/Skeleton.h"
#include "src/UI/UIComponent/LanguageLabel.h"

namespace ravo {

/// `offset` moves it up or down from where the layout put it. More style is set on the result.
LanguageLabel& setLabelLanguageString(Node* label, LanguageText text, float scale, float offset = 0,
                                      float maxWidth = 0);
LanguageLabel& setLabelLanguageStringWithTTF(Node* label, LanguageText text);

struct SpineStep {
    std::string animation;
    bool loop = false;
};
/// Adds the skeleton "<package>/<path>/spine", that of the player's language where the device has one, and plays the
/// steps in turn. Returns nullptr without a holder, and when the skeleton is missing, which is reported.
Skeleton* loadLanguageSpineToNode(Node* holder, std::string_view package, std::string_view path,
                                  const std::vector<SpineStep>& steps);

}
