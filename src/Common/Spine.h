#pragma once
// Skeletons that are shown, play and go, and images that are loaded ahead of need.

#include "engine/scene/Skeleton.h"

#include <functional>
#include <string>
#include <vector>

namespace ravo {

struct SpinePlay {
    Vec2 pos;
    int zOrder = 0;
    std::string animateName = "animation";
    bool isRetain = false;  ///< otherwise it is removed when its first pass ends, a loop too
    bool isLoop = false;
    float timeScale = 1;
    std::function<void(Skeleton*)> completeCallback;  ///< after every pass; with a delay it may get nullptr: it is gone
    float callbackDelay = 0;                          ///< seconds
};

/// addSpineAnimation(node->item("spine_node"), "badge/spines/get/spine", {.isRetain = true, .isLoop = true});
/// `file` is a path without extension. nullptr without a parent, and when the skeleton is missing, which is reported.
Skeleton* addSpineAnimation(Node* parent, std::string_view file, SpinePlay how = {});
/// A loop stays.
Skeleton* addAnimationSimple(Node* parent, std::string_view file, SpinePlay how = {});
/// Inside a slot game's scene.
inline Skeleton* addSpineAnimationInTheme(Node* parent, std::string_view file, SpinePlay how = {}) {
    return addSpineAnimation(parent, file, std::move(how));
}
/// From the setup pose.
void spChangeAnimation(Skeleton* node, std::string_view animation, bool isLoop = false);

struct FrameImages {
    std::string pattern;  ///< "coins/coin_%02d.png", from 1
    int count;
};
/// Sheets are named without extension. `prefixStr` stands before every name.
void preLoadResAsync(const std::vector<FrameImages>& frameAnimate, const std::vector<std::string>& plistAnimate,
                     const std::string& prefixStr = {});
void unloadRes(const std::vector<FrameImages>& frameAnimate, const std::vector<std::string>& plistAnimate,
               const std::string& prefixStr = {});

}
